/*
 * Asks for a provider's name, saves it and hands the new provider to whoever opened the dialog.
 * The trimmed name passes through a once-only run that disables the buttons while busy. Success
 * emits the provider and closes the dialog, whereas a failure is shown at the name field and
 * leaves the dialog open for another try.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, inject, output, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { BrioInputComponent } from '@brio/input.component';
import { reasonOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type LiquidityProviderRecord, LiquidityService } from '@app/admin/treasury/liquidity.service';

/** Adds a provider that the platform buys currency from. */
@Component({
  selector: 'app-add-provider',
  imports: [BrioButtonComponent, BrioDialogComponent, BrioInputComponent],
  template: `
    <form (submit)="$event.preventDefault(); saveProvider()">
      <br-dialog heading="Add provider" [busy]="saving.busy()">
        <br-input label="Name" autocomplete="off" [error]="problem()" [(value)]="newProvider" />
        <br-button dialogFooter variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="close()" />
        <br-button dialogFooter type="submit" label="Add provider" [busy]="saving.busy()" />
      </br-dialog>
    </form>
  `,
})
export class AddProviderComponent {
  readonly added = output<LiquidityProviderRecord>();

  private readonly dialog = inject(DialogRef);
  private readonly liquidity = inject(LiquidityService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly saving = onceOnly();
  protected readonly newProvider = signal('');
  protected readonly problem = signal('');

  protected async saveProvider(): Promise<void> {
    const providerName = this.newProvider().trim();
    // A name made only of spaces is empty after trimming and stops here, before anything is sent.
    if (!providerName) return this.problem.set('Enter the name of the provider.');
    this.problem.set('');
    try {
      const { newProvider } = await this.saving.run({
        actionKey: ['add a provider', providerName],
        send: () => firstValueFrom(this.liquidity.addProvider({ providerName })),
        existing: async () => {
          const { providers } = await firstValueFrom(this.liquidity.getProvidersList());
          // Each listed provider keeps its own fields, such as the providerName that is also in
          // sent, and holds itself as newProvider. A row therefore has the same shape as the
          // response to adding, and the result can be unpacked in one way.
          return providers.map((newProvider) => ({ ...newProvider, newProvider }));
        },
        sent: { providerName },
        message: `${providerName} was added`,
      });
      // The dialog may be gone by the time the response arrives, and emitting from a destroyed
      // component throws. That would report a failure for a provider that was added.
      if (!this.destroyRef.destroyed) this.added.emit(newProvider);
      this.close();
    } catch (failure) {
      this.problem.set(reasonOf(failure));
    }
  }

  protected close(): void {
    this.dialog.close();
  }
}
