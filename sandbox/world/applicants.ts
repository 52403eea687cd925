/*
 * Provides a company in the middle of onboarding, with its user, its submitted answers and
 * documents, and a few profile changes that await a decision. `createApplicants` builds the user,
 * while `submittedBy` finds the submission by company id, so both rely on the same id. The
 * submissions are built once when the module loads, and `submittedBy` returns the stored object,
 * not a copy. `createProfileChanges` builds new entries on each call and numbers them from 8701 in
 * list order.
 */
import { EAddressType } from '../../src/app/core/session/address';
import { ERiskType, ERiskTypeV4 } from '../../src/app/core/session/company';
import { EDocumentStatus } from '../../src/app/domain/documents/document';
import { EBusinessEntityType } from '../../src/app/domain/onboarding/business.entity.type';
import { EOnboardingAMLStatusV4 } from '../../src/app/domain/onboarding/onboarding.checks';
import {
  EOnboardingAMStatus,
  EOnboardingCMStatus,
  EOnboardingStatusV4,
  EProduct,
  EShareholderKYCStatus,
  EShareholderStatus,
  type OnboardingRecord,
  type OnboardingShareholder,
} from '../../src/app/domain/onboarding/onboarding.record';
import {
  EProfileActionStatus,
  EProfileActionType,
  type ProfileChangeRequest,
} from '../../src/app/domain/onboarding/profile.action';
import { EShareholderType } from '../../src/app/domain/onboarding/shareholder.type';

import { type Person, clientPermissions, northgate, createPerson, permissionEntries } from './people';

/**
 * Serves both as the company's id and as its key in `submissions`. With two different values,
 * `submittedBy` would return an empty object for this company.
 */
const HALDEN_ID = 640;
const { APPROVED, PENDING } = EDocumentStatus;

/**
 * Fields not listed here, such as `status`, come from `northgate`. The spread is shallow, so
 * nested objects that aren't replaced are shared with it.
 */
const halden = {
  ...northgate,
  id: HALDEN_ID,
  reference: 'C-51402',
  companyName: 'Halden Marine Supplies',
  email: 'ops@haldenmarine.example',
  countryCode: '+47',
  telephone: '22865511',
  country: 'Norway',
  companyNumber: '914882307',
  companyCategory: 'Wholesale',
  companySubCategory: 'Marine equipment',
  companyWebsite: 'https://haldenmarine.example',
  companyNumberOfEmployees: 18,
  address: [
    {
      addressLine1: 'Havnegata 3',
      addressLine2: '',
      city: 'Halden',
      state: '',
      zipcode: '1767',
      country: 'Norway',
      type: EAddressType.COMPANY_ADDRESS,
    },
    {
      addressLine1: 'Verftsveien 21',
      addressLine2: 'Hall B',
      city: 'Moss',
      state: '',
      zipcode: '1515',
      country: 'Norway',
      type: EAddressType.OPERATING_ADDRESS,
    },
  ],
  incorporationDate: '2016-05-09T00:00:00.000Z',
  risk: ERiskType.MEDIUM,
  isKYBDone: false,
  referralCode: 'HALDEN',
};

/** A business that has submitted everything and waits for the operators' decision. */
export function createApplicants(): Person[] {
  const karin = createPerson({
    id: 108,
    name: ['Karin', 'Solheim'],
    email: 'karin@haldenmarine.example',
    telephone: '7700900555',
    company: halden,
    roleName: 'CLIENT_SUPER_ADMIN',
    permissions: permissionEntries('write', 'CLIENT_SUPER_ADMIN', clientPermissions),
  });
  const yesterday = new Date(Date.now() - 24 * 60 * 60 * 1000).toISOString();
  // Changes the profile in place, so that sign-up, last login and last activity all lie 24 hours
  // before the call.
  Object.assign(karin.record.profile!, { createdAt: yesterday, lastLoginAt: yesterday, lastActivityAt: yesterday });
  // Puts a changed copy on the record, so the onboarding data that `createPerson` supplied isn't
  // modified itself.
  karin.record.onboardingData = { ...karin.record.onboardingData!, onboardingState: 'document_verification' };
  return [karin];
}

/**
 * The link joins the id and the file name in lower case with hyphens: 4802 and `Shareholders
 * 2026.pdf` give `4802-shareholders-2026.pdf`. Documents are pending unless a status is passed.
 */
const uploadedDocument = (id: number, typeId: number, originalFilename: string, status = PENDING) => ({
  id,
  typeId,
  originalFilename,
  status,
  country: 'Norway',
  mimeType: 'application/pdf',
  size: 214_000,
  link: `${id}-${originalFilename.toLowerCase().replaceAll(' ', '-')}`,
});

/**
 * Holds what the shareholders have in common. Identity check and documents are added where it is
 * spread. The id completes the telephone number, so 48102 gives `412348102`, and the first name in
 * lower case starts the email address.
 */
const shareholder = (id: number, firstName: string, lastName: string, percent: number): OnboardingShareholder => ({
  id,
  ownerType: EShareholderType.INDIVIDUAL,
  status: EShareholderStatus.ACTIVE,
  firstName,
  lastName,
  email: `${firstName.toLowerCase()}@haldenmarine.example`,
  nationality: 'Norway',
  dateOfBirth: '1979-08-23',
  countryCode: '+47',
  telephone: `4123${id}`,
  percentOwnershipInCompany: percent,
  address: {
    addressLine1: 'Storgata 14',
    city: 'Halden',
    zipcode: '1771',
    country: 'Norway',
    type: EAddressType.HOME_ADDRESS,
  },
  amlCheck: { status: EOnboardingAMLStatusV4.CLEAR, result: { lists: ['Sanctions', 'PEP'], matches: 0 } },
  fraudCheck: {},
  riskInfo: { risk: ERiskType.LOW, finalRiskScore: 90, nationalityScore: 20, pepScore: 0, sanctionScore: 0 },
});

/**
 * Must stay below `uploadedDocument` and `shareholder`, as it calls both while the module loads.
 * Company details are read from `halden` under other field names, so the two agree. The scores are
 * plain numbers: 30 + 30 + 96 + 60 + 60 makes the final 276, and changing one part means changing
 * the total by hand. Answers get their `questionId` from their position, starting at 1, so the
 * list of Germany and the United Kingdom answers question 3, and inserting an answer renumbers
 * those after it. The shares of the two owners, 60 and 40, add up to 100 percent.
 */
const submissions: Record<number, Partial<OnboardingRecord>> = {
  [HALDEN_ID]: {
    status: EOnboardingStatusV4.USER_COMPLETED,
    amStatus: EOnboardingAMStatus.PASSED_TO_COMPLIANCE,
    cmStatus: EOnboardingCMStatus.COMPLIANCE_REVIEW_IN_PROGRESS,
    company: {
      reference: halden.reference,
      status: halden.status,
      name: halden.companyName,
      country: halden.country,
      identificationNumber: halden.companyNumber,
      type: EBusinessEntityType.PRIVATE_LIMITED_COMPANY,
      category: halden.companyCategory,
      subCategory: halden.companySubCategory,
      website: halden.companyWebsite,
      description: 'Ropes, anchors and deck gear for harbours and yards',
      incorporationDate: '2016-05-09',
      addresses: halden.address,
      amlCheck: { status: EOnboardingAMLStatusV4.PENDING },
      fraudCheck: {},
      riskInfo: {
        computedRisk: ERiskTypeV4.MEDIUM,
        finalRiskScore: 276,
        registeredCountryScore: 30,
        operatingCountryScore: 30,
        industryScore: 96,
        useCaseOrProductScore: 60,
        maxTransactionVolumeScore: 60,
        risk: ERiskTypeV4.MEDIUM,
      },
    },
    selectedProducts: [EProduct.COLLECT, EProduct.CONVERT, EProduct.PAY],
    subscription: { planId: 'plan-start' },
    riskAssessment: [
      '$50K to $499.9K',
      '$50K to $499.9K',
      ['Germany', 'United Kingdom'],
      ['Netherlands', 'Poland'],
      'No',
      'Equipment for ships and harbours',
    ].map((answer, index) => ({ questionId: index + 1, answer })),
    companyDocuments: [
      uploadedDocument(4801, 11, 'Certificate of incorporation.pdf', APPROVED),
      uploadedDocument(4802, 12, 'Shareholders 2026.pdf'),
      uploadedDocument(4803, 13, 'Statement November.pdf'),
    ],
    shareholders: [
      {
        ...shareholder(48101, 'Karin', 'Solheim', 60),
        isControllingOfficer: true,
        kycStatus: EShareholderKYCStatus.APPROVED,
        ipAddress: '84.208.20.14',
        verification: {
          documents: [uploadedDocument(4811, 41, 'Passport Solheim.pdf'), uploadedDocument(4812, 46, 'Power bill.pdf')],
        },
      },
      {
        ...shareholder(48102, 'Per', 'Lunde', 40),
        kycStatus: EShareholderKYCStatus.PENDING,
        verification: {
          documents: [
            uploadedDocument(4821, 41, 'Passport Lunde.pdf'),
            uploadedDocument(4822, 44, 'Statement Lunde.pdf'),
          ],
        },
      },
    ],
  },
};

/** What an applicant has submitted. Empty for companies without an entry in `submissions`. */
export const submittedBy = (companyId: number | undefined): Partial<OnboardingRecord> => submissions[companyId!] ?? {};

/** Profile changes that clients have requested. */
export const createProfileChanges = (): (ProfileChangeRequest & { id: number })[] =>
  (
    [
      [
        1001,
        [
          ['telephone', '2079462000', '2079469944'],
          ['lastName', 'Abara', 'Abara-Holt'],
        ],
      ],
      [1005, [['firstName', 'Edith', 'Edit']]],
      [
        1008,
        [
          ['email', 'henrik@old.example', 'henrik@new.example'],
          ['countryCode', '+44', '+353'],
        ],
      ],
    ] as [number, [string, string, string][]][]
  ).map(([userRecordId, fields], index) => ({
    id: 8701 + index,
    userRecordId,
    status: EProfileActionStatus.PENDING,
    action: fields.map(([field, oldValue, newValue]) => ({
      field,
      changes: { oldValue, newValue },
      status: EProfileActionStatus.PENDING,
      type: EProfileActionType.USER_DETAILS,
    })),
  }));
