import { isSameId } from '@app/core/lists/by.id';
import type { BankDetails } from '@app/domain/recipients/validator.service';
import type { EntityType, Recipient, RecipientDraft } from '@app/domain/wallets/recipient';
import { AccountUtils } from '../account.utils';
import { compactIban, isIban } from '../iban';
import type { RecipientForm } from './recipient.form';

/** Defaults of a new record. What's typed or selected overrides them. */
const defaults = {
  representativeName: '',
  skipValidation: false,
  customReferenceLabel: '',
  incoming_capability: 'all',
  fundType: null,
  smartWalletEnabled: false,
} as const;

/** Values that aren't typed. The back end expects the currency as a code. */
export interface RecipientChoices {
  isSelfAccount: boolean;
  isAdminAccount: boolean;
  beneficiaryEntityType: EntityType;
  currency: string;
  currencyId: number;
  country: string;
  bankCountryCode: string;
  ccValidationId: number | string | null;
  modalContextUserId?: string;
}

/**
 * The record to save. Fields that the form doesn't have, or that nobody has changed, keep their saved values. The form has one
 * address: the holder's, or the bank's if the holder's isn't known. The bank's country is also the holder's, unless they were
 * saved as different ones: then the form has both.
 */
export function recordOf(
  saved: Recipient | undefined,
  typed: RecipientForm['value'],
  choices: RecipientChoices,
  foundBank?: BankDetails,
): RecipientDraft {
  const { ffc, platform, ...bank } = typed;
  const { bankCountryCode } = choices;
  const savedCountry = saved && bankCountryOf(saved);
  const isSamePlace = !!saved && savedCountry === bankCountryCode && isSameId(saved.currencyId, choices.currencyId);
  const { beneficiaryCountryCode = isHolderElsewhere(saved) ? saved!.beneficiaryCountryCode : bankCountryCode } = bank;
  // A bank code is only valid in its own format.
  const isSameFormat =
    isSamePlace && (!choices.ccValidationId || isSameId(saved.ccValidationId, choices.ccValidationId));
  const { accountNumber = saved?.accountNumber ?? '' } = bank;
  const hasIban = isIban(accountNumber);
  const isSameBank = !!saved && isOfSameBank(saved, bank);
  // What the look-up filled in may have been completed by hand.
  const isInForm = !foundBank?.beneficiaryAddress || foundBank.beneficiaryAddress === bank.beneficiaryAddress;
  const bankAddress = isInForm ? bank : foundBank;
  return {
    ...(saved ?? defaults),
    ...(saved && !isSameBank && { paymentCapabilities: null, bankPostcode: bankAddress.beneficiaryPostcode }),
    ...choices,
    beneficiaryCountryCode,
    ccValidationId: choices.ccValidationId ?? (isSamePlace ? saved.ccValidationId : null),
    nationalId: isSameFormat && isSameBank ? (saved.nationalId ?? '') : '',
    ...bank,
    ...platform,
    ffcBankName: ffc?.ffcBankName || null,
    ffcBankAddress: ffc?.ffcBankAddress || null,
    ffcAccountNumber: ffc?.ffcAccountNumber || null,
    ffcRoutingNumber: ffc?.ffcRoutingNumber || null,
    ffcBeneficiaryCountryCode:
      ffc?.ffcBeneficiaryCountryCode || saved?.ffcBeneficiaryCountryCode || beneficiaryCountryCode,
    bankAddress: bankAddress.beneficiaryAddress,
    bankCity: bankAddress.beneficiaryCity,
    // An IBAN starts with the country code of its bank.
    bankCountryCode: hasIban ? accountNumber.slice(0, 2).toUpperCase() : bankCountryCode,
    bankStateOrProvince: bankAddress.beneficiaryStateOrProvince,
    ...(saved && { representativeName: AccountUtils.nameOnPayments(saved, { ...saved, ...choices, ...bank }) }),
    ...(isSameBank && savedBankAddress(saved, bankCountryCode)),
  };
}

/** The country of a saved account's bank. Some records only have the holder's. */
export function bankCountryOf({ bankCountryCode, beneficiaryCountryCode }: Recipient): string | undefined {
  return bankCountryCode || beneficiaryCountryCode || undefined;
}

/** Whether an account was saved with different countries for its holder and its bank. */
export function isHolderElsewhere(saved?: Recipient): boolean {
  return !!saved?.beneficiaryCountryCode && saved.beneficiaryCountryCode !== bankCountryOf(saved);
}

/** Whether an account is still at the bank it was saved with, judging by the bank code and the IBAN. */
export function isOfSameBank(saved: Recipient, { accountNumber, nationalId }: Partial<Recipient>): boolean {
  const isSame = (a?: string | null, b?: string | null) => compactIban(a ?? '') === compactIban(b ?? '');
  const hasMoved = isIban(accountNumber ?? '') && !isSame(accountNumber, saved.accountNumber);
  return !hasMoved && isSame(nationalId ?? saved.nationalId, saved.nationalId);
}

/** Whether the saved address of the holder is a different one from the bank's. */
export function hasOwnAddress(saved: Recipient): boolean {
  const pairs = [
    [saved.beneficiaryAddress, saved.bankAddress],
    [saved.beneficiaryCity, saved.bankCity],
    [saved.beneficiaryStateOrProvince, saved.bankStateOrProvince],
  ];
  return pairs.some(([ofHolder, ofBank]) => (ofHolder ?? '') !== (ofBank ?? ''));
}

/** The parts of the bank's address that a change of the holder's doesn't affect. */
function savedBankAddress(saved: Recipient, country: string) {
  const { bankAddress, bankCity, bankStateOrProvince, bankCountryCode } = saved;
  return {
    ...(hasOwnAddress(saved) && { bankAddress, bankCity, bankStateOrProvince }),
    ...(bankCountryCode && bankCountryCode === country && { bankCountryCode }),
  };
}
