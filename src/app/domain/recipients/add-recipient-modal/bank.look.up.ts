import { DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Observable, Subject, catchError, filter, finalize, map, of, switchMap, tap, timer } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { BankDetails, ValidatorService } from '@app/domain/recipients/validator.service';

interface BankCode {
  countryCode: string;
  nationalId: string;
  /** Names the bank too, where it is an IBAN. */
  accountNumber?: string;
}

/**
 * Finds the bank that a code names, once its typing has paused. Only what was typed last counts. `take` gives false for
 * a bank that cannot be taken.
 */
export function bankLookUp(take: (bank: BankDetails) => boolean | void) {
  const banks = inject(ValidatorService);
  const loader = inject(LoaderService);
  const destroyed = inject(DestroyRef);
  const busy = signal(false);
  const error = signal('');
  const answer = signal<BankDetails | undefined>(undefined);
  const typing = new Subject<() => BankCode | undefined>();

  typing
    .pipe(
      tap(() => {
        error.set('');
        answer.set(undefined);
      }),
      switchMap((code) => timer(500).pipe(map(code), filter(Boolean), switchMap(ask))),
      takeUntilDestroyed(destroyed),
    )
    .subscribe((bank) => {
      const isTaken = bank.success && take(bank) !== false;
      if (isTaken) answer.set(bank);
      else error.set('Sorry, could not find bank detail. Please check again.');
    });

  return {
    busy: busy.asReadonly(),
    error: error.asReadonly(),
    /** The bank of the code that stands there now. */
    found: answer.asReadonly(),
    /** `code` gives nothing while there is none to ask for. */
    follow(typed: Observable<unknown>, code: () => BankCode | undefined): void {
      typed.pipe(takeUntilDestroyed(destroyed)).subscribe(() => typing.next(code));
    },
  };

  function ask({ countryCode, nationalId, accountNumber }: BankCode) {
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
