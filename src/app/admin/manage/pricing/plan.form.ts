import { number, object, string } from 'zod';

import { type Amount, readTypedAmount } from '@app/core/format/amount';
import type { PricingPlan } from '@app/domain/subscriptions/pricing.service';

/** The numeric fields, except the price. */
export const numberFields = [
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
type NumberField = (typeof numberFields)[number];

export type PlanForm = Record<'name' | 'description', string> &
  Record<'price' | NumberField, number | null> & { companyId: string | null };

/** Numeric fields that updates of a standard plan may contain. Updates of a custom plan may contain all. */
const updatableFields: readonly NumberField[] = [
  'exoticForexSpreadRate',
  'forexSpreadRate',
  'marketplaceSellerFee',
  'taxRate',
  'rateLimit',
];

export const PRICING_PLAN_CURRENCY = 'USD';

/** Returns the form values for a plan. A stored 0 isn't treated as empty. */
export function buildValues(plan?: PricingPlan): PlanForm {
  const numberOf = (value: Amount) => readTypedAmount(value ?? '') ?? null;
  const fields = Object.fromEntries(
    numberFields.map((field) => [field, numberOf(plan?.[field]) ?? (field === 'taxRate' ? 0 : null)]),
  ) as Record<NumberField, number | null>;
  return {
    ...fields,
    name: plan?.name ?? '',
    description: plan?.description ?? '',
    price: numberOf(plan?.price.amount),
    companyId: plan?.companyId ?? null,
  };
}

const numberRule = (message: string, max: number) => {
  const rule = number(message).min(0, message).max(max, message);
  return (isOptional = false) => (isOptional ? rule.nullable() : rule);
};
const amount = numberRule('Enter a number, or 0.', Infinity);
const percent = numberRule('Enter 0 to 100.', 100);

const rules: Record<NumberField, typeof amount> = {
  exoticForexSpreadRate: percent,
  forexSpreadRate: percent,
  marketplaceSellerFee: amount,
  rateLimit: amount,
  marginDiscountPercent: percent,
  lumralocalAllowance: amount,
  lumrainternationalAllowance: amount,
  overageLocalTransactionFee: amount,
  overageInternationalTransactionFee: amount,
  taxRate: percent,
};
const name = string().trim().min(1, 'Name the plan.');
/** Fields that are missing in the stored plan may stay empty; others can't be cleared. */
const numberRules = (fields: readonly NumberField[], plan?: PricingPlan) =>
  Object.fromEntries(
    fields.map((field) => [
      field,
      field === 'taxRate' ? percent().optional() : rules[field](plan && plan[field] == null),
    ]),
  );

export const addPlanSchemaValidator = object({ name, price: amount(), ...numberRules(numberFields) });
export const updatePlanSchemaValidator = (plan: PricingPlan) => object({ name, ...numberRules(updatableFields, plan) });
export const updateCustomPlanPlanSchemaValidator = (plan: PricingPlan) =>
  object({ name, price: amount(), ...numberRules(numberFields, plan) });

/** Returns the fields to send. Updates of a standard plan leave out what can't change. */
export function fieldsOf(form: PlanForm, hasAllFields: boolean) {
  const sentFields = (hasAllFields ? numberFields : updatableFields).filter((field) => form[field] !== null);
  const fields = Object.fromEntries(sentFields.map((field) => [field, form[field]]));
  return { name: form.name.trim(), description: form.description.trim(), ...fields };
}

export function priceOf({ price }: PlanForm, currency = PRICING_PLAN_CURRENCY): PricingPlan['price'] {
  return { currency, amount: price ?? 0 };
}

/** What a plan offers to clients. Operators must have seen it before they offer the plan or move clients to it. */
export const termsOf = (plan: PricingPlan): unknown[] => [!!plan.isActive, !!plan.isDefault, buildValues(plan)];
