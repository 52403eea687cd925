/** The usages that a plan counts. No page uses this yet. */
export const UsageType = {
  LumraLocal: 'lumraLocal',
  LumraInternational: 'lumraInternational',
  IBan: 'iBan',
} as const;

export enum SubscriptionSearchParamsOrderByTypes {
  subscribedAtAsc = 'subscribedAtAsc',
  subscribedAtDesc = 'subscribedAtDesc',
  statusAsc = 'statusAsc',
  statusDesc = 'statusDesc',
}

/** When a change of plan takes effect. */
export enum ChangeBillingPlanModes {
  atBillingCycleEnd = 'atBillingCycleEnd',
  immediate = 'immediate',
}

/** Compared with the upper-case overage fee type of a payment. */
export const OverageFeeTypes = { LOCAL: 'LOCAL', INTERNATIONAL: 'INTERNATIONAL' } as const;

export const PlanTypes = { PREPAID: 'PREPAID', POSTPAID: 'POSTPAID' } as const;

/** Labels of the plan details, in the order they're listed. */
export enum StaticDetails {
  lumralocalAllowance = 'Total Local Limits : ',
  lumrainternationalAllowance = 'Total International Limits : ',
  lumralocalProratedAllowance = 'Pro-rata Local Limits : ',
  lumrainternationalProratedAllowance = 'Pro-rata International Limits: ',
  marginDiscountPercent = 'Margin Discount Percent : ',
  overageLocalTransactionFee = 'Overage Local Transaction Fee : ',
  overageInternationalTransactionFee = 'Overage International Transaction Fee : ',
  remainingLocalCredits = 'Remaining Local Limits : ',
  reservedLocalCredits = 'Reserved Local Limits : ',
  remainingInternationalCredits = 'Remaining International Limits : ',
  reservedInternationalCredits = 'Reserved International Limits : ',
  reservedIBANCredits = 'Reserved IBAN Limits : ',
}
