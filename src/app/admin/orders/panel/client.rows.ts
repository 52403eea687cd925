/*
 * Turns a client's record into labelled rows for a detail list, even if the client, profile or
 * company is missing.
 */
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { Company } from '@app/core/session/company';
import type { UserRecord } from '@app/core/session/user.record';
import type { DetailRow } from '@app/domain/wallets/detail-rows.component';

const enumFormatter = new EnumFormatterPipe();

export function clientRows(client: Partial<UserRecord> | undefined): DetailRow[] {
  const { profile, company } = client ?? {};
  // Code 44 and number 123 give "44-123"; without a code, the filter leaves "123" with no dash.
  const { firstName = '', lastName = '', countryCode, telephone } = profile ?? {};
  return [
    { key: 'Full name', value: `${firstName} ${lastName}`.trim() },
    { key: 'Email', value: profile?.email ?? '' },
    { key: 'Email verified', value: profile?.isEmailVerified ? 'Yes' : 'No' },
    { key: 'Mobile number', value: [countryCode, telephone].filter(Boolean).join('-') },
    { key: 'Risk factor', value: enumFormatter.transform(company?.risk) },
    { key: 'Status', value: Company.statusLabel(company?.status) },
  ];
}
