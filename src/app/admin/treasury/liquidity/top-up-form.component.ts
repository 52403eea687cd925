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
import { fetchAllRows, newRows } from '@app/core/requests/answers';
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

const figures = ['topUpAmountFrom', 'topUpAmount', 'dealRate', 'sellRate'] as const;
type TopUpForm = Pick<LiquidityTopUpRecord, 'allocation' | 'reference' | 'tradeReference'> &
  Record<'providerId' | 'currencyFromId' | 'currencyToId', number | null> &
  Record<'topUpAmountFrom' | 'topUpAmount', string> &
  Record<'dealRate' | 'sellRate', number | null>;

const typed = (figure: string | number | null) => readTypedAmount(figure ?? '') ?? 0;
const above0 = (text: string) => any().refine((value) => typed(value) > 0, text);
const noCurrency = (field: (typeof figures)[number]) => ({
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
  readonly providers = input.required<readonly LiquidityProviderRecord[]>();
  /** `undefined` for a new top-up. */
  readonly topUp = input<LiquidityTopUpRecord>();
  readonly type = input<TopUpType>('Manual');
  readonly saved = output<LiquidityTopUpRecord>();
  protected readonly decimalsOf = decimalsOf;

  private readonly panel = inject(DialogRef);
  private readonly liquidity = inject(LiquidityService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly page = inject(DestroyRef);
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
  private readonly value = toSignal(this.form.valueChanges.pipe(map(() => this.form.getRawValue())), {
    initialValue: this.form.getRawValue(),
  });
  /** The top-up as last read, in case it has changed since the form was opened. */
  private readonly held = linkedSignal(() => this.topUp());
  /** The amount that orders have already used. */
  protected readonly minTopUpAmount = computed(() => {
    const { topUpAmount = 0, remainingAmount = 0 } = this.held() ?? {};
    return subtract(topUpAmount, remainingAmount);
  });

  protected readonly providerOptions = computed(() =>
    this.providers().map(({ id, providerName }) => ({ name: providerName, value: id })),
  );
  protected readonly fromOptions = computed(() => this.without(this.value().currencyToId));
  protected readonly toOptions = computed(() => this.without(this.value().currencyFromId));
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
    const { currencyFrom, currencyTo } = this.pair();
    if (!currencyFrom || !currencyTo) return '';
    const quoted = quotedPair({ currencyFrom, currencyTo });
    return `${quoted.currencyTo.currencyName} for 1 ${quoted.currencyFrom.currencyName}`;
  });

  /** Previews the result of the typed figures. */
  protected readonly outcome = computed(() => {
    const value = this.value();
    const [paid, received, dealRate, sellRate] = figures.map((name) => typed(value[name]));
    const [from, to] = [this.pair().currencyFrom?.currencyName, this.pair().currencyTo?.currencyName];
    if (!paid || !dealRate) return null;
    const pair = this.pair();
    const bought = round(boughtAt(pair, paid, dealRate));
    const profit = sellRate ? topUpProfit({ ...pair, topUpAmountFrom: paid, dealRate, sellRate }) : 0;
    return {
      bought: `${amountText(paid, from)} buys ${amountText(bought, to)} at the deal rate.`,
      profit: sellRate ? amountText(profit, to) : '',
      isOdd: !!received && Math.abs(subtract(received, bought)) > multiply(bought, TOLERANCE),
      isLoss: profit < 0,
    };
  });

  ngOnInit(): void {
    const topUp = this.topUp();
    if (topUp) this.fill(topUp);
    const schema = object({
      providerId: any().refine((id) => !!id, 'Choose a provider.'),
      currencyFromId: any(),
      currencyToId: any(),
      topUpAmountFrom: above0('Enter an amount above 0.'),
      topUpAmount: above0('Enter an amount above 0.').refine((value) => typed(value) >= this.minTopUpAmount(), {
        error: () => `Orders have already used ${amountText(this.minTopUpAmount())}. Enter at least that.`,
      }),
      dealRate: above0('Enter a rate above 0.'),
      sellRate: above0('Enter a rate above 0.'),
    })
      .refine(({ currencyFromId }) => !!currencyFromId, noCurrency('topUpAmountFrom'))
      .refine(({ currencyToId }) => !!currencyToId, noCurrency('topUpAmount'));
    this.form.setValidators(FormHandler.validate(schema));
    this.form.updateValueAndValidity();
  }

  protected currencyOf(id: number | null | undefined): Currency | undefined {
    return this.currencies().find((one) => one.id === id);
  }

  protected async addEditTopUp(): Promise<void> {
    if (this.form.invalid) return;
    const [old, change] = [this.held(), this.read()];
    this.loader.setBusy();
    try {
      const saved = await (old ? this.change(old, onlyChanges(old, { ...old, ...change })) : this.add(change));
      if (!this.page.destroyed) this.saved.emit(saved);
      this.isDone.set(true);
      this.close();
      this.toaster.success(old ? 'Top-up changed' : 'Top-up added');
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
    this.form.patchValue({ ...topUp, topUpAmountFrom: `${topUpAmountFrom}`, topUpAmount: `${topUpAmount}` });
  }

  private read(): Partial<LiquidityTopUpRecord> {
    const { topUpAmountFrom, topUpAmount, dealRate, sellRate, ...rest } = this.form.getRawValue();
    const numbers = {
      topUpAmountFrom: typed(topUpAmountFrom),
      topUpAmount: typed(topUpAmount),
      dealRate: typed(dealRate),
      sellRate: typed(sellRate),
    };
    return { ...rest, ...numbers } as Partial<LiquidityTopUpRecord>;
  }

  /** If the top-up has changed, shows the new values and keeps what was typed in other fields. */
  private look(topUp: LiquidityTopUpRecord, edited: object): Promise<Seen<LiquidityTopUpRecord['id']>> {
    const names = ['remainingAmount', ...Object.keys(edited)] as (keyof LiquidityTopUpRecord)[];
    return ensureUnchanged(topUp.id, {
      what: 'top-up',
      shown: topUp,
      read: () => this.liquidity.getTopUp(topUp, this.type()),
      on: (one) => names.map((name) => one[name]),
      show: (now) => {
        if (!now) return;
        this.held.set(now);
        this.fill(mergeKeepingTheirs(now, topUp, { ...topUp, ...edited }));
        if (!this.page.destroyed) this.saved.emit(now);
      },
    });
  }

  private add(topUp: Partial<LiquidityTopUpRecord>): Promise<LiquidityTopUpRecord> {
    const since = (from?: Date) => (query: { page: number }) =>
      this.liquidity.getTopUpsList(from?.getTime(), undefined, 'Manual', query.page);
    const names = ['providerId', 'currencyFromId', 'currencyToId', 'topUpAmountFrom', 'topUpAmount'] as const;
    return this.money.run<LiquidityTopUpRecord, Seen<Partial<LiquidityTopUpRecord>>>({
      what: ['add a top-up', topUp],
      check: () =>
        this.checkDuplicates(topUp, {
          what: 'top-up',
          like: async () =>
            (await fetchAllRows(since(oneDayAgo()))).filter((one) =>
              names.every((name) => Number(one[name]) === Number(topUp[name])),
            ),
          by: ({ id }) => id,
          at: ({ createdAt }) => createdAt,
          deed: (one) => `${amountText(one.topUpAmount, one.currencyTo?.currencyName)} was added from this provider`,
        }),
      send: async (seen, move) => (await move(this.liquidity.addTopUp(seen))).newTopUp,
      existing: newRows(since),
      sent: topUp,
      by: 'id',
      told: 'Top-up added',
    });
  }

  private change(topUp: LiquidityTopUpRecord, edited: Partial<LiquidityTopUpRecord>): Promise<LiquidityTopUpRecord> {
    return this.money.run<LiquidityTopUpRecord, Seen<LiquidityTopUpRecord['id']>>({
      record: ['top-up', topUp.id],
      check: () => this.look(topUp, edited),
      send: async (id, move) => (await move(this.liquidity.editTopUp(id, edited))).updatedTopup,
      doneByAnyone: async () => {
        const now = await this.liquidity.getTopUp(topUp, this.type());
        return now && !Object.keys(onlyChanges(now, { ...now, ...edited })).length ? now : undefined;
      },
      told: 'Top-up changed',
    });
  }

  private without(id: number | null): Currency[] {
    return this.currencies().filter((one) => one.id !== id);
  }
}
