import { isSameId } from '@app/core/lists/by.id';
import type { Recipient, RecipientDraft } from '@app/domain/wallets/recipient';
import { AccountUtils } from '../account.utils';
import { isOfSameBank } from '../add-recipient-modal/recipient.record';
import type { BeneficiaryForm } from './beneficiary.form';

/** The rest of a new record, beside the typed and chosen fields. */
const blank = {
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

/** The record to save. Fields that the form does not show stay as saved. */
export function beneficiaryRecord(
  saved: Recipient | undefined,
  { details, ffc, address }: BeneficiaryForm['value'],
  choices: Choices,
): RecipientDraft {
  const isSamePlace =
    isSameId(saved?.currencyId, choices.currencyId) && saved?.bankCountryCode === choices.bankCountryCode;
  return {
    ...(saved ?? blank),
    ...(saved && details && !isOfSameBank(saved, details) && { paymentCapabilities: null }),
    ...details,
    ...address,
    ...choices,
    ...(saved && { representativeName: AccountUtils.renamed(saved, { ...saved, ...details, ...choices }) }),
    // The classic interface has chosen it for another currency or country.
    ccValidationId: isSamePlace ? saved?.ccValidationId : null,
    ffcBeneficiaryCountryCode: ffc?.ffcBeneficiaryCountryCode || null,
    ffcRoutingNumber: ffc?.ffcRoutingNumber || null,
    ffcBankName: ffc?.ffcBankName || null,
    ffcBankAddress: ffc?.ffcBankAddress || null,
    ffcAccountNumber: ffc?.ffcAccountNumber || null,
  };
}
