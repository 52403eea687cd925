/*
 * Shows a dialog that asks for an account name, starting from the company's name, and sends it to
 * the backend when the form is submitted. On success the new account goes out through `added` and
 * the dialog closes; on failure a warning appears and the dialog stays open with the typed name.
 * The request runs inside `adding`, whose busy state also disables the cancel button.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, inject, input, linkedSignal, output } from '@angular/core';
import { FormsModule, type NgForm } from '@angular/forms';
import { firstValueFrom } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { AdminService } from '@app/domain/people/admin.service';
import type { BankAccount } from '@app/domain/wallets/wallet';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { BrioInputComponent } from '@brio/input.component';

/** Opens a bank account for a client, under a name that banks accept. */
@Component({
  selector: 'app-add-virtual-account',
  imports: [BrioButtonComponent, BrioDialogComponent, BrioInputComponent, FormsModule],
  template: `
    <form #form="ngForm" novalidate (ngSubmit)="createVirtualAccount(form)">
      <br-dialog heading="Add bank account" [busy]="adding.busy()">
        <br-input
          required
          name="name"
          label="Name of the account"
          [pattern]="pattern"
          [error]="{
            required: 'Enter a name.',
            pattern: 'Banks accept letters, digits, spaces, hyphens, commas and full stops.',
          }"
          [(ngModel)]="name"
        />
        <ng-container dialogFooter>
          <br-button variant="secondary" label="Cancel" [disabled]="adding.busy()" (onClick)="dialog.close()" />
          <br-button type="submit" label="Add account" [busy]="adding.busy()" />
        </ng-container>
      </br-dialog>
    </form>
  `,
})
export class AddVirtualAccountComponent {
  readonly userId = input.required<number>();
  readonly companyName = input('');
  readonly added = output<BankAccount>();

  protected readonly dialog = inject(DialogRef);
  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly adding = onceOnly();
  /**
   * The star lets an empty text pass, so `required` alone reports a missing name. "Smith & Co"
   * fails on the ampersand, "Smith and Co." passes.
   */
  protected readonly pattern = /^[A-Za-z0-9\- ,.]*$/;
  /**
   * Can be edited freely, but starts again from `companyName` if that input changes.
   */
  protected readonly name = linkedSignal(() => this.companyName());

  protected async createVirtualAccount({ valid }: NgForm): Promise<void> {
    const [id, name] = [this.userId(), this.name().trim()];
    // Angular's `required` accepts a name of only spaces, so the trimmed text is checked as well.
    if (!valid || !name) return;
    try {
      // The key holds the trimmed name, so a trailing space doesn't make it a different action.
      const account = await this.adding.run<BankAccount>({
        actionKey: ['open a bank account for', id, name],
        send: async () => (await firstValueFrom(this.admin.createVirtualAccount(`${id}`, null, name))).account,
        existing: async () => {
          const response = await firstValueFrom(this.admin.getUserDetails(id, { virtualAccounts: true }));
          return response.virtualAccounts ?? [];
        },
        sent: { name },
        message: 'The bank account is open',
      });
      // Emitting from a destroyed component throws, and the catch below would then show a warning
      // for an account that was opened.
      if (!this.destroyRef.destroyed) this.added.emit(account);
      this.dialog.close();
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    }
  }
}
