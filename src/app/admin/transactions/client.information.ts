import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import type { Address } from '@app/core/session/address';
import { Company } from '@app/core/session/company';
import type { UserRecord } from '@app/core/session/user.record';
import type { OnboardingRecord } from '@app/domain/onboarding/onboarding.record';
import type { DetailRow } from '@app/domain/wallets/detail-rows.component';

type User = Partial<UserRecord> | null | undefined;
type Applicant = Pick<OnboardingRecord, 'company'> | null | undefined;

const words = new EnumFormatterPipe();
const filled = (...texts: (string | null | undefined)[]) => texts.find((text) => text?.trim()) ?? '';
const town = (address?: Address) => filled(address?.city, address?.addressLine2);

/** The client's details. Gaps in the user's record are filled from the onboarding where possible. */
export function userInformation(user: User, applicant: Applicant): DetailRow[] {
  const { profile, company } = user ?? {};
  const isVerified = profile?.isEmailVerified;
  return [
    { key: 'Full name', value: `${profile?.firstName ?? ''} ${profile?.lastName ?? ''}`.trim() },
    { key: 'Email', value: company?.email ?? applicant?.company?.email ?? '' },
    { key: 'Email verified', value: isVerified === undefined ? '' : isVerified ? 'Yes' : 'No' },
    { key: 'Mobile number', value: [company?.countryCode, company?.telephone].filter(Boolean).join('-') },
    { key: 'Risk factor', value: words.transform(company?.risk ?? applicant?.company?.riskInfo?.finalRisk) },
    { key: 'Status', value: Company.statusLabel(company?.status) },
  ];
}

export function companyInformation(user: User, applicant: Applicant): DetailRow[] {
  const company = user?.company;
  const known = applicant?.company;
  const [legacy, address] = [company?.address?.[0], known?.addresses?.[0]];
  return [
    { key: 'Country', value: company?.country ?? known?.country ?? '' },
    { key: 'Company Name', value: company?.companyName ?? known?.name ?? '' },
    { key: 'Company ID', value: company?.companyNumber ?? known?.identificationNumber ?? '' },
    { key: 'Building no, Street name', value: filled(legacy?.addressLine1, address?.addressLine1) },
    { key: 'Town / City', value: filled(town(legacy), town(address)) },
    { key: 'Zip/Post/Area code', value: filled(legacy?.zipcode, address?.zipcode) },
  ];
}
