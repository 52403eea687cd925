/*
 * Builds the people who can sign in to the sandbox, together with their companies, settings,
 * permissions and profiles. Each person comes out of createPerson, which expands a short sketch
 * into a full user record; createPeople makes the starting set this way, and newClient and newUser
 * make those added later. Permissions are either listed by name through permissionEntries or
 * copied from a role's grants. The companies here are shared constants, but each record gets its
 * own clone. Nothing here stores the people, so the caller keeps the list and chooses ids for new
 * ones.
 */
import { type Company, EBusinessType, EClientStatus, EPriority, ERiskType } from '../../src/app/core/session/company';
import { EUserProfileType, EUserStatus } from '../../src/app/core/session/user.profile';
import {
  EOnboardingVersion,
  EPlatformAccessType,
  type IdentityChecks,
  type UserRecord,
} from '../../src/app/core/session/user.record';
import type { CodeChannel, PendingRegistration } from '../../src/app/core/session/session';

import { type StoredRole, clientRoles, operatorRoles } from './team';

/** Someone who can sign in. */
export interface Person {
  record: UserRecord;
  password: string;
  /** How this person receives one-time codes. */
  mode: CodeChannel;
  hasSignedIn: boolean;
  /** The secret of the authenticator app. */
  authenticator?: string;
}

export const clientPermissions = [
  'All',
  'Cards',
  'Collect Payment',
  'Send Money',
  'At Lumra Rate',
  'At Desired Rate',
  'Marketplace',
  'Ewallets',
  'Bank Accounts',
  'Transaction History',
  'Beneficiaries',
  'Referrals',
  'Manage Team',
  'Subscriptions',
  'Billing',
  'Add Account',
  'Update Account',
  'Delete Account',
  'Add Funds',
  'Add Wallets',
  'Make Payment To Account',
  'Make Payment To Another Business',
];

/** Permission entries in the form that roles have. */
export const permissionEntries = (accessLevel: string, role: string, names: readonly string[]) =>
  names.map((name) => ({ accessLevel, role: { name: role }, permission: { name, entityType: 'button' } }));

/**
 * The other companies spread this one and override what differs, so a field added or changed here
 * reaches them too. The spread is shallow: those that don't set `address` share this very array
 * until createPerson clones the company. The referrals repeat the id 501.
 */
export const northgate = {
  id: 501,
  reference: 'C-48231',
  companyName: 'Northgate Trading',
  email: 'accounts@northgate.example',
  countryCode: '+44',
  telephone: '2079460123',
  country: 'United Kingdom',
  companyNumber: '09482317',
  companyType: 'Private Limited Company',
  companyCategory: 'Wholesale',
  companySubCategory: 'Food and drink',
  companyWebsite: 'https://northgate.example',
  companyNumberOfEmployees: 34,
  incorporationDate: '2015-03-11T00:00:00.000Z',
  businessType: EBusinessType.MULTI_DIRECTOR,
  address: [
    {
      addressLine1: '18 Canal Street',
      addressLine2: '',
      city: 'Manchester',
      zipcode: 'M1 3HE',
      country: 'United Kingdom',
    },
    {
      addressLine1: '4 Dock Road',
      addressLine2: 'Unit 7',
      city: 'Liverpool',
      zipcode: 'L3 4BE',
      country: 'United Kingdom',
    },
  ],
  status: EClientStatus.ACTIVE,
  risk: ERiskType.LOW,
  priority: EPriority.P1,
  isKYBDone: true,
  referralCode: 'NORTHGATE',
  referralOrderCommission: 0.1,
};

/**
 * `isKYBDone: false` makes createPerson start its people at 'business_information' instead of
 * 'complete', with `isKYCDone` false. Setting `address` replaces both of Northgate's entries, as a
 * spread doesn't merge arrays.
 */
const hollis = {
  ...northgate,
  id: 502,
  reference: 'C-50977',
  companyName: 'Hollis & Wren',
  email: 'office@holliswren.example',
  telephone: '1134960456',
  companyNumber: '15730264',
  companyCategory: 'Furniture',
  companySubCategory: 'Workshops',
  companyWebsite: 'https://holliswren.example',
  companyNumberOfEmployees: 6,
  incorporationDate: '2024-01-22T00:00:00.000Z',
  businessType: EBusinessType.SINGLE_DIRECTOR,
  address: [
    { addressLine1: '2 Mill Lane', addressLine2: '', city: 'Leeds', zipcode: 'LS1 4DY', country: 'United Kingdom' },
    { addressLine1: '2 Mill Lane', addressLine2: '', city: 'Leeds', zipcode: 'LS1 4DY', country: 'United Kingdom' },
  ],
  risk: ERiskType.MEDIUM,
  priority: EPriority.P3,
  isKYBDone: false,
  referralCode: 'HOLLISWREN',
};

const brightwater = {
  ...northgate,
  id: 611,
  reference: 'C-41120',
  companyName: 'Brightwater Foods',
  email: 'office@brightwater.example',
  telephone: '1179460311',
  companyNumber: '08114592',
  companyWebsite: 'https://brightwater.example',
  referralCode: 'BRIGHTWATER',
};

const tidewell = {
  ...northgate,
  id: 613,
  reference: 'C-43306',
  companyName: 'Tidewell Exports',
  email: 'office@tidewell.example',
  telephone: '1179460377',
  companyNumber: '08870231',
  companyWebsite: 'https://tidewell.example',
  referralCode: 'TIDEWELL',
};

const lumra = {
  ...northgate,
  id: 1,
  reference: 'C-00001',
  companyName: 'Lumra',
  email: 'team@lumra.example',
  referralCode: 'LUMRA',
};

/**
 * createPerson spreads this into each record, so a setting can be changed for one person without
 * affecting others. `firstPartyAltNames` is the exception: the copy is shallow and the records
 * start with the same array, so replace it rather than push to it.
 */
const companySettings = {
  walletOutDisabled: false,
  bankOutDisabled: false,
  blockB2BTransfer: false,
  blockBeneficiary: false,
  allowTopupViaCard: true,
  forcedPobo: false,
  eligibleForGlobalAndLocalAccount: true,
  eligibleForClearbankUK: true,
  eligibleForClearbankMCCY: true,
  eligibleForBankingCircle: true,
  eligibleForCFSB: false,
  eligibleForProvidus: false,
  triggerEDDQuestions: false,
  triggerChasers: true,
  apiCertification: false,
  transactionVolumeMultiplier: 1,
  transactionSizeMultiplier: 1,
  transactionQuantityMultiplier: 1,
  transactionCounterPartyMultiplier: 1,
  allowInboundIndividuals: true,
  allowInboundThirdParties: false,
  allowOutboundIndividuals: true,
  allowOutboundThirdParties: true,
  firstPartyAltNames: [],
};

/** The permissions that a team role grants. */
const permissionsOf = (roleName: string) =>
  clientRoles
    .find(({ name }) => name === roleName)!
    .permissions.map((grant) => ({ ...grant, role: { name: roleName } }));

/** Mara's colleagues at Northgate. `days` is the time since they last signed in. */
const colleagues: [first: string, last: string, role: EUserProfileType, status?: EUserStatus, days?: number][] = [
  ['Tomas', 'Field', EUserProfileType.CLIENT_CREATOR, EUserStatus.ACTIVE, 0.2],
  ['Priya', 'Nair', EUserProfileType.CLIENT_APPROVER, EUserStatus.ACTIVE, 0.1],
  ['Greta', 'Holm', EUserProfileType.CLIENT_SUB_ADMIN, EUserStatus.ACTIVE, 1.4],
  ['Owen', 'Pritchard', EUserProfileType.CLIENT_CREATOR, EUserStatus.ACTIVE, 3.1],
  ['Sana', 'Qureshi', EUserProfileType.CLIENT_READER, EUserStatus.ACTIVE, 6.8],
  ['Luca', 'Ferri', EUserProfileType.CLIENT_READER, EUserStatus.BLOCKED, 41],
  ['Hanna', 'Weiss', EUserProfileType.CLIENT_APPROVER, EUserStatus.ACTIVE, 2.2],
  ['Callum', 'Drake', EUserProfileType.CLIENT_CREATOR, EUserStatus.INACTIVE, 190],
  ['Noor', 'Haddad', EUserProfileType.CLIENT_READER],
  ['Elsie', 'Marsh', EUserProfileType.CLIENT_CREATOR, EUserStatus.ACTIVE, 9.5],
];

/**
 * Turns each row into a person, numbered by position: Tomas gets id 110 and a telephone number
 * ending in 10, Elsie id 119 and one ending in 19. A row inserted in the middle therefore shifts
 * the ids after it.
 */
const createColleagues = (): Person[] =>
  colleagues.map(([first, last, userType, status, days], index) => {
    // The user type doubles as the role name, so `clientRoles` must have a role of exactly that
    // name; otherwise permissionsOf fails on undefined.
    const colleague = createPerson({
      id: 110 + index,
      name: [first, last],
      email: `${first.toLowerCase()}@northgate.example`,
      telephone: `20794604${10 + index}`,
      company: northgate,
      userType,
      roleName: userType,
      permissions: permissionsOf(userType),
      hasSignedIn: !!days,
    });
    // For 0.2 days this is 4.8 hours before now. Without `days`, as for Noor, it stays undefined,
    // and 0 would count as never signed in too.
    const lastLoginAt = days && new Date(Date.now() - days * 24 * 60 * 60 * 1000).toISOString();
    // Overwrites createPerson's defaults, which describe an active user with a verified email and
    // a fixed last login. The explicit undefined matters: it erases that login date for Noor, who
    // ends up active but unverified.
    Object.assign(colleague.record.profile!, {
      status: status ?? EUserStatus.ACTIVE,
      lastLoginAt: lastLoginAt || undefined,
      isEmailVerified: !!days,
    });
    return colleague;
  });

/**
 * What differs from person to person. createPerson fills in the optional fields, so leaving them
 * out gives a client super admin with a +44 number who receives codes by SMS and has signed in
 * before.
 */
interface PersonSketch {
  /**
   * Other numbers are derived from it: 101 gives user reference U-20101, profile id 9101 and
   * profile reference LU-30101. It has to be unique among all people.
   */
  id: number;
  name: [first: string, last: string];
  email: string;
  telephone: string;
  company: Company;
  accessType?: EPlatformAccessType;
  userType?: EUserProfileType;
  roleName: string;
  permissions: UserRecord['permissions'];
  countryCode?: string;
  createdAt?: string;
  mode?: CodeChannel;
  hasSignedIn?: boolean;
  /** From 6 on, the client is no longer asked to invite others. */
  inviteScreenViewCount?: number;
}

/**
 * Doesn't check for duplicates or add the person to a list. The company is cloned deeply, so two
 * colleagues start with separate copies, and editing one record's company changes neither the
 * other's nor the shared constant.
 */
export function createPerson(sketch: PersonSketch): Person {
  const { id, name, email, telephone, company, roleName, permissions } = sketch;
  const { accessType = EPlatformAccessType.NORMAL_CLIENT, userType = EUserProfileType.CLIENT_SUPER_ADMIN } = sketch;
  // The company's `isKYBDone` decides both the onboarding state and `isKYCDone`, so the two agree
  // at the start. The role id is looked up among client roles first, so a name found in both lists
  // takes the client role's id.
  const record: UserRecord = {
    id,
    reference: `U-${20_000 + id}`,
    accessType,
    companyId: company.id,
    company: structuredClone(company),
    companySettings: { ...companySettings },
    onboardingData: {
      onboardingVersion: EOnboardingVersion.V4,
      showNewOnboarding: true,
      onboardingState: company.isKYBDone ? 'complete' : 'business_information',
    },
    profileSettings: {
      overrideTimeout: 1800,
      failedLoginAttempts: 0,
      forgotPasswordAttempts: 0,
      ...(sketch.mode === 'totp' && { authenticatorSecret: 'registered' }),
    },
    roleId: [...clientRoles, ...operatorRoles].find(({ name }) => name === roleName)?.id,
    roleName,
    permissions,
    profile: {
      id: 9000 + id,
      reference: `LU-${30_000 + id}`,
      firstName: name[0],
      lastName: name[1],
      fullName: name.join(' '),
      email,
      countryCode: sketch.countryCode ?? '+44',
      telephone,
      status: EUserStatus.ACTIVE,
      userType,
      createdAt: sketch.createdAt ?? '2024-02-05T09:12:00.000Z',
      lastLoginAt: sketch.createdAt ?? '2026-12-22T16:40:00.000Z',
      isEmailVerified: true,
      isProfileComplete: true,
      isKYCDone: company.isKYBDone,
      isUserDetailsApproved: true,
      inviteScreenViewCount: sketch.inviteScreenViewCount ?? 6,
    },
  };
  // PASSWORD is a constant declared further down, so createPerson can't run while this module is
  // still loading.
  return { record, password: PASSWORD, mode: sketch.mode ?? 'sms', hasSignedIn: sketch.hasSignedIn ?? true };
}

/** Email addresses aren't case-sensitive. */
export const findByEmail = (people: readonly Person[], email: string | undefined): Person | undefined =>
  people.find(({ record }) => !!email && record.profile?.email?.toLowerCase() === email.toLowerCase());

/** Everyone in the sandbox signs in with this password and this one-time code. */
export const PASSWORD = 'Sandbox-2026';
export const CODE = '246810';

/**
 * Makes new records at each call. The ids in use are 1 and 41 to 44 for operators, and 101 to 104,
 * 107 and 110 to 119 for clients; keep clear of them when adding someone.
 */
export function createPeople(): Person[] {
  return [
    withIdentityChecks(
      createPerson({
        id: 101,
        name: ['Mara', 'Okafor'],
        email: 'mara@northgate.example',
        telephone: '2079460218',
        company: northgate,
        roleName: 'CLIENT_SUPER_ADMIN',
        permissions: permissionEntries('write', 'CLIENT_SUPER_ADMIN', clientPermissions),
      }),
    ),
    createPerson({
      id: 102,
      name: ['Jonas', 'Reid'],
      email: 'jonas@northgate.example',
      telephone: '2079460342',
      company: northgate,
      userType: EUserProfileType.CLIENT_READER,
      roleName: 'CLIENT_READER',
      permissions: permissionEntries('read', 'CLIENT_READER', ['Ewallets', 'Transaction History', 'Beneficiaries']),
    }),
    createPerson({
      id: 103,
      name: ['Ada', 'Wren'],
      email: 'ada@holliswren.example',
      telephone: '2079460577',
      company: hollis,
      roleName: 'CLIENT_SUPER_ADMIN',
      permissions: permissionEntries('write', 'CLIENT_SUPER_ADMIN', clientPermissions),
    }),
    createPerson({
      id: 104,
      name: ['Iris', 'Calder'],
      email: 'iris@brightwater.example',
      telephone: '1179460318',
      company: brightwater,
      inviteScreenViewCount: 2,
      roleName: 'CLIENT_SUPER_ADMIN',
      permissions: permissionEntries('write', 'CLIENT_SUPER_ADMIN', clientPermissions),
    }),
    ...createColleagues(),
    withOpenQuestions(
      createPerson({
        id: 107,
        name: ['Owen', 'Tidewell'],
        email: 'owen@tidewell.example',
        telephone: '1179460379',
        company: tidewell,
        roleName: 'CLIENT_SUPER_ADMIN',
        permissions: permissionEntries('write', 'CLIENT_SUPER_ADMIN', clientPermissions),
      }),
    ),
    createPerson({
      id: 1,
      name: ['Idris', 'Vance'],
      email: 'idris@lumra.example',
      telephone: '2079460901',
      company: lumra,
      accessType: EPlatformAccessType.LUMRA_ADMIN,
      userType: EUserProfileType.ADMIN,
      roleName: 'Super Admin',
      permissions: permissionEntries('write', 'Super Admin', ['All']),
      mode: 'totp',
    }),
    ...createOperators(),
  ];
}

/** Idris's colleagues, each with their own permissions. */
const createOperators = () =>
  (
    [
      [
        41,
        'Rana',
        'Khoury',
        'Operations',
        'write',
        ['Clients', 'Onboarding Notes', 'Exchange Now', 'Wallet Payments', 'Case Management'],
      ],
      [
        42,
        'Ines',
        'Duarte',
        'Compliance',
        'write',
        [
          ...['Clients', 'Company Details', 'Onboarding Notes', 'Onboarding Messages', 'Admin Actions'],
          ...['Beneficiary Review', 'Audit Log', 'Case Management'],
        ],
      ],
      [43, 'Tomas', 'Berg', 'Account Manager', 'read', ['Clients', 'Case Management', 'Admin Actions']],
      [44, 'Leila', 'Haddad', 'Treasury', 'write', ['OTC Deals', 'Ledgers', 'Exchange Rates', 'Spread Rates']],
    ] as const
  ).map(([id, first, last, roleName, level, names]) =>
    createPerson({
      id,
      name: [first, last],
      email: `${first.toLowerCase()}@lumra.example`,
      telephone: `20794609${id}`,
      company: lumra,
      accessType: EPlatformAccessType.LUMRA_ADMIN,
      userType: EUserProfileType.ADMIN,
      roleName,
      permissions: permissionEntries(level, roleName, names),
      mode: 'totp',
    }),
  );

/** What the identity vendor returned about Mara and her company. It's more than pages read. */
const identityChecks = {
  shuftiProVerificationResponse: {
    event: 'verification.accepted',
    reference: 'sp-30101',
    country: 'GB',
    email: 'mara@northgate.example',
    verification_result: { face: 1, document: { document: 1, document_must_not_be_expired: 1 } },
  },
  shuftiProBusinessAMLResponse: {
    reference: 'sp-b-48231',
    event: 'verification.accepted',
    country: 'GB',
    verification_result: { aml_for_businesses: 1 },
  },
} as IdentityChecks;

/**
 * Changes the person it is given and returns it, so that it can wrap createPerson inside a list.
 * The vendor data is attached without a copy.
 */
function withIdentityChecks(client: Person): Person {
  client.record.kycVendorData = identityChecks;
  return client;
}

/** Someone whose company has to answer the operators' questions. */
function withOpenQuestions(client: Person): Person {
  const { record } = client;
  // Only this record is affected, as createPerson has copied the settings into it.
  record.companySettings = { ...record.companySettings, triggerEDDQuestions: true };
  // Tidewell's `isKYBDone` made createPerson set 'complete'; this overrides it and keeps the other
  // onboarding fields.
  record.onboardingData = { ...record.onboardingData!, onboardingState: 'user_completed' };
  return client;
}

/** The first user of a new business. */
export function newClient(pending: PendingRegistration, password: string, id: number): Person {
  // The number arrives joined to its country code by a hyphen: '+44-2079460123' gives '+44' and
  // '2079460123'. It may hold no further hyphen, as what follows a second one is dropped.
  const [countryCode, telephone] = pending.companyTelephone.split('-');
  const { firstName, lastName, companyName, country, companyNumber, companyEmail } = pending;
  const reference = `C-${50_000 + id}`;
  // Id 120 gives company id 620 and reference C-50120, which serves as the referral code too. With
  // `isKYBDone` false, the client starts onboarding at 'business_information'.
  const company: Company = {
    id: 500 + id,
    reference,
    companyName,
    country,
    companyNumber,
    email: companyEmail,
    countryCode,
    telephone,
    address: [],
    status: EClientStatus.ACTIVE,
    risk: ERiskType.MEDIUM,
    priority: EPriority.P3,
    isKYBDone: false,
    referralCode: reference,
    referralOrderCommission: 0.1,
  };
  const client = createPerson({
    id,
    name: [firstName, lastName],
    email: companyEmail,
    countryCode,
    telephone,
    createdAt: new Date().toISOString(),
    company,
    roleName: 'CLIENT_SUPER_ADMIN',
    permissions: permissionEntries('write', 'CLIENT_SUPER_ADMIN', clientPermissions),
    hasSignedIn: false,
  });
  // Replaces the shared PASSWORD that createPerson has set; a sketch has no password field.
  return { ...client, password };
}

/** The fields of a user record that depend on the role. */
export function roleFieldsOf(roles: readonly StoredRole[], roleId: number | undefined): Partial<UserRecord> {
  const role = roles.find(({ id }) => id === roleId);
  // An unknown or missing id yields no fields, so spreading the result over a record leaves its
  // role as it was.
  if (!role) return {};
  const permissions = role.permissions.map((grant) => ({ ...grant, role: { name: role.name } }));
  return { roleId, roleName: role.name, permissions };
}

/** A user added by a company or an operator. */
export function newUser(
  { profile, profileSettings, roleName }: UserRecord,
  company: Company,
  accessType: EPlatformAccessType,
  id: number,
  roles: readonly StoredRole[],
): Person {
  // Found by name here, not by id as in roleFieldsOf. Without a match the user has no role id and
  // no permissions.
  const role = roles.find(({ name }) => name === roleName);
  // The profile must be present. Missing names, email and telephone become empty text, whereas
  // `countryCode` and `address` are passed on as they are further down.
  const { firstName = '', lastName = '', email = '', countryCode, telephone = '', userType, address } = profile!;
  const user = createPerson({
    id,
    name: [firstName, lastName],
    email,
    telephone,
    company,
    accessType,
    userType: userType ?? EUserProfileType.ADMIN,
    createdAt: new Date().toISOString(),
    roleName: roleName!,
    permissions: role?.permissions.map((grant) => ({ ...grant, role: { name: role.name } })) ?? [],
    hasSignedIn: false,
  });
  // Undoes createPerson's assumptions: it would take +44 for a missing country code, the creation
  // time for the last login, and the email as verified.
  Object.assign(user.record.profile!, { countryCode, address, lastLoginAt: undefined, isEmailVerified: false });
  // The role id from `roles` replaces the one found in the built-in lists, and the given profile
  // settings replace the defaults as a whole instead of being merged. The password stays the
  // shared one.
  return { ...user, record: { ...user.record, roleId: role?.id, profileSettings } };
}
