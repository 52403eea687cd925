import type { EntityType, Recipient } from '@app/domain/wallets/recipient';

export interface BeneficiaryType {
  label: string;
  /** Companies of one group are no strangers to each other: their accounts are kept with the own ones. */
  accountType: 'account' | 'recipient';
  beneficiaryType: EntityType;
  detail?: string;
}

/** Whose account is added. */
export const beneficiaryTypes: BeneficiaryType[] = [
  {
    label: 'A company',
    accountType: 'recipient',
    beneficiaryType: 'company',
    detail: 'A company or charity that is not owned by, or part of, your organisation.',
  },
  { label: 'An individual', accountType: 'recipient', beneficiaryType: 'individual' },
  {
    label: 'My organisation',
    accountType: 'account',
    beneficiaryType: 'company',
    detail:
      'Your own company or a company part of the same group as your company (they share a parent company, or one is owned by the other).',
  },
];

/** Nothing for an own account of an individual, which is none of them: the user says what it is. */
export function typeOf({ isSelfAccount, beneficiaryEntityType }: Recipient): BeneficiaryType | undefined {
  const accountType = isSelfAccount ? 'account' : 'recipient';
  return beneficiaryTypes.find(
    (type) => type.accountType === accountType && type.beneficiaryType === beneficiaryEntityType,
  );
}
