/*
 * Turns a client's records into two lists of labelled rows, one about the person and one about the
 * company. The user's record takes precedence, and for some values the onboarding record stands
 * in. Either record may be missing: the labels and their order stay the same, and only the values
 * change.
 */
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { type Address, townFieldOf } from '@app/core/session/address';
import { Company } from '@app/core/session/company';
import type { UserRecord } from '@app/core/session/user.record';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import type { DetailRow } from '@app/domain/wallets/detail-rows.component';

type User = Partial<UserRecord> | null | undefined;
type Applicant = Pick<OnboardingRecord, 'company'> | null | undefined;

const enumFormatter = new EnumFormatterPipe();
/**
 * Whitespace counts as a gap here, which ?? alone would let through: ' ' followed by 'Leeds' gives
 * 'Leeds'. The chosen text is returned untrimmed.
 */
const firstNonEmpty = (...texts: (string | null | undefined)[]) => texts.find((text) => text?.trim()) ?? '';
/**
 * Without an address, the optional chaining stops before townFieldOf is called, so that function
 * gets only real addresses.
 */
const townOf = (address?: Address) => address?.[townFieldOf(address)];

/** The client's details. Gaps in the user's record are filled from the onboarding where possible. */
export function userInformation(user: User, applicant: Applicant): DetailRow[] {
  const { profile, company } = user ?? {};
  // Undefined has to stay apart from false: an unknown state shows a blank, not 'No'.
  const isVerified = profile?.isEmailVerified;
  // Empty parts are dropped before the mobile number is joined: 44 and 7700 give '44-7700', while
  // 7700 alone gets no leading hyphen.
  return [
    { key: 'Full name', value: `${profile?.firstName ?? ''} ${profile?.lastName ?? ''}`.trim() },
    { key: 'Email', value: company?.email ?? applicant?.company?.email ?? '' },
    { key: 'Email verified', value: isVerified === undefined ? '' : isVerified ? 'Yes' : 'No' },
    { key: 'Mobile number', value: [company?.countryCode, company?.telephone].filter(Boolean).join('-') },
    { key: 'Risk factor', value: enumFormatter.transform(company?.risk ?? applicant?.company?.riskInfo?.finalRisk) },
    { key: 'Status', value: Company.statusLabel(company?.status) },
  ];
}

export function companyInformation(user: User, applicant: Applicant): DetailRow[] {
  const company = user?.company;
  const applicantCompany = applicant?.company;
  // Only the first address of each list is used. The fallback is decided for each row, not for the
  // address as a whole.
  const [userAddress, applicantAddress] = [company?.address?.[0], applicantCompany?.addresses?.[0]];
  return [
    { key: 'Country', value: company?.country ?? applicantCompany?.country ?? '' },
    { key: 'Company Name', value: company?.companyName ?? applicantCompany?.name ?? '' },
    { key: 'Company ID', value: company?.companyNumber ?? applicantCompany?.identificationNumber ?? '' },
    {
      key: 'Building no, Street name',
      value: firstNonEmpty(userAddress?.addressLine1, applicantAddress?.addressLine1),
    },
    { key: 'Town / City', value: firstNonEmpty(townOf(userAddress), townOf(applicantAddress)) },
    { key: 'Zip/Post/Area code', value: firstNonEmpty(userAddress?.zipcode, applicantAddress?.zipcode) },
  ];
}
