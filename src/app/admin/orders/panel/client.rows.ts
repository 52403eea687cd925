import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import type { UserRecord } from '@app/core/session/user.record';
import type { DetailRow } from '@app/domain/wallets/detail-rows.component';

const words = new EnumFormatterPipe();

export function clientRows(client: Partial<UserRecord> | undefined): DetailRow[] {
  const { profile, company } = client ?? {};
  const { firstName = '', lastName = '', countryCode, telephone } = profile ?? {};
  return [
    { key: 'Full name', value: `${firstName} ${lastName}`.trim() },
    { key: 'Email', value: profile?.email ?? '' },
    { key: 'Email verified', value: profile?.isEmailVerified ? 'Yes' : 'No' },
    { key: 'Mobile number', value: [countryCode, telephone].filter(Boolean).join('-') },
    { key: 'Risk factor', value: words.transform(company?.risk) },
    { key: 'Status', value: words.transform(company?.status) },
  ];
}

export function companyRows(client: Partial<UserRecord> | undefined): DetailRow[] {
  const company = client?.company;
  const address = company?.address?.[0];
  return [
    { key: 'Country', value: company?.country ?? '' },
    { key: 'Company Name', value: company?.companyName ?? '' },
    { key: 'Company ID', value: company?.companyNumber ?? '' },
    { key: 'Building no, Street name', value: address?.addressLine1 ?? '' },
    { key: 'Town / City', value: address?.addressLine2 ?? '' },
    { key: 'Zip/Post/Area code', value: address?.zipcode ?? '' },
  ];
}
