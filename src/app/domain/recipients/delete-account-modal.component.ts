/*
 * Asks the user to confirm a deletion, has it authorised by a code, and removes the account once
 * the code is entered. The confirmation component runs `confirm`, which opens the code prompt and
 * passes `delete` to it as the callback. `delete` rechecks, removes and reports success. The two
 * share `hasChanged`: `delete` sets it on failure, and `confirm` reads it once the prompt has
 * ended without success.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import { BrioConfirmationComponent } from '@brio/confirmation.component';
import { ConflictError } from '@app/core/requests/failure';
import type { AccountOwner, Recipient } from '@app/domain/wallets/recipient';
import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { getUIVersion } from '@app/core/state/interface.selector';
import { AccountUtils } from './account.utils';
import type { AccountControls } from './recipient.modal.service';
import { RecipientSaves } from './add-recipient-modal/recipient.saves';

/** Asks for confirmation, then for a code, before a bank account is deleted. */
@Component({
  selector: 'delete-account-modal',
  imports: [BrioConfirmationComponent],
  template: `
    <br-confirmation
      danger
      [heading]="'Delete ' + accountLabel() + '?'"
      [text]="text()"
      [confirmLabel]="'Delete ' + accountLabel()"
      [cancelLabel]="'Keep ' + accountLabel()"
      [action]="confirm"
    />
  `,
})
export class DeleteAccountModalComponent {
  readonly account = input.required<Recipient>();
  readonly owner = input.required<AccountOwner>();
  readonly recheck = input<AccountControls['recheck']>();
  readonly payment = input<AccountControls['payment']>();

  private readonly codes = inject(OtpV2ModalService);
  private readonly saves = inject(RecipientSaves);
  private readonly toaster = inject(ToasterService);
  private readonly isNewUI = inject(Store).selectSignal(getUIVersion);

  protected readonly accountLabel = computed(() => (this.account().isSelfAccount ? 'account' : 'recipient'));
  protected readonly name = computed(() => AccountUtils.getTitle(this.account()) || 'This account');

  /** Deleting an account doesn't recall payouts, and one with the status "Requested" may already be with a bank. */
  protected readonly text = computed(() => {
    const [payment, isOwn] = [this.payment(), this.owner() === 'own'];
    // An absent `payment` adds an empty array, so the sentence about it drops out without leaving
    // a double space.
    return [
      `${this.name()} will be removed from the list.`,
      ...(payment ? [`${payment} can then no longer be made to it from here.`] : []),
      `Payments to it that are waiting for ${isOwn ? 'a colleague’s approval' : 'approval in the client’s team'} can no longer be made.`,
      `Others may still go out, so ${isOwn ? 'ask us' : 'check'} before you pay again.`,
    ].join(' ');
  });

  /** Whether the account, or the payout to it, has changed in the meantime. The question then closes. */
  private hasChanged = false;

  /**
   * An arrow function, because the template hands it over as a value and `this` must still be the
   * component. `hasChanged` counts only if `open` gives a falsy result.
   */
  protected readonly confirm = async () =>
    (await this.codes.open({ authorises: `delete ${this.name()}`, callbackFn: (code) => this.delete(code) })) ||
    this.hasChanged;

  private async delete(code: string): Promise<void> {
    try {
      // Must come before the removal: if it rejects, nothing is deleted. Without a `recheck` input
      // this does nothing.
      await this.recheck()?.();
      await this.saves.remove(this.account(), this.owner(), code);
      this.toaster.success(this.isNewUI() ? 'Account removed successfully' : 'Beneficiary deleted successfully');
    } catch (failure) {
      // Set on every failure, so another kind of failure after a conflict turns it back to false.
      // Rethrowing tells the code prompt that the deletion failed.
      this.hasChanged = failure instanceof ConflictError;
      throw failure;
    }
  }
}
