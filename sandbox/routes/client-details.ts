import { type Context, Hono } from 'hono';
import { isIP } from 'node:net';

import { agreed, endpoints } from '../../src/app/core/requests/endpoints';
import { agreedOperatorEndpoints, operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import { UserProfile } from '../../src/app/core/session/user.profile';
import type { UserRecord } from '../../src/app/core/session/user.record';
import { AuditLogTypeEnum } from '../../src/app/domain/audit/audit';
import type { KycDocument } from '../../src/app/domain/documents/document';
import type { FxLimit, LockInRule } from '../../src/app/domain/people/operator.records';

import type { World } from '../world';
import { roleOf, withEmail } from '../world/people';
import type { HeldAudit } from '../world/back-office';
import { analyticsOf, fxVendors } from '../world/client-details';
import { companyTypes } from '../world/documents';
import { demandDecimals } from '../world/ledger';
import { askedOf, surveySections } from '../world/questions';
import { refuse } from '../refuse';
import { type WithCaller, demandOperatorCode, demandRight, isOperator } from './caller';
import { byId, paged } from './paged';
import { setVerified } from './standing';

const { USERS, DOCUMENTS, ORDERS, ONBOARDING } = AuditLogTypeEnum;
const { companies, documents, policies } = office;

/** The part of a record that each flag belongs to, as flags are sent on their own. */
const holders: Record<string, 'profile' | 'company' | 'onboardingData' | 'companySettings'> = {
  isUserDetailsApproved: 'profile',
  isCompanyDetailsApproved: 'company',
  isDemoConducted: 'company',
  showNewOnboarding: 'onboardingData',
  triggerEDDQuestions: 'companySettings',
  triggerChasers: 'companySettings',
};

/** The id of the platform's own company. */
export const HOUSE = 1;

/** Records in the audit log what someone has done for a company, or for the platform itself. */
export function addAuditLog(
  world: World,
  c: Context<WithCaller>,
  companyId: number,
  subType: string,
  about: Partial<HeldAudit> = {},
): void {
  const { profile } = c.get('caller').record;
  const client = world.people.find(({ record }) => record.companyId === companyId)?.record;
  world.auditLogs.unshift({
    id: 9500 + world.auditLogs.length,
    type: companyId === HOUSE ? AuditLogTypeEnum.PLATFORM : AuditLogTypeEnum.USERS,
    subType,
    reference: companyId === HOUSE ? undefined : client?.company?.reference,
    userRecord: { profile: { fullName: profile?.fullName } },
    createdAt: new Date().toISOString(),
    ...about,
  });
}

/** What operators read and change about an existing client. */
export function clientDetailsRoutes(world: World) {
  const demandLimits = ({ currencyId, ...limit }: Omit<FxLimit, 'id'>) => {
    const limits = [limit.minimumTransactionAmount, limit.maximumTransactionAmount, limit.dailyLimit];
    demandDecimals(byId(world.money.currencies, currencyId), ...limits);
  };
  const demandOnlyLimit = (limit: Partial<FxLimit>) => {
    const isSame = (one: FxLimit) =>
      one.companyId === limit.companyId && one.id !== limit.id && `${one.currencyId}` === `${limit.currencyId}`;
    if (world.fxLimits.some(isSame)) refuse(409, 'This client has a limit in this currency already.');
  };
  const client = (id: string | number | undefined): UserRecord =>
    world.people.find(({ record }) => `${record.id}` === `${id}`)?.record ?? refuse(404, 'Client not found.');
  const of = (c: Context) => client(c.req.param('userId'));
  /** Company data and settings are shared, so they change for all users of the company. */
  const share = ({ companyId }: UserRecord, changes: Pick<UserRecord, 'company' | 'companySettings'>) => {
    for (const { record } of world.people) {
      if (record.companyId !== companyId) continue;
      record.company = { ...record.company!, ...changes.company };
      record.companySettings = { ...record.companySettings, ...changes.companySettings };
    }
  };
  const note = (c: Context<WithCaller>, reference: string | undefined, type: AuditLogTypeEnum, subType: string) =>
    addAuditLog(world, c, HOUSE, subType, { reference, type });
  const judged = (c: Context<WithCaller>, { company }: UserRecord, { documentType }: KycDocument, subType: string) =>
    addAuditLog(world, c, HOUSE, subType, {
      reference: company?.reference,
      type: DOCUMENTS,
      metadata: documentType?.title,
    });
  const told = (c: Context<WithCaller>, { company }: UserRecord, type: AuditLogTypeEnum, subType: string) =>
    note(c, company?.reference, type, subType);
  const referenceOf = (companyId: number) =>
    world.people.find(({ record }) => record.companyId === companyId)?.record.company?.reference;

  const document = (id: string | undefined): KycDocument =>
    byId(world.kycDocuments, id) ?? refuse(404, 'There is no such document.');
  const settingOf = ({ id }: UserRecord) => {
    const held = world.paymentSettings.get(id) ?? {
      id: 4000 + id,
      isPreBookFxEnabled: false,
      autoFxDisabledVendors: null,
    };
    world.paymentSettings.set(id, held);
    return held;
  };
  const shown = (rule: LockInRule) => {
    const { currencyName, countryFlag } = byId(world.money.currencies, rule.currencyId)! as Record<string, any>;
    return { ...rule, currency: { currencyName, countryFlag } };
  };
  const checkPercents = ({ tradeLockedPercent, offerLockedPercent }: LockInRule) => {
    for (const percent of [tradeLockedPercent, offerLockedPercent])
      if (percent && !(percent >= 0 && percent <= 100)) refuse(422, 'Enter a percentage between 0 and 100.');
  };
  const clientRoles = () => world.roles.filter(({ isClient }) => isClient);
  const setRisk = (record: UserRecord, riskScores: string) => {
    record.riskScores = riskScores;
    share(record, { company: { ...record.company!, riskScores } });
    return record;
  };
  const setBankRisk = (record: UserRecord, bankRiskScores: string) => {
    const sum = Object.values(JSON.parse(bankRiskScores)).reduce<number>((all, one) => all + (Number(one) || 0), 0);
    record.bankRiskScores = bankRiskScores;
    record.bankRisk = sum >= 900 ? 'HIGH' : sum >= 300 ? 'MEDIUM' : 'LOW';
    return { user: record, lastUpdatedOn: new Date().toISOString() };
  };

  return new Hono<WithCaller>()
    .on('PATCH', [endpoints.users.one, endpoints.users.details], async (c, next) => {
      const record = world.people.find((one) => `${one.record.id}` === c.req.param('id'))?.record;
      if (!isOperator(c) || !record || record.accessType !== 'NORMAL_CLIENT') return next();
      demandRight(c, 'userDetailsWrite', 'companyDetailsWrite');
      const { id: _id, profile, company, companySettings, onboardingData, riskScores, ...rest } = await c.req.json();
      // Each information card sends only its own scores.
      if (riskScores && typeof riskScores === 'object')
        setRisk(record, JSON.stringify({ ...JSON.parse(record.riskScores || '{}'), ...riskScores }));
      const flags = Object.entries(rest).filter(([name]) => holders[name]);
      const flagged = (part: string) => Object.fromEntries(flags.filter(([name]) => holders[name] === part));
      if (profile?.email && profile.email !== record.profile?.email) demandRight(c, 'userDetailsWrite');
      if (profile?.status && profile.status !== record.profile?.status) demandOperatorCode(c);
      if (UserProfile.isReachedElsewhere(record.profile, profile)) demandOperatorCode(c);
      if (profile?.email && !/^\S+@\S+\.\S+$/.test(profile.email)) refuse(422, 'This is not an email address.');
      const role = rest.roleId ? roleOf(clientRoles(), rest.roleId) : {};
      if (rest.roleId && !role.roleId) refuse(404, 'There is no such role.');
      const others = world.people.filter((one) => one.record.id !== record.id);
      if (withEmail(others, profile?.email)) refuse(409, 'Someone else signs in with this email address.');
      const isKYCDone = profile?.isKYCDone === undefined ? {} : { isKYCDone: `${profile.isKYCDone}` === 'true' };
      const { isKYBDone, ...ofCompany } = company ?? {};
      if (isKYBDone !== undefined) setVerified(world, record.companyId, `${isKYBDone}` === 'true');
      share(record, {
        company: { ...ofCompany, ...flagged('company') },
        companySettings: { ...companySettings, ...flagged('companySettings') },
      });
      record.profile = { ...record.profile, ...profile, ...isKYCDone, ...flagged('profile') };
      record.profile!.fullName = `${record.profile!.firstName} ${record.profile!.lastName}`;
      record.onboardingData = { ...record.onboardingData, ...onboardingData, ...flagged('onboardingData') };
      Object.assign(record, Object.fromEntries(Object.entries(rest).filter(([name]) => !holders[name])));
      Object.assign(record, role);
      told(c, record, USERS, 'Update Profile');
      return c.json({ user: record });
    })

    .get(policies.ofUser, (c) => {
      const { companySettings } = of(c);
      return c.json({ policy: { companySettings, blockB2BTransfer: companySettings?.blockB2BTransfer } });
    })
    .patch(policies.ofUser, async (c) => {
      share(of(c), { companySettings: await c.req.json() });
      told(c, of(c), USERS, 'Policies Changed');
      return c.json({ success: true });
    })
    .get(policies.risk, (c) => c.json({ riskScores: of(c).riskScores ?? null }))
    .patch(policies.risk, async (c) => {
      const user = setRisk(of(c), (await c.req.json()).riskScores);
      told(c, user, USERS, 'Risk Scores Changed');
      return c.json({ user });
    })
    .post(policies.finalRisk, async (c) => {
      const answers = await c.req.json();
      const score = (isFine: boolean) => (isFine ? 1 : 1000);
      const scores = {
        ...JSON.parse(of(c).riskScores ?? '{}'),
        beneficialOwnersRisk: score(answers.beneficialOwners),
        entityAddressVerifiedRisk: score(answers.entityAddress),
        moneyLaunderingRisk: score(!answers.moneyLaundering),
        amlChecksRisk: score(answers.amlChecks),
      };
      told(c, of(c), USERS, 'Final Risk Calculated');
      return c.json({ user: setRisk(of(c), JSON.stringify(scores)) });
    })
    .get(policies.bankRisk, (c) => {
      const { bankRiskScores = '', bankRisk } = of(c);
      return c.json({ riskScores: bankRiskScores, bankRisk, lastUpdatedOn: bankRisk && of(c).profile?.createdAt });
    })
    .patch(policies.bankRisk, async (c) => {
      told(c, of(c), USERS, 'Bank Risk Changed');
      return c.json(setBankRisk(of(c), (await c.req.json()).riskScores));
    })
    .post(policies.bankRiskScore, (c) => {
      const held = JSON.parse(of(c).bankRiskScores || '{}');
      const history = Math.max(1, 5 - Math.floor(analyticsOf(world, of(c).companyId).totalOrders / 4));
      return c.json(
        setBankRisk(of(c), JSON.stringify({ initialKYCOnboardingRisk: 1, ...held, transactionHistoryRisk: history })),
      );
    })

    .get(companies.limits, (c) => {
      const own = world.fxLimits.filter(({ companyId }) => `${companyId}` === c.req.param('companyId'));
      return c.json({ data: paged(c, own) });
    })
    .post(companies.newLimit, async (c) => {
      const limit = await c.req.json<Omit<FxLimit, 'id'>>();
      demandOnlyLimit(limit);
      demandLimits(limit);
      const currencyName = byId(world.money.currencies, limit.currencyId)?.currencyName;
      world.fxLimits.push({ ...limit, id: Math.max(800, ...world.fxLimits.map(({ id }) => id)) + 1, currencyName });
      note(c, referenceOf(limit.companyId), ORDERS, 'FX Limit Added');
      return c.json({ status: 'success' }, 201);
    })
    .patch(companies.limit, async (c) => {
      const limit = byId(world.fxLimits, c.req.param('id')) ?? refuse(404, 'There is no such limit.');
      const changed = { ...limit, ...(await c.req.json<FxLimit>()) };
      demandOnlyLimit(changed);
      demandLimits(changed);
      const currencyName = byId(world.money.currencies, changed.currencyId)?.currencyName;
      Object.assign(limit, changed, { currencyName });
      note(c, referenceOf(limit.companyId), ORDERS, 'FX Limit Changed');
      return c.json({ status: 'success' });
    })
    .delete(companies.limit, (c) => {
      const limit = byId(world.fxLimits, c.req.param('id')) ?? refuse(404, 'There is no such limit.');
      world.fxLimits.splice(world.fxLimits.indexOf(limit), 1);
      note(c, referenceOf(limit.companyId), ORDERS, 'FX Limit Deleted');
      return c.json({ status: 'success' });
    })

    .get(companies.rules, (c) => {
      const own = world.lockInRules.filter(({ companyId }) => `${companyId}` === c.req.param('companyId'));
      return c.json(paged(c, own.map(shown)));
    })
    .post(companies.newRule, async (c) => {
      const { currency: _currency, ...rule } = await c.req.json();
      checkPercents(rule);
      if (world.lockInRules.some((one) => one.companyId === rule.companyId && one.currencyId === rule.currencyId))
        refuse(409, 'This client has a rule for this currency already.');
      world.lockInRules.push({ ...rule, id: Math.max(900, ...world.lockInRules.map(({ id }) => id!)) + 1 });
      note(c, referenceOf(rule.companyId), ORDERS, 'Lock-In Rule Added');
      return c.json({ success: true }, 201);
    })
    .patch(companies.rule, async (c) => {
      const rule = byId(world.lockInRules as { id: number }[], c.req.param('id')) as LockInRule | undefined;
      if (!rule) return refuse(404, 'There is no such rule.');
      const { currency: _currency, ...changed } = await c.req.json();
      checkPercents({ ...rule, ...changed });
      Object.assign(rule, changed);
      note(c, referenceOf(rule.companyId), ORDERS, 'Lock-In Rule Changed');
      return c.json({ success: true });
    })
    .delete(companies.rule, (c) => {
      const place = world.lockInRules.findIndex(({ id }) => `${id}` === c.req.param('id'));
      if (place < 0) refuse(404, 'There is no such rule.');
      const [{ companyId }] = world.lockInRules.splice(place, 1);
      note(c, referenceOf(companyId), ORDERS, 'Lock-In Rule Deleted');
      return c.json({ success: true });
    })

    .get(companies.paymentSetting, (c) => c.json({ settings: settingOf(of(c)) }))
    .post(companies.paymentSetting, (c) => {
      const setting = settingOf(of(c));
      setting.isPreBookFxEnabled = !setting.isPreBookFxEnabled;
      told(c, of(c), ORDERS, 'Pre-Book FX Switched');
      return c.json({ setting });
    })
    .get(companies.vendors, (c) => c.json({ vendorsList: fxVendors }))
    .patch(companies.disabledVendors, async (c) => {
      const [userId, setting] =
        [...world.paymentSettings].find(([, { id }]) => `${id}` === c.req.param('id')) ??
        refuse(404, 'There is no such setting.');
      setting.autoFxDisabledVendors = (await c.req.json()).disabledVendors;
      told(c, client(userId), ORDERS, 'FX Vendors Changed');
      return c.json({ success: true });
    })
    .get(office.clients.analytics, (c) => c.json({ userRecord: analyticsOf(world, of(c).companyId) }))

    .get(office.clients.wallets, (c) =>
      c.json({
        wallets: paged(
          c,
          world.money.wallets.filter(({ companyId }) => companyId === of(c).companyId),
        ).items,
      }),
    )
    .get(office.clients.wallet, (c) => {
      const held = world.money.wallets.filter(
        (one) => one.companyId === of(c).companyId && `${one.currencyId}` === c.req.param('currencyId'),
      );
      return c.json({ wallet: held.find(({ isDefault }) => isDefault) ?? held[0] });
    })
    .get(office.clients.recipients, (c) =>
      c.json({
        accounts: paged(
          c,
          world.money.recipients.filter(({ companyId }) => companyId === of(c).companyId),
        ).items,
      }),
    )
    .get(`${office.accounts.virtualOne}{\\d+}`, async (c, next) => {
      const held = world.money.wallets.flatMap(({ walletAccounts = [], currency }) =>
        walletAccounts.map(({ virtualAccount }) => ({ status: 'ACTIVE', ...virtualAccount, currency })),
      );
      const account = byId(held, c.req.param('id'));
      return account ? c.json({ account }) : next();
    })
    .get(office.clients.apiAccess, (c) => {
      const { id } = of(c);
      const keys = world.apiClients.filter((one) => one.userRecordId === id && one.status === 'active').length;
      return c.json({ apiKeyData: world.apiAccess.get(id), keys });
    })
    .patch(office.clients.apiAccess, async (c) => {
      const { ips } = await c.req.json<{ ips: string[] }>();
      const wrong = ips.find((ip) => !isIP(ip));
      if (wrong) refuse(422, `${wrong} is not an IP address.`);
      Object.assign(world.apiAccess.get(of(c).id) ?? refuse(404, 'This client has no access.'), { ips });
      told(c, of(c), USERS, 'API Addresses Changed');
      return c.json({ success: true });
    })
    .delete(office.clients.apiAccess, (c) => {
      const { id } = of(c);
      Object.assign(world.apiAccess.get(id) ?? refuse(404, 'This client has no access.'), { isApiEnabled: false });
      for (const one of world.apiClients) if (one.userRecordId === id) one.status = 'inactive';
      told(c, of(c), USERS, 'API Access Revoked');
      return c.json({ success: true });
    })

    .get(office.clients.answers, (c) => {
      const section = c.req.query('section');
      const answers = world.answers.get(of(c).companyId) ?? {};
      const chosen = (answer: string): string[] => (answer.startsWith('[') ? JSON.parse(answer) : [answer]);
      const sections = surveySections(world.asksVoluntaryQuestions);
      const asked = askedOf(world.questions, sections, of(c).company?.risk)
        .filter((one) => !section || one.section === section)
        .map((one) => ({
          ...one,
          answers: `${one.id}` in answers ? chosen(`${answers[`${one.id}`]}`).map((answer) => ({ answer })) : [],
        }));
      return c.json({ ...paged(c, asked), questions: asked });
    })
    .get(office.clients.identityData, (c) => c.json({ kycVendorData: of(c).kycVendorData ?? {} }))
    .get(office.clients.report, (c) => c.json({ reportLink: `/files/report-${of(c).company?.reference}.pdf` }))
    .post(office.clients.verification, (c) => {
      const record = of(c);
      const isComplete = !!record.company?.companyNumber && !!record.profile?.isEmailVerified;
      setVerified(world, record.companyId, isComplete);
      Object.assign(record.company!, { isCompanyDetailsApproved: isComplete });
      record.profile = { ...record.profile, isKYCDone: isComplete, isUserDetailsApproved: isComplete };
      told(c, record, ONBOARDING, 'Automatic Verification');
      return c.json({ user: record });
    })

    .post(office.clients.officers, async (c) => {
      const { companyId } = of(c);
      const officer = await c.req.json();
      if (!officer.email) refuse(422, 'An owner needs an email address.');
      const isSame = (one: { companyId: number; fullName?: string }) =>
        one.companyId === companyId && one.fullName === officer.fullName;
      if (world.officers.some(isSame)) refuse(409, 'This company already has a shareholder with this name.');
      const id = Math.max(9000, ...world.officers.map((one) => Number(one.id))) + 1;
      world.officers.push({ ...officer, id, companyId: companyId!, reference: `LU-${id}`, deliveryAddress: {} });
      told(c, of(c), USERS, 'Shareholder Added');
      return c.json({ success: true }, 201);
    })
    .patch(agreed.officers.update, async (c, next) => {
      const officer = byId(world.officers, c.req.param('id'));
      if (!officer || !isOperator(c)) return next();
      const result = Object.assign(officer, await c.req.json());
      note(c, referenceOf(officer.companyId), USERS, 'Shareholder Changed');
      return c.json({ result });
    })
    .get(agreed.identity.bvn, (c) => {
      const bvn = c.req.query('bvn') ?? '';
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
      const changed = Object.assign(document(c.req.param('documentId')), await c.req.json());
      const record = of(c);
      const own = world.kycDocuments.filter((one) => one.userRecordId === record.id && !one.shareholderId);
      const wasDone = !!record.company?.isKYBDone;
      // Operators may have verified the client in another way, which approving a document doesn't undo.
      const isKYBDone = (wasDone && changed.status === 'approved') || own.every(({ status }) => status === 'approved');
      const canStateCanBeApproved = isKYBDone !== wasDone;
      if (canStateCanBeApproved) setVerified(world, record.companyId, isKYBDone);
      judged(c, record, changed, changed.status === 'approved' ? 'Document Approved' : 'Document Disapproved');
      return c.json({ document: changed, canStateCanBeApproved, isKYBDone });
    })
    .patch(documents.type, async (c) => {
      const documentType = byId(companyTypes, (await c.req.json()).typeId) ?? refuse(422, 'Choose a type.');
      const changed = Object.assign(document(c.req.param('documentId')), { documentType });
      judged(c, of(c), changed, 'Document Type Changed');
      return c.json({ document: changed });
    })
    .post(documents.approval, (c) => {
      const one = document(c.req.param('documentId'));
      judged(c, of(c), one, one.preApproved ? 'Pre-Approval Reverted' : 'Document Pre-Approved');
      return c.json({ document: Object.assign(one, { preApproved: !one.preApproved }) });
    })
    .delete(documents.one, async (c) => {
      const one = document(c.req.param('documentId'));
      world.kycDocuments.splice(world.kycDocuments.indexOf(one), 1);
      judged(c, client(one.userRecordId), one, 'Delete KYC Document');
      return c.json({ success: true, message: 'Document deleted' });
    })
    .get(agreedOperatorEndpoints.clients.documentCheck, (c) => {
      const { id, documentType } = document(c.req.param('id'));
      const score = documentType?.id === 6 ? 'WARNING' : 'TRUSTED';
      const data = { score, indicators: score === 'TRUSTED' ? [] : ['The file was changed after it was made.'] };
      const isAdaptive = Number(id) % 2 === 0;
      const resistantAi = isAdaptive ? { adaptive_decision_version: '2', decision_inputs: { fraud: { data } } } : data;
      return c.json({ result: { resistantAi }, submittedAt: '2026-12-18T10:30:00.000Z' });
    })
    .post(agreedOperatorEndpoints.clients.documentCheck, (c) => c.json({ id: document(c.req.param('id')).id }))
    .get(agreedOperatorEndpoints.clients.passfort, (c) =>
      c.json({ passfort: world.identityProfiles[c.req.param('reference')] }),
    );
}
