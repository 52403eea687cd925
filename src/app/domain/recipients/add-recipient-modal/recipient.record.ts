import { isSameId } from '@app/core/lists/by.id';
import type { EntityType, Recipient, RecipientDraft } from '@app/domain/wallets/recipient';
import { AccountUtils } from '../account.utils';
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
  return {
    ...(saved ?? blank),
    ...choices,
    ccValidationId: choices.ccValidationId ?? (isSamePlace ? saved.ccValidationId : null),
    nationalId: isSameFormat ? (saved.nationalId ?? '') : '',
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
    bankCountryCode: beneficiaryCountryCode,
    bankStateOrProvince: bank.beneficiaryStateOrProvince,
    ...bankOfHolder(saved, bank, beneficiaryCountryCode),
    ...(saved && { representativeName: AccountUtils.renamed(saved, { ...saved, ...choices, ...bank }) }),
  };
}

/** The bank's address follows the holder's only where that was changed. */
function bankOfHolder(saved: Recipient | undefined, typed: BankForm, country: string) {
  if (!saved) return {};
  const pairs = [
    ['bankAddress', saved.beneficiaryAddress, typed.beneficiaryAddress],
    ['bankCity', saved.beneficiaryCity, typed.beneficiaryCity],
    ['bankStateOrProvince', saved.beneficiaryStateOrProvince, typed.beneficiaryStateOrProvince],
    ['bankCountryCode', saved.beneficiaryCountryCode, country],
  ] as const;
  const unchanged = pairs.filter(([name, before, now]) => saved[name] && (before ?? '') === now);
  return Object.fromEntries(unchanged.map(([name]) => [name, saved[name]]));
}
