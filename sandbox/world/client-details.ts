/*
 * Supplies the client-specific data of the simulated world, such as limits, rules, vendors,
 * questionnaire answers and identity profiles, along with the functions that read some of it. The
 * create functions build new objects at each call, so a world can change its data without
 * affecting another. Both withCompanyLimits and limitObstacle find a company's entry through
 * limitOf: the first shows the limits on a currency, the second tests an amount against them and
 * the day's ledger entries. analyticsOf only counts what the world already holds and changes
 * nothing.
 */
import type { Currency } from '../../src/app/domain/currencies/currency';
import { outcomeOf } from '../../src/app/domain/history/outcome';
import type { FxLimit, LockInRule } from '../../src/app/domain/people/operator.records';

import type { Question } from '../../src/app/domain/onboarding/questionnaire.state';
import type { World } from '.';
import { availableCents } from './ledger';
import { northgate } from './people';

/** Limits that operators have set for single clients, in place of the platform's. */
export const createFxLimits = (): FxLimit[] => [
  {
    id: 801,
    companyId: 501,
    currencyId: 2,
    currencyName: 'EUR',
    minimumTransactionAmount: 50,
    maximumTransactionAmount: 250_000,
    dailyLimit: 500_000,
  },
];

/**
 * Percentages are plain numbers, so 2.5 means 2.5 %, not a fraction.
 */
export const createLockInRules = (): LockInRule[] => [
  { id: 901, companyId: 501, currencyId: 20, tradeLockedPercent: 5, offerLockedPercent: 2.5, status: 'active' },
];

/** The vendors that can convert automatically. */
export const fxVendors = ['Currency Cloud', 'Banking Circle', 'Flutterwave', 'CFSB'].map((name, index) => ({
  id: 31 + index,
  name,
}));

export interface PaymentSetting {
  id: number;
  isPreBookFxEnabled: boolean;
  autoFxDisabledVendors: number[] | null;
}

/**
 * Currency ids are compared as text, so 2 and '2' find the same limit. Company ids must match in
 * type as well. If there were two entries for one pair, the first would win.
 */
const limitOf = ({ fxLimits }: World, companyId: number | undefined, currencyId: number) =>
  fxLimits.find((limit) => limit.companyId === companyId && `${limit.currencyId}` === `${currencyId}`);

/** A currency with the limits that apply to a company: its own or else the platform's. */
export function withCompanyLimits(world: World, companyId: number | undefined, currency: Currency): Currency {
  // The empty object lets a company without an entry pass through the same steps: all three values
  // are then undefined and get filtered out below.
  const { minimumTransactionAmount, maximumTransactionAmount, dailyLimit } =
    limitOf(world, companyId, currency.id) ?? {};
  // Only these three fields may override the currency. Spreading the whole limit would also
  // replace the currency's id with that of the limit, for example 2 with 801.
  const ownLimits = Object.entries({ minimumTransactionAmount, maximumTransactionAmount, dailyLimit });
  // Undefined, null and empty text are dropped, so the platform's value stays in place for that
  // field. A 0 is kept and does override it. The result is a new object, and the shared currency
  // remains unchanged.
  return { ...currency, ...Object.fromEntries(ownLimits.filter(([, amount]) => (amount ?? '') !== '')) };
}

/** Why a company's own limits don't allow an amount. `undefined` if they do. */
export function limitObstacle(
  world: World,
  companyId: number | undefined,
  currencyId: number,
  amount: number,
): string | undefined {
  // A company without an entry meets no obstacle here. The platform's own limits aren't tested by
  // this function.
  const limit = limitOf(world, companyId, currencyId);
  if (!limit) return undefined;
  // Limits may be numbers or text, hence the conversion. Null and empty text have to be caught
  // first, because Number would turn both into 0, which would read as a real minimum.
  const [minimum, maximum, dailyMaximum] = [
    limit.minimumTransactionAmount,
    limit.maximumTransactionAmount,
    limit.dailyLimit,
  ].map((value) => (value === null || value === '' ? undefined : Number(value)));
  // Ledger entries are matched by currency name, so the id is translated first. The currency must
  // exist in the world, or this line throws.
  const currencyName = world.money.currencies.find(({ id }) => id === currencyId)!.currencyName;
  // The date in UTC, as the ledger's ISO timestamps are. The daily total therefore starts again at
  // midnight UTC, not at local midnight.
  const today = new Date().toISOString().slice(0, 10);
  // Negative ledger amounts count as sent, and positive ones add 0 instead of reducing the total.
  // Entries of -300, 200 and -50 give 350.
  const sentToday = world.money.ledger
    .filter(
      (entry) =>
        entry.companyId === companyId && entry.currencyName === currencyName && entry.createdAt.startsWith(today),
    )
    .reduce((sum, entry) => sum + Math.max(0, -Number(entry.amount)), 0);
  // The tests run from the minimum to the daily total, and the first that fails supplies the
  // message. An amount equal to a limit is allowed.
  if (minimum !== undefined && amount < minimum) return `Your limits require at least ${minimum} ${currencyName}.`;
  // A maximum of 0 is falsy and so counts as no maximum, as it does for the daily limit below.
  if (maximum && amount > maximum) return `Your limit for one transaction is ${maximum} ${currencyName}.`;
  // The new amount is added before comparing. With a daily limit of 500 000 and 400 000 already
  // sent, 100 000 still passes and 100 001 doesn't.
  if (dailyMaximum && sentToday + amount > dailyMaximum)
    return `Your daily limit of ${dailyMaximum} ${currencyName} is reached.`;
  return undefined;
}

/** A client's figures for the analytics. */
export function analyticsOf(world: World, companyId: number | undefined) {
  const orders = world.money.orders.filter((order) => order.companyId === companyId);
  const wallets = world.money.wallets.filter((wallet) => wallet.companyId === companyId);
  // Completed orders are recognised by the label that outcomeOf gives them, cancelled ones by
  // their own flag. The two counts are independent and needn't add up to the total.
  return {
    totalOrders: orders.length,
    completedOrders: orders.filter((order) => outcomeOf(order).label === 'Completed').length,
    cancelledOrders: orders.filter(({ isCancelled }) => isCancelled).length,
    lastOrderAt: orders[0]?.createdAt ?? null,
    fundedWallets: wallets.filter((wallet) => availableCents(world, wallet) > 0).length,
  };
}

/** By company, then by question. Northgate has answered most of the operators' questions. */
export const createAnswers = () =>
  new Map<number | undefined, Record<string, Question['answer']>>([
    [northgate.id, { 501: 'Kenya and Nigeria', 503: '["Goods","Services"]' }],
  ]);

/** A profile as the identity check vendor describes it. */
export interface IdentityProfile {
  id: string;
  role: 'INDIVIDUAL_ENTITY' | 'COMPANY_ENTITY';
  display_name: string;
  /**
   * The values have no fixed type, so a reader has to check each one before using it.
   */
  collected_data: Record<string, unknown>;
  checks: { id: string; check_type: string; state: string; result?: string; performed_on?: string }[];
  documents: { id: string; document_type: string; category: string; country?: string }[];
}

/**
 * The keys are company references. The value type includes undefined, so that callers must handle
 * a company without a profile.
 */
export const createIdentityProfiles = (): Record<string, IdentityProfile | undefined> => ({
  'C-48231': {
    id: 'pf-48231',
    role: 'COMPANY_ENTITY',
    display_name: 'Northgate Trading',
    collected_data: { registered_name: 'Northgate Trading Ltd', number: '09482317', country_of_incorporation: 'GBR' },
    checks: [
      { id: 'c1', check_type: 'COMPANY_REGISTRY', state: 'COMPLETE', result: 'PASS', performed_on: '2026-06-03' },
      { id: 'c2', check_type: 'COMPANY_PEPS_AND_SANCTIONS_SCREEN', state: 'COMPLETE', result: 'NO_MATCH' },
    ],
    documents: [
      { id: 'd1', document_type: 'CERTIFICATE_OF_INCORPORATION', category: 'COMPANY_FILING', country: 'GBR' },
    ],
  },
});
