import { Signal, computed, inject, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';

import { countryOption } from '@app/core/countries/country.names';
import { isSameId } from '@app/core/lists/by.id';
import { getCountries } from '@app/core/state/interface.selector';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import type { Recipient } from '@app/domain/wallets/recipient';
import type { Currency } from '@app/domain/currencies/currency';
import { bankCountryOf } from './recipient.record';

/** The back end's ID of the Australian dollar, which a new account starts with if no currency is given. */
const DEFAULT_CURRENCY_ID = 17;

interface InitialValues {
  /** The record to edit. */
  account: Signal<Recipient | undefined>;
  /** The currency of a new account. */
  currency: Signal<Currency | undefined>;
}

/** The currency of an account, and where its bank is. Reloading the lists doesn't undo the user's choices. */
export function accountPlace({ account, currency }: InitialValues) {
  const currencies = inject(Store).selectSignal(getCurrencyData);
  const countries = inject(Store).selectSignal(getCountries);

  const savedCurrencyId = computed(() => account()?.currency?.id ?? account()?.currencyId ?? undefined);
  const initialCurrencyId = computed(() => {
    if (account()) return savedCurrencyId();
    return (currency() ?? currencies().find(({ id }) => id === DEFAULT_CURRENCY_ID) ?? currencies()[0])?.id;
  });
  const currencyId = linkedSignal(() => initialCurrencyId());
  const activeCurrency = computed(() => currencies().find(({ id }) => id === currencyId()));

  /** A currency's home country is unknown until the countries have loaded. */
  const initialCountryCode = computed((): string | undefined => {
    const saved = account();
    if (saved) return bankCountryOf(saved);
    const preselected = currency();
    if (!preselected) return 'AU';
    if (!countries().length) return undefined;
    return homeCountryOf(preselected) ?? preselected.countryName?.slice(0, 2).toUpperCase();
  });
  const countryCode = linkedSignal(() => initialCountryCode());

  return {
    currencyId: currencyId.asReadonly(),
    savedCurrencyId,
    activeCurrency,
    currencyOptions: computed(() =>
      currencies().map(({ id, currencyName: name, countryName: detail }) => ({ name, detail, value: id })),
    ),
    countryCode,
    /** Name and code, or `undefined` if no country is selected or the guessed code matches none. */
    country: computed(() => countries().find(([, code]) => code === countryCode())),
    countryOptions: computed(() => countries().map(([name, code]) => countryOption(name, code))),

    /**
     * Selects the home country of the new currency, or the saved country with the saved currency. If the currency has none, like
     * the euro, a country that followed from the previous currency is cleared, and the user has to choose one.
     */
    setCurrency(id: number): void {
      const followsCurrency = countryCode() === (homeCountryOf(activeCurrency()) ?? initialCountryCode());
      currencyId.set(id);
      if (isSameId(id, savedCurrencyId())) return countryCode.set(initialCountryCode());
      const home = homeCountryOf(activeCurrency());
      if (home || followsCurrency) countryCode.set(home);
    },
  };

  function homeCountryOf({ countryName }: Partial<Currency> = {}): string | undefined {
    return countries().find(([name]) => name === countryName)?.[1];
  }
}
