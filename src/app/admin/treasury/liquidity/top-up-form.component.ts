import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';
import { endOfDay, startOfDay, startOfToday } from 'date-fns';
import { firstValueFrom, map } from 'rxjs';
import { any, number, object } from 'zod';

import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { amountText, multiply, numberOf, round, subtract } from '@app/core/format/amount';
import { FormHandler } from '@app/core/forms/form.handler';
import { onlyChanges } from '@app/core/helpers/changes';
import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import { CurrencySelectorComponent } from '@app/domain/currencies/currency-selector/currency-selector.component';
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

const typed = (figure: string | number | null) => numberOf(figure ?? '') ?? 0;
const above0 = (text: string) => any().refine((value) => typed(value) > 0, text);
const noCurrency = (field: (typeof figures)[number]) => ({
  when: () => true,
  path: [field],
  error: 'Choose a currency.',
});
/** Paid and received may differ from the rate by what rounding leaves. */
const TOLERANCE = 0.001;

/** Records currency that was bought from a provider, or mends what was recorded. */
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
  /** Absent for a new one. */
  readonly topUp = input<LiquidityTopUpRecord>();
  readonly type = input<TopUpType>('Manual');
  readonly saved = output<LiquidityTopUpRecord>();
  protected readonly decimalsOf = decimalsOf;

  private readonly panel = inject(DialogRef);
  private readonly liquidity = inject(LiquidityService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly money = moneyActions();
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
  /** What orders have used already. */
  protected readonly minTopUpAmount = computed(() => {
    const { topUpAmount = 0, remainingAmount = 0 } = this.topUp() ?? {};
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

  /** What the figures come to, before they count. */
  protected readonly outcome = computed(() => {
    const value = this.value();
    const [paid, received, dealRate, sellRate] = figures.map((name) => typed(value[name]));
    const [from, to] = [
      this.currencyOf(value.currencyFromId)?.currencyName,
      this.currencyOf(value.currencyToId)?.currencyName,
    ];
    if (!paid || !dealRate) return null;
    const bought = round(multiply(paid, dealRate));
    return {
      bought: `${amountText(paid, from)} buy ${amountText(bought, to)} at the deal rate.`,
      profit: sellRate ? amountText(multiply(subtract(sellRate, dealRate), paid), to) : '',
      isOdd: !!received && Math.abs(subtract(received, bought)) > multiply(bought, TOLERANCE),
      isLoss: !!sellRate && sellRate < dealRate,
    };
  });

  ngOnInit(): void {
    const topUp = this.topUp();
    if (topUp) {
      const { topUpAmountFrom, topUpAmount } = topUp;
      const texts = { topUpAmountFrom: `${topUpAmountFrom}`, topUpAmount: `${topUpAmount}` };
      this.form.patchValue({ ...topUp, ...texts });
    }
    const least = this.minTopUpAmount();
    const schema = object({
      providerId: number({ error: 'Choose a provider.' }),
      currencyFromId: any(),
      currencyToId: any(),
      topUpAmountFrom: above0('Enter an amount above 0.'),
      topUpAmount: above0('Enter an amount above 0.').refine(
        (value) => typed(value) >= least,
        `Orders have used ${amountText(least)} already. Enter at least that.`,
      ),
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
    const { topUpAmountFrom, topUpAmount, dealRate, sellRate, ...rest } = this.form.getRawValue();
    const numbers = {
      topUpAmountFrom: typed(topUpAmountFrom),
      topUpAmount: typed(topUpAmount),
      dealRate: typed(dealRate),
      sellRate: typed(sellRate),
    };
    const change = { ...rest, ...numbers } as Partial<LiquidityTopUpRecord>;
    const old = this.topUp();
    this.loader.setBusy();
    try {
      const saved = await (old ? this.change(old, onlyChanges(old, { ...old, ...change })) : this.add(change));
      this.saved.emit(saved);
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

  private add(topUp: Partial<LiquidityTopUpRecord>): Promise<LiquidityTopUpRecord> {
    return this.money.run<LiquidityTopUpRecord>({
      what: ['add a top-up', topUp],
      send: async () => (await firstValueFrom(this.liquidity.addTopUp(topUp))).newTopUp,
      made: () => this.boughtOn(startOfToday(), 'Manual'),
      by: 'id',
      told: 'Top-up added',
    });
  }

  private change(topUp: LiquidityTopUpRecord, edited: Partial<LiquidityTopUpRecord>): Promise<LiquidityTopUpRecord> {
    const isAsTyped = (one: LiquidityTopUpRecord) =>
      isSameId(one.id, topUp.id) && !Object.keys(onlyChanges(one, { ...one, ...edited })).length;
    return this.money.run<LiquidityTopUpRecord>({
      what: ['change a top-up', topUp.id, edited],
      send: async () => (await firstValueFrom(this.liquidity.editTopUp(topUp.id, edited))).updatedTopup,
      done: async () => (await this.boughtOn(new Date(topUp.createdAt), this.type())).find(isAsTyped),
      told: 'Top-up changed',
    });
  }

  private async boughtOn(day: Date, type: TopUpType): Promise<LiquidityTopUpRecord[]> {
    const [from, to] = [+startOfDay(day), +endOfDay(day)];
    return (await firstValueFrom(this.liquidity.getTopUpsList(from, to, type))).items;
  }

  private without(id: number | null): Currency[] {
    return this.currencies().filter((one) => one.id !== id);
  }
}
