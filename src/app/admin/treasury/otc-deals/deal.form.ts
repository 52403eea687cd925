/*
 * Turns what an operator enters for an OTC deal into the object that is sent. `dealSchema` first
 * reports errors by field, including rules that compare two fields, and `dealOf` then builds the
 * deal. `dealOf` checks nothing itself, so it relies on a form that the schema has accepted.
 */
import { any, nullable, number, object, string } from 'zod';

import { DateUtils } from '@app/core/format/date.utils';
import { divide } from '@app/core/format/quotient';
import type { NewDeal, OtcAmount } from '@app/domain/marketplace/otc.state';

export const CUSTOM_DATE = 'Custom Date';

export interface DealForm {
  companyId: string | null;
  sell: OtcAmount;
  buy: OtcAmount;
  trade: OtcAmount;
  market: OtcAmount;
  pnlComments: string;
  expirationPeriodMins: number | null;
  /** "T+1", or `CUSTOM_DATE` for the date in `inwardDay`. */
  inward: string | null;
  /**
   * Counts only if `inward` has no entry in the `dates` given to `dealOf`, so a day left over from
   * an earlier choice does no harm.
   */
  inwardDay: Date | null;
  outward: string | null;
  outwardDay: Date | null;
  lumraAccountId: string | null;
  comments: string;
}

const positiveAmount = (message: string) =>
  any()
    .refine((value: OtcAmount) => value.amount > 0, message)
    .refine((value: OtcAmount) => !!value.currency, 'Choose a currency.');
/**
 * Zod skips object-level rules once a field has the wrong type. With this, a missing client
 * doesn't hide a missing day.
 */
const always = { when: () => true };

/** Rejects missing or contradictory values, so that a deal means what the operator sees. */
export const dealSchema = object({
  companyId: string({ error: 'Choose a client.' }),
  sell: positiveAmount('Enter an amount above 0.'),
  buy: positiveAmount('Enter an amount above 0.'),
  expirationPeriodMins: number({ error: 'Choose how long the offer is valid.' }),
  inward: string({ error: 'Choose when the client pays.' }),
  outward: string({ error: 'Choose when the client is paid.' }),
  inwardDay: nullable(any()),
  outwardDay: nullable(any()),
})
  .refine(({ sell, buy }) => !sell.currency || sell.currency !== buy.currency, {
    ...always,
    path: ['buy'],
    error: 'Choose a different currency from the one being sold.',
  })
  .refine(({ inward, inwardDay }) => inward !== CUSTOM_DATE || !!inwardDay, {
    ...always,
    path: ['inwardDay'],
    error: 'Choose a day.',
  })
  .refine(({ outward, outwardDay }) => outward !== CUSTOM_DATE || !!outwardDay, {
    ...always,
    path: ['outwardDay'],
    error: 'Choose a day.',
  });

/** Returns the deal to send. `dates` has the days of options such as "T+1". */
export function dealOf(form: DealForm, dates: Record<string, string>): NewDeal {
  const { sell, buy, trade, market, pnlComments } = form;
  // `CUSTOM_DATE` isn't a key of `dates`, so the selected day is used. The hint is sent either
  // way.
  const settlement = (hint: string, day: Date | null) => ({
    date: dates[hint] ?? DateUtils.convertToUTCISO(day),
    hint,
  });
  // Selling 1,000 for 1,250 gives a rate of 1000 / 1250 = 0.8. Profit and loss is left out if
  // either amount is 0.
  return {
    companyId: form.companyId!,
    sellAmount: sell,
    buyAmount: buy,
    sellToBuyFxRate: divide(sell.amount, buy.amount),
    ...(trade.amount && market.amount
      ? { pnl: { tradeAmount: trade, marketAmount: market, comments: pnlComments } }
      : {}),
    inwardSettlementTime: settlement(form.inward!, form.inwardDay),
    outwardSettlementTime: settlement(form.outward!, form.outwardDay),
    expirationPeriodMins: form.expirationPeriodMins!,
    lumraAccountId: form.lumraAccountId ?? '',
    comments: form.comments,
  };
}
