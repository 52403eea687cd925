import type { Currency } from '@app/domain/currencies/currency';

/** A recipient (beneficiary) account. */
export interface Recipient {
  id: number | string;
  [field: string]: any;
}

export interface DocumentType {
  id: number | string;
  title?: string;
  category?: string;
  companyId?: number;
  shareholderId?: number;
  [field: string]: any;
}

/** A KYC document of a client under review. */
export interface KycDocument {
  id: number | string;
  documentType?: DocumentType;
  [field: string]: any;
}

/** An onboarding document of the applicant under review; one with a `shareholderId` belongs to that shareholder. */
export interface OnboardingDocument {
  id: number | string;
  typeId?: number | string;
  status?: string;
  /** Its category. */
  documentType?: string;
  title?: string;
  shareholderId?: number;
  [field: string]: any;
}

/** The name, then the two-letter code. */
export type CountryPair = [name: string, code: string];

export interface FlutterwaveBanks {
  country: string;
  Banks: { Name: string; Code: string }[];
}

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
