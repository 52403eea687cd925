/*
 * Generates a hundred client businesses with their users, entirely from each one's index, so that
 * names, ids and states are the same in every run and only the dates move with the clock. The
 * index picks an entry from clientStates, which sets the company's status, risk and onboarding
 * step. applicantChecksOf later goes back from a company id to the same entry and returns its
 * onboarding fields, so they aren't stored with the person. Sample orders and transfers refer to
 * these clients by index, which means that reordering the states or ids changes what those samples
 * show.
 */
import { EClientStatus, EPriority, ERiskType } from '../../src/app/core/session/company';
import { EUserStatus } from '../../src/app/core/session/user.profile';
import { EOnboardingVersion } from '../../src/app/core/session/user.record';
import {
  EOnboardingAMStatus,
  EOnboardingCMStatus,
  EOnboardingStatusV4,
  type OnboardingRecord,
} from '../../src/app/domain/onboarding/onboarding.record';

import { type Person, clientPermissions, northgate, createPerson, permissionEntries } from './people';

const { ACTIVE, BLOCKED, DELETED, FREEZED, INACTIVE } = EClientStatus;
const { LOW, MEDIUM, HIGH, VERY_HIGH, OUT_OF_RISK_APPETITE } = ERiskType;
const AMStatus = EOnboardingAMStatus;
const CMStatus = EOnboardingCMStatus;

/**
 * Describes one kind of client. Applicants have both a step and onboarding fields, and clients
 * have neither.
 */
interface ClientState {
  status: EClientStatus;
  risk: ERiskType;
  /** The step that an applicant has reached. Clients have none, as they have completed all. */
  step?: string;
  /**
   * Not used when the client is created. It is what applicantChecksOf returns, and holds only the
   * fields that differ from the usual record.
   */
  onboarding?: Partial<OnboardingRecord>;
}

/**
 * The company of an applicant is always ACTIVE, even when the application was rejected. How far it
 * has come shows only in the step and the record.
 */
const applicantState = (step: string, risk: ERiskType, record: Partial<OnboardingRecord>): ClientState => ({
  status: ACTIVE,
  risk,
  step,
  onboarding: record,
});
const { IN_PROGRESS, REJECTED, USER_COMPLETED } = EOnboardingStatusV4;

/** The states that the generated clients take in turn. */
const clientStates: ClientState[] = [
  { status: ACTIVE, risk: LOW },
  { status: ACTIVE, risk: MEDIUM },
  applicantState('business_information', LOW, {
    status: IN_PROGRESS,
    amStatus: AMStatus.WAITING_FOR_INFORMATION_FROM_CLIENT,
  }),
  { status: ACTIVE, risk: LOW },
  { status: ACTIVE, risk: HIGH },
  applicantState('directors', MEDIUM, { status: IN_PROGRESS, amStatus: AMStatus.WAITING_FOR_ACCOUNT_MANAGER_FOLLOWUP }),
  { status: BLOCKED, risk: VERY_HIGH },
  { status: ACTIVE, risk: LOW },
  applicantState('user_completed', MEDIUM, {
    status: USER_COMPLETED,
    amStatus: AMStatus.WAITING_FOR_ACCOUNT_MANAGER_REVIEW,
  }),
  { status: ACTIVE, risk: MEDIUM },
  { status: INACTIVE, risk: LOW },
  applicantState('user_completed', HIGH, {
    status: USER_COMPLETED,
    amStatus: AMStatus.PASSED_TO_COMPLIANCE,
    cmStatus: CMStatus.MLRO_REVIEW_NEEDED,
  }),
  { status: ACTIVE, risk: LOW },
  { status: FREEZED, risk: HIGH },
  applicantState('document_verification', LOW, {
    status: USER_COMPLETED,
    amStatus: AMStatus.PASSED_TO_COMPLIANCE,
    cmStatus: CMStatus.COMPLIANCE_REVIEW_IN_PROGRESS,
  }),
  { status: ACTIVE, risk: LOW },
  applicantState('user_completed', OUT_OF_RISK_APPETITE, { status: REJECTED, amStatus: AMStatus.PASSED_TO_COMPLIANCE }),
  { status: ACTIVE, risk: MEDIUM },
  applicantState('basic_questionnaire', MEDIUM, {
    status: IN_PROGRESS,
    amStatus: AMStatus.PASSED_TO_COMPLIANCE,
    cmStatus: CMStatus.PASSED_TO_AM_FOR_FURTHER_INFORMATION,
  }),
  { status: DELETED, risk: LOW },
];

/**
 * Twenty stems for five industries give exactly the hundred different company names that are
 * needed.
 */
const nameStems = [
  ...['Alderbrook', 'Birchfield', 'Copperline', 'Dunwick', 'Elmstead', 'Fernhollow', 'Glenmarch', 'Harrowby'],
  ...['Inverlea', 'Juniper Row', 'Kilnworth', 'Larkmoor', 'Millstone', 'Netherby', 'Osier Lane', 'Penhallow'],
  ...['Quillford', 'Ravenscar', 'Saltmarsh', 'Thornbury'],
];
/**
 * Each entry covers a block of twenty clients: Provisions for indexes 0 to 19, Textiles for 20 to
 * 39, and so on.
 */
const industries: [suffix: string, category: string, subCategory: string][] = [
  ['Provisions', 'Wholesale', 'Food and drink'],
  ['Textiles', 'Wholesale', 'Textiles'],
  ['Haulage', 'Transport', 'Road freight'],
  ['Software', 'Technology', 'Software'],
  ['Joinery', 'Furniture', 'Workshops'],
];
/**
 * Country, dialling code, city and postcode, in the order in which createClients takes them apart.
 * The first entry is the one that most clients get.
 */
const locations = [
  ['United Kingdom', '+44', 'Leeds', 'LS1 4DY'],
  ['Ireland', '+353', 'Cork', 'T12 W8KP'],
  ['Germany', '+49', 'Bremen', '28195'],
  ['Nigeria', '+234', 'Lagos', '101241'],
  ['Poland', '+48', 'Gdynia', '81-372'],
];
/**
 * There are eleven first names and ten last names. As these lengths have no common divisor, a pair
 * would only repeat after 110 clients, so all hundred have different full names.
 */
const firstNames = ['Aisha', 'Bram', 'Celia', 'Dario', 'Edith', 'Farid', 'Grace', 'Henrik', 'Isla', 'Jamal', 'Kira'];
const lastNames = ['Abara', 'Brandt', 'Costa', 'Doyle', 'Eriksen', 'Fofana', 'Greene', 'Hughes', 'Ito', 'Jansen'];

/**
 * The twenty states repeat, so index 42 has the same state as index 2, an applicant at
 * business_information.
 */
const clientStateOf = (index: number) => clientStates[index % clientStates.length];
/**
 * The way back from a company id to its index depends on this: 2043 is index 42. Company 2022 is
 * also referred to by number in the sample payees.
 */
const FIRST_COMPANY_ID = 2001;

/** A hundred generated businesses in various states, besides those written by hand. */
export function createClients(): Person[] {
  const DAY = 24 * 60 * 60 * 1000;
  return Array.from({ length: 100 }, (_, index) => {
    const { status, risk, step } = clientStateOf(index);
    // Goes up to 4 for index 99. With more than a hundred clients, the lookup would give undefined
    // and taking it apart would throw.
    const [suffix, companyCategory, companySubCategory] = industries[Math.floor(index / nameStems.length)];
    // Steps of 7 visit all twenty stems before one repeats, as 7 and 20 have no common divisor.
    // Neighbours thus don't follow the alphabet: index 0 is Alderbrook and index 1 Harrowby. When
    // the stems start again, the industry changes, so no company name occurs twice.
    const stem = nameStems[(index * 7) % nameStems.length];
    // Five of every nine clients are in the first location, and the others take turns by index.
    // Index 6 is in Ireland, for instance, while index 5 falls on the United Kingdom again.
    const [country, countryCode, city, zipcode] = locations[index % 9 < 5 ? 0 : index % locations.length];
    // Removes a single space, which is enough as no stem has more than one. Osier Lane with
    // Haulage becomes osierlanehaulage.
    const domain = `${stem}${suffix}`.toLowerCase().replace(' ', '');
    const [firstName, lastName] = [firstNames[index % firstNames.length], lastNames[(index * 3) % lastNames.length]];
    const address = { addressLine1: `${index + 3} Market Street`, addressLine2: '', city, zipcode, country };
    // The company starts as a copy of northgate, so any field that isn't replaced here has
    // Northgate's value. A field that should differ between clients has to be listed. The address
    // is used twice, for the company and for its operations.
    const client = createPerson({
      id: 1001 + index,
      name: [firstName, lastName],
      email: `${firstName.toLowerCase()}@${domain}.example`,
      telephone: `20794${62_000 + index}`,
      company: {
        ...northgate,
        id: FIRST_COMPANY_ID + index,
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
      permissions: permissionEntries('write', 'CLIENT_SUPER_ADMIN', clientPermissions),
    });
    const { record } = client;
    // The first client joined 2 days ago, and each further one 6 days earlier, up to 596 days for
    // the last.
    const joinedAt = Date.now() - (2 + index * 6) * DAY;
    // The last login is 0.3 to 1.5 days after joining. As even the newest client joined 2 days
    // ago, it never lies in the future. Of the company states, only BLOCKED carries over to the
    // user, so the user of a deleted or frozen company is still active.
    Object.assign(record.profile!, {
      countryCode,
      createdAt: new Date(joinedAt).toISOString(),
      lastLoginAt: new Date(joinedAt + ((index % 5) + 1) * 0.3 * DAY).toISOString(),
      isEmailVerified: step !== 'business_information',
      status: status === BLOCKED ? EUserStatus.BLOCKED : EUserStatus.ACTIVE,
    });
    // The clients with index 71 to 99, who joined longest ago, have the earlier onboarding
    // version. That version also has another name for the final step, so the two fields below have
    // to agree.
    const hasOldOnboarding = index > 70;
    record.onboardingData = {
      onboardingVersion: hasOldOnboarding ? EOnboardingVersion.V3 : EOnboardingVersion.V4,
      showNewOnboarding: true,
      onboardingState: step ?? (hasOldOnboarding ? 'admin_approved' : 'complete'),
    };
    return client;
  });
}

/** The state of the checks for those of the hundred businesses that are still applicants. */
export const applicantChecksOf = (companyId: number | undefined): Partial<OnboardingRecord> =>
  companyId! >= FIRST_COMPANY_ID && companyId! < FIRST_COMPANY_ID + 100
    ? (clientStateOf(companyId! - FIRST_COMPANY_ID).onboarding ?? {})
    : {};
