/*
 * Supplies the fixed choices for title, marital status and gender, pairing each label with an enum
 * member, so that a label can be reworded without changing the value behind it.
 */
import type { BrioOption } from '@brio/select.component';
import { ECartaCustomerFamilyStatus, ECartaCustomerGender, ECartaCustomerTitle } from './lumra.cards';

/** Options for the details of a card's user, with the card processor's own codes. */
export const titles: readonly BrioOption<ECartaCustomerTitle>[] = [
  { name: 'Mr', value: ECartaCustomerTitle.MISTER },
  { name: 'Miss', value: ECartaCustomerTitle.MISS },
  { name: 'Mrs', value: ECartaCustomerTitle.MISSES },
  { name: 'Dr', value: ECartaCustomerTitle.DOCTOR },
  { name: 'Not Applicable', value: ECartaCustomerTitle.NOT_APPLICABLE },
];

/**
 * "Not Applicable" has a code of its own, so choosing it differs from leaving the field empty.
 */
export const familyStatuses: readonly BrioOption<ECartaCustomerFamilyStatus>[] = [
  { name: 'Single', value: ECartaCustomerFamilyStatus.SINGLE },
  { name: 'Married', value: ECartaCustomerFamilyStatus.MARRIED },
  { name: 'Divorced', value: ECartaCustomerFamilyStatus.DIVORCED },
  { name: 'Widower', value: ECartaCustomerFamilyStatus.WIDOWER },
  { name: 'Not Applicable', value: ECartaCustomerFamilyStatus.NOT_APPLICABLE },
];

/**
 * The element type ties each value to this enum, so a member of another enum doesn't compile here.
 */
export const genders: readonly BrioOption<ECartaCustomerGender>[] = [
  { name: 'Male', value: ECartaCustomerGender.MALE },
  { name: 'Female', value: ECartaCustomerGender.FEMALE },
  { name: 'Not Defined', value: ECartaCustomerGender.NOT_DEFINED },
];
