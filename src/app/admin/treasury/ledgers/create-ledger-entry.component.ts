/*
 * Collects ledger lines in a form array and posts them all in one request. Each line is a group
 * made by createLine, and its fields drive the rest: choosing a currency or switching on
 * conversion loads rates through loadRate, while lineValues mirrors the array into a signal from
 * which the balances are computed. onSubmit stops at the first invalid line, otherwise turns the
 * lines into records with recordOf, checks for similar recent entries, sends the records and
 * closes the panel. A failure leaves the panel open with the lines as they were.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormArray, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';
import { map } from 'rxjs';

import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { PickerSearch } from '@app/core/lists/picker.search';
import { amountText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { type PageRequest, fetchAllRows, newRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { type Seen, duplicateCheck, oneDayAgo } from '@app/core/requests/seen';
import { getUserProfileData } from '@app/core/session/session.selector';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import { CurrencySelectorComponent } from '@app/domain/currencies/currency-selector/currency-selector.component';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { FixerService } from '@app/domain/orders/fixer.service';
import { moneyActions } from '@app/domain/wallets/money.action';
import {
  type LedgerAccount,
  type LedgerEntry,
  type LedgerEntryRecord,
  type LedgerRate,
  NO_RATE,
  RegisterParam,
  RegisterParamMapping,
  nameOfRegister,
} from './ledger';
import { LedgerService } from './ledger.service';
import { type LedgerLine, type LineGroup, balancesOf, createLine, recordOf } from './ledger.line';

/** Includes the currency in the name: an account may have several, and the selected option shows only its name. */
const optionOf = (account: LedgerAccount) => ({
  name: [account.name, account.currency].filter(Boolean).join(', '),
  value: account,
  detail: [account.bankName, account.accountNumber].filter(Boolean).join(', '),
});

/** Posts ledger lines manually, all at once. */
@Component({
  selector: 'app-create-ledger-entry',
  imports: [
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioAmountInputComponent,
    BrioButtonComponent,
    BrioIconComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSelectComponent,
    BrioSwitchComponent,
    CurrencySelectorComponent,
    ReactiveFormsModule,
  ],
  templateUrl: './create-ledger-entry.component.html',
})
export class CreateLedgerEntryComponent {
  private readonly panel = inject(DialogRef);
  private readonly ledger = inject(LedgerService);
  private readonly fixer = inject(FixerService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  private readonly currencies = this.store.selectSignal(getCurrencyData);
  private readonly operator = this.store.selectSignal(getUserProfileData);
  protected readonly money = moneyActions();
  private readonly checkDuplicates = duplicateCheck();
  protected readonly isDone = signal(false);

  protected readonly transactionTypes = [
    { name: 'Debit', value: 'DEBIT' },
    { name: 'Credit', value: 'CREDIT' },
  ];
  protected readonly registerTypes = [RegisterParam.OpAc, RegisterParam.LiqAc].map((value) => ({
    name: RegisterParamMapping[value],
    value,
  }));
  /**
   * Field initialisers run from top to bottom, so this array has to exist before addLedgerForm,
   * opened and lineValues, which all read it. It starts with one blank line, and deleteEntry never
   * removes the last one.
   */
  protected readonly lines = new FormArray<LineGroup>([createLine()]);
  protected readonly addLedgerForm = new FormGroup({ ledgerEntries: this.lines });
  protected readonly opened = signal<LineGroup | null>(this.lines.at(0));

  /**
   * Reads the raw value on each change instead of taking the emitted one, which would leave out
   * disabled controls. The initial value makes the balances available before the first edit.
   */
  private readonly lineValues = toSignal(this.lines.valueChanges.pipe(map(() => this.lines.getRawValue())), {
    initialValue: this.lines.getRawValue(),
  });
  /** How many rates are being loaded. Until they arrive, a line would be posted or copied without them. */
  protected readonly pendingRates = signal(0);
  protected readonly balances = computed(() => balancesOf(this.lineValues() as LedgerLine[]));

  /**
   * The two account requests wrap their rows differently: operating accounts come in result.items,
   * liquidity accounts in result itself. Both are reduced to a plain array here, so accountsOf can
   * return either search.
   */
  private readonly operatingAccounts = new PickerSearch(
    (text) => this.ledger.getOperatingAccounts(queryFor(text)).pipe(map(({ result }) => result.items)),
    0,
  );
  private readonly liquidityAccounts = new PickerSearch(
    (text) => this.ledger.getLiquidityAccounts(queryFor(text)).pipe(map(({ result }) => result)),
    0,
  );
  protected readonly bankAccountsLoading = computed(
    () => this.operatingAccounts.loading() || this.liquidityAccounts.loading(),
  );
  protected readonly amountText = amountText;
  protected readonly decimalsOf = decimalsOf;
  /**
   * Accounts are compared by id because a new search may deliver the same account as a different
   * object.
   */
  protected readonly isSameAccount = (a: LedgerAccount | null, b: LedgerAccount | null) => isSameId(a?.id, b?.id);

  protected addEntry(): void {
    this.append(createLine());
    this.toaster.success('Entry added successfully');
  }

  /**
   * The copy takes over the rates as they are now. A rate still loading for the original is
   * written to the original only, because loadRate holds on to the group it was called with.
   */
  protected copyEntry(line: LineGroup): void {
    this.append(createLine(line.getRawValue()));
    this.toaster.success('Entry copied successfully');
  }

  protected deleteEntry(index: number): void {
    // At least one line has to remain, since onSubmit reads the first record of the payload.
    if (this.lines.length < 2) return;
    this.lines.removeAt(index);
    this.toaster.success('Entry deleted successfully');
  }

  protected headingOf({ value }: LineGroup, index: number): string {
    const side = value.transactionType && (value.transactionType === 'DEBIT' ? 'Debit' : 'Credit');
    const amount = value.amount && amountText(value.amount, value.currency ?? '');
    return [`Line ${index + 1}`, [side, amount].filter(Boolean).join(' ')].filter(Boolean).join(': ');
  }

  // The account behind a line

  protected accountsOf({ value }: LineGroup): PickerSearch<LedgerAccount> | null {
    // There's no search until a register is chosen, so accountOptions then has no matches to
    // offer. Lines with the same register share one search, including its results.
    if (!value.register) return null;
    return value.register === RegisterParam.OpAc ? this.operatingAccounts : this.liquidityAccounts;
  }

  /** The selected account stays in the list, whatever is searched for. */
  protected accountOptions(line: LineGroup) {
    const [selected, matches] = [line.value.account, this.accountsOf(line)?.list() ?? []];
    // The matches may come from a search made for another line or with another text. Without the
    // selected account added in front, the select would have no option for its own value.
    const isMissing = selected && !matches.some(({ id }) => isSameId(id, selected.id));
    return (isMissing ? [selected, ...matches] : matches).map(optionOf);
  }

  // Currencies and rates

  protected listCurrenciesTo({ value }: LineGroup) {
    // The source currency is left out only while conversion is on. With it off, every currency is
    // offered, so the choice may equal a source that was set earlier; chooseCurrency deals with
    // that case.
    return this.currenciesWithout(value.isConversionRequired ? value.sourceCurrency : null);
  }

  protected listCurrenciesFrom({ value }: LineGroup) {
    return this.currenciesWithout(value.currency);
  }

  protected currencyOf(code: string | null | undefined): Currency | undefined {
    return this.currencies().find(({ currencyName }) => currencyName === code);
  }

  /**
   * The order matters: the new currency is set first, then a clashing source is cleared, and only
   * then are rates loaded. If a line converts from EUR and its currency becomes EUR, the source is
   * null by the time loadRate runs, so no market rate is requested.
   */
  protected chooseCurrency(line: LineGroup, { currencyName }: Currency): void {
    line.controls.currency.setValue(currencyName);
    // The source may still be set while hidden, and a currency can't be converted from itself.
    if (line.value.sourceCurrency === currencyName) line.patchValue({ sourceCurrency: null, sourceAmount: null });
    void this.currencyChange(line);
  }

  protected chooseSourceCurrency(line: LineGroup, { currencyName }: Currency): void {
    line.controls.sourceCurrency.setValue(currencyName);
    void this.setMarketFXRate(line);
  }

  protected async currencyChange(line: LineGroup): Promise<void> {
    // Both rates are cleared at once because the second is requested only after the first request
    // has ended. Otherwise the USD rate of the previous currency would stay in the line during
    // that time.
    line.patchValue({ marketFxRate: NO_RATE, usdEquivalentFxRate: NO_RATE });
    await this.setMarketFXRate(line);
    await this.loadRate(line, 'usdEquivalentFxRate', ({ currency }) => [currency, 'USD']);
  }

  protected setMarketFXRate(line: LineGroup): Promise<void> {
    return this.loadRate(line, 'marketFxRate', ({ sourceCurrency, currency }) => [sourceCurrency, currency]);
  }

  protected conversionRequiredValueChanged(line: LineGroup, isRequired: boolean): void {
    // The rules for the source amount depend on the switch, so the line is validated again before
    // sourceAmount.invalid is read. With conversion off, an empty amount is valid, but a typed 0.5
    // is still too small and gets cleared below.
    line.updateValueAndValidity();
    const { sourceAmount } = line.controls;
    if (isRequired) void this.currencyChange(line);
    // The field is hidden now, so nobody could see why the line is invalid.
    else if (sourceAmount.invalid) sourceAmount.setValue(null);
  }

  /**
   * A missing, null or zero rate is shown as NO_RATE, the same as one that hasn't been loaded.
   */
  protected rateText(rate: LedgerRate | null | undefined): string {
    return rate && rate !== NO_RATE ? rateFigure(rate) : NO_RATE;
  }

  protected async onSubmit(): Promise<void> {
    // Only the first invalid line is handled: its errors are made visible and it's opened. Nothing
    // has been sent or marked busy at this point, so returning needs no cleanup.
    const incomplete = this.lines.controls.find(({ invalid }) => invalid);
    if (incomplete) {
      incomplete.markAllAsTouched();
      return this.opened.set(incomplete);
    }
    const operatorUserId = this.operator()!.profile!.id!;
    const payload = this.lines.getRawValue().map((line) => recordOf(line, operatorUserId));
    // The first record stands for the whole batch in the duplicate check and when looking for an
    // existing entry. If three lines are posted and the first is a debit of 100 USD, the search is
    // for debits of 100 USD in that line's register.
    const [{ currency, register, amount, transactionType }] = payload;
    this.loader.setBusy();
    try {
      await this.money.run<unknown, Seen<readonly LedgerEntryRecord[]>>({
        actionKey: ['post to the ledger', payload],
        check: () =>
          this.checkDuplicates(payload, {
            recordLabel: 'ledger',
            // The request narrows by currency, register and date only, so the side and the amount
            // are compared here, after all pages have been fetched. The entry's amount is
            // converted to a number first, because the comparison is strict.
            findSimilar: async () =>
              (await fetchAllRows(this.entries(currency, register, oneDayAgo()))).filter(
                (entry) => entry.transactionType === transactionType && Number(entry.amount) === amount,
              ),
            keyOf: ({ id }) => id,
            dateOf: ({ createdAt }) => createdAt,
            describe: () => `${amountText(amount, currency)} was posted to the ${nameOfRegister(register)} register`,
          }),
        // The request is built from the value that money.run hands over, not from the payload
        // directly.
        send: (seen, sendMoneyRequest) => sendMoneyRequest(this.ledger.createLedgerEntry(seen)),
        existing: newRows((from) => this.entries(currency, register, from)),
        sent: payload[0],
        identifyBy: 'id',
        message: 'Ledger created successfully.',
      });
      this.isDone.set(true);
      this.close();
      this.toaster.success('Ledger created successfully.');
    } catch (failure) {
      this.toaster.error(messageOf(failure, 'Error occurred while creating ledger entry'));
    } finally {
      // Runs after success and failure alike, so the busy state set before the try block is
      // released exactly once.
      this.loader.unsetBusy();
    }
  }

  protected close(): void {
    this.panel.close();
  }

  /**
   * The new line goes to the end and becomes the opened one, for blank lines and copies alike.
   */
  private append(line: LineGroup): void {
    this.lines.push(line);
    this.opened.set(line);
  }

  private currenciesWithout(code: string | null | undefined): Currency[] {
    return this.currencies().filter(({ currencyName }) => currencyName !== code);
  }

  /** Loads a rate. The response is ignored if the line's currencies have changed in the meantime. */
  private async loadRate(
    line: LineGroup,
    field: 'marketFxRate' | 'usdEquivalentFxRate',
    pairOf: (line: LedgerLine) => (string | null)[],
  ): Promise<void> {
    // Remembers which currencies the request is for, as the operator can go on editing the line
    // while it runs.
    const pair = pairOf(line.getRawValue());
    // Compares the codes as joined text, reading the line afresh on each call. If EUR to USD was
    // requested and the source is now GBP, "GBP,USD" differs from "EUR,USD", so the late rate is
    // dropped and the newer call sets its own.
    const isPairUnchanged = () => `${pairOf(line.getRawValue())}` === `${pair}`;
    const [from, to] = pair.map((code) => this.currencyOf(code));
    // The old rate is cleared before the check below, so a line without a source currency, or with
    // a code that isn't in the currency list, ends up with NO_RATE instead of an outdated figure.
    line.controls[field].setValue(NO_RATE);
    if (!from || !to) return;
    this.loader.setBusy();
    // A count and not a flag, because several lines can load rates at the same time and the first
    // to finish mustn't end the waiting for the others.
    this.pendingRates.update((count) => count + 1);
    try {
      const { rate } = await this.fixer.getLiveRate(from, to, true);
      // An empty or zero rate isn't written, so the field keeps the NO_RATE set above.
      if (rate && isPairUnchanged()) line.controls[field].setValue(Number(rate));
    } catch (failure) {
      // An error about currencies the line no longer has would only confuse, so it isn't shown.
      if (isPairUnchanged()) this.toaster.error(messageOf(failure));
    } finally {
      this.pendingRates.update((count) => count - 1);
      this.loader.unsetBusy();
    }
  }

  /**
   * Returns a function that fetches one page of 50 entries, for helpers that do the paging
   * themselves. It goes by the number of rows to skip and ignores the first argument.
   */
  private entries(currency: string, register: string, from?: Date): PageRequest<LedgerEntry> {
    return (_, { skip }) =>
      this.ledger
        .getLedgerDetails({ take: 50, skip, currency, register, from })
        .pipe(map(({ response }) => ({ items: response.items, totalCount: response.metaData.totalItems })));
  }
}

/**
 * Declared below the class that uses it, which works because it's read only when a search runs,
 * after the module has been evaluated.
 */
const queryFor = (searchQuery: string) => ({ page: 1, searchQuery, listAll: true });
