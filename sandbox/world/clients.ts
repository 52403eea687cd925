import { EClientStatus, EPriority, ERiskType } from '../../src/app/core/session/company';
import { EUserStatus } from '../../src/app/core/session/user.profile';
import { EOnboardingVersion } from '../../src/app/core/session/user.record';
import {
  EOnboardingAMStatus,
  EOnboardingCMStatus,
  EOnboardingStatusV4,
  type OnboardingRecord,
} from '../../src/app/domain/onboarding/onboarding.record';

import { type Person, clientRights, northgate, person, rights } from './people';

const { ACTIVE, BLOCKED, DELETED, FREEZED, INACTIVE } = EClientStatus;
const { LOW, MEDIUM, HIGH, VERY_HIGH, OUT_OF_RISK_APPETITE } = ERiskType;
const am = EOnboardingAMStatus;
const cm = EOnboardingCMStatus;

interface Standing {
  status: EClientStatus;
  risk: ERiskType;
  /** The step that an applicant has reached. Clients have none, as they have completed all. */
  step?: string;
  applicant?: Partial<OnboardingRecord>;
}

const applicant = (step: string, risk: ERiskType, record: Partial<OnboardingRecord>): Standing => ({
  status: ACTIVE,
  risk,
  step,
  applicant: record,
});
const { IN_PROGRESS, REJECTED, USER_COMPLETED } = EOnboardingStatusV4;

/** The states that the generated clients take in turn. */
const standings: Standing[] = [
  { status: ACTIVE, risk: LOW },
  { status: ACTIVE, risk: MEDIUM },
  applicant('business_information', LOW, {
    status: IN_PROGRESS,
    amStatus: am.WAITING_FOR_INFORMATION_FROM_CLIENT,
  }),
  { status: ACTIVE, risk: LOW },
  { status: ACTIVE, risk: HIGH },
  applicant('directors', MEDIUM, { status: IN_PROGRESS, amStatus: am.WAITING_FOR_ACCOUNT_MANAGER_FOLLOWUP }),
  { status: BLOCKED, risk: VERY_HIGH },
  { status: ACTIVE, risk: LOW },
  applicant('user_completed', MEDIUM, { status: USER_COMPLETED, amStatus: am.WAITING_FOR_ACCOUNT_MANAGER_REVIEW }),
  { status: ACTIVE, risk: MEDIUM },
  { status: INACTIVE, risk: LOW },
  applicant('user_completed', HIGH, {
    status: USER_COMPLETED,
    amStatus: am.PASSED_TO_COMPLIANCE,
    cmStatus: cm.MLRO_REVIEW_NEEDED,
  }),
  { status: ACTIVE, risk: LOW },
  { status: FREEZED, risk: HIGH },
  applicant('document_verification', LOW, {
    status: USER_COMPLETED,
    amStatus: am.PASSED_TO_COMPLIANCE,
    cmStatus: cm.COMPLIANCE_REVIEW_IN_PROGRESS,
  }),
  { status: ACTIVE, risk: LOW },
  applicant('user_completed', OUT_OF_RISK_APPETITE, { status: REJECTED, amStatus: am.PASSED_TO_COMPLIANCE }),
  { status: ACTIVE, risk: MEDIUM },
  applicant('basic_questionnaire', MEDIUM, {
    status: IN_PROGRESS,
    amStatus: am.PASSED_TO_COMPLIANCE,
    cmStatus: cm.PASSED_TO_AM_FOR_FURTHER_INFORMATION,
  }),
  { status: DELETED, risk: LOW },
];

const stems = [
  ...['Alderbrook', 'Birchfield', 'Copperline', 'Dunwick', 'Elmstead', 'Fernhollow', 'Glenmarch', 'Harrowby'],
  ...['Inverlea', 'Juniper Row', 'Kilnworth', 'Larkmoor', 'Millstone', 'Netherby', 'Osier Lane', 'Penhallow'],
  ...['Quillford', 'Ravenscar', 'Saltmarsh', 'Thornbury'],
];
const trades: [suffix: string, category: string, subCategory: string][] = [
  ['Provisions', 'Wholesale', 'Food and drink'],
  ['Textiles', 'Wholesale', 'Textiles'],
  ['Haulage', 'Transport', 'Road freight'],
  ['Software', 'Technology', 'Software'],
  ['Joinery', 'Furniture', 'Workshops'],
];
const places = [
  ['United Kingdom', '+44', 'Leeds', 'LS1 4DY'],
  ['Ireland', '+353', 'Cork', 'T12 W8KP'],
  ['Germany', '+49', 'Bremen', '28195'],
  ['Nigeria', '+234', 'Lagos', '101241'],
  ['Poland', '+48', 'Gdynia', '81-372'],
];
const firstNames = ['Aisha', 'Bram', 'Celia', 'Dario', 'Edith', 'Farid', 'Grace', 'Henrik', 'Isla', 'Jamal', 'Kira'];
const lastNames = ['Abara', 'Brandt', 'Costa', 'Doyle', 'Eriksen', 'Fofana', 'Greene', 'Hughes', 'Ito', 'Jansen'];

const standingOf = (index: number) => standings[index % standings.length];
const FIRST_COMPANY = 2001;

/** A hundred generated businesses in various states, besides those written by hand. */
export function createClients(): Person[] {
  const day = 24 * 60 * 60 * 1000;
  return Array.from({ length: 100 }, (_, index) => {
    const { status, risk, step } = standingOf(index);
    const [suffix, companyCategory, companySubCategory] = trades[Math.floor(index / stems.length)];
    const stem = stems[(index * 7) % stems.length];
    const [country, countryCode, city, zipcode] = places[index % 9 < 5 ? 0 : index % places.length];
    const domain = `${stem}${suffix}`.toLowerCase().replace(' ', '');
    const [first, last] = [firstNames[index % firstNames.length], lastNames[(index * 3) % lastNames.length]];
    const address = { addressLine1: `${index + 3} Market Street`, addressLine2: '', city, zipcode, country };
    const client = person({
      id: 1001 + index,
      name: [first, last],
      email: `${first.toLowerCase()}@${domain}.example`,
      telephone: `20794${62_000 + index}`,
      company: {
        ...northgate,
        id: FIRST_COMPANY + index,
        reference: `C-${62_000 + index * 17}`,
        companyName: `${stem} ${suffix}`,
        email: `office@${domain}.example`,
        countryCode,
        telephone: `20794${63_000 + index}`,
        country,
        companyNumber: `${12_000_000 + index * 3_917}`,
        companyCategory,
        companySubCategory,
        companyWebsite: `https://${domain}.example`,
        companyNumberOfEmployees: 3 + ((index * 13) % 240),
        address: [address, address],
        status,
        risk,
        priority: Object.values(EPriority)[index % 3],
        isKYBDone: !step,
        referralCode: domain.toUpperCase(),
      },
      roleName: 'CLIENT_SUPER_ADMIN',
      permissions: rights('write', 'CLIENT_SUPER_ADMIN', clientRights),
    });
    const { record } = client;
    const joined = Date.now() - (2 + index * 6) * day;
    Object.assign(record.profile!, {
      countryCode,
      createdAt: new Date(joined).toISOString(),
      lastLoginAt: new Date(joined + ((index % 5) + 1) * 0.3 * day).toISOString(),
      isEmailVerified: step !== 'business_information',
      status: status === BLOCKED ? EUserStatus.BLOCKED : EUserStatus.ACTIVE,
    });
    const isOlder = index > 70;
    record.onboardingData = {
      onboardingVersion: isOlder ? EOnboardingVersion.V3 : EOnboardingVersion.V4,
      showNewOnboarding: true,
      onboardingState: step ?? (isOlder ? 'admin_approved' : 'complete'),
    };
    return client;
  });
}

/** The state of the checks for those of the hundred businesses that are still applicants. */
export const checksOf = (companyId: number | undefined): Partial<OnboardingRecord> =>
  companyId! >= FIRST_COMPANY && companyId! < FIRST_COMPANY + 100
    ? (standingOf(companyId! - FIRST_COMPANY).applicant ?? {})
    : {};
