import type { EntityType, Recipient, RecipientDraft } from '@app/domain/wallets/recipient';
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
  paymentMode?: Recipient['paymentMode'];
  paymentCapabilities?: unknown;
}

/** The record to save. Fields that the form does not show now keep what was saved. */
export function recordOf(
  saved: Recipient | undefined,
  typed: RecipientForm['value'],
  choices: RecipientChoices,
): RecipientDraft {
  const { ffc, platform, home, ...bank } = typed;
  const { beneficiaryCountryCode } = choices;
  return {
    ...(saved ?? blank),
    ...choices,
    // Not every format has a field for it.
    nationalId: '',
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
    ...(home && {
      bankPostcode: bank.beneficiaryPostcode,
      ...home,
      beneficiaryCountryCode: home.beneficiaryCountryCode || beneficiaryCountryCode,
    }),
  };
}
