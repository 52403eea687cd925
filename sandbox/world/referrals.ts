/*
 * Makes a fixed set of sample referrals from company 501, with Mara as the referrer. Their dates
 * are counted back from the moment of the call, so the first is three days old whenever the list
 * is made.
 */
import type { Referral } from '../../src/app/domain/referrals/referral.service';

const DAY = 24 * 60 * 60 * 1000;

/**
 * Keep the rows sorted by `daysAgo`, smallest first, as createReferrals maps them without sorting.
 * Ids follow the position: the first row gets 8001, the last 8012.
 */
const sampleReferrals: [name: string, email: string, status: Referral['status'], daysAgo: number][] = [
  ['Halden Marine Supplies', 'karin@haldenmarine.example', 'pending', 3],
  ['Duarte & Filhos', 'ines@duarte.example', 'accepted', 19],
  ['Lunde Sjømat', 'per@lunde.example', 'pending', 26],
  ['Oakline Packaging', 'office@oakline.example', 'accepted', 41],
  ['Whitfield Coffee Importers', 'hello@whitfield.example', 'accepted', 55],
  ['Marlow Ceramics', 'studio@marlow.example', 'pending', 62],
  ['Tessel Textiles', 'orders@tessel.example', 'pending', 80],
  ['Bramley Cider', 'accounts@bramley.example', 'accepted', 97],
  ['Kestrel Retail Group', 'finance@kestrel.example', 'accepted', 120],
  ['Sorrel & Sage', 'team@sorrelsage.example', 'pending', 133],
  ['Ostrava Steelworks', 'export@ostrava.example', 'pending', 150],
  ['Fenwick Bicycles', 'ride@fenwick.example', 'accepted', 171],
];

/** The businesses that Northgate has invited, newest first. */
export const createReferrals = (): (Referral & { companyId?: number })[] =>
  sampleReferrals.map(([name, email, status, daysAgo], index) => ({
    id: 8001 + index,
    companyId: 501,
    name,
    email,
    status,
    referrer: { email: 'mara@northgate.example' },
    createdAt: new Date(Date.now() - daysAgo * DAY).toISOString(),
  }));
