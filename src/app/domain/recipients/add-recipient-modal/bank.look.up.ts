import { computed, inject, linkedSignal, signal } from '@angular/core';
import { EMPTY, catchError, defaultIfEmpty, defer, finalize, map, of, switchMap, timer } from 'rxjs';

import { type FilledFields, type Values, filled, isAlike } from '@app/core/forms/filled';
import { LoaderService } from '@app/core/notices/loader.service';
import { type BankDetails, ValidatorService } from '@app/domain/recipients/validator.service';

export interface BankCode {
  countryCode: string;
  nationalId: string;
  /** An IBAN, which names the bank by itself. */
  accountNumber?: string;
}

interface BankFields extends FilledFields {
  /** By what the bank is known, as typed; nothing while there is none. */
  code(): BankCode | undefined;
  /** The same as the back end wants it; nothing while it cannot be right. */
  query?(): BankCode | undefined;
  /** What its fields say of a bank; nothing for one that cannot be taken. */
  take(bank: BankDetails): Values | undefined;
}

/** Finds the bank that a code names, once its typing has paused, and fills in its details. */
export function bankLookUp({ code, query = code, take, ...fields }: BankFields) {
  const banks = inject(ValidatorService);
  const loader = inject(LoaderService);
  const busy = signal(false);
  const typed = computed(code, { equal: isAlike });
  const answer = linkedSignal<BankCode | undefined, BankDetails | undefined>({
    source: typed,
    computation: () => undefined,
  });

  const look = filled(
    typed,
    () =>
      timer(500).pipe(
        switchMap(() => defer(() => ask(query()))),
        map((bank) => {
          const found = bank.success ? take(bank) : undefined;
          answer.set(found ? bank : { success: false });
          return found ?? {};
        }),
        defaultIfEmpty({}),
      ),
    fields,
  );

  const error = computed(() =>
    answer()?.success === false ? 'Sorry, could not find bank detail. Please check again.' : '',
  );
  return {
    busy: busy.asReadonly(),
    error,
    /** The bank of the code that stands there now. */
    found: computed(() => (answer()?.success ? answer() : undefined)),
    /** A press waits for the bank. False where none was found meanwhile, which nobody has read yet. */
    async isSettled(): Promise<boolean> {
      if (!look.pending()) return true;
      await look.settled();
      return !error();
    },
  };

  function ask(wanted?: BankCode) {
    if (!wanted) return EMPTY;
    const { countryCode, nationalId, accountNumber } = wanted;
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
