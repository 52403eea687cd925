import { Signal, computed, linkedSignal } from '@angular/core';

import { ADD_BENEFICIARY_DATA, IBAN, PaymentMode } from '@app/domain/recipients/beneficiary.data';

const modeTexts: Record<PaymentMode['mode'], { label: string; detail: string }> = {
  LOCAL: {
    label: 'Local payment',
    detail:
      "The beneficiary's bank is located in the domestic country of the currency. For example, US Dollars being sent to the USA.",
  },
  INTERNATIONAL: {
    label: 'International payment',
    detail:
      'The beneficiary’s bank is located outside the domestic country of the currency. For example, US Dollars being sent to Hong Kong.',
  },
};

const reaches = ({ bank: { countries } }: PaymentMode, code: string) =>
  countries === 'ALL_COUNTRIES' || countries.some(({ value }) => value === code);

const withArticle = /^(United|Netherlands|Philippines|Czech)/;

/** Where the bank is, for a payment mode in this currency. People mistake any payment abroad for an international one. */
function placeOf({ mode, bank }: PaymentMode, currency: string): string {
  if (mode === 'INTERNATIONAL' || !Array.isArray(bank.countries))
    return `For ${currency}: a bank in any other country.`;
  const [{ name }, ...others] = bank.countries;
  const home = withArticle.test(name) ? `the ${name}` : name;
  return `For ${currency}: a bank in ${others.length ? `Germany, France or ${others.length - 1} other countries` : home}.`;
}

/** Letters and digits, for payment modes without a rule for account numbers. */
const ANY_NUMBER = '^[0-9a-zA-Z]*$';

/** The payment modes for a currency, and what the chosen one requires. Without a currency, there are none. */
export function paymentModes(currency: Signal<string | undefined>, saved: Signal<string | null | undefined>) {
  const availableModes = computed(() => ADD_BENEFICIARY_DATA[currency() ?? ''] ?? []);
  const initialMode = computed(() => {
    const modes = availableModes();
    return (modes.find(({ mode }) => mode === saved()) ?? (modes.length === 1 ? modes[0] : undefined))?.mode ?? null;
  });
  /** A choice doesn't carry over to another currency. */
  const selected = linkedSignal({ source: currency, computation: () => initialMode() });
  const mode = computed(() => availableModes().find((option) => option.mode === selected()));
  /** The mode that was last selected for a bank that several modes reach. */
  let preferred: PaymentMode['mode'] | null = null;

  return {
    selected,
    choices: computed(() =>
      availableModes().map((option) => ({
        value: option.mode,
        ...modeTexts[option.mode],
        place: placeOf(option, currency()!),
      })),
    ),
    label: computed(() => (selected() ? modeTexts[selected()!].label : '')),
    /** The countries where the bank can be, or `undefined` if it can be anywhere. */
    countries: computed(() => {
      const countries = mode()?.bank.countries;
      return countries === 'ALL_COUNTRIES' ? undefined : countries;
    }),
    /** The other payment modes, with the countries that they reach and the chosen one doesn't. */
    otherModes: computed(() => {
      const ownCountries = mode()?.bank.countries;
      const others = availableModes().filter((option) => option !== mode());
      if (!Array.isArray(ownCountries)) return [];
      const ownCodes = new Set(ownCountries.map(({ value }) => value));
      return others.map((other) => ({
        label: modeTexts[other.mode].label,
        reaches: (code: string) => !ownCodes.has(code) && reaches(other, code),
      }));
    }),
    /** Selects a mode that reaches the bank's new country. One that only the previous country needed doesn't stay. */
    selectFor(country: string, previousCountry?: string): void {
      if (!selected()) return;
      const modesTo = (code: string) => availableModes().filter((option) => reaches(option, code));
      if (!previousCountry || modesTo(previousCountry).length > 1) preferred = selected();
      const options = modesTo(country);
      selected.set((options.find((option) => option.mode === preferred) ?? options[0]).mode);
    },
    firstCountry: () => {
      const { countries, defaultCountry } = mode()?.bank ?? {};
      return Array.isArray(countries) && countries.length === 1 ? countries[0].value : defaultCountry;
    },
    takesIban: computed(() => mode()?.bank.accountNumber?.validation === IBAN),
    ruleOf: (name: 'accountNumber' | 'nationalId') =>
      name === 'nationalId' ? mode()?.bank.bankCode.validation : (mode()?.bank.accountNumber?.validation ?? ANY_NUMBER),
    needsAddress: (bankCountry?: string) => {
      const { requiredRule, required, addressMandatoryCountries = [] } = mode()?.beneficiary.address ?? {};
      if (requiredRule !== 'bankCountryRule') return !!required;
      return addressMandatoryCountries.some(({ value }) => value === bankCountry);
    },
  };
}
