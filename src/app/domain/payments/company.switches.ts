import { type Signal, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { getUserProfileData } from '@app/core/session/session.selector';
import type { CompanySettings } from '@app/core/session/user.record';
import { type Road, SWITCHED_OFF, stopOn } from './payment.stops';

/** Whether operators have switched such payments off for the company. */
export const isSwitchedOff = (road: Road, settings?: CompanySettings): boolean => !!stopOn(road, { settings });

/** What an entry says in place of its own second line while it rests. */
export const restingIf = (isOff: boolean) => (isOff ? { disabled: true, text: SWITCHED_OFF } : {});

/** Why a road is closed to the user's own company, in words that begin with what rests; nothing where it is open. */
export function companyStop(road: Road, what: string): Signal<string | undefined> {
  const user = inject(Store).selectSignal(getUserProfileData);
  return computed(() => {
    const stop = stopOn(road, { settings: user()?.companySettings, company: user()?.company });
    return stop && `${what}: ${stop}`;
  });
}
