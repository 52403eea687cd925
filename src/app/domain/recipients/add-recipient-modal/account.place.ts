import { Signal, computed, inject, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';

import { isSameId } from '@app/core/lists/by.id';
import { getCountries } from '@app/core/state/interface.selector';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import type { PaymentMode } from '@app/domain/recipients/beneficiary.data';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { Currency } from '@app/domain/currencies/currency';
import { paymentModes } from './payment.modes';

/** The back end's id of the Australian dollar: a new account starts with it when nobody names a currency. */
const FIRST_CURRENCY = 17;

interface Start {
  /** The record to edit. */
  account: Signal<Recipient | undefined>;
  /** The currency of a new account, or its id. */
  currency: Signal<Currency | undefined>;
  preselectedCurrencyId: Signal<number | undefined>;
  byPaymentMode: Signal<boolean>;
}

/**
 * The currency of an account, how it is paid, and where its bank is. Lists that load anew take back nothing that the
 * user has chosen.
 */
export function accountPlace({ account, currency, preselectedCurrencyId, byPaymentMode }: Start) {
  const currencies = inject(Store).selectSignal(getCurrencyData);
  const countries = inject(Store).selectSignal(getCountries);
  const given = computed(() => currency() ?? currencies().find(({ id }) => isSameId(id, preselectedCurrencyId())));

  const firstCurrency = computed(() => {
    const saved = account();
    if (saved) return saved.currency?.id ?? saved.currencyId ?? undefined;
    if (byPaymentMode()) return given()?.id;
    return (given() ?? currencies().find(({ id }) => id === FIRST_CURRENCY) ?? currencies()[0])?.id;
  });
  const currencyId = linkedSignal(() => firstCurrency());
  const activeCurrency = computed(() => currencies().find(({ id }) => id === currencyId()));
  const modes = paymentModes(
    computed(() => (byPaymentMode() ? activeCurrency()?.currencyName : undefined)),
    computed(() => account()?.paymentMode),
  );

  /** While the countries are on their way, nobody can tell where a currency is at home. */
  const firstCountry = computed((): string | undefined => {
    const saved = account();
    if (saved) return (byPaymentMode() && saved.bankCountryCode) || (saved.beneficiaryCountryCode ?? undefined);
    if (!given()) return byPaymentMode() ? undefined : 'AU';
    if (!countries().length) return undefined;
    return homeOf(given()) ?? given()!.countryName?.slice(0, 2).toUpperCase();
  });
  const countryCode = linkedSignal(() => firstCountry());
  const countryOptions = computed(() => countries().map(([name, value]) => ({ name, value })));

  return {
    currencyId: currencyId.asReadonly(),
    activeCurrency,
    currencyOptions: computed(() =>
      currencies().map(({ id, currencyName: name, countryName: detail }) => ({ name, detail, value: id })),
    ),
    modes,
    countryCode,
    /** Name and code; nothing while the code is a guess that no country has. */
    country: computed(() => countries().find(([, code]) => code === countryCode())),
    countryOptions,
    bankCountries: computed(() => modes.countries() ?? countryOptions()),

    /** Another currency is at home in another country, as a rule. */
    setCurrency(id: number): void {
      currencyId.set(id);
      const home = modes.chosen() ? modes.firstCountry() : homeOf(activeCurrency());
      if (home || modes.chosen()) countryCode.set(home);
    },
    setMode(mode: PaymentMode['mode']): void {
      modes.chosen.set(mode);
      countryCode.set(modes.firstCountry());
    },
  };

  function homeOf(one?: Currency): string | undefined {
    return countries().find(([name]) => name === one?.countryName)?.[1];
  }
}
