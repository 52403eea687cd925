/*
 * Gives operators the routes to read and change a client: profile, policies, risk scores, limits,
 * lock-in rules, payment settings, API access, shareholders and documents. The handlers work
 * directly on the shared world, so the next request sees a change at once. A typical change finds
 * the record, checks the input, alters the world and adds an audit entry. Each user's record has
 * its own copy of the company data, which updateCompany keeps equal. Some handlers pass a request
 * on with next() when it isn't theirs to answer.
 */
import { type Context, Hono } from 'hono';
import { isIP } from 'node:net';

import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';
import { agreedOperatorEndpoints, operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import { EAddressType } from '../../src/app/core/session/address';
import { UserProfile } from '../../src/app/core/session/user.profile';
import type { UserRecord } from '../../src/app/core/session/user.record';
import { AuditLogTypeEnum } from '../../src/app/domain/audit/audit';
import type { KycDocument } from '../../src/app/domain/documents/document';
import type { FxLimit, LockInRule } from '../../src/app/domain/people/operator.records';

import type { World } from '../world';
import { roleFieldsOf, findByEmail } from '../world/people';
import type { StoredAuditLog } from '../world/back-office';
import { analyticsOf, fxVendors } from '../world/client-details';
import { legacyDocumentTypes } from '../world/documents';
import { demandDecimals } from '../world/ledger';
import { questionsFor, surveySections } from '../world/questions';
import { refuse } from '../refuse';
import { type WithCaller, demandOperatorCode, demandPermission, isOperator } from './caller';
import { byId, paged } from './paged';
import { setVerified } from './company-status';

const { USERS, DOCUMENTS, ORDERS, ONBOARDING } = AuditLogTypeEnum;
const { companies, documents, policies } = office;

/** Addresses of a company, in the order of its record. */
const addressTypes = [EAddressType.COMPANY_ADDRESS, EAddressType.OPERATING_ADDRESS];

/** The part of a record that each flag belongs to, as flags are sent on their own. */
const partByFlag: Record<string, 'profile' | 'company' | 'onboardingData' | 'companySettings'> = {
  isUserDetailsApproved: 'profile',
  isCompanyDetailsApproved: 'company',
  isDemoConducted: 'company',
  showNewOnboarding: 'onboardingData',
  triggerEDDQuestions: 'companySettings',
  triggerChasers: 'companySettings',
};

/** The id of the platform's own company. */
export const PLATFORM_ID = 1;

/** Records in the audit log what someone has done for a company, or for the platform itself. */
export function addAuditLog(
  world: World,
  c: Context<WithCaller>,
  companyId: number,
  subType: string,
  details: Partial<StoredAuditLog> = {},
): void {
  const { profile } = c.get('caller').record;
  // Only the company's reference is read from this record, so the first user found is enough. If
  // the company has no users, the reference stays undefined.
  const client = world.people.find(({ record }) => record.companyId === companyId)?.record;
  // New entries go to the front of the list. The id is 9500 plus the number of entries, so with 3
  // entries the next one gets 9503. The details are spread last, which lets callers replace the
  // type and the reference chosen here.
  world.auditLogs.unshift({
    id: 9500 + world.auditLogs.length,
    type: companyId === PLATFORM_ID ? AuditLogTypeEnum.PLATFORM : AuditLogTypeEnum.USERS,
    subType,
    reference: companyId === PLATFORM_ID ? undefined : client?.company?.reference,
    userRecord: { profile: { fullName: profile?.fullName } },
    createdAt: new Date().toISOString(),
    ...details,
  });
}

/** What operators read and change about an existing client. */
export function clientDetailsRoutes(world: World) {
  // The amounts are passed on together with the currency they are in. Both limit routes call this
  // before they store anything, so a refused amount leaves the list of limits as it was.
  const demandLimits = ({ currencyId, ...limit }: Omit<FxLimit, 'id'>) => {
    const limits = [limit.minimumTransactionAmount, limit.maximumTransactionAmount, limit.dailyLimit];
    demandDecimals(byId(world.money.currencies, currencyId), ...limits);
  };
  // Keeps to one limit per company and currency. A limit doesn't count as its own duplicate, so it
  // can be changed without changing its currency. Currency ids are compared as text, so 3 and '3'
  // are the same currency.
  const demandOnlyLimit = (limit: Partial<FxLimit>) => {
    const isSame = (other: FxLimit) =>
      other.companyId === limit.companyId && other.id !== limit.id && `${other.currencyId}` === `${limit.currencyId}`;
    if (world.fxLimits.some(isSame)) refuse(409, 'This client has a limit in this currency already.');
  };
  // Ids from the path are text while those of records are numbers, so both are compared as text.
  // An unknown id ends in a 404, so callers get a record and need no check of their own.
  const findClient = (id: string | number | undefined): UserRecord =>
    world.people.find(({ record }) => `${record.id}` === `${id}`)?.record ?? refuse(404, 'Client not found.');
  const clientOf = (c: Context) => findClient(c.req.param('userId'));
  /** Company data and settings are shared, so they change for all users of the company. */
  const updateCompany = ({ companyId }: UserRecord, changes: Pick<UserRecord, 'company' | 'companySettings'>) => {
    for (const { record } of world.people) {
      if (record.companyId !== companyId) continue;
      // Fields that aren't sent keep their value for each user. The merge is only one level deep,
      // so a nested value such as the address list is replaced as a whole.
      record.company = { ...record.company!, ...changes.company };
      record.companySettings = { ...record.companySettings, ...changes.companySettings };
    }
    // The onboarding record contains the addresses too.
    const onboarding = world.onboarding.get(companyId!)?.company;
    // Each sent address is laid over the onboarding address at the same position. The first is a
    // COMPANY_ADDRESS and the second an OPERATING_ADDRESS, unless the stored or sent address has a
    // type itself. The result is as long as the sent list, so the order matters and an address
    // that is left out disappears.
    const { address } = changes.company ?? {};
    if (onboarding && address)
      onboarding.addresses = address.map((changed, index) => ({
        type: addressTypes[index],
        ...onboarding.addresses?.[index],
        ...changed,
      }));
  };
  // Files the entry under the platform's company, but passes the client's reference and a type of
  // its own. These replace the defaults of addAuditLog, which would otherwise give the type
  // PLATFORM and no reference.
  const logChange = (c: Context<WithCaller>, reference: string | undefined, type: AuditLogTypeEnum, subType: string) =>
    addAuditLog(world, c, PLATFORM_ID, subType, { reference, type });
  const logDocumentChange = (
    c: Context<WithCaller>,
    { company }: UserRecord,
    { documentType }: KycDocument,
    subType: string,
  ) =>
    addAuditLog(world, c, PLATFORM_ID, subType, {
      reference: company?.reference,
      type: DOCUMENTS,
      metadata: documentType?.title,
    });
  const logClientChange = (c: Context<WithCaller>, { company }: UserRecord, type: AuditLogTypeEnum, subType: string) =>
    logChange(c, company?.reference, type, subType);
  // Gives undefined for a company without users, and the audit entry is then written without a
  // reference.
  const referenceOf = (companyId: number) =>
    world.people.find(({ record }) => record.companyId === companyId)?.record.company?.reference;

  const findDocument = (id: string | undefined): KycDocument =>
    byId(world.kycDocuments, id) ?? refuse(404, 'There is no such document.');
  // Creates the settings on first use and stores them, even when they are only read. The caller
  // gets the stored object itself, so changing it is enough. Client 12 gets the setting id 4012,
  // by which the route for disabled vendors finds it later.
  const settingOf = ({ id }: UserRecord) => {
    const setting = world.paymentSettings.get(id) ?? {
      id: 4000 + id,
      isPreBookFxEnabled: false,
      autoFxDisabledVendors: null,
    };
    world.paymentSettings.set(id, setting);
    return setting;
  };
  // Adds the currency's name and flag to a copy, so the stored rule stays without them. The
  // currency of the rule must exist, as taking fields from undefined would throw.
  const withCurrency = (rule: LockInRule) => {
    const { currencyName, countryFlag } = byId(world.money.currencies, rule.currencyId)! as Record<string, any>;
    return { ...rule, currency: { currencyName, countryFlag } };
  };
  // A missing percentage or 0 skips the check, and 100 is still accepted. The range is tested in
  // the negative so that text such as 'abc' is refused too: both of its comparisons are false.
  const checkPercents = ({ tradeLockedPercent, offerLockedPercent }: LockInRule) => {
    for (const percent of [tradeLockedPercent, offerLockedPercent])
      if (percent && !(percent >= 0 && percent <= 100)) refuse(422, 'Enter a percentage between 0 and 100.');
  };
  // Only these roles are considered when the role of a client changes, which keeps operator roles
  // out of the choice.
  const clientRoles = () => world.roles.filter(({ isClient }) => isClient);
  // The scores are JSON text that is held twice, on the record and in the company. Both change
  // here; the company's copy reaches all its users, while the one on the record changes for this
  // client only.
  const setRisk = (record: UserRecord, riskScores: string) => {
    record.riskScores = riskScores;
    updateCompany(record, { company: { ...record.company!, riskScores } });
    return record;
  };
  // Adds up the scores and derives the level from the sum. Scores of 200, '150' and 'x' count as
  // 200 + 150 + 0 = 350, which is MEDIUM. The bounds belong to the higher level: 300 is MEDIUM and
  // 900 is HIGH. Text that isn't JSON throws before anything is stored.
  const setBankRisk = (record: UserRecord, bankRiskScores: string) => {
    const sum = Object.values(JSON.parse(bankRiskScores)).reduce<number>(
      (total, score) => total + (Number(score) || 0),
      0,
    );
    record.bankRiskScores = bankRiskScores;
    record.bankRisk = sum >= 900 ? 'HIGH' : sum >= 300 ? 'MEDIUM' : 'LOW';
    return { user: record, lastUpdatedOn: new Date().toISOString() };
  };

  return new Hono<WithCaller>()
    .on('PATCH', [endpoints.users.one, endpoints.users.details], async (c, next) => {
      const record = world.people.find((person) => `${person.record.id}` === c.req.param('id'))?.record;
      // Callers who aren't operators, unknown ids and records other than normal clients are left
      // to whichever handler comes next for the same path.
      if (!isOperator(c) || !record || record.accessType !== 'NORMAL_CLIENT') return next();
      demandPermission(c, 'userDetailsWrite', 'companyDetailsWrite');
      // The id is taken out so that it can't overwrite the record's own. What remains in rest are
      // the flags, the roleId and other fields that belong directly on the record.
      const { id: _id, profile, company, companySettings, onboardingData, riskScores, ...rest } = await c.req.json();
      // Each information card sends only its own scores.
      if (riskScores && typeof riskScores === 'object')
        setRisk(record, JSON.stringify({ ...JSON.parse(record.riskScores || '{}'), ...riskScores }));
      // Flags arrive at the top level and are sorted into their parts here. With isDemoConducted
      // sent, flagsOf('company') contains it and flagsOf('profile') doesn't.
      const flags = Object.entries(rest).filter(([name]) => partByFlag[name]);
      const flagsOf = (part: string) => Object.fromEntries(flags.filter(([name]) => partByFlag[name] === part));
      // Sending back the same email address or status demands nothing extra, as only a difference
      // counts. A new email address needs the right to write user details in particular, since the
      // demand above names the company right as well.
      if (profile?.email && profile.email !== record.profile?.email) demandPermission(c, 'userDetailsWrite');
      if (profile?.status && profile.status !== record.profile?.status) demandOperatorCode(c);
      if (UserProfile.changesContactDetails(record.profile, profile)) demandOperatorCode(c);
      if (profile?.email && !/^\S+@\S+\.\S+$/.test(profile.email)) refuse(422, 'This is not an email address.');
      // Without a roleId this stays empty, and assigning it to the record at the end changes
      // nothing.
      const role = rest.roleId ? roleFieldsOf(clientRoles(), rest.roleId) : {};
      if (rest.roleId && !role.roleId) refuse(404, 'There is no such role.');
      // The client is left out of the search, otherwise their own unchanged email address would
      // count as taken.
      const others = world.people.filter((person) => person.record.id !== record.id);
      if (findByEmail(others, profile?.email)) refuse(409, 'Someone else signs in with this email address.');
      // The value may come as a boolean or as text. Both true and 'true' become true, anything
      // else that is sent becomes false, and a missing value leaves the stored one alone.
      const kycFields = profile?.isKYCDone === undefined ? {} : { isKYCDone: `${profile.isKYCDone}` === 'true' };
      // Verification is split off from the other company fields because it goes through
      // setVerified instead of the plain merge.
      const { isKYBDone, ...companyFields } = company ?? {};
      if (isKYBDone !== undefined) setVerified(world, record.companyId, `${isKYBDone}` === 'true');
      updateCompany(record, {
        company: { ...companyFields, ...flagsOf('company') },
        companySettings: { ...companySettings, ...flagsOf('companySettings') },
      });
      // Later spreads win, so the boolean from kycFields replaces the value in profile that may be
      // text.
      record.profile = { ...record.profile, ...profile, ...kycFields, ...flagsOf('profile') };
      // The full name is derived, so it has to follow the merge. If only the last name is sent,
      // the stored first name is used with it.
      record.profile!.fullName = `${record.profile!.firstName} ${record.profile!.lastName}`;
      record.onboardingData = { ...record.onboardingData, ...onboardingData, ...flagsOf('onboardingData') };
      // Flags are left out because they are already stored in their parts. The role is assigned
      // after this, so its fields win over the roleId as it was sent.
      Object.assign(record, Object.fromEntries(Object.entries(rest).filter(([name]) => !partByFlag[name])));
      Object.assign(record, role);
      logClientChange(c, record, USERS, 'Update Profile');
      return c.json({ user: record });
    })

    .get(policies.ofUser, (c) => {
      const { companySettings } = clientOf(c);
      return c.json({ policy: { companySettings, blockB2BTransfer: companySettings?.blockB2BTransfer } });
    })
    .patch(policies.ofUser, async (c) => {
      // The whole body is taken as changed settings, which then apply to all users of the company.
      updateCompany(clientOf(c), { companySettings: await c.req.json() });
      logClientChange(c, clientOf(c), USERS, 'Policies Changed');
      return c.json({ success: true });
    })
    .get(policies.risk, (c) => c.json({ riskScores: clientOf(c).riskScores ?? null }))
    .patch(policies.risk, async (c) => {
      const user = setRisk(clientOf(c), (await c.req.json()).riskScores);
      logClientChange(c, user, USERS, 'Risk Scores Changed');
      return c.json({ user });
    })
    .post(policies.finalRisk, async (c) => {
      const answers = await c.req.json();
      // A good answer scores 1 and a bad one 1000. For money laundering a yes is the bad answer,
      // so it is negated: true gives 1000 there, while true gives 1 for the other three.
      const score = (isFine: boolean) => (isFine ? 1 : 1000);
      const scores = {
        ...JSON.parse(clientOf(c).riskScores ?? '{}'),
        beneficialOwnersRisk: score(answers.beneficialOwners),
        entityAddressVerifiedRisk: score(answers.entityAddress),
        moneyLaunderingRisk: score(!answers.moneyLaundering),
        amlChecksRisk: score(answers.amlChecks),
      };
      logClientChange(c, clientOf(c), USERS, 'Final Risk Calculated');
      return c.json({ user: setRisk(clientOf(c), JSON.stringify(scores)) });
    })
    .get(policies.bankRisk, (c) => {
      const { bankRiskScores = '', bankRisk } = clientOf(c);
      return c.json({
        riskScores: bankRiskScores,
        bankRisk,
        lastUpdatedOn: bankRisk && clientOf(c).profile?.createdAt,
      });
    })
    .patch(policies.bankRisk, async (c) => {
      logClientChange(c, clientOf(c), USERS, 'Bank Risk Changed');
      return c.json(setBankRisk(clientOf(c), (await c.req.json()).riskScores));
    })
    .post(policies.bankRiskScore, (c) => {
      const scores = JSON.parse(clientOf(c).bankRiskScores || '{}');
      // Starts at 5 and falls by one for every four orders, but not below 1. Up to 3 orders give
      // 5, 9 orders give 5 - 2 = 3, and 16 or more give 1.
      const transactionHistoryRisk = Math.max(
        1,
        5 - Math.floor(analyticsOf(world, clientOf(c).companyId).totalOrders / 4),
      );
      // The order of the spread decides what is kept: a stored onboarding risk wins over the
      // default of 1, while the history risk is replaced on each call.
      return c.json(
        setBankRisk(clientOf(c), JSON.stringify({ initialKYCOnboardingRisk: 1, ...scores, transactionHistoryRisk })),
      );
    })

    .get(companies.limits, (c) => {
      const limits = world.fxLimits.filter(({ companyId }) => `${companyId}` === c.req.param('companyId'));
      return c.json({ data: paged(c, limits) });
    })
    .post(companies.newLimit, async (c) => {
      const limit = await c.req.json<Omit<FxLimit, 'id'>>();
      demandOnlyLimit(limit);
      demandLimits(limit);
      const currencyName = byId(world.money.currencies, limit.currencyId)?.currencyName;
      // Starting from 800 gives the first limit the id 801 when the list is empty. The id and the
      // currency name come after the spread, so values for them in the body have no effect.
      world.fxLimits.push({ ...limit, id: Math.max(800, ...world.fxLimits.map(({ id }) => id)) + 1, currencyName });
      logChange(c, referenceOf(limit.companyId), ORDERS, 'FX Limit Added');
      return c.json({ status: 'success' }, 201);
    })
    .patch(companies.limit, async (c) => {
      const limit = byId(world.fxLimits, c.req.param('id')) ?? refuse(404, 'There is no such limit.');
      // The changes are tried on a merged copy first. The checks then see the complete limit even
      // if one field was sent, and a refusal leaves the stored limit untouched.
      const changed = { ...limit, ...(await c.req.json<FxLimit>()) };
      demandOnlyLimit(changed);
      demandLimits(changed);
      // Looked up again because the change may have moved the limit to another currency.
      const currencyName = byId(world.money.currencies, changed.currencyId)?.currencyName;
      Object.assign(limit, changed, { currencyName });
      logChange(c, referenceOf(limit.companyId), ORDERS, 'FX Limit Changed');
      return c.json({ status: 'success' });
    })
    .delete(companies.limit, (c) => {
      const limit = byId(world.fxLimits, c.req.param('id')) ?? refuse(404, 'There is no such limit.');
      // indexOf compares by identity, so limit has to be the stored object and not a copy of it.
      world.fxLimits.splice(world.fxLimits.indexOf(limit), 1);
      logChange(c, referenceOf(limit.companyId), ORDERS, 'FX Limit Deleted');
      return c.json({ status: 'success' });
    })

    .get(companies.rules, (c) => {
      const rules = world.lockInRules.filter(({ companyId }) => `${companyId}` === c.req.param('companyId'));
      return c.json(paged(c, rules.map(withCurrency)));
    })
    .post(companies.newRule, async (c) => {
      // The currency is what withCurrency adds for reading. It is dropped when a rule comes back,
      // so that only its id is stored.
      const { currency: _currency, ...rule } = await c.req.json();
      checkPercents(rule);
      if (world.lockInRules.some((other) => other.companyId === rule.companyId && other.currencyId === rule.currencyId))
        refuse(409, 'This client has a rule for this currency already.');
      world.lockInRules.push({ ...rule, id: Math.max(900, ...world.lockInRules.map(({ id }) => id!)) + 1 });
      logChange(c, referenceOf(rule.companyId), ORDERS, 'Lock-In Rule Added');
      return c.json({ success: true }, 201);
    })
    .patch(companies.rule, async (c) => {
      const rule = byId(world.lockInRules as { id: number }[], c.req.param('id')) as LockInRule | undefined;
      if (!rule) return refuse(404, 'There is no such rule.');
      const { currency: _currency, ...changes } = await c.req.json();
      // Checks the rule as it will be after the change, although only the sent fields are
      // assigned.
      checkPercents({ ...rule, ...changes });
      Object.assign(rule, changes);
      logChange(c, referenceOf(rule.companyId), ORDERS, 'Lock-In Rule Changed');
      return c.json({ success: true });
    })
    .delete(companies.rule, (c) => {
      const index = world.lockInRules.findIndex(({ id }) => `${id}` === c.req.param('id'));
      if (index < 0) refuse(404, 'There is no such rule.');
      // The removed rule is kept long enough to find the company for the audit log.
      const [{ companyId }] = world.lockInRules.splice(index, 1);
      logChange(c, referenceOf(companyId), ORDERS, 'Lock-In Rule Deleted');
      return c.json({ success: true });
    })

    .get(companies.paymentSetting, (c) => c.json({ settings: settingOf(clientOf(c)) }))
    .post(companies.paymentSetting, (c) => {
      const setting = settingOf(clientOf(c));
      // The request carries no wanted value: each call flips the setting, so a repeated call
      // undoes the first.
      setting.isPreBookFxEnabled = !setting.isPreBookFxEnabled;
      logClientChange(c, clientOf(c), ORDERS, 'Pre-Book FX Switched');
      return c.json({ setting });
    })
    .get(companies.vendors, (c) => c.json({ vendorsList: fxVendors }))
    .patch(companies.disabledVendors, async (c) => {
      // The id in the path is that of the setting, not of the client. The entries are searched for
      // it because the key of the map is the client's id, which the audit log needs.
      const [userId, setting] =
        [...world.paymentSettings].find(([, { id }]) => `${id}` === c.req.param('id')) ??
        refuse(404, 'There is no such setting.');
      setting.autoFxDisabledVendors = (await c.req.json()).disabledVendors;
      logClientChange(c, findClient(userId), ORDERS, 'FX Vendors Changed');
      return c.json({ success: true });
    })
    .get(office.clients.analytics, (c) => c.json({ userRecord: analyticsOf(world, clientOf(c).companyId) }))

    .get(office.clients.wallets, (c) =>
      c.json({
        wallets: paged(
          c,
          world.money.wallets.filter(({ companyId }) => companyId === clientOf(c).companyId),
        ).items,
      }),
    )
    .get(office.clients.wallet, (c) => {
      const wallets = world.money.wallets.filter(
        (wallet) => wallet.companyId === clientOf(c).companyId && `${wallet.currencyId}` === c.req.param('currencyId'),
      );
      // Prefers the default wallet of the currency and falls back to the first one. Without a
      // wallet in this currency the value is undefined, which JSON leaves out.
      return c.json({ wallet: wallets.find(({ isDefault }) => isDefault) ?? wallets[0] });
    })
    .get(office.clients.recipients, (c) =>
      c.json({
        accounts: paged(
          c,
          world.money.recipients.filter(({ companyId }) => companyId === clientOf(c).companyId),
        ).items,
      }),
    )
    .get(`${office.accounts.virtualOne}{\\d+}`, async (c, next) => {
      // Virtual accounts are nested in wallets, so they are flattened into one list and given the
      // currency of their wallet. ACTIVE is only a default, as a status of the account itself
      // replaces it.
      const accounts = world.money.wallets.flatMap(({ walletAccounts = [], currency }) =>
        walletAccounts.map(({ virtualAccount }) => ({ status: 'ACTIVE', ...virtualAccount, currency })),
      );
      const account = byId(accounts, c.req.param('id'));
      return account ? c.json({ account }) : next();
    })
    .get(office.clients.apiAccess, (c) => {
      const { id } = clientOf(c);
      // Operators get the number of active keys here, not the keys themselves.
      const keys = world.apiClients.filter(
        (apiClient) => apiClient.userRecordId === id && apiClient.status === 'active',
      ).length;
      return c.json({ apiKeyData: world.apiAccess.get(id), keys });
    })
    .patch(office.clients.apiAccess, async (c) => {
      const { ips } = await c.req.json<{ ips: string[] }>();
      const invalidIp = ips.find((ip) => !isIP(ip));
      if (invalidIp) refuse(422, `${invalidIp} is not an IP address.`);
      // The sent list replaces the stored one, so an address that isn't repeated can no longer
      // call the client API. Whether access is enabled stays as it is.
      Object.assign(world.apiAccess.get(clientOf(c).id) ?? refuse(404, 'This client has no access.'), { ips });
      logClientChange(c, clientOf(c), USERS, 'API Addresses Changed');
      return c.json({ success: true });
    })
    .delete(office.clients.apiAccess, (c) => {
      const { id } = clientOf(c);
      // Access is switched off in both places that the client API looks at: the setting and the
      // status of each key. The keys stay in the list as inactive, and the allowed addresses are
      // kept.
      Object.assign(world.apiAccess.get(id) ?? refuse(404, 'This client has no access.'), { isApiEnabled: false });
      for (const apiClient of world.apiClients) if (apiClient.userRecordId === id) apiClient.status = 'inactive';
      logClientChange(c, clientOf(c), USERS, 'API Access Revoked');
      return c.json({ success: true });
    })

    .get(office.clients.answers, (c) => {
      const section = c.req.query('section');
      const answers = world.answers.get(clientOf(c).companyId) ?? {};
      // Several answers are stored as a JSON list in one text. '["A","B"]' gives two answers,
      // while 'Yes' gives a list with that one.
      const parseAnswers = (answer: string): string[] => (answer.startsWith('[') ? JSON.parse(answer) : [answer]);
      const sections = surveySections(world.asksVoluntaryQuestions);
      const questions = questionsFor(world.questions, sections, clientOf(c).company?.risk)
        .filter((question) => !section || question.section === section)
        .map((question) => ({
          ...question,
          answers:
            `${question.id}` in answers
              ? parseAnswers(`${answers[`${question.id}`]}`).map((answer) => ({ answer }))
              : [],
        }));
      return c.json({ ...paged(c, questions), questions });
    })
    .get(office.clients.identityData, (c) => c.json({ kycVendorData: clientOf(c).kycVendorData ?? {} }))
    .get(office.clients.report, (c) => c.json({ reportLink: `/files/report-${clientOf(c).company?.reference}.pdf` }))
    .post(office.clients.verification, (c) => {
      const record = clientOf(c);
      // Needs both a company number and a verified email address. The result is written either
      // way, so running this for a client who lacks one of them also withdraws an earlier
      // verification.
      const isComplete = !!record.company?.companyNumber && !!record.profile?.isEmailVerified;
      setVerified(world, record.companyId, isComplete);
      Object.assign(record.company!, { isCompanyDetailsApproved: isComplete });
      record.profile = { ...record.profile, isKYCDone: isComplete, isUserDetailsApproved: isComplete };
      logClientChange(c, record, ONBOARDING, 'Automatic Verification');
      return c.json({ user: record });
    })

    .post(office.clients.officers, async (c) => {
      const { companyId } = clientOf(c);
      const officer = await c.req.json();
      if (!officer.email) refuse(422, 'An owner needs an email address.');
      // A name has to be unique within its company only, so the same person can hold shares in
      // several.
      const isSame = (other: { companyId: number; fullName?: string }) =>
        other.companyId === companyId && other.fullName === officer.fullName;
      if (world.officers.some(isSame)) refuse(409, 'This company already has a shareholder with this name.');
      // Ids may be text, so they are converted before the comparison. With an empty list the first
      // shareholder gets 9001 and the reference LU-9001.
      const id = Math.max(9000, ...world.officers.map((shareholder) => Number(shareholder.id))) + 1;
      world.officers.push({ ...officer, id, companyId: companyId!, reference: `LU-${id}`, deliveryAddress: {} });
      logClientChange(c, clientOf(c), USERS, 'Shareholder Added');
      return c.json({ success: true }, 201);
    })
    .patch(agreedEndpoints.officers.update, async (c, next) => {
      const officer = byId(world.officers, c.req.param('id'));
      // Lets another handler answer when the caller isn't an operator or the shareholder is
      // unknown.
      if (!officer || !isOperator(c)) return next();
      const result = Object.assign(officer, await c.req.json());
      logChange(c, referenceOf(officer.companyId), USERS, 'Shareholder Changed');
      return c.json({ result });
    })
    .get(agreedEndpoints.identity.bvn, (c) => {
      const bvn = c.req.query('bvn') ?? '';
      // Numbers that start with 22 are answered with the fixed details below, and others with an
      // empty object that has no data.
      if (!bvn.startsWith('22')) return c.json({});
      const data = {
        user: { firstName: 'Chidi', lastName: 'Eze' },
        middleName: 'Obinna',
        company: { telephone: '2348031234567' },
        dob: '14-Mar-1985',
        address: '12 Marina Road, Lagos',
      };
      return c.json({ data });
    })

    .patch(documents.status, async (c) => {
      // The stored document changes first, so the check of all documents below already sees its
      // new status.
      const document = Object.assign(findDocument(c.req.param('documentId')), await c.req.json());
      const record = clientOf(c);
      // Documents of shareholders don't count towards the verification of the company.
      const companyDocuments = world.kycDocuments.filter(
        ({ userRecordId, shareholderId }) => userRecordId === record.id && !shareholderId,
      );
      const wasVerified = !!record.company?.isKYBDone;
      // Operators may have verified the client in another way, which approving a document doesn't undo.
      const isKYBDone =
        (wasVerified && document.status === 'approved') ||
        companyDocuments.every(({ status }) => status === 'approved');
      // Tells whether the verification changes with this document. If a verified client has one
      // disapproved, isKYBDone turns false, which differs from before, so setVerified is called.
      // Approving one for a client who is already verified changes nothing.
      const canStateCanBeApproved = isKYBDone !== wasVerified;
      if (canStateCanBeApproved) setVerified(world, record.companyId, isKYBDone);
      logDocumentChange(
        c,
        record,
        document,
        document.status === 'approved' ? 'Document Approved' : 'Document Disapproved',
      );
      return c.json({ document, canStateCanBeApproved, isKYBDone });
    })
    .patch(documents.type, async (c) => {
      // The type is looked up before the document is touched, so an unknown one is refused without
      // a change.
      const documentType = byId(legacyDocumentTypes, (await c.req.json()).typeId) ?? refuse(422, 'Choose a type.');
      const document = Object.assign(findDocument(c.req.param('documentId')), { documentType });
      logDocumentChange(c, clientOf(c), document, 'Document Type Changed');
      return c.json({ document });
    })
    .post(documents.approval, (c) => {
      const document = findDocument(c.req.param('documentId'));
      // Must come before the switch below, because the entry is chosen by the old value. After it,
      // an approval would be logged as reverted.
      logDocumentChange(
        c,
        clientOf(c),
        document,
        document.preApproved ? 'Pre-Approval Reverted' : 'Document Pre-Approved',
      );
      return c.json({ document: Object.assign(document, { preApproved: !document.preApproved }) });
    })
    .delete(documents.one, async (c) => {
      const document = findDocument(c.req.param('documentId'));
      world.kycDocuments.splice(world.kycDocuments.indexOf(document), 1);
      // The document is already off the list but still holds the id of its owner, under whose
      // reference the deletion is logged.
      logDocumentChange(c, findClient(document.userRecordId), document, 'Delete KYC Document');
      return c.json({ success: true, message: 'Document deleted' });
    })
    .get(agreedOperatorEndpoints.clients.documentCheck, (c) => {
      const { id, documentType } = findDocument(c.req.param('id'));
      // The type of the document alone decides the score: type 6 gives a warning with one
      // indicator, others are trusted and have none.
      const score = documentType?.id === 6 ? 'WARNING' : 'TRUSTED';
      const data = { score, indicators: score === 'TRUSTED' ? [] : ['The file was changed after it was made.'] };
      const isAdaptive = Number(id) % 2 === 0;
      // The result has two shapes, chosen by the document's id. For id 12 the data is nested under
      // decision_inputs.fraud, for id 13 it is the result itself, so readers have to handle both.
      const resistantAi = isAdaptive ? { adaptive_decision_version: '2', decision_inputs: { fraud: { data } } } : data;
      return c.json({ result: { resistantAi }, submittedAt: '2026-12-18T10:30:00.000Z' });
    })
    .post(agreedOperatorEndpoints.clients.documentCheck, (c) => c.json({ id: findDocument(c.req.param('id')).id }))
    .get(agreedOperatorEndpoints.clients.passfort, (c) =>
      c.json({ passfort: world.identityProfiles[c.req.param('reference')] }),
    );
}
