import { type Signal, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { getUserProfileData } from '@app/core/session/session.selector';
import type { CompanySettings } from '@app/core/session/user.record';
import { type Payee, type Road, SWITCHED_OFF, paymentObstacle } from './payment.stops';

/** Whether operators have switched such payments off for the company. */
export const isSwitchedOff = (road: Road, settings?: CompanySettings, payee?: Payee): boolean =>
  !!paymentObstacle(road, { settings, payee });

/** What an entry says in place of its own second line while it rests. */
export const disabledIf = (isOff: boolean) => (isOff ? { disabled: true, text: SWITCHED_OFF } : {});

/** Why a road is closed to the user's own company, in words that begin with what rests; nothing where it is open. */
export function companyPaymentObstacle(
  road: Road,
  what: string,
  payee: () => Payee | undefined = () => undefined,
): Signal<string | undefined> {
  const user = inject(Store).selectSignal(getUserProfileData);
  return computed(() => {
    const { companySettings: settings, company } = user() ?? {};
    const stop = paymentObstacle(road, { settings, company, payee: payee() });
    return stop && `${what}: ${stop}`;
  });
}
