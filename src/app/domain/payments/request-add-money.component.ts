/*
 * Shows the account that a request has to be paid into and records the transfer the user reports.
 * The nested `ReceivingAccountComponent` finds that account; `account` reads it from there and
 * feeds both the bank details and the transfer. On submit, the request is compared with its
 * current state before the transfer is sent, and the resulting request goes to the host. Since the
 * component can be closed while this runs, outputs are only used after checking that it still
 * exists.
 */
import {
  Component,
  DestroyRef,
  booleanAttribute,
  computed,
  inject,
  input,
  model,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { FormGroup, ReactiveFormsModule } from '@angular/forms';
import { firstValueFrom } from 'rxjs';

import {
  PayerAccountComponent,
  payerErrors,
  payerFields,
  requiredControl,
} from '@app/domain/payments/receiving-account/payer-account.component';
import { countryOption } from '@app/core/countries/country.names';
import { bankCodeName } from '@app/core/format/bank.text';
import { ReceivingAccountComponent } from '@app/domain/payments/receiving-account/receiving-account.component';
import { DetailLinesComponent } from '@app/domain/wallets/detail-lines.component';
import { SsiBankMessageComponent } from '@app/domain/wallets/ssi-bank-message.component';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import type { FundTransfer } from '@app/domain/wallets/wallet.payments';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import type { Recipient } from '@app/domain/wallets/recipient';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { RegistrationService } from '@app/domain/people/registration.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TransferRequestService } from '@app/domain/payments/transfer.request.service';
import { ensureUnchanged } from '@app/core/requests/seen';
import { onceOnly } from '@app/core/requests/once.only';
import { messageOf } from '@app/core/requests/failure';
import { Mparticle } from '@app/core/analytics/mparticle';
import { BrioSelectComponent } from '@brio/select.component';

const REMINDER =
  'Please do not forget to add this Reference Number in the notes of your transaction. This will help us quickly process your funds.';

/** Shows where to send the money for a request, and asks which account it comes from. */
@Component({
  selector: 'v-request-add-money',
  imports: [
    BrioSelectComponent,
    DetailLinesComponent,
    PayerAccountComponent,
    ReactiveFormsModule,
    ReceivingAccountComponent,
    SsiBankMessageComponent,
  ],
  host: { class: 'block', '[class.md:my-4]': 'isInline() === false' },
  template: `
    <v-receiving-account
      fundType="wallets"
      [currency]="request().currency"
      [amount]="request().amount"
      [reference]="request().reference"
    >
      <app-detail-lines [lines]="bankDetail()" />
      <v-ssi-bank-message />
      <form id="fund-transfer" [formGroup]="accountForm" (ngSubmit)="onSubmit()">
        <v-payer-account>
          <br-select
            formControlName="sourceCountry"
            label="Country of the bank"
            [options]="countries()"
            [error]="errors"
          />
        </v-payer-account>
      </form>
    </v-receiving-account>
  `,
})
export class RequestAddMoneyComponent {
  readonly request = input.required<TransferRequest>();
  /** Whether this is inside another panel, which has its own margins. */
  readonly isInline = input<boolean>();
  /** Also shows the narration that the transfer needs. */
  readonly detailed = input(false, { transform: booleanAttribute });
  /**
   * Two-way, so the host can follow it. While it is true, from either side, `onSubmit` does
   * nothing.
   */
  readonly busy = model(false);
  /** The request, once its transfer has been recorded or if it has changed in the meantime. */
  readonly onProceedCallback = output<TransferRequest>();

  private readonly destroyRef = inject(DestroyRef);
  private readonly requests = inject(TransferRequestService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly toaster = inject(ToasterService);
  private readonly reporting = onceOnly();
  private readonly isOperator = inject(AuthenticatorService).isAdmin();

  protected readonly errors = payerErrors;
  protected readonly countries = signal<{ name: string; value: string }[]>([]);
  private readonly receivingAccount = viewChild(ReceivingAccountComponent);
  /**
   * `undefined` until the nested component exists and has found an account. Nothing can be
   * submitted before that.
   */
  readonly account = computed(() => this.receivingAccount()?.account());
  /**
   * Without an account, the lines are still built, with empty values, so the template needs no
   * case for it.
   */
  protected readonly bankDetail = computed(() => {
    const account = this.account();
    const { accountNumber, bankName, nationalId, customLabel }: Partial<Recipient> = account ?? {};
    // `||` rather than `??`, so an empty company name also falls back to the title.
    const holder = account?.beneficiaryCompanyName || AccountUtils.getTitle(account);
    return [
      { label: 'Reference Number', value: this.request().reference, note: REMINDER },
      { label: 'Account Name', value: holder },
      { label: 'Account Number', value: accountNumber ?? '' },
      { label: 'Bank Name', value: bankName ?? '' },
      { label: bankCodeName(account ?? {}), value: nationalId ?? '' },
      ...(this.detailed() && customLabel ? [{ label: 'Narration', value: customLabel }] : []),
    ];
  });
  /**
   * `sourceCountry` isn't part of `payerFields`; its select is passed into `v-payer-account` as
   * content.
   */
  protected readonly accountForm = new FormGroup({ ...payerFields(), sourceCountry: requiredControl() });

  /**
   * The country name serves as both label and value, so the name is what gets sent as
   * `sourceCountry`. If loading fails, the list stays empty and a message is shown.
   */
  constructor() {
    inject(RegistrationService)
      .getCountries()
      .then((names) => this.countries.set(names.map((name) => countryOption(name, name))))
      .catch((failure) => this.toaster.error(messageOf(failure)));
  }

  /**
   * Touching the fields comes first, so that their errors appear even if the method then stops.
   * The checks come before tracking, so an incomplete form isn't counted as a click.
   */
  protected async onSubmit(): Promise<void> {
    this.accountForm.markAllAsTouched();
    const account = this.account();
    if (this.accountForm.invalid || !account || this.busy()) return;
    this.trackGA(GA_EVENTS.CLICK);
    void Mparticle.track(
      UserJourney.ADD_WALLET_AND_FUNDS,
      UserSubJourney.ADDING_FUNDS,
      Page.COLLECT_AND_HOLD,
      'COMPLETED  _ADD_FUNDS',
    );
    // Set before the first `await`, so a second submit stops at the check above.
    this.busy.set(true);
    try {
      // The request and the transfer are fixed here, before anything is awaited. Later edits in
      // the form or a new `request` input don't alter what is compared and sent.
      const shown = this.request();
      const { id } = shown;
      const transfer = this.buildTransfer(account);
      const read = async () => (await firstValueFrom(this.requests.getRequestById(id))).request;
      const request = await this.reporting.run({
        record: ['request', id],
        check: () =>
          ensureUnchanged(id, {
            recordLabel: 'request',
            shown,
            read,
            // Only these three count as a change. `!!` reduces the last two to whether they exist:
            // `null` and `undefined` are equal, and other details within a transaction don't
            // matter.
            dependsOn: ({ state, archive, transaction }) => [state, !!archive, !!transaction],
            // Gives the host the current request in place of the outdated one. Emitting from a
            // destroyed component would throw an error.
            show: (current) => current && !this.destroyRef.destroyed && this.onProceedCallback.emit(current),
          }),
        // `seenId` is passed on to the back end along with the transfer.
        send: async (seenId) => (await firstValueFrom(this.requests.addTransaction(transfer, seenId))).request,
        // Reads the request afresh. If it has a transaction, the transfer has been recorded, and
        // this request is the result; otherwise the result is empty.
        resultIfDone: async () => {
          const request = await read();
          return request.transaction && request;
        },
        message: this.isOperator
          ? `The transfer for ${this.request().reference} has been recorded.`
          : 'Thank you. We’ll add the money to your wallet as soon as it arrives.',
      });
      this.trackGA(GA_EVENTS.SUCCESS);
      if (!this.destroyRef.destroyed) this.onProceedCallback.emit(request);
    } catch (failure) {
      // Reached by a failure of any step above, including the comparison, not just of sending.
      this.trackGA(GA_EVENTS.FAILURE);
      this.toaster.error(messageOf(failure, 'Some error occurred'));
    } finally {
      // Runs after success and failure alike, so the form can be used again. Setting a model also
      // emits, hence the check.
      if (!this.destroyRef.destroyed) this.busy.set(false);
    }
  }

  /**
   * Splits the form: `transactionID` goes into the transaction, and the holder, account number,
   * bank and country describe the account the money comes from. Amount, currency and mode are
   * taken from the request, so the user can't enter a different sum here.
   */
  private buildTransfer({ id: accountToID }: Recipient): FundTransfer {
    const { amount, currencyId, currency, type } = this.request();
    const { transactionID, ...account } = this.accountForm.getRawValue();
    return {
      accountToID,
      accountFrom: { ...account, isSelfAccount: true, currencyId, currencyName: currency.currencyName },
      transaction: { transactionID, amount, paymentGateway: null, gatewayTransactionID: null },
      useGateway: false,
      mode: type,
    };
  }

  private trackGA(action: string): void {
    this.analytics.trackEvent(GA_CATEGORY.ADD_MONEY_WALLET_DETAILS, action, GA_LABEL.ADD_MONEY_SIDE_PANEL);
  }
}
