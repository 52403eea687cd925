/*
 * Supplies the choices for select inputs whose options don't have to be loaded, keyed by the kind
 * of control. The card component merges them with the countries and the lists it loads.
 */
import { EPriority, ERiskType } from '@app/core/session/company';
import { BUSINESS_TYPE } from '@app/domain/onboarding/business-type';
import { COMPANY_ROLES, NUMBER_OF_EMPLOYEES } from '@app/domain/people/company.data';
import type { CardControl } from './card.fields';

/**
 * The keys are the values saved in the record, and the texts are only shown. Their order here is
 * the order of the options.
 */
const onboardingStates = {
  email_verification: 'Email Verification',
  company_details: 'Company Details',
  business_details: 'Business Details',
  personal_details: 'Personal Details',
  kyb_verification: 'Kyb Verification',
  shufti_verification: 'Kyc Verification',
  complete: 'Complete',
};

const { LOW, MEDIUM, HIGH } = ERiskType;
/**
 * For lists whose text is itself the stored value.
 */
export const asOptions = (texts: readonly string[]) => texts.map((name) => ({ name, value: name }));

/** Options that are the same for every client. */
export const fixedOptions: Partial<Record<CardControl, { name: string; value: string }[]>> = {
  companyType: asOptions(BUSINESS_TYPE),
  employees: asOptions(NUMBER_OF_EMPLOYEES),
  onboardingState: Object.entries(onboardingStates).map(([value, name]) => ({ name, value })),
  priority: asOptions(Object.values(EPriority)),
  risk: [
    { name: 'Low', value: LOW },
    { name: 'Medium', value: MEDIUM },
    { name: 'High', value: HIGH },
  ],
  role: asOptions(COMPANY_ROLES),
};
