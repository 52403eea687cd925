/*
 * Picks one virtual account out of the wallet and shows its payment details, or a message in their
 * place. The choice of account comes first, and the status, notes and lines are all computed from
 * it, so a new wallet or kind of account updates everything together. The template tests an
 * unknown status first, then a closed account, then the lines. Payment details therefore appear
 * only when neither of the first two cases applies.
 */
import { Component, computed, input } from '@angular/core';

import { BrioStateComponent } from '@brio/state.component';
import { accountLines, notesOf } from './account.lines';
import { isAccountOpen, unknownStatusOf } from './account.status';
import { DetailLinesComponent } from './detail-lines.component';
import { SsiBankMessageComponent } from './ssi-bank-message.component';
import type { AccountMode, Wallet } from './wallet';

/** The bank account of one kind through which others can pay into a wallet. */
@Component({
  selector: 'app-iban-account-details',
  imports: [BrioStateComponent, DetailLinesComponent, SsiBankMessageComponent],
  host: { class: 'flex flex-col gap-4' },
  template: `
    @if (unknownStatus(); as status) {
      <br-state
        icon="account_balance"
        [heading]="'Status: ' + status"
        text="We can’t tell yet whether this account takes payments."
      />
    } @else if (isClosed()) {
      <br-state icon="account_balance" heading="This account is closed" text="It no longer takes payments." />
    } @else if (lines(); as lines) {
      @if (notes()?.message_top; as text) {
        <p class="text-sm text-ink-soft">{{ text }}</p>
      }
      <app-detail-lines [lines]="lines" />
      @if (notes()?.message_bottom; as text) {
        <p class="text-sm text-ink-soft">{{ text }}</p>
      }
      <v-ssi-bank-message />
    } @else {
      <br-state
        icon="account_balance"
        heading="No account of this kind"
        text="This wallet doesn’t take payments of this kind."
      />
    }
  `,
})
export class IbanAccountDetailsComponent {
  readonly wallet = input.required<Wallet>();
  readonly accountMode = input.required<AccountMode>();

  private readonly virtualAccount = computed(() => {
    const accounts = (this.wallet().walletAccounts ?? []).map(({ virtualAccount }) => virtualAccount);
    const ofMode = accounts.filter(({ accountMode }) => accountMode === this.accountMode());
    // An open account wins over an earlier closed one: with a closed and then an open account of
    // this kind, the second is shown. If none is open, the first is kept so that the template can
    // say it's closed.
    return ofMode.find(isAccountOpen) ?? ofMode[0];
  });
  protected readonly unknownStatus = computed(() => unknownStatusOf(this.virtualAccount() ?? {}));
  /**
   * False without an account, so that a wallet lacking this kind reaches the template's last
   * message and isn't called closed.
   */
  protected readonly isClosed = computed(() => !!this.virtualAccount() && !isAccountOpen(this.virtualAccount()!));
  protected readonly notes = computed(() => {
    const account = this.virtualAccount();
    return account && notesOf(account, this.wallet().currency.currencyName);
  });
  protected readonly lines = computed(() => {
    const account = this.virtualAccount();
    // The bank address comes from the notes, which depend on the wallet's currency. Without an
    // account this is undefined, which also leads to the last message.
    return account && accountLines(account, this.notes()?.bank_address);
  });
}
