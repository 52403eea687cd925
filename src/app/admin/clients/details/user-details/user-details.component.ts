/*
 * Shows a person's record in three groups of fields and offers the emails and the password change
 * that help them sign in. The base class supplies the record through original(), along with the
 * store, the admin service and the toaster, while the field lists here describe what
 * app-record-fields displays for this holder. Both emails take the same path through
 * confirmAndSend(), which asks for a confirmation code before the request goes out; setting a
 * password is handed to another panel.
 */
import { Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { RegistrationMessages } from '@app/core/forms/registration.messages';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { getAuthData } from '@app/core/session/auth.state';
import { HEAD_ROLE } from '@app/core/session/user.record';
import type { AdminService } from '@app/domain/people/admin.service';
import { AdminUserModalService } from '@app/domain/people/admin.user.modal.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BaseDetailsComponent } from '../base-details.component';
import { RecordFieldsComponent } from '../record-fields.component';
import { addressFields, dayField, field, telephoneField } from '../record.fields';

/** The person behind a client, and their sign-in details. */
@Component({
  selector: 'app-user-details',
  imports: [BrioButtonComponent, RecordFieldsComponent],
  host: { class: 'flex flex-col gap-6' },
  template: `
    <app-record-fields heading="Person" [holder]="this" [fields]="person" [allowEdit]="allowEdit()" />
    <app-record-fields heading="Home address" [holder]="this" [fields]="address" [allowEdit]="allowEdit()" />
    <app-record-fields heading="Signing in" [holder]="this" [fields]="access" />
    @if (allowEdit() && signInAddress()) {
      <div class="flex flex-wrap gap-3">
        <br-button
          variant="secondary"
          label="Send password reset email"
          (onClick)="confirmAndSendResetPasswordEmail()"
        />
        @if (!original()?.profile?.isEmailVerified) {
          <br-button
            variant="secondary"
            label="Send email verification link"
            (onClick)="confirmAndResendVerificationEmail()"
          />
        }
        @if (isSuperAdmin()) {
          <br-button variant="secondary" label="Set a password" (onClick)="onChangePassword()" />
        }
      </div>
    }
  `,
})
export class UserDetailsComponent extends BaseDetailsComponent {
  readonly allowEdit = input(false, { transform: booleanAttribute });

  private readonly confirmation = inject(ConfirmationModalService);
  private readonly userPanels = inject(AdminUserModalService);
  private readonly auth = this.store.selectSignal(getAuthData);
  /**
   * Decides whether the password button is shown, following the role in the session state.
   */
  protected readonly isSuperAdmin = computed(() => this.auth().roleName === HEAD_ROLE);
  /** Old records may contain only the company's email address. */
  protected readonly signInAddress = computed(() => {
    const { profile, company } = this.original() ?? {};
    // Uses || rather than ??, so that an empty profile address gives way to the company's as well.
    // If neither exists, the template hides the buttons, and confirmAndSendResetPasswordEmail()
    // relies on that when it asserts an address.
    return profile?.email || company?.email;
  });

  protected readonly person = [
    field('profile', 'firstName', 'First name', { required: true }),
    field('profile', 'lastName', 'Last name', { required: true }),
    field('profile', 'email', 'Email', { kind: 'email', required: true }),
    telephoneField('profile', 'Phone'),
    field('profile', 'designation', 'Position'),
    dayField('profile', 'dob', 'Date of birth'),
    field('profile', 'percentOwnershipInCompany', 'Share of the company (%)', { kind: 'figure', figure: 'share' }),
  ];
  protected readonly address = addressFields('profile', 0);
  /**
   * Read-only twice over: the fields say so, and the template passes no allowEdit for this group,
   * even when the other two can be edited.
   */
  protected readonly access = [
    field('profile', 'isEmailVerified', 'Email verified', { kind: 'flag', readOnly: true }),
    dayField('profile', 'lastLoginAt', 'Last sign-in', { readOnly: true }),
    field('profileSettings', 'failedLoginAttempts', 'Failed sign-ins', { readOnly: true }),
    field('profileSettings', 'forgotPasswordAttempts', 'Forgotten passwords', { readOnly: true }),
  ];

  confirmAndSendResetPasswordEmail(): void {
    this.confirmAndSend('send password reset email', RegistrationMessages.USER_RESET_PASSWORD, (code) =>
      this.admin.forgotPassword(this.signInAddress()!, code),
    );
  }

  /**
   * Passes the whole record, unlike the password reset, which takes an address. The template
   * offers this while isEmailVerified isn't set.
   */
  confirmAndResendVerificationEmail(): void {
    this.confirmAndSend('send email verification link', 'Email Verification link has been sent', (code) =>
      this.admin.sendEmailVerificationLink(this.original()!, code),
    );
  }

  onChangePassword(): void {
    const { id, email } = this.original()?.profile ?? {};
    if (id && email) this.userPanels.resetPasswordModal(id, email);
  }

  private confirmAndSend(
    text: string,
    successMessage: string,
    send: (code: ConfirmationCode) => ReturnType<AdminService['forgotPassword']>,
  ): void {
    // Waits for the first answer before reporting success. A failed request rejects this promise,
    // so the success message is skipped and the error goes to the confirmation service that called
    // back.
    const callback = async (code: ConfirmationCode) => {
      await firstValueFrom(send(code));
      this.toaster.success(successMessage);
    };
    this.confirmation.showWithCode({ text, summary: `To ${this.signInAddress()}`, callback });
  }
}
