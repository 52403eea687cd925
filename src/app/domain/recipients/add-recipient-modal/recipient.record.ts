import { isSameId } from '@app/core/lists/by.id';
import type { EntityType, Recipient, RecipientDraft } from '@app/domain/wallets/recipient';
import { AccountUtils } from '../account.utils';
import { compactIban, isIban } from '../iban';
import type { RecipientForm } from './recipient.form';

/** What a new record holds besides what is typed and chosen. */
const blank = {
  representativeName: '',
  skipValidation: false,
  customReferenceLabel: '',
  incoming_capability: 'all',
  fundType: null,
  smartWalletEnabled: false,
} as const;

/** What stands beside the typed fields. The back end takes the currency by its code. */
export interface RecipientChoices {
  isSelfAccount: boolean;
  isAdminAccount: boolean;
  beneficiaryEntityType: EntityType;
  currency: string;
  currencyId: number;
  country: string;
  beneficiaryCountryCode: string;
  ccValidationId: number | string | null;
  modalContextUserId?: string;
}

type BankForm = Omit<RecipientForm['value'], 'ffc' | 'platform'>;

/** The record to save. What the form does not show, or what nobody has changed in it, stays as saved. */
export function recordOf(
  saved: Recipient | undefined,
  typed: RecipientForm['value'],
  choices: RecipientChoices,
): RecipientDraft {
  const { ffc, platform, ...bank } = typed;
  const { beneficiaryCountryCode } = choices;
  const isSamePlace =
    !!saved &&
    saved.beneficiaryCountryCode === beneficiaryCountryCode &&
    isSameId(saved.currencyId, choices.currencyId);
  // A code of the bank means something in its own format alone.
  const isSameFormat =
    isSamePlace && (!choices.ccValidationId || isSameId(saved.ccValidationId, choices.ccValidationId));
  const { accountNumber = saved?.accountNumber ?? '' } = bank;
  const hasIban = isIban(accountNumber);
  const isSameBank = !!saved && isOfSameBank(saved, bank);
  return {
    ...(saved ?? blank),
    ...(saved && !isSameBank && { paymentCapabilities: null, bankPostcode: bank.beneficiaryPostcode }),
    ...choices,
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
    bankAddress: bank.beneficiaryAddress,
    bankCity: bank.beneficiaryCity,
    // An IBAN begins with the country of its bank.
    bankCountryCode: hasIban ? accountNumber.slice(0, 2).toUpperCase() : beneficiaryCountryCode,
    bankStateOrProvince: bank.beneficiaryStateOrProvince,
    ...(saved && { representativeName: AccountUtils.renamed(saved, { ...saved, ...choices, ...bank }) }),
    ...(isSameBank && bankOfHolder(saved, bank, beneficiaryCountryCode)),
  };
}

/** Whether an account is still at the bank that it was saved with: a code names it, and an IBAN too. */
export function isOfSameBank(saved: Recipient, { accountNumber, nationalId }: Partial<Recipient>): boolean {
  const isSame = (one?: string | null, other?: string | null) => compactIban(one ?? '') === compactIban(other ?? '');
  const hasMoved = isIban(accountNumber ?? '') && !isSame(accountNumber, saved.accountNumber);
  return !hasMoved && isSame(nationalId ?? saved.nationalId, saved.nationalId);
}

/** The bank's address follows the holder's only where that was changed. */
function bankOfHolder(saved: Recipient, typed: BankForm, country: string) {
  const pairs = [
    ['bankAddress', saved.beneficiaryAddress, typed.beneficiaryAddress],
    ['bankCity', saved.beneficiaryCity, typed.beneficiaryCity],
    ['bankStateOrProvince', saved.beneficiaryStateOrProvince, typed.beneficiaryStateOrProvince],
    ['bankCountryCode', saved.beneficiaryCountryCode, country],
  ] as const;
  const unchanged = pairs.filter(([name, before, now]) => saved[name] && (before ?? '') === now);
  return Object.fromEntries(unchanged.map(([name]) => [name, saved[name]]));
}
