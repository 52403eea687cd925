import { type Signal, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { getUserProfileData } from '@app/core/session/session.selector';
import type { CompanySettings } from '@app/core/session/user.record';
import { type Payee, type Road, SWITCHED_OFF, paymentObstacle } from './payment.stops';

/** Whether operators have switched off such payments for the company. */
export const isSwitchedOff = (road: Road, settings?: CompanySettings, payee?: Payee): boolean =>
  !!paymentObstacle(road, { settings, payee });

/** Disables a menu entry if its payments are switched off, with the reason as its second line. */
export const disabledIf = (isOff: boolean) => (isOff ? { disabled: true, text: SWITCHED_OFF } : {});

/** Why a road is closed to the user's company, starting with what is unavailable; `undefined` if the road is open. */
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
