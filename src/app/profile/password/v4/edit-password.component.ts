/*
 * Shows the password form and, once the form calls back after a success, ends the session and
 * moves to the logout route. The good news is handed to onSignInPage instead of being shown here.
 * If the logout fails, the user stays on this page with a warning.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { onSignInPage } from '@app/core/session/on.sign.in.page';
import { PasswordFormComponent } from '@app/profile/password/password-form.component';

const PASSWORD_CHANGED =
  'Password reset was completed successfully. You have been signed out of all devices. Please sign in again';

/** Changes the password; the user has to sign in again. */
@Component({
  selector: 'v-edit-password',
  imports: [PasswordFormComponent],
  host: { class: 'block' },
  template: `
    <h2 class="mb-5 text-xl font-black">Password</h2>
    <app-password-form sessionHint="You will be signed out of all devices." [onSuccess]="signOut" />
  `,
})
export class EditPasswordComponent {
  private readonly session = inject(AuthenticatorService);
  private readonly router = inject(Router);
  private readonly toaster = inject(ToasterService);

  /**
   * An arrow function, because the template passes it on as a value and `this` must still be the
   * component when the form calls it.
   */
  protected readonly signOut = async () => {
    try {
      // Without the default, a logout that completes without a value would reject with EmptyError
      // and be taken for a failure.
      await firstValueFrom(this.session.logout(), { defaultValue: null });
    } catch (failure) {
      return this.toaster.warning(`Your password has been changed, but you are still signed in. ${messageOf(failure)}`);
    }
    onSignInPage(this.router, () => this.toaster.success(PASSWORD_CHANGED));
    await this.router.navigateByUrl('/auth/logout');
  };
}
