import { Component, DestroyRef, computed, inject, input, linkedSignal, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { usageClaims } from '@app/domain/payments/usage.claims';
import { RecipientsComponent } from '@app/domain/recipients/recipients.component';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { Currency } from '@app/domain/currencies/currency';
import type { UsageClaim } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { getCompanyId } from '@app/core/session/session.selector';

/** An account with the plan usage reserved for a payment to it. */
export interface ClaimedAccount extends Recipient {
  claimResponse?: UsageClaim;
}

/** Lets the client select a bank account in a currency: a recipient's or one of the company's own. */
@Component({
  selector: 'v-to-external-account',
  imports: [RecipientsComponent],
  host: { class: 'block' },
  template: `
    <app-recipients
      [entityType]="entityType() === 'account' ? 'account' : 'recipient'"
      [currency]="currency()"
      [activeAccount]="recipientId()"
      (onAccountSelectedCallback)="setRecipientAccount($event)"
      (edited)="deselectEdited($event)"
    />
  `,
})
export class ToExternalAccountComponent {
  /** "account" lists the company's own accounts, anything else lists recipients. */
  readonly entityType = input<string>();
  readonly currency = input<Currency>();
  /** Whether colleagues approve payments, which then need no reserved usage here. */
  readonly hasManageTeamAccess = input(false);
  /** `undefined` while no account is ready to be paid. */
  readonly onRecipientSelected = output<ClaimedAccount | undefined>();

  private readonly wallets = inject(WalletService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly companyId = inject(Store).selectSignal(getCompanyId);
  private readonly claims = usageClaims();
  readonly isReserving = this.claims.busy;

  protected readonly recipientId = linkedSignal({
    source: computed(() => `${this.entityType()} ${this.currency()?.id}`),
    computation: (): Recipient['id'] | null => null,
  });

  /** Emits the account once any plan usage needed to pay it is reserved. */
  protected async setRecipientAccount(account: Recipient): Promise<void> {
    this.recipientId.set(account.id);
    this.onRecipientSelected.emit(undefined);
    const claimedAccount = this.hasManageTeamAccess() ? account : await this.reserveClaimForWalletOut(account);
    if (this.recipientId() !== account.id || this.destroyRef.destroyed) return;
    if (claimedAccount) this.onRecipientSelected.emit(claimedAccount);
    else this.recipientId.set(null);
  }

  /** Selects the account again with its current details, or clears the selection if it can't be paid any more. */
  reselect(current: Recipient | undefined): void {
    if (current?.adminVerified === 'approved') void this.setRecipientAccount(current);
    else this.clearSelection();
  }

  /** An edited recipient has to be selected again. */
  protected deselectEdited({ id }: Recipient): void {
    if (id === this.recipientId()) this.clearSelection();
  }

  private clearSelection(): void {
    this.recipientId.set(null);
    this.onRecipientSelected.emit(undefined);
  }

  /** Reserves plan usage, replacing any earlier reservation. `undefined` if that fails or another account was selected since. */
  async reserveClaimForWalletOut(account: Recipient): Promise<ClaimedAccount | undefined> {
    const claimResponse = await this.claims.reserve((existingUsage) =>
      this.wallets.reserveClaimForWalletOut({
        companyId: this.companyId()!,
        currency: account.currency!.currencyName!,
        destinationCountry: account.country!,
        existingUsage,
      }),
    );
    return claimResponse && { ...account, claimResponse };
  }
}
