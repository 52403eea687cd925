/*
 * Lets an operator choose a new password for someone else's profile. Submitting a valid form
 * starts `setPassword` through a guard that also drives the busy state. It compares the two
 * entries, asks for a confirmation code and only then sends the request. Success closes the panel,
 * while a mismatch, a missing code or a failed request leaves it open with the entries intact.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input, signal } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { firstValueFrom } from 'rxjs';

import { PasswordValidationCheckpointsComponent } from '@app/core/codes/password-checkpoints.component';
import { REGEX_PATTERN } from '@app/core/forms/patterns';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { messageOf } from '@app/core/requests/failure';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { AdminService } from './admin.service';

/** Sets another person's password. */
@Component({
  selector: 'app-reset-admin-password',
  imports: [
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    FormsModule,
    PasswordValidationCheckpointsComponent,
  ],
  template: `
    <form #form="ngForm" (ngSubmit)="save(form)">
      <br-panel heading="Set a password" [busy]="action.busy()" [done]="isDone()">
        <p class="text-ink-soft">
          For <b class="text-ink">{{ email() }}</b>. Tell them the new password yourself: it isn’t emailed.
        </p>
        <div>
          <br-input
            required
            name="password"
            type="password"
            label="New password"
            autocomplete="new-password"
            [error]="{ required: 'Choose a password.', pattern: 'Follow all the rules below, and use no accents.' }"
            [pattern]="pattern"
            [(ngModel)]="password"
          />
          <v-password-checkpoints class="mt-3" [password]="password()" />
        </div>
        <br-input
          required
          name="confirmPassword"
          type="password"
          label="Repeat it"
          autocomplete="new-password"
          [error]="{ required: 'Repeat the new password.' }"
          [(ngModel)]="confirmPassword"
        />
        <ng-container panelFooter>
          <br-button variant="secondary" label="Cancel" [disabled]="action.busy()" (onClick)="panel.close()" />
          <br-button type="submit" label="Set password" [busy]="action.busy()" />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class ResetAdminPasswordComponent {
  /** ID of the profile. */
  readonly id = input.required<number>();
  /**
   * Shown in the panel and in the confirmation, and sent along with the ID as part of the profile.
   */
  readonly email = input.required<string>();

  protected readonly panel = inject(DialogRef);
  private readonly admin = inject(AdminService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly toaster = inject(ToasterService);
  protected readonly action = oneAtATime();
  /**
   * Checked on the first field only. The second one is merely required, as it has to equal the
   * first.
   */
  protected readonly pattern = REGEX_PATTERN.PASSWORD;
  protected readonly password = signal('');
  protected readonly confirmPassword = signal('');
  /**
   * Tells the surrounding panel that the work is finished. It is set before the panel closes, and
   * never after a failure.
   */
  protected readonly isDone = signal(false);

  protected save({ valid }: NgForm): void {
    // `valid` covers the rules of the single fields, not whether they are equal. An invalid form
    // does nothing here, and the fields show their own errors.
    if (valid) void this.action.run(() => this.setPassword());
  }

  private async setPassword(): Promise<void> {
    // Both values are read once, before the wait for the code. What is sent is therefore exactly
    // what was compared, even if the signals change in the meantime.
    const [password, confirmPassword] = [this.password(), this.confirmPassword()];
    // Comes before the confirmation, so that nobody has to enter a code for a request that can't
    // be made.
    if (password !== confirmPassword) return this.toaster.warning('Passwords do not match');
    const profile = { id: this.id(), email: this.email(), password, confirmPassword };
    const code = await this.confirmation.codeFor({ text: 'set this password', summary: `For ${profile.email}` });
    // No code means no request. The method ends without a message, and the form can be submitted
    // again.
    if (code === undefined) return;
    try {
      // `firstValueFrom` subscribes to the observable and waits for its first value, so the lines
      // below run only after an answer has arrived.
      await firstValueFrom(this.admin.changeUserPassword({ profile }, code));
      this.isDone.set(true);
      this.toaster.success('Password updated');
      this.panel.close();
    } catch (failure) {
      // Handles the failure here, since `save` doesn't wait for the promise. The panel stays open
      // for another attempt.
      this.toaster.warning(messageOf(failure));
    }
  }
}
