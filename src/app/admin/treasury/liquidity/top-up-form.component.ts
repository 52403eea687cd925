/*
 * Edits the figures of a top-up as text and numbers, validates them, previews the outcome and
 * saves them. The form's value drives the computed currency options, rate hint and preview. Saving
 * splits into adding, which first looks for similar recent top-ups, and updating, which first
 * checks that the record hasn't changed. Both run as money actions that can recognise work already
 * done. A changed record found on the way becomes the new basis for the minimum amount and the
 * next attempt.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, OnInit, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';
import { map } from 'rxjs';
import { any, object } from 'zod';

import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { amountText, multiply, readTypedAmount, round, subtract } from '@app/core/format/amount';
import { FormHandler } from '@app/core/forms/form.handler';
import { onlyChanges, mergeKeepingTheirs } from '@app/core/helpers/changes';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows, newRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { type Seen, duplicateCheck, oneDayAgo, ensureUnchanged } from '@app/core/requests/seen';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import { CurrencySelectorComponent } from '@app/domain/currencies/currency-selector/currency-selector.component';
import { boughtAt, quotedPair, topUpProfit } from '@app/domain/orders/order.utils';
import { moneyActions } from '@app/domain/wallets/money.action';
import {
  type LiquidityProviderRecord,
  LiquidityService,
  type LiquidityTopUpRecord,
  type TopUpType,
} from '@app/admin/treasury/liquidity.service';

/**
 * The order matters: the preview unpacks the figures by position as paid, received, deal rate and
 * sell rate.
 */
const numberFields = ['topUpAmountFrom', 'topUpAmount', 'dealRate', 'sellRate'] as const;
/**
 * Amounts are held as typed text and rates as numbers, while null means that nothing is chosen or
 * entered yet. readForm turns them back into the record's numbers.
 */
type TopUpForm = Pick<LiquidityTopUpRecord, 'allocation' | 'reference' | 'tradeReference'> &
  Record<'providerId' | 'currencyFromId' | 'currencyToId', number | null> &
  Record<'topUpAmountFrom' | 'topUpAmount', string> &
  Record<'dealRate' | 'sellRate', number | null>;

/**
 * An empty field, or text that yields no number, becomes 0. It then fails the rules that ask for
 * more than 0.
 */
const numberOf = (figure: string | number | null) => readTypedAmount(figure ?? '') ?? 0;
const positiveNumber = (text: string) => any().refine((value) => numberOf(value) > 0, text);
/**
 * The explicit condition makes zod run this check whatever other problems it has found, so a
 * missing currency is reported together with them. The path puts the error on the amount field
 * instead of on the currency id.
 */
const currencyMissing = (field: (typeof numberFields)[number]) => ({
  when: () => true,
  path: [field],
  error: 'Choose a currency.',
});
/** How much the received amount may differ from the calculated one, relative to it, to allow for rounding. */
const TOLERANCE = 0.001;

/** Records currency bought from a provider, or corrects an earlier record. */
@Component({
  selector: 'app-top-up-form',
  imports: [
    BrioAmountInputComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    CurrencySelectorComponent,
    ReactiveFormsModule,
  ],
  templateUrl: './top-up-form.component.html',
})
export class TopUpFormComponent implements OnInit {
  /**
   * May be empty at first, since the opener sets the list once it has loaded. The options below
   * follow.
   */
  readonly providers = input.required<readonly LiquidityProviderRecord[]>();
  /** `undefined` for a new top-up. */
  readonly topUp = input<LiquidityTopUpRecord>();
  /**
   * Tells getTopUp which list to search when an existing top-up is read again.
   */
  readonly type = input<TopUpType>('Manual');
  readonly saved = output<LiquidityTopUpRecord>();
  protected readonly decimalsOf = decimalsOf;

  private readonly panel = inject(DialogRef);
  private readonly liquidity = inject(LiquidityService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly money = moneyActions();
  private readonly checkDuplicates = duplicateCheck();
  protected readonly isDone = signal(false);

  protected readonly form = FormHandler.formControlsV2<TopUpForm>({
    providerId: null,
    currencyFromId: null,
    currencyToId: null,
    topUpAmountFrom: '',
    topUpAmount: '',
    dealRate: null,
    sellRate: null,
    allocation: 'Exchange Now',
    reference: '',
    tradeReference: '',
  });
  /**
   * Takes the raw value, because the value that valueChanges emits leaves out disabled controls.
   */
  private readonly value = toSignal(this.form.valueChanges.pipe(map(() => this.form.getRawValue())), {
    initialValue: this.form.getRawValue(),
  });
  /** The top-up as last read, in case it has changed since the form was opened. */
  private readonly latestTopUp = linkedSignal(() => this.topUp());
  /** The amount that orders have already used. */
  protected readonly minTopUpAmount = computed(() => {
    // If 1,000 was bought and 400 remains, orders have used 600, and the amount can't go below
    // that. A new top-up has a minimum of 0.
    const { topUpAmount = 0, remainingAmount = 0 } = this.latestTopUp() ?? {};
    return subtract(topUpAmount, remainingAmount);
  });

  protected readonly providerOptions = computed(() =>
    this.providers().map(({ id, providerName }) => ({ name: providerName, value: id })),
  );
  /**
   * Each side leaves out the currency chosen on the other, so a currency can't be bought with
   * itself. While the other side is null, nothing is left out.
   */
  protected readonly fromOptions = computed(() => this.currenciesWithout(this.value().currencyToId));
  protected readonly toOptions = computed(() => this.currenciesWithout(this.value().currencyFromId));
  /**
   * An existing top-up may have an allocation other than the two standard ones. Adding it keeps it
   * selectable, and the set removes it if it's a duplicate.
   */
  protected readonly allocations = computed(() =>
    [...new Set(['Exchange Now', 'Exchange Later', this.topUp()?.allocation ?? 'Exchange Now'])].map((value) => ({
      name: value,
      value,
    })),
  );

  private readonly pair = computed(() => ({
    currencyFrom: this.currencyOf(this.value().currencyFromId),
    currencyTo: this.currencyOf(this.value().currencyToId),
  }));
  /** The direction of both rates, which is that of the orders that use the top-up. */
  protected readonly rateHint = computed(() => {
    // If the quoted pair runs from GBP to USD, the hint reads "USD for 1 GBP", whichever of the
    // two was paid.
    const { currencyFrom, currencyTo } = this.pair();
    if (!currencyFrom || !currencyTo) return '';
    const quoted = quotedPair({ currencyFrom, currencyTo });
    return `${quoted.currencyTo.currencyName} for 1 ${quoted.currencyFrom.currencyName}`;
  });

  /** Previews the result of the typed figures. */
  protected readonly outcome = computed(() => {
    const value = this.value();
    const [paid, received, dealRate, sellRate] = numberFields.map((name) => numberOf(value[name]));
    const [from, to] = [this.pair().currencyFrom?.currencyName, this.pair().currencyTo?.currencyName];
    if (!paid || !dealRate) return null;
    const pair = this.pair();
    const bought = round(boughtAt(pair, paid, dealRate));
    // Without a sell rate the profit is 0 and its text is empty, so an unfinished form isn't
    // marked as a loss.
    const profit = sellRate ? topUpProfit({ ...pair, topUpAmountFrom: paid, dealRate, sellRate }) : 0;
    // With 1,000 calculated, the tolerance is 1: receiving 1,001 is accepted and 1,002 is a
    // mismatch. An empty received amount isn't compared. Neither flag is part of the validation
    // schema, so they don't make the form invalid.
    return {
      bought: `${amountText(paid, from)} buys ${amountText(bought, to)} at the deal rate.`,
      profit: sellRate ? amountText(profit, to) : '',
      isMismatch: !!received && Math.abs(subtract(received, bought)) > multiply(bought, TOLERANCE),
      isLoss: profit < 0,
    };
  });

  ngOnInit(): void {
    const topUp = this.topUp();
    if (topUp) this.fill(topUp);
    // The minimum is read each time the rule runs, not once here, so it rises if a recheck finds
    // that orders have used more.
    const schema = object({
      providerId: any().refine((id) => !!id, 'Choose a provider.'),
      currencyFromId: any(),
      currencyToId: any(),
      topUpAmountFrom: positiveNumber('Enter an amount above 0.'),
      topUpAmount: positiveNumber('Enter an amount above 0.').refine(
        (value) => numberOf(value) >= this.minTopUpAmount(),
        {
          error: () => `Orders have already used ${amountText(this.minTopUpAmount())}. Enter at least that.`,
        },
      ),
      dealRate: positiveNumber('Enter a rate above 0.'),
      sellRate: positiveNumber('Enter a rate above 0.'),
    })
      .refine(({ currencyFromId }) => !!currencyFromId, currencyMissing('topUpAmountFrom'))
      .refine(({ currencyToId }) => !!currencyToId, currencyMissing('topUpAmount'));
    this.form.setValidators(FormHandler.validate(schema));
    // Setting validators doesn't run them. Without this call the form would keep its earlier
    // validity until the first change.
    this.form.updateValueAndValidity();
  }

  protected currencyOf(id: number | null | undefined): Currency | undefined {
    return this.currencies().find((currency) => currency.id === id);
  }

  protected async addEditTopUp(): Promise<void> {
    if (this.form.invalid) return;
    // Starts from the latest version read, so a second attempt after a recheck is compared with
    // the current record and not with the one first opened.
    const [topUp, values] = [this.latestTopUp(), this.readForm()];
    this.loader.setBusy();
    try {
      // Spreading the values over the top-up leaves fields without a control as they were, so only
      // the form's own fields can count as edited.
      const saved = await (topUp ? this.update(topUp, onlyChanges(topUp, { ...topUp, ...values })) : this.add(values));
      // Must come before close(), which destroys the component. If the panel was closed during the
      // request, nothing is emitted.
      if (!this.destroyRef.destroyed) this.saved.emit(saved);
      this.isDone.set(true);
      this.close();
      this.toaster.success(topUp ? 'Top-up changed' : 'Top-up added');
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  protected close(): void {
    this.panel.close();
  }

  private fill({ topUpAmountFrom, topUpAmount, ...topUp }: LiquidityTopUpRecord): void {
    // The amounts become text to suit their controls. patchValue ignores keys without a control,
    // such as id and createdAt, so the whole record can be passed.
    this.form.patchValue({ ...topUp, topUpAmountFrom: `${topUpAmountFrom}`, topUpAmount: `${topUpAmount}` });
  }

  private readForm(): Partial<LiquidityTopUpRecord> {
    const { topUpAmountFrom, topUpAmount, dealRate, sellRate, ...others } = this.form.getRawValue();
    const numbers = {
      topUpAmountFrom: numberOf(topUpAmountFrom),
      topUpAmount: numberOf(topUpAmount),
      dealRate: numberOf(dealRate),
      sellRate: numberOf(sellRate),
    };
    // The cast hides that the ids may be null in the form's type. addEditTopUp stops at an invalid
    // form, so the provider and both currencies are set by then.
    return { ...others, ...numbers } as Partial<LiquidityTopUpRecord>;
  }

  /** If the top-up has changed, shows the new values and keeps what was typed in other fields. */
  private recheck(topUp: LiquidityTopUpRecord, edited: object): Promise<Seen<LiquidityTopUpRecord['id']>> {
    // The remaining amount is always compared, since the minimum depends on it. Editing only the
    // sell rate compares those two fields, so a change to the trade reference by someone else
    // doesn't stop the save.
    const fields = ['remainingAmount', ...Object.keys(edited)] as (keyof LiquidityTopUpRecord)[];
    return ensureUnchanged(topUp.id, {
      recordLabel: 'top-up',
      shown: topUp,
      read: () => this.liquidity.getTopUp(topUp, this.type()),
      dependsOn: (version) => fields.map((field) => version[field]),
      show: (current) => {
        // A top-up that has been deleted leaves nothing to show, so the typed values stay as they
        // are.
        if (!current) return;
        // Set before the form is filled, because filling runs the validators and they need the new
        // minimum.
        this.latestTopUp.set(current);
        this.fill(mergeKeepingTheirs(current, topUp, { ...topUp, ...edited }));
        // Lets the opener update its lists with the current version, even though this user's edit
        // hasn't been saved.
        if (!this.destroyRef.destroyed) this.saved.emit(current);
      },
    });
  }

  private add(topUp: Partial<LiquidityTopUpRecord>): Promise<LiquidityTopUpRecord> {
    // Returns a page reader for a start date, or for no lower limit without one. Both the
    // duplicate check and the search for the new row use it. It reads manual top-ups, the type
    // that new ones get.
    const topUpsSince = (from?: Date) => (query: { page: number }) =>
      this.liquidity.getTopUpsList(from?.getTime(), undefined, 'Manual', query.page);
    // Two top-ups are similar if these five agree. Rates and references aren't compared, so the
    // same purchase under another reference is still pointed out.
    const fields = ['providerId', 'currencyFromId', 'currencyToId', 'topUpAmountFrom', 'topUpAmount'] as const;
    return this.money.run<LiquidityTopUpRecord, Seen<Partial<LiquidityTopUpRecord>>>({
      actionKey: ['add a top-up', topUp],
      check: () =>
        this.checkDuplicates(topUp, {
          recordLabel: 'top-up',
          // Reads every page of the past day's top-ups. Comparing through Number makes 1000 equal
          // to an amount that arrives as the text "1000.00".
          findSimilar: async () =>
            (await fetchAllRows(topUpsSince(oneDayAgo()))).filter((existing) =>
              fields.every((field) => Number(existing[field]) === Number(topUp[field])),
            ),
          keyOf: ({ id }) => id,
          dateOf: ({ createdAt }) => createdAt,
          describe: (existing) =>
            `${amountText(existing.topUpAmount, existing.currencyTo?.currencyName)} was added from this provider`,
        }),
      // Unwraps the response so that the result is a plain top-up, like the listed rows it may be
      // matched with by id.
      send: async (seen, sendMoneyRequest) => (await sendMoneyRequest(this.liquidity.addTopUp(seen))).newTopUp,
      existing: newRows(topUpsSince),
      sent: topUp,
      identifyBy: 'id',
      message: 'Top-up added',
    });
  }

  private update(topUp: LiquidityTopUpRecord, edited: Partial<LiquidityTopUpRecord>): Promise<LiquidityTopUpRecord> {
    return this.money.run<LiquidityTopUpRecord, Seen<LiquidityTopUpRecord['id']>>({
      record: ['top-up', topUp.id],
      check: () => this.recheck(topUp, edited),
      // Sends only the edited fields, under the id that the recheck returned.
      send: async (id, sendMoneyRequest) => (await sendMoneyRequest(this.liquidity.editTopUp(id, edited))).updatedTopup,
      resultIfDoneByAnyone: async () => {
        const current = await this.liquidity.getTopUp(topUp, this.type());
        // The edit counts as done if applying it to the current version changes nothing. With a
        // sell rate edited to 1.2 and 1.2 already stored, no changes are left and the current
        // top-up is the result. A different rate, or a deleted top-up, gives undefined.
        return current && !Object.keys(onlyChanges(current, { ...current, ...edited })).length ? current : undefined;
      },
      message: 'Top-up changed',
    });
  }

  private currenciesWithout(id: number | null): Currency[] {
    return this.currencies().filter((currency) => currency.id !== id);
  }
}
