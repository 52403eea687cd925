/*
 * Turns typing in a form control into a delayed bank query and hands a successful answer to the
 * callback. Each change clears the error and restarts a 500 ms wait; only then is the code read
 * and, if there is one, sent. The stream and the request share two signals, which callers get
 * read-only. `bankLookUp` needs an injection context, because it injects its services.
 */
import { DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { FormControl } from '@angular/forms';
import { catchError, filter, finalize, map, of, switchMap, tap, timer } from 'rxjs';

import { LoaderService } from '../../services/loader.service';
import { BankDetails, ValidatorService } from '../../services/validator.service';

interface BankCode {
  countryCode: string;
  nationalId: string;
}

/** Finds the bank that has a code, once its typing has paused. Only the newest code counts. */
export function bankLookUp(found: (bank: BankDetails) => void) {
  const banks = inject(ValidatorService);
  const loader = inject(LoaderService);
  const destroyed = inject(DestroyRef);
  const busy = signal(false);
  const error = signal('');

  return {
    busy: busy.asReadonly(),
    error: error.asReadonly(),
    /** `code` gives nothing while there is none to ask for. */
    follow(typed: FormControl<string>, code: () => BankCode | undefined): void {
      // A new change cancels the wait as well as a running request: changes at 0 and 300 ms lead
      // to one query, at 800 ms.
      typed.valueChanges
        .pipe(
          tap(() => error.set('')),
          switchMap(() => timer(500).pipe(map(code), filter(Boolean), switchMap(ask))),
          takeUntilDestroyed(destroyed),
        )
        .subscribe((bank) => {
          if (bank.success) found(bank);
          else error.set('Sorry, could not find bank detail. Please check again.');
        });
    },
  };

  function ask({ countryCode, nationalId }: BankCode) {
    loader.setBusy();
    busy.set(true);
    // Errors are caught in here, so that a failed request becomes an unsuccessful answer and
    // `typed.valueChanges` stays subscribed. `finalize` also runs when a newer change cancels the
    // request, which keeps the busy state balanced.
    return banks.getBankName(countryCode, nationalId).pipe(
      catchError(() => of<BankDetails>({ success: false })),
      finalize(() => {
        loader.unsetBusy();
        busy.set(false);
      }),
    );
  }
}
