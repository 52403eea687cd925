import { isSameId } from '@app/core/lists/by.id';
import type { Recipient, RecipientDraft } from '@app/domain/wallets/recipient';
import { AccountUtils } from '../account.utils';
import { isOfSameBank } from '../add-recipient-modal/recipient.record';
import type { BeneficiaryForm } from './beneficiary.form';

/** Defaults of a new record, for fields that aren't in the form. */
const defaults = {
  representativeName: '',
  customReferenceLabel: '',
  skipValidation: false,
  incoming_capability: 'all',
  fundType: null,
  isAdminAccount: false,
} as const;

type Choices = Pick<RecipientDraft, 'currency' | 'paymentCapabilities' | 'modalContextUserId'> &
  Required<
    Pick<
      RecipientDraft,
      'currencyId' | 'isSelfAccount' | 'beneficiaryEntityType' | 'paymentMode' | 'bankCountryCode' | 'country'
    >
  >;

/** The record to save. Fields that the form doesn't have keep their saved values. */
export function beneficiaryRecord(
  saved: Recipient | undefined,
  { details, ffc, address }: BeneficiaryForm['value'],
  choices: Choices,
): RecipientDraft {
  const isSamePlace =
    isSameId(saved?.currencyId, choices.currencyId) && saved?.bankCountryCode === choices.bankCountryCode;
  return {
    ...(saved ?? defaults),
    ...(saved && details && !isOfSameBank(saved, details) && { paymentCapabilities: null }),
    ...details,
    ...address,
    ...choices,
    ...(saved && { representativeName: AccountUtils.nameOnPayments(saved, { ...saved, ...details, ...choices }) }),
    // A format chosen in the classic interface doesn't apply to another currency or country.
    ccValidationId: isSamePlace ? saved?.ccValidationId : null,
    ffcBeneficiaryCountryCode: (ffc ?? saved)?.ffcBeneficiaryCountryCode || null,
    ffcRoutingNumber: ffc?.ffcRoutingNumber || null,
    ffcBankName: ffc?.ffcBankName || null,
    ffcBankAddress: ffc?.ffcBankAddress || null,
    ffcAccountNumber: ffc?.ffcAccountNumber || null,
  };
}
