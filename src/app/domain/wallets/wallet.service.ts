/*
 * Sends the requests for currencies, recipients, wallets, bank accounts, saved cards, marketplace
 * orders and withdrawals, and shapes their parameters and answers. Methods that return a promise
 * subscribe through `firstValueFrom`, while those that return an Observable leave subscribing to
 * the caller. Property names passed after the query, such as 'currencies', say where the rows are
 * in the response. Currencies and recipients also go to the store, and two flags record whether
 * they need loading again. Payments and decisions on withdrawals are wrapped by `asMoneyRequest`.
 */
import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { Observable, firstValueFrom, map, shareReplay, tap } from 'rxjs';

import { SetCurrencies } from '@app/domain/currencies/currencies.action';
import { type MoneyRequest, asMoneyRequest } from '@app/core/requests/money.request';
import { SetRecipients } from './recipients.action';
import type { AccountFormat } from './account.format';
import { type AccountOwner, type Recipient, type RecipientDraft, clientIdOf } from './recipient';
import type { UserProfile } from '@app/core/session/user.profile';
import { getAuthData } from '@app/core/session/auth.state';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import type { CardChange, CardPageRequest, SavedCard } from './saved.card.record';
import { environment } from '@env';
import { agreedEndpoints, endpoint, endpoints } from '@app/core/requests/endpoints';
import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import { type Page, type PageQuery, type PageRows, findRow } from '@app/core/requests/responses';
import type {
  BankAccountTransfer,
  BankAccountWithdrawal,
  BusinessTransfer,
  BusinessUser,
  ClassicPayout,
  PaymentResponse,
  WalletPaymentRequest,
  WalletPayout,
} from './wallet.payments';
import type { TransferRequest } from './transfer.request';
import type {
  MayNeedApproval,
  BankAccount,
  BankTransaction,
  LockedAmount,
  UsageClaim,
  Wallet,
  WalletBalance,
} from './wallet';
import { add, fixed, multiply, round, subtract } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { backEndClient, withCode } from '@app/core/requests/back.end.client';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import type { Seen } from '@app/core/requests/seen';

/**
 * Paths come from two tables. These groups belong to `endpoints`, so `wallets.all` is looked up in
 * a different table from `agreedEndpoints.wallets.accounts`, though both have a group of that
 * name.
 */
const { wallets, currencies, recipients, bankAccounts, savedCards, marketplace, withdrawals, companies } = endpoints;

interface AccountResponse {
  account: Recipient;
}

interface ExchangeClaimRequest {
  currencyFrom: string;
  currencyTo: string;
  destinationCountry: string;
  existingUsage?: { id?: string };
  companyId: number;
}

/**
 * `Omit` has to come first: a plain intersection would combine the two types of `currency` instead
 * of replacing one with the other.
 */
type WalletByCode = Omit<Wallet, 'currency'> & { currency: string };

/**
 * Each part can be `null` on its own, so a reader has to check them separately, even when there is
 * a response.
 */
interface PayoutRouting {
  queuingStatus: { isQueued?: { paymentQueued?: boolean } } | null;
  /** Who could carry out the payout, best first. */
  bestProviders: PayoutProvider[] | null;
  /** Where the payment has been so far, newest first. */
  paymentTracking: PaymentStep[] | null;
}

export interface PayoutProvider {
  name: string;
  /** The provider's fee, in the payout's currency. */
  fee?: number | string;
  /** How long the payment takes, such as "1 day". */
  duration?: string;
}

export interface PaymentStep {
  /** For example "handed_to_bank". */
  status: string;
  /** The provider that had the payment. */
  provider?: string;
  createdAt: string;
}

/**
 * A withdrawal stays in one currency, so `currency` replaces the pair; the destination, company
 * and existing usage are as for an exchange.
 */
type WithdrawalClaimRequest = Omit<ExchangeClaimRequest, 'currencyFrom' | 'currencyTo'> & { currency: string };

/** Currencies, wallets with their balances, bank accounts, recipients, and payments from a wallet. */
@Service()
export class WalletService {
  /**
   * Mirrors the store: true while its currency list isn't empty. After an empty list has been
   * loaded it stays false, so the next `getCurrencies` asks again.
   */
  isCurrenciesSet = false;
  /**
   * True if the recipients dispatched last by this service were the complete, unfiltered list. It
   * goes back to false when the session has no token.
   */
  areAccountsFetched = false;
  /**
   * The load in progress, shared by callers that arrive meanwhile, and `undefined` when there is
   * none.
   */
  private loadingCurrencies?: Promise<void>;

  private readonly api = backEndClient(environment.apiUrl);
  private readonly store = inject(Store);

  constructor() {
    // The store emits its current value on subscription and then its changes, so the flag is also
    // right if the currencies were loaded before this service existed.
    this.store.select(getCurrencyData).subscribe((list) => (this.isCurrenciesSet = list.length > 0));
    this.store.select(getAuthData).subscribe(({ token }) => {
      // Without this, the next user to sign in would be taken to have their accounts loaded
      // already. The currency flag needs no such reset, as it follows the store.
      if (!token) this.areAccountsFetched = false;
    });
  }

  // Currencies and recipients

  /** Loads the currencies once, however many callers need them. `forceReload` reloads them, as for operators who change them. */
  async getCurrencies(forceReload = false): Promise<void> {
    if (this.isCurrenciesSet && !forceReload) return;
    // Callers that arrive during a load get the same promise, and so does a forced reload: it
    // joins the load in progress instead of starting a second one. `finally` clears the field
    // after a failure too, so that the next call tries again rather than receiving the old error.
    this.loadingCurrencies ??= this.readCurrencies().finally(() => (this.loadingCurrencies = undefined));
    return this.loadingCurrencies;
  }

  private async readCurrencies(): Promise<void> {
    const response$ = this.api.list<{ currencies: Currency[] }>(agreedEndpoints.wallets.currencies, {}, 'currencies');
    // The dispatch happens before the promise resolves, so code that awaits `getCurrencies` can
    // read the currencies from the store right after it. If the request fails, nothing is
    // dispatched and the store keeps the list it had.
    this.store.dispatch(SetCurrencies((await firstValueFrom(response$)).currencies));
  }

  getCurrencyDetails(currencyId: number | string): Observable<{ currency: Currency }> {
    return this.api.one(endpoint(currencies.one, { currencyId }), 'currency');
  }

  getAccountRequirements(
    currencyName: string,
    beneficiaryCountryCode: string,
  ): Observable<{ instructions: AccountFormat[] }> {
    return this.api.list(
      endpoint(currencies.requirements, { currencyName }),
      { beneficiaryCountryCode },
      'instructions',
    );
  }

  /** Not used by any page yet. */
  async getAllUserAccounts(): Promise<void> {
    if (this.areAccountsFetched) return;
    const { items } = await firstValueFrom(this.api.list<Page<Recipient>>(agreedEndpoints.wallets.accounts));
    this.store.dispatch(SetRecipients([...items]));
    // Set last, so a failed request leaves it false and the next call loads the accounts again.
    this.areAccountsFetched = true;
  }

  /** The store then holds the requested page, so `areAccountsFetched` is only set for a complete list. */
  getBeneficiaries(query: Record<string, unknown> = {}): Observable<Page<Recipient>> {
    // Takes the paging keys out, so that what is left in `filters` are the conditions that narrow
    // the list.
    const { customPageSize: _, page: __, listAll: ___, ...filters } = query;
    // Blank values don't narrow anything: `{ page: 1, search: '' }` counts as unfiltered. `false`
    // and 0 do count as filters, so `{ isSelfAccount: false }` isn't the complete list.
    const unfiltered = Object.values(filters).every((value) => value === undefined || value === null || value === '');
    // `shareReplay` lets several subscribers to one returned Observable share a single request and
    // a single dispatch, and gives late subscribers the same page. It has to follow `tap`, or the
    // dispatch would be repeated for each of them. A new call to the method makes a new request.
    return this.api.list<Page<Recipient>>(agreedEndpoints.wallets.accounts, query).pipe(
      tap(({ items, metadata }) => {
        this.store.dispatch(SetRecipients([...items]));
        // With 50 rows of a total of 120 the flag becomes false, even if it was true before,
        // because the store now holds just those 50. With 120 of 120 it becomes true. If the
        // response gives no total, the rows received are taken to be all there are.
        this.areAccountsFetched = unfiltered && items.length >= (metadata?.total ?? items.length);
      }),
      shareReplay(1),
    );
  }

  /** Returns the current state of an account, or `undefined` if it has been deleted. */
  async getAccount(accountId: Recipient['id'], owner: AccountOwner): Promise<Recipient | undefined> {
    const userId = clientIdOf(owner);
    // `userId` is left out if the owner has no client ID. The lists below spread `query` after
    // `page`, so `listAll: false` holds whatever paging is asked for.
    const query = { listAll: false, accountId, ...(userId && { userId }) };
    const matches = ({ id }: Recipient) => isSameId(id, accountId);
    // The client's own accounts are in a separate list, and a colleague may have moved this account between the two.
    const lists = [true, false].map(
      (isSelfAccount) => (page: object) =>
        this.api.list<Page<Recipient>>(agreedEndpoints.wallets.accounts, { ...page, ...query, isSelfAccount }),
    );
    // The account comes first in its list. If it's missing from both, they are read to the end before it counts as deleted.
    const firstPages = await Promise.all(
      lists.map((loadPage) => firstValueFrom(loadPage({ page: 1, customPageSize: 50 }))),
    );
    const match = firstPages.flatMap(({ items }) => [...items]).find(matches);
    // A missing total counts as infinite here, the opposite of `getBeneficiaries`: without proof
    // that a list is complete, an account mustn't be reported as deleted. If both lists return 12
    // of 12 rows without a match, the answer is `undefined` straight away. If one returns 50 of
    // 80, the search goes on.
    if (match || firstPages.every(({ items, metadata }) => items.length >= (metadata?.total ?? Infinity))) return match;
    // Both lists are searched to a result before one is chosen, since the account may be in
    // either. `undefined` is left if neither has it.
    return (await Promise.all(lists.map((loadPage) => findRow(loadPage, matches)))).find((account) => !!account);
  }

  /**
   * Leaves the store and `areAccountsFetched` alone, so it can be used for a selection that
   * mustn't replace the recipients shown elsewhere.
   */
  getBeneficiariesSimple(query: object): Promise<Page<Recipient>> {
    return firstValueFrom(this.api.list<Page<Recipient>>(recipients.all, query));
  }

  /**
   * Like `updateAccount` and `deleteAccount`, this doesn't touch the store: its recipients stay as
   * they were until they are loaded again.
   */
  addAccount(account: RecipientDraft, otp?: string): Observable<AccountResponse> {
    return this.api.post(recipients.all, account, withCode(otp));
  }

  updateAccount(account: RecipientDraft & Pick<Recipient, 'id'>, otp?: string): Observable<Partial<AccountResponse>> {
    return this.api.put(endpoint(recipients.one, { id: account.id }), account, withCode(otp));
  }

  /** Not used by any page yet. */
  verifyAccount(accountId: number | string, otp: string): Observable<AccountResponse> {
    return this.api.post(endpoint(recipients.verify, { id: accountId }), {}, withCode(otp));
  }

  deleteAccount(accountId: Seen<number | string>, otp: string): Observable<unknown> {
    return this.api.delete(endpoint(recipients.one, { id: accountId }), withCode(otp));
  }

  getLastReference(reference: string): Observable<{ customReferenceLabel: string }> {
    return this.api.get(endpoint(recipients.lastReference, { reference }));
  }

  listUsersForWalletTransfer(search: string): Observable<{ users: BusinessUser[] }> {
    return this.api.list(wallets.businesses, { search }, 'users');
  }

  // Money that leaves a wallet

  requestRefundUnifiedApi(payout: WalletPayout): MoneyRequest<PaymentResponse> {
    // Translates the payout into the field names of `WalletPaymentRequest`. Of the recipient, just
    // the ID is sent. The code goes both into the body, as `verificationOTP`, and through
    // `withCode`; an empty code becomes `undefined`, which JSON leaves out.
    const { walletID, amount, account, customReferenceLabel, purposeId, key, otp, lfx_token } = payout;
    const payment: WalletPaymentRequest = {
      paymentType: 'walletPayout',
      sourceWalletId: walletID,
      sourceAmount: amount,
      targetAccountId: account.id,
      customPaymentReference: customReferenceLabel,
      purposeId,
      supportingDocS3Key: key,
      verificationOTP: otp || undefined,
      usageToken: lfx_token,
    };
    return asMoneyRequest(this.api.post(agreedEndpoints.payments.all, payment, withCode(otp)));
  }

  transferToWalletUnifiedApi(transfer: BusinessTransfer): MoneyRequest<PaymentResponse> {
    // Goes to the same endpoint as a payout, and `paymentType` tells the two apart. The code is
    // passed through `withCode` alone, not in the body as for a payout, and there is no usage
    // token.
    const { walletID, toUser, amount, purposeId, key, otp } = transfer;
    const payment: WalletPaymentRequest = {
      paymentType: 'walletToBusiness',
      sourceWalletId: walletID,
      targetCompanyId: toUser,
      sourceAmount: amount,
      purposeId,
      supportingDocS3Key: key,
    };
    return asMoneyRequest(this.api.post(agreedEndpoints.payments.all, payment, withCode(otp)));
  }

  /**
   * The wallet's ID moves into the path and everything else is sent under the caller's own names,
   * including the whole `account` and the `otp`. A field added to `ClassicPayout` therefore
   * reaches the back end without a change here, unlike in `requestRefundUnifiedApi`.
   */
  requestRefund({ walletID, ...refund }: ClassicPayout): MoneyRequest<PaymentResponse> {
    return asMoneyRequest(
      this.api.post(endpoint(agreedEndpoints.wallets.refund, { id: walletID }), refund, withCode(refund.otp)),
    );
  }

  /**
   * As in `requestRefund`, the ID goes into the path and the rest of the transfer, with its `otp`,
   * is the body.
   */
  transferToWallet({ walletID, ...transfer }: BusinessTransfer): MoneyRequest<PaymentResponse> {
    return asMoneyRequest(
      this.api.post(endpoint(agreedEndpoints.wallets.transfer, { id: walletID }), transfer, withCode(transfer.otp)),
    );
  }

  /**
   * The company's ID is needed twice: it's taken out to fill the path and then put back into the
   * body. `reserveClaimForExchange` does the same.
   */
  reserveClaimForWalletOut({ companyId, ...request }: WithdrawalClaimRequest): Promise<UsageClaim> {
    return firstValueFrom(
      this.api.post<UsageClaim>(endpoint(companies.withdrawalClaim, { companyId }), { ...request, companyId }),
    );
  }

  reserveClaimForExchange({ companyId, ...request }: ExchangeClaimRequest): Promise<UsageClaim> {
    return firstValueFrom(
      this.api.post<UsageClaim>(endpoint(companies.exchangeClaim, { companyId }), { ...request, companyId }),
    );
  }

  // Wallets

  getWallets(): Observable<{ items: Wallet[] }> {
    return this.api.list(wallets.all);
  }

  getAllWallets(query: object): Observable<Page<Wallet>> {
    return this.api.list(wallets.search, query);
  }

  /** In this response, a wallet's `currency` is the currency code. */
  fetchWalletsv2(companyId: number, limit = 10, offset = 0): Promise<{ items: PageRows<WalletByCode> }> {
    return firstValueFrom(
      this.api.list<{ items: PageRows<WalletByCode> }>(endpoint(wallets.ofCompany, { companyId }), { limit, offset }),
    );
  }

  /** The company's wallet in a currency, or none if it has no such wallet, however the back end reports that. */
  getWalletDetails(currencyId: number): Observable<{ wallet?: Wallet }> {
    // `maybe` also has to emit an object when there is no wallet, because
    // `getWalletDetailsWithBalance` reads `wallet` from whatever arrives.
    return this.api.maybe(endpoint(wallets.ofCurrency, { currencyId }));
  }

  async getWalletDetailsWithBalance(currencyId: number): Promise<Wallet | undefined> {
    return (await firstValueFrom(this.getWalletDetails(currencyId))).wallet;
  }

  getWalletById(walletId: string): Observable<{ result: Wallet }> {
    return this.api.one(endpoint(wallets.one, { walletId }), 'result');
  }

  /**
   * If a colleague has to approve the request, the response may come without a `wallet`.
   * `openWalletAction` takes its parameter type from this signature, so a change here changes that
   * action as well.
   */
  addWallets(wallet: {
    currencyId: number;
    userRecordId: string;
    customReferenceLabel: string;
  }): Observable<MayNeedApproval & { wallet?: Wallet }> {
    return this.api.post(wallets.all, wallet);
  }

  /**
   * `archiveWalletAction` passes the ID that its `check` returned, which ties the deletion to the
   * balance comparison made just before it.
   */
  deleteWallet(walletId: Seen<number>): Observable<unknown> {
    return this.api.delete(endpoint(wallets.one, { walletId }));
  }

  editLabel(walletId: number, customReferenceLabel: string): Promise<{ wallet?: Wallet }> {
    return firstValueFrom(
      this.api.patch<{ wallet?: Wallet }>(endpoint(wallets.label, { walletId }), { customReferenceLabel }),
    );
  }

  getWalletAccountModes(): Observable<{ accountModes: string[] }> {
    return this.api.list(wallets.modes, {}, 'accountModes');
  }

  /**
   * The two names at the end are a path: the rows are in `request.items`, one level deeper than in
   * a plain page. `userLockedBalanceLogs` names its rows in the same way.
   */
  getPendingRequest(query: object): Promise<{ request: Page<TransferRequest> }> {
    return firstValueFrom(
      this.api.list<{ request: Page<TransferRequest> }>(wallets.pending, query, 'request', 'items'),
    );
  }

  userLockedBalanceLogs(walletId: number, page: number): Observable<{ lockedAmountLogs: Page<LockedAmount> }> {
    return this.api.list(endpoint(wallets.lockedLogs, { walletId }), { page }, 'lockedAmountLogs', 'items');
  }

  getProofOfAccount(walletId: number): Promise<{ response?: { link: string } }> {
    return firstValueFrom(this.api.get<{ response?: { link: string } }>(endpoint(wallets.proof, { walletId })));
  }

  /** The response contains no balance if nothing is locked. */
  getLockedWalletBalance(walletId: number): Promise<{ lockedBalance?: { amount: string }[] }> {
    return firstValueFrom(
      this.api.get<{ lockedBalance?: { amount: string }[] }>(
        endpoint(agreedEndpoints.wallets.lockedBalance, { walletId }),
      ),
    );
  }

  /** The path contains the reference as the marketplace writes it. */
  getLockedBalanceByReference(reference: string): Promise<{ lockedBalance?: { amount: string } }> {
    return firstValueFrom(
      this.api.get<{ lockedBalance?: { amount: string } }>(
        endpoint(agreedEndpoints.wallets.lockedByReference, { reference }),
      ),
    );
  }

  /** What a wallet holds and how much of that is available, which is 0 if more is locked than there is. */
  async getWalletBalance(wallet: Pick<Wallet, 'id' | 'balance'>): Promise<WalletBalance> {
    const total = wallet.balance;
    const { lockedBalance } = await this.getLockedWalletBalance(wallet.id);
    // Reads the first entry of the list; a missing or empty list counts as 0. The lock is also
    // ignored if the balance is zero or not a number.
    const locked = Number(total) ? (lockedBalance?.[0]?.amount ?? 0) : 0;
    // A balance of 250.00 with 50.00 locked gives 200.00 available. With 30.00 and 50.00 the
    // difference is -20, which `Math.max` raises to 0. The total is reported without deducting the
    // lock.
    return { availableBalance: fixed(Math.max(0, subtract(total, locked))), totalBalance: fixed(total) };
  }

  getUserProfileById(profileId: number): Promise<{ profile: UserProfile }> {
    return firstValueFrom(
      this.api.one<{ profile: UserProfile }>(endpoint(agreedEndpoints.wallets.profile, { profileId }), 'profile'),
    );
  }

  // Bank accounts

  getWalletsToLink(): Promise<{ wallets: Wallet[] }> {
    return firstValueFrom(this.api.list<{ wallets: Wallet[] }>(wallets.linkable, {}, 'wallets'));
  }

  requestToLinkAccount(walletIds: number[]): Promise<unknown> {
    return firstValueFrom(this.api.post(wallets.linkable, { walletIds }));
  }

  linkIBAN(walletId: number, provider: string): Promise<{ wallet: Wallet }> {
    return firstValueFrom(this.api.post<{ wallet: Wallet }>(endpoint(wallets.iban, { walletId }), { provider }));
  }

  unLinkIBAN(virtualAccountId: number, code: ConfirmationCode): Promise<Pick<Wallet, 'walletAccounts'>> {
    // Requests that take a `ConfirmationCode` pass the path pattern and its values separately,
    // instead of filling the path with `endpoint` first.
    return firstValueFrom(this.api.requestWithCode(code, 'DELETE', bankAccounts.ibanLink, { virtualAccountId }));
  }

  unlinkAllIbans(companyId: number, code: ConfirmationCode): Promise<unknown> {
    return firstValueFrom(this.api.requestWithCode(code, 'DELETE', companies.ibans, { companyId }));
  }

  /** The platform's own accounts that receive payments in a currency. */
  getAdminAccount(currencyId: number): Observable<{ accounts: Recipient[] }> {
    return this.api.list(endpoint(currencies.receivingAccounts, { currencyId }), {}, 'accounts');
  }

  /**
   * Goes through `getBankBalance`, so the promise is rejected if the bank reports no balance.
   */
  getBalance(reference: string, type: string, currencyName: string): Promise<{ balance: number }> {
    return firstValueFrom(this.getBankBalance(reference, type, currencyName));
  }

  /** Throws if the response has no balance, as that must not look like an empty account. */
  getBankBalance(reference: string, type: string, currencyName: string): Observable<{ balance: number }> {
    const path = endpoint(bankAccounts.balance, { reference });
    return this.api.get<{ balance?: number | null }>(path, { type, currencyName }).pipe(
      map(({ balance }) => {
        // Checks the type rather than truthiness, so that a real balance of 0 passes. `null`, a
        // missing field and a number sent as text all throw.
        if (typeof balance !== 'number') throw new Error('The bank didn’t report the balance.');
        return { balance };
      }),
    );
  }

  getAllVirtualAccounts(query: object = {}): Observable<Page<BankAccount>> {
    return this.api.list(bankAccounts.all, query);
  }

  listVirtualAccounts(page: number): Promise<Page<BankAccount>> {
    return firstValueFrom(this.api.list<Page<BankAccount>>(bankAccounts.all, { page }));
  }

  createVirtualAccountRequests({ recipient, ...withdrawal }: BankAccountWithdrawal): MoneyRequest<object> {
    // Replaces the recipient that was checked with its bare ID, which is what the back end
    // expects. The paying account's ID is sent in the path and, as part of `withdrawal`, in the
    // body too.
    const request: BankAccountTransfer = { ...withdrawal, recipient: recipient.id };
    return asMoneyRequest(
      this.api.post<object>(endpoint(bankAccounts.transfers, { id: withdrawal.accountId }), request),
    );
  }

  /** Newest first. */
  getVirtualAccountRequests(
    accountId: number | string,
    page: PageQuery,
  ): Promise<Page<BankAccountTransfer & { id: number; createdAt?: string }>> {
    return firstValueFrom(
      this.api.list<Page<BankAccountTransfer & { id: number; createdAt?: string }>>(
        endpoint(bankAccounts.transfers, { id: accountId }),
        page,
      ),
    );
  }

  closeVirtualAccount(id: Seen<number>, code: ConfirmationCode): Promise<unknown> {
    return firstValueFrom(this.api.requestWithCode(code, 'POST', bankAccounts.close, { id }, {}));
  }

  reopenVirtualAccount(id: Seen<number>, code: ConfirmationCode): Promise<unknown> {
    return firstValueFrom(this.api.requestWithCode(code, 'POST', bankAccounts.reopen, { id }, {}));
  }

  editVirtualAccount(id: number, name: string): Promise<unknown> {
    return firstValueFrom(this.api.patch(endpoint(bankAccounts.one, { id }), { name }));
  }

  listVirtualAccountTransactions(
    accountId: number | string,
    page: number,
    pageSize: number,
    start: Date | null | undefined,
    end: Date | null | undefined,
    currencyName: string,
    virtualAccountId: number | string,
  ): Promise<{ transactions: { transactions: PageRows<BankTransaction> } }> {
    // The times are sent in UTC: midnight at UTC+2 becomes 22:00 on the day before. An open end of
    // the period is sent as empty text, and an invalid `Date` makes `toISOString` throw.
    const period = { start: start?.toISOString() ?? '', end: end?.toISOString() ?? '' };
    // The currency's name is sent as `type`. `virtualAccountId` belongs to the query, while
    // `accountId` fills the path below, so the two mustn't be swapped.
    const query = { page: `${page}`, pageSize: `${pageSize}`, ...period, type: currencyName, virtualAccountId };
    return firstValueFrom(
      this.api.list<{ transactions: { transactions: PageRows<BankTransaction> } }>(
        endpoint(agreedEndpoints.bankAccounts.transactions, { accountId }),
        query,
        'transactions',
        'transactions',
      ),
    );
  }

  /** Orders a statement. It's created later, and can be loaded with `getMccyDownloadStatement`. */
  listMccyVirtualAccountStatement(year: number, month: number, currency: string, iban: string): Promise<unknown> {
    // The IBAN is sent both in the path and in the query. The response isn't the statement itself,
    // so callers have nothing to show from it.
    return firstValueFrom(
      this.api.get(endpoint(agreedEndpoints.bankAccounts.statement, { iban }), { year, month, currency, iban }),
    );
  }

  getMccyDownloadStatement(iban: string): Promise<{ statements: { key: string }[] }> {
    return firstValueFrom(
      this.api.list<{ statements: { key: string }[] }>(endpoint(bankAccounts.statements, { iban }), {}, 'statements'),
    );
  }

  /** Not used by any page yet. */
  listFincrimeTransactions(accountId: number | string, page: number, pageSize: number): Promise<unknown> {
    const query = { page: `${page}`, pageSize: `${pageSize}` };
    return firstValueFrom(this.api.get(endpoint(agreedEndpoints.bankAccounts.crimeTransactions, { accountId }), query));
  }

  getAdditionalDetailsForToOrder(reference: string): Observable<{ response?: PayoutRouting }> {
    // Uses `maybe`, and `response` is optional as well, so a caller has to cope with a payment
    // that has no routing details.
    return this.api.maybe(endpoint(bankAccounts.paymentTracking, { reference }));
  }

  /** The report arrives later by email. */
  getReport({ format, ...report }: { format: { name: string; value: string }; otp?: string }): Promise<unknown> {
    // The back end gets the format's `value` instead of the whole object. `otp` stays in the body
    // through `report` and is passed to `withCode` as well.
    return firstValueFrom(
      this.api.post(agreedEndpoints.reports.own, { ...report, format: format.value }, withCode(report.otp)),
    );
  }

  // Cards that fund a wallet

  getAcquiredSavedCards(): Observable<{ savedCards: SavedCard[] }> {
    return this.api.list(savedCards.all, {}, 'savedCards');
  }

  /**
   * A resolved promise isn't proof of the change: the response can carry `success: false` with a
   * message. The same goes for `deleteAcquiredSavedCard`, which gives its reason in `error`.
   */
  updateAcquiredSavedCard(id: number | string, update: CardChange): Promise<{ success: boolean; message?: string }> {
    return firstValueFrom(
      this.api.patch<{ success: boolean; message?: string }>(endpoint(savedCards.one, { id }), update),
    );
  }

  deleteAcquiredSavedCard(id: number | string): Promise<{ success: boolean; error?: string }> {
    return firstValueFrom(this.api.delete<{ success: boolean; error?: string }>(endpoint(savedCards.one, { id })));
  }

  generateHppLink(payment: CardPageRequest): Promise<{ paymentLink: string }> {
    return firstValueFrom(this.api.post<{ paymentLink: string }>(wallets.cardPage, payment));
  }

  calculateCardTopUpFee(
    amount: number | string,
    currency?: Pick<Currency, 'isDecimal'>,
  ): { totalAmt: number; feeAmt: number } {
    const decimals = decimalsOf(currency);
    // Rounds to what the currency can express before working out the fee, so that the fee and the
    // total rest on the same amount. An empty amount counts as 0.
    const paid = round(amount || 0, decimals);
    // With two decimals, 100 gives 100 × 2.5 / 100 = 2.5 and a total of 102.5. In a currency
    // without decimals, 101 gives 2.525, which is rounded to 3, for a total of 104. The constant
    // is declared below the class, which works because it's read when the method runs, after the
    // module has loaded.
    const feeAmt = round(multiply(paid, CARD_FEE_PERCENT) / 100, decimals);
    return { totalAmt: add(paid, feeAmt), feeAmt };
  }

  // Marketplace. The types of its records belong to the orders, so each caller names them.

  getMarketplaceDataV2<Trade>(query: object): Promise<Page<Trade>> {
    return firstValueFrom(this.api.list<Page<Trade>>(marketplace.ordersV2, query));
  }

  getAllMarketplaceData<Trade>(query: object): Observable<Page<Trade>> {
    return this.api.list(marketplace.orders, query);
  }

  getActiveBiddings<Bid>(query: object): Observable<Page<Bid>> {
    return this.api.list(marketplace.activeBids, query);
  }

  /**
   * `orderId` is taken out to fill the path, and the remaining paging fields form the query.
   */
  getBiddings<Bid>({
    orderId,
    ...query
  }: {
    orderId: number | string;
    listAll: boolean;
    page?: number;
    customPageSize?: number;
  }): Observable<Page<Bid>> {
    return this.api.list(endpoint(marketplace.bids, { orderId }), query);
  }

  getFavCurrencies(): Observable<{ favCurrencies: string[] }> {
    return this.api.list(currencies.favourites, {}, 'favCurrencies');
  }

  updateFavCurrencies(favCurrencies: string[]): Observable<unknown> {
    // Sends the list as given, not the difference from the previous one.
    return this.api.put(currencies.favourites, { favCurrencies });
  }

  getFavCurrencyOrderCount(
    favCurrencies: { currencyId: number; currencyName: string }[],
  ): Observable<{ countData?: { currencyName: string; buy: number; sell: number }[][] }> {
    return this.api.post(currencies.favouriteCounts, { favCurrencies });
  }

  // What operators do with a client's withdrawal

  /** Sends the `state` that the operator saw, so that a late request can't override a decision made since. */
  acknowledgeWithdrawalRequest(
    id: Seen<number | string>,
    code: ConfirmationCode,
    state?: string,
  ): MoneyRequest<unknown> {
    // This decision needs a confirmation code, unlike those below. If the caller leaves out
    // `state`, JSON drops it and the request no longer says what the operator saw.
    return asMoneyRequest(this.api.requestWithCode(code, 'POST', withdrawals.acknowledge, { id }, { state }));
  }

  /**
   * This and the following decisions send no body: the path alone says what is decided and for
   * which withdrawal. `Seen` in the signature asks for an ID from a check of the current record,
   * not one taken straight from a list.
   */
  disputeWithdrawalRequest(id: Seen<number | string>): MoneyRequest<unknown> {
    return asMoneyRequest(this.api.post(endpoint(withdrawals.dispute, { id })));
  }

  rejectWithdrawalRequest(id: Seen<number | string>): MoneyRequest<unknown> {
    return asMoneyRequest(this.api.post(endpoint(withdrawals.reject, { id })));
  }

  holdWithdrawalRequest(id: Seen<number | string>): MoneyRequest<unknown> {
    return asMoneyRequest(this.api.post(endpoint(withdrawals.hold, { id })));
  }

  unholdWithdrawalRequest(id: Seen<number | string>): MoneyRequest<unknown> {
    return asMoneyRequest(this.api.post(endpoint(withdrawals.unhold, { id })));
  }

  unFreezeWithdrawalRequest(id: Seen<number | string>): MoneyRequest<unknown> {
    return asMoneyRequest(this.api.post(endpoint(withdrawals.unfreeze, { id })));
  }

  markAsCompletedWithdrawalRequest(id: Seen<number | string>): MoneyRequest<unknown> {
    return asMoneyRequest(this.api.post(endpoint(withdrawals.complete, { id })));
  }
}

/** The card acquirer's fee for a top-up. */
const CARD_FEE_PERCENT = 2.5;
