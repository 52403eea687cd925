import { computed, inject, linkedSignal, signal } from '@angular/core';
import { EMPTY, catchError, defaultIfEmpty, defer, finalize, map, of, switchMap, timer } from 'rxjs';

import { type AutoFilledFields, type Values, autoFill, isAlike } from '@app/core/forms/auto.fill';
import { LoaderService } from '@app/core/notices/loader.service';
import { type BankDetails, ValidatorService } from '@app/domain/recipients/validator.service';

export interface BankCode {
  countryCode: string;
  nationalId: string;
  /** An IBAN, which identifies the bank on its own. */
  accountNumber?: string;
}

interface BankFields extends AutoFilledFields {
  /** What identifies the bank, as typed, or `undefined` if nothing does yet. */
  code(): BankCode | undefined;
  /** The code in the format that the back end expects, or `undefined` if it can't be right. */
  query?(): BankCode | undefined;
  /** Converts a bank that was found to form values. Returns `undefined` if it can't be used. */
  toValues(bank: BankDetails): Values | undefined;
}

/** Looks up the bank that a code belongs to, once the user stops typing, and fills in its details. */
export function bankLookUp({ code, query = code, toValues, ...fields }: BankFields) {
  const banks = inject(ValidatorService);
  const loader = inject(LoaderService);
  const busy = signal(false);
  const typed = computed(code, { equal: isAlike });
  const result = linkedSignal<BankCode | undefined, BankDetails | undefined>({
    source: typed,
    computation: () => undefined,
  });

  const lookUp = autoFill(
    typed,
    () =>
      timer(500).pipe(
        switchMap(() => defer(() => requestBank(query()))),
        map((bank) => {
          const values = bank.success ? toValues(bank) : undefined;
          result.set(values ? bank : { success: false });
          return values ?? {};
        }),
        defaultIfEmpty({}),
      ),
    fields,
  );

  const error = computed(() =>
    result()?.success === false ? 'Sorry, could not find bank detail. Please check again.' : '',
  );
  return {
    busy: busy.asReadonly(),
    error,
    /** The bank found for the current code. */
    found: computed(() => (result()?.success ? result() : undefined)),
    /** Waits for a pending look-up. Resolves to `false` if that found no bank, which the user hasn't read yet. */
    async isSettled(): Promise<boolean> {
      if (!lookUp.pending()) return true;
      await lookUp.settled();
      return !error();
    },
  };

  function requestBank(bankCode?: BankCode) {
    if (!bankCode) return EMPTY;
    const { countryCode, nationalId, accountNumber } = bankCode;
    loader.setBusy();
    busy.set(true);
    return banks.getBankName(countryCode, nationalId, accountNumber).pipe(
      catchError(() => of<BankDetails>({ success: false })),
      finalize(() => {
        loader.unsetBusy();
        busy.set(false);
      }),
    );
  }
}
