import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { addMonths } from 'date-fns';

import { amountText } from '@app/core/format/amount';
import { readDate } from '@app/core/format/read.date';
import { Utils } from '@app/core/helpers/utils';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { ensureUnchanged } from '@app/core/requests/seen';
import type { LabelledPlan } from './plan.choices';
import { getLumraPreviousBillings, refreshLumraPreviousBillings } from './previous.billings.feature';
import {
  type ClientPlan,
  getLumraSubscriptionState,
  refreshLumraUserSubscriptions,
  setLumraUserSubscriptionData,
} from './subscriptions.feature';
import { LumraSubscriptionsService } from './subscriptions.service';
import { now } from '@brio/now';

type PlanAction = LabelledPlan['planAction'];
export const shouldDowngradeLater = (action: PlanAction) => action === 'Downgrade';
/** No page uses this yet. */
export const shouldUpgradeNow = (action: PlanAction) => action === 'Upgrade' || action === 'Switch Plan';

/** The same day of the next month, or that month's last day. No page uses this yet. */
export const getNextMonthDate = (date: string) => addMonths(readDate(date), 1).toISOString();

/** The day of the month on which a plan that begins today is charged. */
export const getDayTobeCharged = () => Utils.getOrdinalNumeral(new Date(now()).getDate());

/** What a change costs, and from when. */
export function termsOf({ name, price, planAction }: LabelledPlan, current?: ClientPlan): string {
  const cost = `${amountText(price.amount, price.currency)} a month`;
  if (shouldDowngradeLater(planAction))
    return `You’ll keep ${current!.name} until the end of the billing period. After that, you’ll be on ${name}, for ${cost}.`;
  const charge = price.amount ? ` We’ll charge it today, and then on the ${getDayTobeCharged()} of each month.` : '';
  return `You’ll be on ${name} immediately, for ${cost}.${charge}`;
}

/** Changes the company's plan once, even if the response is lost, and updates the store. */
export function planChange() {
  const subscriptions = inject(LumraSubscriptionsService);
  const store = inject(Store);
  const state = store.selectSignal(getLumraSubscriptionState);
  const invoices = store.selectSignal(getLumraPreviousBillings);
  const toaster = inject(ToasterService);
  const { busy, run } = onceOnly();
  const readSubscriptions = async () => {
    const { items } = await subscriptions.getUserSubscriptionPlans();
    return items.toSorted((a, b) => Date.parse(a.startedAt) - Date.parse(b.startedAt));
  };

  return {
    busy,
    /**
     * Returns whether the confirmation can close: the plan was changed, or something it was about has changed in the meantime.
     * Failures have already been reported to the user.
     */
    async change({ planAction, ...plan }: LabelledPlan, companyId: string): Promise<boolean> {
      const isLater = shouldDowngradeLater(planAction);
      const { currentPlan, nextPlan } = state();
      try {
        const { newSubscription } = await run({
          record: ['plan of a company', companyId],
          // A colleague may have changed the plan already, and operators its price.
          check: () =>
            ensureUnchanged(plan.id, {
              recordLabel: 'plan',
              shown: { current: currentPlan?.id, next: nextPlan?.id, price: plan.price },
              read: async () => {
                const [[current, next], latestPlan] = await Promise.all([
                  readSubscriptions(),
                  subscriptions.getPlanDetails(plan.id),
                ]);
                return latestPlan && { current: current?.planId, next: next?.planId, price: latestPlan.price };
              },
              dependsOn: ({ current, next, price }) => [current, next, price.amount, price.currency],
              show: () => store.dispatch(refreshLumraUserSubscriptions({ companyId })),
            }),
          send: async (id) =>
            (isLater
              ? await subscriptions.downgradeSubscription(companyId, id)
              : await subscriptions.upgradeSubscription(companyId, id)) ?? {},
          resultIfDone: async () => {
            const subscription = (await readSubscriptions())[isLater ? 1 : 0];
            return subscription?.planId === plan.id ? { newSubscription: subscription } : undefined;
          },
          message: `You have successfully switched to the ${plan.name} plan`,
        });
        const newPlan = { ...plan, startedAt: newSubscription?.startedAt };
        const payload = isLater ? { nextPlan: newPlan } : { currentPlan: newPlan, nextPlan: undefined };
        store.dispatch(setLumraUserSubscriptionData({ payload }));
        // The status and allowances have to be those of the new subscription.
        store.dispatch(refreshLumraUserSubscriptions({ companyId }));
        // An immediate change can be charged, which adds an invoice.
        const invoicesQuery = invoices().loadedQuery;
        if (invoicesQuery && !isLater) store.dispatch(refreshLumraPreviousBillings(invoicesQuery));
        toaster.success(`You have successfully switched to the ${plan.name} plan`);
        return true;
      } catch (failure) {
        toaster.error(messageOf(failure));
        return failure instanceof ConflictError;
      }
    },
  };
}
