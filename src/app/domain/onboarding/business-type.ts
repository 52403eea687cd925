/*
 * Decides whether a legal form counts as limited: its name contains "limited" in any letter case,
 * or it's exactly one of two further forms. A missing or empty form doesn't count.
 */
import { EBusinessEntityType } from './business.entity.type';

export const BUSINESS_TYPE = Object.values(EBusinessEntityType);

const namedLimited = (type: string) => type.toLowerCase().includes('limited');
const { PARTNERSHIPS, CLOSED_CORPORATION } = EBusinessEntityType;

export function isLimitedCompany(companyType?: string | null): boolean {
  return (
    !!companyType &&
    (namedLimited(companyType) || [PARTNERSHIPS, CLOSED_CORPORATION].some((type) => type === companyType))
  );
}

/** Not used by any page yet. */
export function getLimitedCompany(): EBusinessEntityType[] {
  return [...BUSINESS_TYPE.filter(namedLimited), PARTNERSHIPS, CLOSED_CORPORATION];
}
