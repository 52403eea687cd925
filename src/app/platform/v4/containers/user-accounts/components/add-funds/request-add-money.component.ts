/*
 * Shows the bank account that should receive a requested payment and records the client's transfer
 * to it. A request with a currency triggers load(), which fills `accounts`. From there a chain of
 * computed signals narrows the list by amount and kind, picks one account and derives the lines on
 * screen. Submitting combines that account, the request and the form into one payload, and the
 * request that comes back is emitted to the parent. `busy` is true while this runs.
 */
import {
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  model,
  output,
  signal,
  untracked,
} from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { firstValueFrom } from 'rxjs';

import { DetailLinesComponent } from '@app/shared/components/detail-lines.component';
import { SsiBankMessageComponent } from '@app/shared/components/ssi-bank-message.component';
import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/shared/data/ga.tracker';
import type { AnyRecord } from '@app/shared/models/money';
import { Page, UserJourney, UserSubJourney } from '@app/shared/models/mparticle';
import { GoogleAnalytics } from '@app/shared/services/google.analytics';
import { RegistrationService } from '@app/shared/services/registration.service';
import { ToasterService } from '@app/shared/services/toaster.service';
import { TransferRequestService } from '@app/shared/services/transfer.request.service';
import { WalletService } from '@app/shared/services/wallet.service';
import { AccountUtils, CollectionAccount } from '@app/shared/utilities/account.utils';
import { messageOf } from '@app/shared/utilities/failure';
import { Mparticle } from '@app/shared/utilities/mparticle';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';

type ReceivingAccount = AnyRecord & CollectionAccount;

/**
 * A function, so that each field gets a control of its own. Being non-nullable, a control returns
 * to an empty string on reset instead of null.
 */
const required = () => new FormControl('', { nonNullable: true, validators: Validators.required });

/** Where to send the money of a request, and from which account it comes. */
@Component({
  selector: 'v-request-add-money',
  imports: [
    BrioInputComponent,
    BrioPillsComponent,
    BrioSelectComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    DetailLinesComponent,
    ReactiveFormsModule,
    SsiBankMessageComponent,
  ],
  host: { class: 'flex flex-col gap-5' },
  template: `
    <br-pills class="-ml-3" label="Where you send from" [options]="kinds" [(value)]="incoming_capability" />
    @if (failure(); as text) {
      <br-state kind="failed" heading="Our account did not load" [text]="text" (action)="load()" />
    } @else if (!accounts()) {
      <br-skeleton rows="4" />
    } @else if (account()) {
      <p class="text-ink-soft">
        Please do not forget to add this Reference Number in the notes of your transaction. This will help us quickly
        process your funds.
      </p>
      @if (suiting().length > 1) {
        <br-select label="Our bank" [options]="banks()" [(value)]="accountId" />
      }
      <app-detail-lines [lines]="bankDetail()" />
      <v-ssi-bank-message />
      <form
        id="fund-transfer"
        class="flex flex-col gap-5 border-t border-line pt-5"
        [formGroup]="accountForm"
        (ngSubmit)="onSubmit()"
      >
        <h3 class="font-bold">Your account</h3>
        <br-input formControlName="representativeName" label="Account holder" [error]="errors" />
        <br-input formControlName="accountNumber" label="Account number or IBAN" [error]="errors" />
        <br-input formControlName="bankName" label="Bank" [error]="errors" />
        <br-select
          formControlName="sourceCountry"
          label="Country of the bank"
          [options]="countries()"
          [error]="errors"
        />
        <br-input formControlName="transactionID" label="Transaction ID of your bank" optional />
      </form>
    } @else {
      <br-state
        heading="No account for this payment"
        text="We cannot take this amount in this way. Choose the other way, or write to our support."
      />
    }
  `,
})
export class RequestAddMoneyComponent {
  readonly request = input.required<AnyRecord>();
  /**
   * Two-way, so the parent can follow the submission. The form has no button of its own, but one
   * outside it can submit it by the form's id, `fund-transfer`.
   */
  readonly busy = model(false);
  /** The request, once the transfer has been recorded with it. */
  readonly onProceedCallback = output<AnyRecord>();

  private readonly wallets = inject(WalletService);
  private readonly requests = inject(TransferRequestService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly toaster = inject(ToasterService);

  protected readonly kinds = [
    { name: 'From a bank in the same country', value: 'local' },
    { name: 'From abroad', value: 'international' },
  ];
  /**
   * The key has to match the error that Validators.required sets.
   */
  protected readonly errors = { required: 'This is needed to match your payment.' };
  /**
   * Set by the pills. Its values are compared with the field of the same name in each account.
   */
  protected readonly incoming_capability = signal('local');
  protected readonly failure = signal('');
  /**
   * Undefined means not loaded yet and shows the skeleton. An empty list means that no account
   * fits and leads to the message about it.
   */
  protected readonly accounts = signal<ReceivingAccount[] | undefined>(undefined);
  protected readonly countries = signal<{ name: string; value: string }[]>([]);
  protected readonly suiting = computed(() => {
    const ofAmount = AccountUtils.filterByAmount(this.accounts() ?? [], this.request().amount);
    const kinds = ['all', this.incoming_capability()];
    // With `local` chosen, accounts marked `all` or `local` remain. One marked `international`
    // drops out, and so does one without a mark, because its empty string is in neither place.
    return ofAmount.filter(({ incoming_capability }) => kinds.includes(incoming_capability ?? ''));
  });
  protected readonly banks = computed(() => this.suiting().map(({ id, bankName }) => ({ name: bankName, value: id })));
  /**
   * The select can write to it, but each new result of `suiting` sets it back to the first
   * account. If 9 was picked from accounts 7 and 9 and the client then switches the kind, the
   * first account of the new list is chosen, so the id does not point to an account that is no
   * longer offered.
   */
  protected readonly accountId = linkedSignal(() => this.suiting()[0]?.id);
  /**
   * Undefined when nothing suits. The template then shows a message instead of the form, and
   * onSubmit stops.
   */
  protected readonly account = computed(() => this.suiting().find(({ id }) => id === this.accountId()));
  /**
   * The two `nationalId` fields differ: the one of the currency is the label, and the one of the
   * account is the value. The empty defaults replace undefined but not null.
   */
  protected readonly bankDetail = computed(() => {
    const { accountNumber = '', bankName = '', nationalId = '', currency } = this.account() ?? {};
    return [
      { label: 'Reference Number', value: this.request().reference ?? '' },
      { label: 'Account Number', value: accountNumber },
      { label: 'Bank Name', value: bankName },
      { label: currency?.nationalId ?? 'Bank code', value: nationalId },
    ];
  });
  /**
   * These names go into the payload unchanged through transfer(), so renaming a control also
   * changes what is sent.
   */
  protected readonly accountForm = new FormGroup({
    representativeName: required(),
    accountNumber: required(),
    bankName: required(),
    sourceCountry: required(),
    transactionID: new FormControl('', { nonNullable: true }),
  });

  constructor() {
    // Requested once, independently of the accounts. A failure shows a toast and leaves the rest
    // of the panel usable for reading the bank details.
    inject(RegistrationService)
      .getCountries()
      .then((names) => this.countries.set(names.map((name) => ({ name, value: name }))))
      .catch((failure) => this.toaster.error(messageOf(failure)));
    effect(() => {
      // Runs again for each new request object, even if its currency is the same. `untracked`
      // keeps the signals that load() reads before its first await from triggering the effect too.
      // Without a currency nothing is loaded.
      if (this.request().currencyId) untracked(() => void this.load());
    });
  }

  protected async load(): Promise<void> {
    // Cleared first, so that trying again replaces the failure message with the skeleton, or with
    // accounts loaded earlier.
    this.failure.set('');
    try {
      const { accounts } = await firstValueFrom(this.wallets.getAdminAccount(this.request().currencyId));
      this.accounts.set(AccountUtils.filterByFundTypeWallet(accounts as ReceivingAccount[]));
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }

  protected async onSubmit(): Promise<void> {
    // Marks the fields that the client never visited as well, so that their errors can show.
    this.accountForm.markAllAsTouched();
    const account = this.account();
    // No await lies between this check and setting `busy`, so a second submit during the request
    // ends here. Incomplete forms end here too, before anything is tracked.
    if (this.accountForm.invalid || !account || this.busy()) return;
    this.trackGA(GA_EVENTS.CLICK);
    // Not awaited, and sent before the request, so it is recorded even if the transfer then fails.
    void Mparticle.track(
      UserJourney.ADD_WALLET_AND_FUNDS,
      UserSubJourney.ADDING_FUNDS,
      Page.COLLECT_AND_HOLD,
      'COMPLETED  _ADD_FUNDS',
    );
    this.busy.set(true);
    try {
      const { request } = await firstValueFrom(
        this.requests.addTransaction(this.transfer(account), this.request().id!),
      );
      this.trackGA(GA_EVENTS.SUCCESS);
      // Emits the request from the response, not the input, so the parent gets the state after
      // recording.
      this.onProceedCallback.emit(request);
    } catch (failure) {
      this.trackGA(GA_EVENTS.FAILURE);
      this.toaster.error(messageOf(failure, 'Some error occurred'));
    } finally {
      // Runs after success and failure alike, so the client can submit again after an error.
      this.busy.set(false);
    }
  }

  /**
   * Builds the payload from three sources: the id of the chosen account is the destination, the
   * form describes where the money comes from, and amount and currency are those of the request.
   */
  private transfer({ id: accountToID }: ReceivingAccount) {
    const { amount, currencyId, currency, type } = this.request();
    // Takes the transaction ID out of the form values, because it belongs to `transaction`. The
    // four remaining fields describe the client's account and go into `accountFrom`.
    const { transactionID, ...account } = this.accountForm.getRawValue();
    return {
      accountToID,
      accountFrom: { ...account, isSelfAccount: true, currencyId, currencyName: currency?.currencyName },
      transaction: { transactionID, amount, paymentGateway: null, gatewayTransactionID: null },
      useGateway: false,
      mode: type,
    };
  }

  /**
   * A submission that passes the checks leaves two events: the click, and then success or failure.
   */
  private trackGA(action: string): void {
    this.analytics.trackEvent(GA_CATEGORY.ADD_MONEY_WALLET_DETAILS, action, GA_LABEL.ADD_MONEY_SIDE_PANEL);
  }
}
