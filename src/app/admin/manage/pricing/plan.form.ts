import { any, object, string } from 'zod';

import { numberOf } from '@app/core/format/amount';
import type { PricingPlan } from '@app/domain/subscriptions/pricing.service';

/** The fields that hold a number. */
export const numbers = [
  'marginDiscountPercent',
  'lumralocalAllowance',
  'lumrainternationalAllowance',
  'overageLocalTransactionFee',
  'overageInternationalTransactionFee',
  'exoticForexSpreadRate',
  'forexSpreadRate',
  'marketplaceSellerFee',
  'taxRate',
  'rateLimit',
] as const;
type NumberField = (typeof numbers)[number];

export type PlanForm = Record<'name' | 'description' | 'price' | NumberField, string> & { companyId: string | null };

/** What can be changed of a standard plan; a custom one can change as a whole. */
const lasting: readonly NumberField[] = [
  'exoticForexSpreadRate',
  'forexSpreadRate',
  'marketplaceSellerFee',
  'taxRate',
  'rateLimit',
];

export const PRICING_PLAN_CURRENCY = 'USD';

/** A stored 0 is a value as any other. */
export function buildValues(plan?: PricingPlan): PlanForm {
  const text = (value: unknown, other = '') => `${value ?? other}`;
  const fields = Object.fromEntries(
    numbers.map((field) => [field, text(plan?.[field], field === 'taxRate' ? '0' : '')]),
  ) as Record<NumberField, string>;
  return {
    ...fields,
    name: text(plan?.name),
    description: text(plan?.description),
    price: text(plan?.price.amount),
    companyId: plan?.companyId ?? null,
  };
}

/** Nothing for a negative number: its sign would get lost. */
const typed = (text: unknown) => (/[-−–]/.test(`${text}`) ? undefined : numberOf(`${text ?? ''}`));
/** `mayLack` lets a field stay empty. */
const amount = (mayLack = false) =>
  any().refine((value) => (mayLack && !value) || typed(value) !== undefined, 'Enter a number, or 0.');
const count = (mayLack = false) =>
  any().refine((value) => (mayLack && !value) || Number.isInteger(typed(value)), 'Enter a whole number, or 0.');
const percent = (mayLack = false) =>
  any().refine((value) => (mayLack && !value) || (typed(value) ?? 101) <= 100, 'Enter 0 to 100.');

const rules: Record<NumberField, typeof amount> = {
  exoticForexSpreadRate: percent,
  forexSpreadRate: percent,
  marketplaceSellerFee: amount,
  rateLimit: count,
  marginDiscountPercent: percent,
  lumralocalAllowance: count,
  lumrainternationalAllowance: count,
  overageLocalTransactionFee: amount,
  overageInternationalTransactionFee: amount,
  taxRate: percent,
};
const name = string().trim().min(1, 'Name the plan.');
/** What a stored plan lacks may stay so; what it has cannot be emptied. */
const numbersOf = (fields: readonly NumberField[], plan?: PricingPlan) =>
  Object.fromEntries(
    fields.map((field) => [
      field,
      field === 'taxRate' ? percent().optional() : rules[field](plan && plan[field] == null),
    ]),
  );

export const addPlanSchemaValidator = object({ name, price: amount(), ...numbersOf(numbers) });
export const updatePlanSchemaValidator = (plan: PricingPlan) => object({ name, ...numbersOf(lasting, plan) });
export const updateCustomPlanPlanSchemaValidator = (plan: PricingPlan) =>
  object({ name, price: amount(), ...numbersOf(numbers, plan) });

/** The fields as they are sent: all, or what can change of a standard plan. */
export function fieldsOf(form: PlanForm, isWhole: boolean) {
  const sent = (isWhole ? numbers : lasting).filter((field) => form[field] !== '');
  const fields = Object.fromEntries(sent.map((field) => [field, typed(form[field]) ?? 0]));
  return { name: form.name.trim(), description: form.description.trim(), ...fields };
}

export function priceOf({ price }: PlanForm, currency = PRICING_PLAN_CURRENCY): PricingPlan['price'] {
  return { currency, amount: typed(price) ?? 0 };
}
