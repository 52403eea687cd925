/*
 * Renders the payout entry of an order in one of two layouts: at the desk a choice of payment mode
 * with the escrow balance, elsewhere a form that pays from escrow or from another account. What is
 * entered lives in a single object, bound both ways to the host. Edits in either layout go through
 * one method that replaces this object with a changed copy. The component sends no payout itself;
 * outside the desk it tells the host when a valid form is submitted.
 */
import type { AccountControls } from '@app/domain/recipients/recipient.modal.service';
import { Component, booleanAttribute, computed, input, model, output } from '@angular/core';
import { FormsModule } from '@angular/forms';

import { readAmount } from '@app/core/format/amount';
import type { Order } from '@app/domain/orders/order';
import { type PayoutChoice, type missingField, newPayoutChoice } from '@app/domain/payouts/payout.choice';
import { approvalVendors, payoutModes } from '@app/domain/payouts/payout.modes';
import type { Recipient } from '@app/domain/wallets/recipient';
import { BrioInputComponent } from '@brio/input.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { PayoutChoiceComponent } from '../../payments/payout-choice.component';
import { EscrowBalanceComponent } from './escrow-balance.component';

/** What an operator enters for a payout: at the desk the vendor, on the marketplace the paying account. */
export interface EnteredPayout {
  /**
   * Within this component, only the desk layout shows and changes it.
   */
  choice: PayoutChoice;
  /**
   * Has no effect on the desk layout. While it is true, the account fields are hidden but keep
   * what was typed earlier, so check this flag before using accountFrom.
   */
  payFromEscrow: boolean;
  /**
   * The desk offers only the number, as an optional field in manual mode. The other layout
   * requires all three when the payout does not come from escrow.
   */
  accountFrom: { representativeName: string; accountNumber: string; bankName: string };
  /**
   * Optional at the desk, where only manual mode asks for it; required elsewhere when paying from
   * another account.
   */
  transactionID: string;
}

/**
 * A function and not a shared constant, so that each call gives a separate entry. It starts with
 * escrow, so the account fields are hidden at first.
 */
export const newPayout = (): EnteredPayout => ({
  choice: newPayoutChoice(),
  payFromEscrow: true,
  accountFrom: { representativeName: '', accountNumber: '', bankName: '' },
  transactionID: '',
});

/** How an order is paid out. The host keeps what was entered, and puts in the buttons. */
@Component({
  selector: 'app-order-payout',
  imports: [
    BrioInputComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    EscrowBalanceComponent,
    FormsModule,
    PayoutChoiceComponent,
  ],
  host: { class: 'contents' },
  template: `
    @let entered = payout();
    @if (atDesk()) {
      <app-payout-choice
        [choice]="entered.choice"
        (choiceChange)="change({ choice: $event })"
        [account]="account()"
        [amount]="order().amountTo"
        [bestVendors]="bestVendors()"
        [currency]="order().currencyTo.currencyName"
        [client]="order().userRecord"
        [missing]="missing()"
        [showControls]="showControls()"
      >
        <app-escrow-balance
          balance
          [currency]="order().currencyTo"
          [type]="entered.choice.paymentMode === 'flutterwave' ? 'flutterwave' : null"
        />
        @if (entered.choice.paymentMode === 'manual') {
          <br-input
            optional
            label="Account number"
            [value]="entered.accountFrom.accountNumber"
            (valueChange)="changeAccountFrom({ accountNumber: $event ?? '' })"
          />
          <br-input
            optional
            label="Transaction ID"
            [value]="entered.transactionID"
            (valueChange)="change({ transactionID: $event ?? '' })"
          />
        }
        <p outcome class="text-ink-soft" aria-live="polite">{{ modeText() }}</p>
      </app-payout-choice>
    } @else {
      <form #form="ngForm" class="flex flex-col gap-4" (ngSubmit)="form.valid && submitted.emit()">
        @if (account()) {
          <br-radio-group
            inline
            name="mode"
            label="Pay from"
            [ngModel]="entered.payFromEscrow ? 'escrow' : 'account'"
            (ngModelChange)="togglePaymentMode($event)"
          >
            <br-radio value="escrow">Escrow</br-radio>
            <br-radio value="account">Another of our accounts</br-radio>
          </br-radio-group>
          @if (!entered.payFromEscrow) {
            <div class="grid gap-4 sm:grid-cols-2">
              <br-input
                required
                name="holder"
                label="Account name"
                [error]="{ required: 'Enter the account name.' }"
                [ngModel]="entered.accountFrom.representativeName"
                (ngModelChange)="changeAccountFrom({ representativeName: $event })"
              />
              <br-input
                required
                name="number"
                label="Account number"
                [error]="{ required: 'Enter the account number.' }"
                [ngModel]="entered.accountFrom.accountNumber"
                (ngModelChange)="changeAccountFrom({ accountNumber: $event })"
              />
              <br-input
                required
                name="bank"
                label="Bank name"
                [error]="{ required: 'Enter the bank.' }"
                [ngModel]="entered.accountFrom.bankName"
                (ngModelChange)="changeAccountFrom({ bankName: $event })"
              />
              <br-input
                required
                name="transaction"
                label="Transaction ID"
                [error]="{ required: 'Enter the ID from the bank.' }"
                [ngModel]="entered.transactionID"
                (ngModelChange)="change({ transactionID: $event })"
              />
            </div>
          }
        }
        <div class="flex flex-wrap gap-3"><ng-content /></div>
      </form>
    }
  `,
})
export class OrderPayoutComponent {
  /**
   * Treat the object as immutable: a change made inside it would not notify the signal, so neither
   * the host nor the template would follow.
   */
  readonly payout = model.required<EnteredPayout>();
  readonly order = input.required<Order>();
  /** The recipient's account, unless the money goes into a wallet. */
  readonly account = input<Recipient | null>();
  /**
   * Selects the layout. The desk layout has neither the form nor the slot for content, so there
   * submitted is not emitted and buttons put in by the host do not appear.
   */
  readonly atDesk = input(false, { transform: booleanAttribute });
  /**
   * This input and the next two are handed on to the payout choice at the desk; the other layout
   * does not use them.
   */
  readonly missing = input<ReturnType<typeof missingField>>(null);
  readonly bestVendors = input('');
  readonly showControls = input<AccountControls | null>();
  /**
   * Emitted only for a valid form. With escrow selected, or without an account, no required field
   * is rendered, so nothing holds the submission back.
   */
  readonly submitted = output();

  /** What happens to a payout made in the selected way. */
  protected readonly modeText = computed(() => {
    const { paymentMode } = this.payout().choice;
    const { amountTo, currencyTo } = this.order();
    // The first match wins: manual waits for approval, a mode with an entry in approvalVendors
    // waits for its vendor, and any other goes out at once.
    if (paymentMode === 'manual') return 'The payout waits in Manual payments until it is approved.';
    if (approvalVendors[paymentMode]) return 'The payout waits in Auto payments until its vendor takes it.';
    // The list depends on the order's amount and currency, and serves only to turn the mode's
    // value into a name for the sentence.
    const modes = payoutModes(readAmount(amountTo), currencyTo.currencyName, true);
    return `The payout goes out through ${modes.find(({ value }) => value === paymentMode)?.name} at once.`;
  });

  /**
   * Translates between the radio group, which works with "escrow" and "account", and the boolean
   * in the entry. Account details are left alone, so switching to escrow and back shows them
   * again.
   */
  togglePaymentMode(value: string): void {
    this.change({ payFromEscrow: value === 'escrow' });
  }

  /**
   * Merges into the nested object first, because change replaces top-level fields whole: given
   * accountFrom with just a number, it would drop the name and the bank.
   */
  protected changeAccountFrom(fields: Partial<EnteredPayout['accountFrom']>): void {
    this.change({ accountFrom: { ...this.payout().accountFrom, ...fields } });
  }

  /**
   * The merge is shallow, so { payFromEscrow: false } leaves choice, accountFrom and transactionID
   * as they were.
   */
  protected change(fields: Partial<EnteredPayout>): void {
    // Builds on the latest value of the signal, so two edits in quick succession to different
    // fields both survive.
    this.payout.update((payout) => ({ ...payout, ...fields }));
  }
}
