import { Signal, computed, inject, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';

import { countryNamed, countryOption } from '@app/core/countries/country.names';
import { isSameId } from '@app/core/lists/by.id';
import { getCountries } from '@app/core/state/interface.selector';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import type { PaymentMode } from '@app/domain/recipients/beneficiary.data';
import type { Recipient } from '@app/domain/wallets/recipient';
import { paymentModes } from './payment.modes';

interface InitialValues {
  /** The record to edit. */
  account: Signal<Recipient | undefined>;
  /** The currency of a new account. */
  preSelectedCurrencyId: Signal<number | undefined>;
}

/** The currency, payment mode and bank country of an account. Reloading the lists doesn't undo the user's choices. */
export function beneficiaryPlace({ account, preSelectedCurrencyId }: InitialValues) {
  const currencies = inject(Store).selectSignal(getCurrencyData);
  const countries = inject(Store).selectSignal(getCountries);

  const savedCurrencyId = computed(() => account()?.currency?.id ?? account()?.currencyId);
  const currencyId = linkedSignal(() => (account() ? savedCurrencyId() : preSelectedCurrencyId()));
  const currencyOf = (searchedId?: number | null) => currencies().find(({ id }) => isSameId(id, searchedId));
  const currency = computed(() => currencyOf(currencyId()));
  const modes = paymentModes(
    computed(() => currency()?.currencyName),
    computed(() => account()?.paymentMode),
  );

  const allCountries = computed(() => countries().map(([name, code]) => countryOption(name, code)));
  const bankCountries = computed(
    () => modes.countries()?.map(({ name, value }) => countryOption(name, value)) ?? allCountries(),
  );
  /** Countries that only another payment mode reaches. Choosing one switches to that mode. */
  const foreignCountries = computed(() =>
    modes
      .otherModes()
      .flatMap(({ label: detail, reaches }) =>
        allCountries().flatMap((country) => (reaches(country.value) ? { ...country, detail } : [])),
      ),
  );
  const savedCountryCode = computed(() => account()?.bankCountryCode ?? account()?.beneficiaryCountryCode ?? undefined);
  const bankCountryCode = linkedSignal(() => (account() ? savedCountryCode() : modes.firstCountry()));

  return {
    currency,
    currencyOf,
    savedCurrencyId,
    currencies: computed(() =>
      currencies().map(({ id, currencyName: name, countryName: detail }) => ({ name, detail, value: id })),
    ),
    modes,
    allCountries,
    bankCountryChoices: computed(() => [...bankCountries(), ...foreignCountries()]),
    bankCountryCode,
    /** `undefined` if no country is chosen, or if the payment mode doesn't reach it. */
    bankCountry: computed(() => bankCountries().find(({ value }) => value === bankCountryCode())),

    setCurrency(id: number): void {
      currencyId.set(id);
      if (isSameId(id, savedCurrencyId())) bankCountryCode.set(savedCountryCode());
      else updateCountry();
    },
    setMode(mode: PaymentMode['mode']): void {
      modes.selected.set(mode);
      updateCountry();
    },
    setBankCountry(code: string): void {
      modes.selectFor(code, bankCountryCode());
      bankCountryCode.set(code);
    },
    /** The code of the country with this name, or `undefined` if the payment mode doesn't reach it. */
    countryNamed: (name?: string) => countryNamed(name, bankCountries())?.value,
  };

  /** Keeps the country of a saved account if the payment mode reaches it. */
  function updateCountry(): void {
    const isReached = bankCountries().some(({ value }) => value === bankCountryCode());
    if (account() && !isReached) bankCountryCode.set(modes.firstCountry());
  }
}
