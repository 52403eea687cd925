import type { Recipient, FlutterwaveBanks } from '@app/domain/wallets/recipient';
import type { DocumentType, KycDocument, OnboardingDocument } from '@app/domain/documents/document';
import type { Currency } from '@app/domain/currencies/currency';

/** The name, then the two-letter code. */
export type CountryPair = [name: string, code: string];

export type AdditionalHelp = '' | 'liveRate' | 'feeInfo' | 'estimatedDelivery';

export interface ConfigState {
  currencies: Currency[];
  recipients: Recipient[];
  documentTypes: DocumentType[];
  documentTypesV4: DocumentType[];
  documents: KycDocument[] | null;
  documentsV4: OnboardingDocument[] | null;
  isSidebarCollapsed: boolean;
  isMenuCollapsed: boolean;
  isMobileMenuOpen: boolean;
  isInfoSideNavOpen: boolean;
  isAdditionHelpNavOpen: boolean;
  isOrdersLambdaCalled: boolean;
  countries: CountryPair[];
  flutterwaveBankList: FlutterwaveBanks[];
  fcmbBankList: { BankName: string; Code: string }[];
  additionalHelpType: AdditionalHelp;
  showNewUI: boolean;
  theme: string;
}

export const initialConfigState: ConfigState = {
  currencies: [],
  recipients: [],
  documentTypes: [],
  documentTypesV4: [],
  documents: null,
  documentsV4: null,
  isSidebarCollapsed: false,
  isMenuCollapsed: false,
  isMobileMenuOpen: false,
  isInfoSideNavOpen: false,
  isAdditionHelpNavOpen: false,
  isOrdersLambdaCalled: false,
  countries: [],
  flutterwaveBankList: [],
  fcmbBankList: [],
  additionalHelpType: '',
  showNewUI: false,
  theme: 'classic',
};
