import { Signal, computed, inject, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';

import { countryNamed, countryOption } from '@app/core/countries/country.names';
import { isSameId } from '@app/core/lists/by.id';
import { getCountries } from '@app/core/state/interface.selector';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import type { PaymentMode } from '@app/domain/recipients/beneficiary.data';
import type { Recipient } from '@app/domain/wallets/recipient';
import { paymentModes } from './payment.modes';

interface Start {
  /** The record to edit. */
  account: Signal<Recipient | undefined>;
  /** The currency of a new one. */
  preSelectedCurrencyId: Signal<number | undefined>;
}

/**
 * The currency of an account, how it is paid, and where its bank is. Lists that load anew take back nothing that the
 * user has chosen.
 */
export function beneficiaryPlace({ account, preSelectedCurrencyId }: Start) {
  const currencies = inject(Store).selectSignal(getCurrencyData);
  const countries = inject(Store).selectSignal(getCountries);

  const currencyId = linkedSignal(() => {
    const saved = account();
    return saved ? (saved.currency?.id ?? saved.currencyId) : preSelectedCurrencyId();
  });
  const currencyOf = (wanted?: number | null) => currencies().find(({ id }) => isSameId(id, wanted));
  const currency = computed(() => currencyOf(currencyId()));
  const modes = paymentModes(
    computed(() => currency()?.currencyName),
    computed(() => account()?.paymentMode),
  );

  const allCountries = computed(() => countries().map(([name, code]) => countryOption(name, code)));
  const bankCountries = computed(
    () => modes.countries()?.map(({ name, value }) => countryOption(name, value)) ?? allCountries(),
  );
  /** Whoever looks for a country here that another way of payment reaches is led over to it. */
  const foreignCountries = computed(() =>
    modes
      .elsewhere()
      .flatMap(({ label: detail, reaches }) =>
        allCountries().flatMap((one) => (reaches(one.value) ? { ...one, detail } : [])),
      ),
  );
  const bankCountryCode = linkedSignal(() => {
    const saved = account();
    return saved ? (saved.bankCountryCode ?? saved.beneficiaryCountryCode ?? undefined) : modes.firstCountry();
  });

  return {
    currency,
    currencyOf,
    currencies: computed(() =>
      currencies().map(({ id, currencyName: name, countryName: detail }) => ({ name, detail, value: id })),
    ),
    modes,
    allCountries,
    bankCountryChoices: computed(() => [...bankCountries(), ...foreignCountries()]),
    bankCountryCode,
    /** Nothing while none is chosen, or one where this way of payment does not reach. */
    bankCountry: computed(() => bankCountries().find(({ value }) => value === bankCountryCode())),

    setCurrency(id: number): void {
      currencyId.set(id);
      followMode();
    },
    setMode(mode: PaymentMode['mode']): void {
      modes.chosen.set(mode);
      followMode();
    },
    setBankCountry(code: string): void {
      const way = modes.elsewhere().find(({ reaches }) => reaches(code));
      if (way) modes.chosen.set(way.mode);
      bankCountryCode.set(code);
    },
    /** The code of a country by its name; nothing for one that is not on offer. */
    countryNamed: (name?: string) => countryNamed(name, bankCountries())?.value,
  };

  /** The country of a saved account stays as long as payments reach it. */
  function followMode(): void {
    const isReached = bankCountries().some(({ value }) => value === bankCountryCode());
    if (account() && !isReached) bankCountryCode.set(modes.firstCountry());
  }
}
