/*
 * Wraps the shared password form in a page with its own title, tells the user beforehand that the
 * session continues, and confirms the change with a toast.
 */
import { Component, inject } from '@angular/core';

import { ToasterService } from '@app/core/notices/toaster.service';
import { TitleService } from '@app/core/pages/title.service';
import { PasswordFormComponent } from '@app/profile/password/password-form.component';

/** Changes the password; the user stays signed in. */
@Component({
  selector: 'app-edit-password',
  imports: [PasswordFormComponent],
  host: { class: 'block flex-1 px-gutter py-6 md:min-h-0 md:overflow-y-auto' },
  template: '<app-password-form sessionHint="You stay signed in here." [onSuccess]="showSuccess" />',
})
export class EditPasswordComponent {
  private readonly toaster = inject(ToasterService);
  /**
   * An arrow function keeps `this` bound when the form calls it as a plain function.
   */
  protected readonly showSuccess = () => this.toaster.success('Password updated');

  constructor() {
    const titles = inject(TitleService);
    titles.set('Change Password');
    titles.setDashboardHeader('Change Password');
  }
}
