import type { EntityType, Recipient } from '@app/domain/wallets/recipient';

export interface BeneficiaryType {
  label: string;
  /** Accounts of companies in the same group count as the client's own. */
  accountType: 'account' | 'recipient';
  beneficiaryType: EntityType;
  detail?: string;
}

/** The answers to "Whose account is it?". */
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

/** `undefined` for an individual's own account, which is none of these types: the user has to choose one. */
export function typeOf({ isSelfAccount, beneficiaryEntityType }: Recipient): BeneficiaryType | undefined {
  const accountType = isSelfAccount ? 'account' : 'recipient';
  return beneficiaryTypes.find(
    (type) => type.accountType === accountType && type.beneficiaryType === beneficiaryEntityType,
  );
}
