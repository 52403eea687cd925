/*
 * Turns a client's record into titled sections of label and value rows, ready for display.
 * `sectionsOf` builds them all from small row helpers, which decide how a missing value looks, and
 * finally drops sections without rows. Address rows also carry the path to their field in the
 * record. Scores are read from the company's stored text once and shared by both risk sections,
 * while `getRiskScore` reads the same kind of text to give a single initial or final score.
 * Nothing here changes the record or keeps state between calls.
 */
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { titleCase } from '@app/core/format/title.case';
import { type Address, townFieldOf } from '@app/core/session/address';
import { Company } from '@app/core/session/company';
import type { UserRecord } from '@app/core/session/user.record';
import {
  AML_CHECKS_RISK,
  BENEFICIAL_OWNERS_RISK,
  ENTITY_ADDRESS_VERIFIED_RISK,
  MONEY_LAUNDERING_RISK,
} from '@app/domain/onboarding/risk-calculation';
import {
  answerScores,
  baseScores,
  manualScores,
  olderRisk,
  readScores,
  scoreOf,
  scoreText,
} from '../clients/details/risk-matrix/risk.scores';
import { bvnRows } from '../clients/details/shareholders/shareholder.rows';
import type { InformationRow } from '../clients/information-card/card.fields';
import { NOT_KNOWN } from '../clients/risk.scores';

/**
 * `as const` keeps the exact strings, from which the `Chapter` type is derived, so a misspelt
 * chapter in a section fails to compile. No section built below belongs to 'Settings'.
 */
export const chapters = [
  'Person and company',
  'Addresses',
  'Identity and registry',
  'Risk',
  'Activity',
  'Settings',
] as const;
export type Chapter = (typeof chapters)[number];

export interface Section {
  title: string;
  chapter: Chapter;
  /**
   * A section whose rows are empty is left out of the result.
   */
  rows: InformationRow[];
  /** Whether the section's card changes the risk scores. */
  isRisk?: boolean;
  isReadOnly?: boolean;
}

/**
 * Created directly, since the pipe is used from plain functions and not from a template.
 */
const datePipe = new FormatDatePipe();
/**
 * Any falsy value becomes `NOT_KNOWN`, including 0 and an empty string. Rows that have to show a
 * zero or stay blank build their value themselves: a missing number of employees gives '0', and a
 * missing email gives ''.
 */
const row = (key: string, value?: string | number | null): InformationRow => ({ key, value: value || NOT_KNOWN });
/**
 * An unknown flag reads 'No', not `NOT_KNOWN`.
 */
const yesNoRow = (key: string, isTrue?: boolean): InformationRow => ({ key, value: isTrue ? 'Yes' : 'No' });
/**
 * A missing or empty date skips the pipe and ends up as `NOT_KNOWN`.
 */
const dateRow = (key: string, value?: string): InformationRow => row(key, value && datePipe.transform(value));

/** Returns the rows of one of several addresses, each with the path to its field in the record. */
const addressRows = (
  client: UserRecord,
  part: 'profile' | 'company',
  index: number,
  extraLines: [key: string, name: keyof Address][] = [],
) => {
  // Without an address at this index the rows are still returned, each with `NOT_KNOWN` and its
  // path.
  const address = client[part]?.address?.[index];
  // The town is not stored under one fixed name, so its field is chosen from the address itself.
  // The other names are fixed.
  const lines: typeof extraLines = [
    ['Building no, Street name', 'addressLine1'],
    ['Town / City', townFieldOf(address)],
    ['Zip/Post/Area code', 'zipcode'],
    ...extraLines,
  ];
  // For the postcode of the trading address the path is `['company', 'address', 1, 'zipcode']`.
  // Index 0 is the registered address, or the home address under 'profile'.
  return lines.map(([key, name]) => ({ ...row(key, address?.[name]), field: [part, 'address', index, name] }));
};

/** Returns all that the older page shows of a client, by section. Missing parts don't affect the rest. */
export function sectionsOf(client: UserRecord): Section[] {
  const { profile, company, profileSettings, onboardingData, kycVendorData } = client;
  // Registry rows are built only if this exists and has no `error`; otherwise that section is
  // empty and disappears. Its `directors` may be one value or a list: wrapping and flattening
  // turns both 'A' and ['A', 'B'] into a list, giving 'A' and 'A, B'.
  const registry = kycVendorData?.smileIdCompany;
  const bvn = bvnRows({ bvn: profile?.bvn, kycVendorData });
  // Scores that can't be read become an empty object, so the risk sections are still shown.
  const scores = readScores(company?.riskScores) ?? {};
  // The result passes through `row`, so a score of 0 is shown as `NOT_KNOWN`.
  const score = (key: string, name: string) => row(key, scoreOf(scores, name, 0));
  // Sections of one chapter are not all next to each other, and 'Activity' comes first here but
  // fifth in `chapters`, so grouping has to go by the `chapter` field. The company section depends
  // on the onboarding in use: the new one adds a single row with its state, where 'in_progress' is
  // passed to `titleCase` as 'in progress', and the old one adds two rows on ownership.
  const sections: Section[] = [
    {
      title: 'Activity',
      chapter: 'Activity',
      isReadOnly: true,
      rows: [
        dateRow('Last activity', profile?.lastActivityAt),
        dateRow('Last login', profile?.lastLoginAt),
        row('Client IP Address', profile?.sourceIp),
        row('Device Details', profile?.browser),
        row('Referral Code', company?.referralCode),
        row('Referral Order Commission', company?.referralOrderCommission),
      ],
    },
    {
      title: 'Account',
      chapter: 'Activity',
      isReadOnly: true,
      rows: [
        yesNoRow('KYC Verified', company?.isKYBDone),
        yesNoRow('Email Verified', profile?.isEmailVerified),
        yesNoRow('Profile Completed', profile?.isProfileComplete),
        { key: 'Failed Login Attempts', value: `${profileSettings?.failedLoginAttempts ?? ''}` },
        { key: 'Forgot Password Attempts', value: `${profileSettings?.forgotPasswordAttempts ?? ''}` },
      ],
    },
    {
      title: 'Person',
      chapter: 'Person and company',
      rows: [
        { key: 'Full name', value: `${profile?.firstName ?? ''} ${profile?.lastName ?? ''}`.trim() },
        { key: 'Email', value: profile?.email ?? '' },
        { key: 'isEmailVerified', value: `${!!profile?.isEmailVerified}` },
        { key: 'Country Code', value: company?.countryCode ?? '' },
        { key: 'Mobile number', value: company?.telephone ?? '' },
        row('Role', profile?.designation),
        row('Risk factor', company?.risk),
        { key: 'Priority', value: company?.priority ?? '' },
        { key: 'Status', value: Company.statusLabel(company?.status) },
      ],
    },
    {
      title: 'Home address',
      chapter: 'Addresses',
      rows: addressRows(client, 'profile', 0, [['Country', 'country']]),
    },
    {
      title: 'Company',
      chapter: 'Person and company',
      rows: [
        row('Country', company?.country),
        row('Name', company?.companyName),
        row('Company ID', company?.companyNumber),
        row('Type', company?.companyType),
        row('Website', company?.companyWebsite),
        row('Category', company?.companyCategory),
        { key: 'Number of Employees', value: `${company?.companyNumberOfEmployees ?? 0}` },
        ...(onboardingData?.showNewOnboarding
          ? [{ key: 'Onboarding State', value: titleCase((onboardingData.onboardingState ?? '').replaceAll('_', ' ')) }]
          : [
              yesNoRow('Ultimate Beneficiary', profile?.designation === 'UBO'),
              { key: 'Percentage Ownership', value: `${profile?.percentOwnershipInCompany ?? 0}` },
            ]),
      ],
    },
    {
      title: 'Company owner',
      chapter: 'Person and company',
      rows: [
        { key: 'Full name', value: `${profile?.firstName || NOT_KNOWN} ${profile?.lastName ?? ''}`.trim() },
        row('DOB', profile?.dob),
        row('Telephone', profile?.telephone),
        row('Owner Email', profile?.email),
      ],
    },
    {
      title: 'Registered address',
      chapter: 'Addresses',
      rows: [...addressRows(client, 'company', 0), row('Country', company?.country)],
    },
    { title: 'Trading address', chapter: 'Addresses', rows: addressRows(client, 'company', 1) },
    { title: 'BVN check', chapter: 'Identity and registry', isReadOnly: true, rows: bvn },
    {
      title: 'Company registry',
      chapter: 'Identity and registry',
      isReadOnly: true,
      rows:
        registry && !registry.error
          ? [
              row('Company Name', registry.companyName),
              row('Type', registry.companyType),
              row('Sector', registry.companyActivity),
              row('Registration Date', registry.registrationDate),
              row('Address', registry.address),
              row('Directors', [registry.directors ?? []].flat().join(', ')),
            ]
          : [],
    },
    {
      title: 'User Risk Information',
      chapter: 'Risk',
      isRisk: true,
      rows: [
        score('Company Jurisdiction Code Risk Score', 'companyJurisdictionCodeRisk'),
        score('Monthly Transaction Volume Risk Score', 'monthlyTransactionVolumeRisk'),
        score('Monthly Transaction Value Risk Score', 'monthlyTransactionValueRisk'),
        score('Company Category Risk Score', 'companyCategoryRisk'),
        score('AML Risk Score', 'amlRisk'),
        score('UBO Risk Score', 'UBORisk'),
      ],
    },
    {
      title: 'Admin Risk Information',
      chapter: 'Risk',
      isRisk: true,
      rows: [
        score(BENEFICIAL_OWNERS_RISK, 'beneficialOwnersRisk'),
        score(ENTITY_ADDRESS_VERIFIED_RISK, 'entityAddressVerifiedRisk'),
        score(MONEY_LAUNDERING_RISK, 'moneyLaunderingRisk'),
        score(AML_CHECKS_RISK, 'amlChecksRisk'),
        score('UBO Risk Score', 'UBORisk'),
      ],
    },
  ];
  // This can affect the BVN and registry sections; the others have a fixed set of rows, whatever
  // the client lacks.
  return sections.filter(({ rows }) => rows.length);
}

/** Returns a risk score as text, by the formula of the older pages. */
export function getRiskScore(which: 'Initial' | 'Final', riskScores?: string): string {
  // Missing or unreadable scores are treated as an empty set, so the formula still runs.
  const scores = readScores(riskScores) ?? {};
  const { initial, final } = olderRisk(scores);
  // The final score also takes the answer scores into account when the text is made, the initial
  // one just the manual and base scores.
  return which === 'Initial'
    ? scoreText(scores, initial, manualScores, baseScores)
    : scoreText(scores, final, manualScores, [...baseScores, ...answerScores]);
}
