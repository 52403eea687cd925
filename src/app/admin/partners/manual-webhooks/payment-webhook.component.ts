import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioStepperComponent } from '@brio/stepper.component';
import { amountText } from '@app/core/format/amount';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { type FormResult, FormPageComponent, successResult } from '@app/core/pages/form-page.component';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { newRows } from '@app/core/requests/responses';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import type { MoneyKey } from '@app/core/requests/money.request';
import { messageOf } from '@app/core/requests/failure';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { currencyCodeOption } from '@app/domain/currencies/currency.option';
import { decimalsByCode } from '@app/domain/currencies/decimals.by.code';
import { AdminService } from '@app/domain/people/admin.service';
import type { PaymentNotice } from '@app/domain/people/operator.records';
import { type MoneyAction, moneyActions } from '@app/domain/wallets/money.action';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { type PayoutRecord, handlingBanks, isPaidOut, payoutOf } from './payout.record';

const partyFields = (key: string) => [
  { key: `${key}Name`, label: 'Account holder' },
  { key: `${key}Account`, label: 'Account number' },
  { key: `${key}BankCode`, label: 'Bank code' },
];
const transactionField = { key: 'transactionId', label: 'Transaction ID' };
const senderStep = { title: 'Sender', fields: partyFields('sender') };
const steps = {
  in: [
    { title: 'Transaction', fields: [transactionField] },
    { title: 'Receiver', fields: partyFields('client') },
    senderStep,
  ],
  out: [
    { title: 'Transaction', fields: [transactionField, { key: 'clientReference', label: 'Order reference' }] },
    senderStep,
  ],
};
const FIRED = 'Webhook fired successfully. Please check status after few minutes.';

/** Creates the notice for one payment, received or paid out, step by step. */
@Component({
  selector: 'app-payment-webhook',
  imports: [BrioButtonComponent, BrioInputComponent, BrioSelectComponent, BrioStepperComponent, FormPageComponent],
  host: { class: 'block' },
  template: `
    <app-form-page [result]="result()">
      <br-stepper revisable [steps]="stepList()" (onSelect)="step.set(+$event.id)" />
      <form class="mt-6 flex flex-col gap-5" (submit)="$event.preventDefault(); next()">
        @for (field of currentStep().fields; track field.key) {
          <br-input
            autocomplete="off"
            [label]="field.label"
            [error]="isSubmitted() && !values()[field.key]?.trim() ? 'This is required.' : ''"
            [value]="values()[field.key] ?? ''"
            (valueChange)="changeValue(field.key, $event)"
          />
        }
        @if (step() === 0) {
          @if (mode() === 'in') {
            <br-input
              label="Amount"
              [figure]="decimalsOf(currency())"
              autocomplete="off"
              [error]="isSubmitted() && !amount() ? 'Enter an amount.' : ''"
              [(value)]="amount"
            />
            <br-select
              label="Currency"
              [options]="currencies()"
              [value]="currency()"
              (valueChange)="selectedCurrency.set($event)"
            />
          }
          <br-select
            label="Handling bank"
            [options]="handlingBanks"
            [error]="isSubmitted() && !selectedHandlingBank() ? 'Choose a bank.' : ''"
            [(value)]="selectedHandlingBank"
          />
        }
        @if (payoutText(); as text) {
          <p class="text-ink-soft" role="status">{{ text }}</p>
        }
        <div class="br-next justify-start">
          @if (step() > 0) {
            <br-button variant="secondary" label="Back" (onClick)="step.set(step() - 1)" />
          }
          <br-button type="submit" [label]="isLast() ? 'Review' : 'Continue'" [busy]="fetchingOrderByRef()" />
        </div>
      </form>
    </app-form-page>
  `,
})
export class PaymentWebhookComponent {
  readonly mode = input.required<'in' | 'out'>();

  private readonly admin = inject(AdminService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly money = moneyActions();
  private readonly allCurrencies = inject(Store).selectSignal(getCurrencyData);

  protected readonly handlingBanks = handlingBanks;
  protected readonly decimalsOf = decimalsByCode();
  protected readonly currencies = computed(() => this.allCurrencies().map(currencyCodeOption));
  protected readonly selectedCurrency = signal<string | null>(null);
  protected readonly currency = computed(() => this.selectedCurrency() ?? this.currencies()[0]?.value ?? null);
  protected readonly values = signal<Readonly<Record<string, string>>>({});
  protected readonly amount = signal<number | null>(null);
  protected readonly selectedHandlingBank = signal<string | null>(null);

  protected readonly result = signal<FormResult | null>(null);
  protected readonly step = signal(0);
  /** Whether the operator tried to leave this step unfinished. */
  protected readonly isSubmitted = linkedSignal({ source: this.step, computation: () => false });
  protected readonly stepList = computed(() =>
    steps[this.mode()].map(({ title }, id) => ({
      id,
      title,
      active: id === this.step(),
      completed: id < this.step(),
    })),
  );
  protected readonly currentStep = computed(() => steps[this.mode()][this.step()]);
  protected readonly isLast = computed(() => this.step() === steps[this.mode()].length - 1);

  /** The order with the reference that is currently entered. */
  private readonly order = signal<PayoutRecord | null>(null);
  protected readonly fetchingOrderByRef = signal(false);
  protected readonly payoutText = computed(() => {
    const order = this.order();
    if (!order) return '';
    const { amount, currency, receiver } = payoutOf(order);
    return `${order.reference}: ${amountText(amount, currency)} to ${receiver.name || receiver.accountNumber || '-'}`;
  });
  private latestRequest = 0;

  constructor() {
    void inject(WalletService).getCurrencies();
  }

  protected changeValue(key: string, text: string): void {
    this.values.update((values) => ({ ...values, [key]: text }));
    if (key === 'clientReference') this.clearOrder();
  }

  protected async next(): Promise<void> {
    if (this.fetchingOrderByRef()) return;
    this.isSubmitted.set(!this.isComplete(this.step()));
    if (this.isSubmitted()) return void this.toaster.error('Please provide all information.');
    if (this.mode() === 'out' && !this.order() && !(await this.findReference())) return;
    if (this.isLast()) this.generatePayload();
    else this.step.update((step) => step + 1);
  }

  private async findReference(): Promise<boolean> {
    const requestNumber = ++this.latestRequest;
    this.fetchingOrderByRef.set(true);
    try {
      const { order, message } = await firstValueFrom(
        this.admin.getOrderByReference(this.values()['clientReference'].trim()),
      );
      if (requestNumber !== this.latestRequest) return false;
      const hasPayout = !!order && Number(payoutOf(order).amount) > 0;
      this.order.set(hasPayout ? order : null);
      if (!order) this.toaster.error(message ?? 'There is no such order.');
      else if (!hasPayout) this.toaster.error(`There is no payout for ${order.reference}.`);
      return hasPayout;
    } catch (failure) {
      if (requestNumber === this.latestRequest) this.toaster.error(messageOf(failure));
      return false;
    } finally {
      if (requestNumber === this.latestRequest) this.fetchingOrderByRef.set(false);
    }
  }

  private generatePayload(): void {
    if (!steps[this.mode()].every((_, step) => this.isComplete(step)))
      return void this.toaster.error('Please provide all information.');
    const [values, order] = [this.values(), this.order()];
    if (this.mode() === 'out' && !order) return void this.toaster.error('Please provide reference.');
    const partyOf = (key: string) => ({
      accountNumber: values[`${key}Account`].trim(),
      name: values[`${key}Name`].trim(),
      bankCode: values[`${key}BankCode`].trim(),
      isOperatingAc: false,
    });
    const { receiver, ...transaction } = order
      ? payoutOf(order)
      : { amount: this.amount()!, currency: this.currency()!, receiver: partyOf('client') };
    const transactionId = values['transactionId'].trim();
    const payload: PaymentNotice = {
      transaction,
      metadata: { lumraReference: order?.reference ?? null, transactionId, secondaryTransactionId: transactionId },
      receiver,
      sender: partyOf('sender'),
      handlingBank: this.selectedHandlingBank(),
      mode: this.mode(),
    };
    const amount = amountText(transaction.amount, transaction.currency);
    const receiverText = `${receiver.name || '-'} (${receiver.accountNumber || '-'})`;
    const summary = `${amount} from ${payload.sender.name} to ${receiverText}, transaction ${transactionId}`;
    this.confirmation.showWithCode({
      text: 'fire this webhook',
      summary: `${summary}.`,
      confirmLabel: 'Fire webhook',
      cancelLabel: 'Keep editing',
      callback: (code) => this.fireWebhook(payload, order, summary, code),
    });
  }

  /** Returns `false` if the dialog should stay open. */
  private async fireWebhook(
    payload: PaymentNotice,
    order: PayoutRecord | null,
    summary: string,
    code: ConfirmationCode,
  ): Promise<boolean> {
    this.loader.setBusy();
    try {
      await this.money.run(this.webhookAction(payload, order, code));
      this.toaster.success(FIRED);
      this.result.set(successResult(`Fired: ${summary}. Its status will appear in a few minutes.`));
      this.values.set({});
      this.amount.set(null);
      this.selectedHandlingBank.set(null);
      this.clearOrder();
      this.step.set(0);
      return true;
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      return false;
    } finally {
      this.loader.unsetBusy();
    }
  }

  private webhookAction(
    notice: PaymentNotice,
    order: PayoutRecord | null,
    code: ConfirmationCode,
  ): MoneyAction<object> {
    const common = {
      send: async (_: void, sendMoneyRequest: MoneyKey) =>
        (await sendMoneyRequest(this.admin.fireManualPaymentWebhook(notice, code))) ?? {},
      isDoneLater: true,
      message: FIRED,
    };
    if (!order) {
      const { transaction, sender } = notice;
      const expectedRecord = {
        amount: transaction.amount,
        currency: { currencyName: transaction.currency },
        transactionSettlementResponse: { ultimateDebitorName: sender.name },
      };
      return {
        ...common,
        actionKey: ['fire a webhook', notice],
        existing: this.newTransfers(),
        sent: expectedRecord,
        identifyBy: 'id',
      };
    }
    return {
      ...common,
      record: ['order', order.reference],
      resultIfDoneByAnyone: async () => {
        const { order: current } = await firstValueFrom(this.admin.getOrderByReference(order.reference));
        return current && isPaidOut(current) ? current : undefined;
      },
    };
  }

  private newTransfers(): () => Promise<TransferRequest[]> {
    const query = { type: 'add-funds', transactionType: 'iban_to_wallet', listAll: false };
    return newRows(
      (from) => (page) => this.admin.getTransferRequests({ ...page, ...query, dateFrom: from?.getTime() }),
    );
  }

  private isComplete(step: number): boolean {
    const values = this.values();
    if (!steps[this.mode()][step].fields.every(({ key }) => values[key]?.trim())) return false;
    if (step > 0) return true;
    const hasAmount = this.mode() === 'out' || (!!this.amount() && !!this.currency());
    return hasAmount && !!this.selectedHandlingBank();
  }

  private clearOrder(): void {
    this.latestRequest++;
    this.fetchingOrderByRef.set(false);
    this.order.set(null);
  }
}
