import { type Signal, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { getUserProfileData } from '@app/core/session/session.selector';
import type { CompanySettings } from '@app/core/session/user.record';
import { type Payee, type PaymentKind, SWITCHED_OFF, paymentObstacle } from './payment.stops';

/** Whether operators have switched off such payments for the company. */
export const isSwitchedOff = (paymentKind: PaymentKind, settings?: CompanySettings, payee?: Payee): boolean =>
  !!paymentObstacle(paymentKind, { settings, payee });

/** Disables a menu entry if its payments are switched off, with the reason as its second line. */
export const disabledIf = (isOff: boolean) => (isOff ? { disabled: true, text: SWITCHED_OFF } : {});

/** Why the user's company can't make such payments, starting with the `label`; `undefined` if it can. */
export function companyPaymentObstacle(
  paymentKind: PaymentKind,
  label: string,
  payee: () => Payee | undefined = () => undefined,
): Signal<string | undefined> {
  const user = inject(Store).selectSignal(getUserProfileData);
  return computed(() => {
    const { companySettings: settings, company } = user() ?? {};
    const obstacle = paymentObstacle(paymentKind, { settings, company, payee: payee() });
    return obstacle && `${label}: ${obstacle}`;
  });
}
