/*
 * Lets shareholders, clients and operators fill in and decide on the records in
 * `world.onboarding`. Shareholders are found by the token of their link, the others by the company
 * in the path. Edits change the stored record in place: new data is merged, approvals that no
 * longer fit are withdrawn where a client or shareholder made the edit, and `refreshProgress`
 * works out the progress last, mostly through `save`. Company details and decisions are also
 * carried over to `world.people`, because users hold their own copy of the company.
 */
import { type Context, Hono } from 'hono';
import { HTTPException } from 'hono/http-exception';

import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';
import { Company, ERiskType, ERiskTypeV4 } from '../../src/app/core/session/company';
import type { UserRecord } from '../../src/app/core/session/user.record';
import {
  declaredCompany,
  declaredOwner,
  declaredOwners,
} from '../../src/app/admin/onboarding/profile/review/reviewed.values';
import { isSame } from '../../src/app/core/helpers/changes';
import { AuditLogTypeEnum } from '../../src/app/domain/audit/audit';
import { EDocumentStatus, type SubmittedDocument } from '../../src/app/domain/documents/document';
import { EAdminActionEntity, EArchiveLevel, EUserAction } from '../../src/app/domain/people/admin.action.request';
import {
  type BatchEntry,
  type CompanyUpdateBatch,
  EOnboardingStatusV4,
  EShareholderKYCStatus,
  EShareholderStatus,
  type OnboardingCompany,
  type OnboardingRecord,
  type OnboardingShareholder,
} from '../../src/app/domain/onboarding/onboarding.record';

import countries from '../../public/assets/json/country-iso-codes.json' with { type: 'json' };
import type { World } from '../world';
import { escaped } from '../world/messages';
import { documentsToSubmit, updateProgress, searchRegister } from '../world/onboarding';
import { onboardingQuestions } from '../world/questions';
import { type WithCaller, demandCompany, isOperator } from './caller';
import { captureScript, identityCheckPage } from './identity-check';
import { bankNumbers } from '../world/ledger';
import { refuse } from '../refuse';
import { addAuditLog } from './client-details';
import { endSessions, setCompanyStatus, setVerified } from './company-status';
import { notify, sendEmail } from './messages';
import { byId, containsText, windowOf } from './paged';
import { industries } from './people';

const { onboarding } = endpoints;

/** Operators' decisions and results of checks. If a client sends them, they are ignored, apart from `except`. */
const operatorFields = [
  ...['status', 'kycStatus', 'isUBOApproved', 'isCompanyDetailsApproved', 'isIndividualProfile', 'isDemoConducted'],
  ...['riskInfo', 'legacyRiskInfo', 'fraudCheck', 'amlCheck', 'complianceWatchlist', 'verification', 'reference'],
];
/**
 * Looks at the names on the top level only. `{ name: 'A', status: 'B' }` becomes `{ name: 'A' }`,
 * or stays whole if `except` is `status`. Missing fields give an empty object.
 */
const clientFields = <T extends object>(fields: Partial<T> = {}, except?: keyof T): Partial<T> =>
  Object.fromEntries(
    Object.entries(fields).filter(([name]) => name === except || !operatorFields.includes(name)),
  ) as Partial<T>;

/** Whether data differs from before. Missing and empty values count as equal. */
const hasChanged = (before: any, after: any): boolean =>
  after && typeof after === 'object'
    ? (Array.isArray(after) && after.length !== before?.length) ||
      Object.entries(after).some(([name, value]) => hasChanged(before?.[name], value))
    : !isSame(before || null, after || null);

/** Withdraws the approval of data that has changed. */
function withdrawApprovals({ people }: World, record: OnboardingRecord, before: OnboardingRecord): void {
  // Compares only what was declared, so changes elsewhere in the record leave the approval alone.
  // `hasChanged` goes through the fields of the later value, and treats an array of another length
  // as changed.
  if (hasChanged(declaredCompany(before), declaredCompany(record))) {
    // `&&=` writes only if the flag is set, so a flag that was missing stays missing instead of
    // becoming false.
    record.company!.isCompanyDetailsApproved &&= false;
    // Users carry their own copy of the company, whose approval has to go as well.
    for (const { record: user } of people)
      if (user.companyId === record.companyId && user.company) user.company.isCompanyDetailsApproved &&= false;
  }
  // `isUBOCheck` stands for the owners as a group, whereas `isUBOApproved` below belongs to one
  // owner.
  if (hasChanged(declaredOwners(before), declaredOwners(record))) record.isUBOCheck &&= false;
  for (const owner of record.shareholders ?? []) {
    // Owners are matched by id, so adding or removing one doesn't shift the comparison. An owner
    // without an earlier version is skipped.
    const previous = before.shareholders?.find(({ id }) => id === owner.id);
    if (previous && hasChanged(declaredOwner(previous), declaredOwner(owner))) owner.isUBOApproved &&= false;
  }
}

/** Copies company details to the records of its users, which "Company details" and operators read. */
function copyToUsers({ people }: World, { company, companyId }: OnboardingRecord, changes: CompanyUpdateBatch): void {
  const { name, identificationNumber, type, category, subCategory, website, country, incorporationDate } =
    changes.company ?? {};
  // The same details have other names in a user's record: `identificationNumber` becomes
  // `companyNumber`. The addresses come from the onboarding record rather than the batch, so the
  // batch has to be applied to the record before this function is called.
  const details = {
    companyName: name,
    companyNumber: identificationNumber,
    companyType: type,
    companyCategory: category,
    companySubCategory: subCategory,
    companyWebsite: website,
    country,
    incorporationDate,
    address: changes.companyAddresses && company?.addresses,
  };
  // Details that weren't sent are undefined, and spreading them would erase the stored ones. An
  // empty string is kept, so a detail can still be cleared.
  const sentDetails = Object.fromEntries(Object.entries(details).filter(([, value]) => value !== undefined));
  for (const { record } of people)
    if (record.companyId === companyId) record.company = { ...record.company!, ...sentDetails };
}

/** Updates the progress. Once everything is submitted, the users leave their last step, so reminders about it stop. */
function refreshProgress({ people, questions }: World, record: OnboardingRecord): OnboardingRecord {
  const { IN_PROGRESS, USER_COMPLETED } = EOnboardingStatusV4;
  // Has to be read before `updateProgress` runs. Only the step from in progress to completed
  // touches the users, so later saves of a completed record leave their state alone.
  const wasInProgress = record.status === IN_PROGRESS;
  if (updateProgress(record, questions).status === USER_COMPLETED && wasInProgress)
    for (const { record: user } of people)
      if (user.companyId === record.companyId)
        user.onboardingData = { ...user.onboardingData, onboardingState: 'user_completed' };
  return record;
}

/** For shareholders with a verification link, whose token identifies them. */
export function shareholderRoutes(world: World) {
  // The header without `Bearer ` is the token. It doesn't tell the company, so the shareholders of
  // all records are searched. A token that starts with `expired` is refused before the search and
  // needs no shareholder.
  const findShareholder = (authorization = '') => {
    const token = authorization.replace('Bearer ', '');
    if (token.startsWith('expired')) refuse(410, 'JWT token expired');
    for (const record of world.onboarding.values()) {
      const shareholder = record.shareholders?.find(({ id }) => tokenOf(id) === token);
      if (shareholder) return { shareholder, record };
    }
    // The response is built here so that its body carries `code` along with the message.
    throw new HTTPException(404, {
      res: Response.json({ message: 'There is no such link.', code: 404 }, { status: 404 }),
    });
  };
  // Handlers that have already found the shareholder pass the match in; otherwise the header is
  // looked up. Of the company, only the name and id are sent.
  const respond = (
    c: Context,
    { shareholder, record }: ReturnType<typeof findShareholder> = findShareholder(c.req.header('Authorization')),
  ) =>
    c.json({
      shareholderData: {
        shareholder: { ...shareholder, verificationLink: linkFor(c, shareholder.id) },
        company: { name: record.company?.name },
        companyId: record.companyId,
      },
    });
  return new Hono()
    .get(agreedEndpoints.shareholder.own, (c) => respond(c))
    .patch(agreedEndpoints.shareholder.own, async (c) => {
      const match = findShareholder(c.req.header('Authorization'));
      const { documents, basicInformation } = await c.req.json();
      // Needs a deep copy, because the record is changed in place below. With a mere reference,
      // both sides of the comparison would be the same object and no approval would be withdrawn.
      const before = structuredClone(match.record);
      // `match.shareholder` is the object inside the record, so this already stores the change.
      Object.assign(match.shareholder, clientFields(basicInformation));
      // `??=` attaches missing parents to the shareholder, so `apply` fills a list that belongs to
      // the record. An added document without a status starts as pending.
      if (documents)
        apply(((match.shareholder.verification ??= {}).documents ??= []), documents, 'id', {
          status: EDocumentStatus.PENDING,
        });
      // Comes before the progress is updated, so that the update sees the approvals that are left.
      withdrawApprovals(world, match.record, before);
      refreshProgress(world, match.record);
      return respond(c, match);
    })
    .put(agreedEndpoints.shareholder.download, async (c) =>
      c.json({ url: `/files/${(await c.req.json()).documentKey}` }),
    )
    .post(agreedEndpoints.shareholder.shareLink, (c) => c.json({ success: true }))
    .post(agreedEndpoints.shareholder.verify, async (c) => {
      const { shareholder, record } = findShareholder(c.req.header('Authorization'));
      const { images } = await c.req.json();
      // The route serves two steps: a call without images gets the address of the page for the
      // check, and a call with images is checked by its first one.
      if (!images) {
        const directUrl = `/files/identity-check?token=${tokenOf(shareholder.id)}`;
        return c.json({ kycInitResponse: { data: { directUrl } } });
      }
      checkIdentity(world, record, shareholder, images[0].image);
      return c.json({ success: true });
    })
    .get(onboarding.countries, (c) => c.json(countries))
    .get(agreedEndpoints.onboarding.documents, (c, next) => {
      // Clients ask for documents at the same path. Requests without a link token are passed on,
      // so that the handler in `onboardingRoutes` can answer them. Expired tokens stay here and
      // get their 410 from `findShareholder`.
      const isByLink = /^Bearer (shareholder|expired)-/.test(c.req.header('Authorization') ?? '');
      if (!isByLink) return next();
      return c.json(documentsToSubmit(findShareholder(c.req.header('Authorization')).record));
    });
}

/** The vendor's page for people who are checked outside the application, and the camera for those checked inside it. */
export function identityCheckRoutes(world: World) {
  return new Hono()
    .get('/identity-check', (c) => c.html(identityCheckPage(c.req.query('token'))))
    .get('/capture.js', (c) => c.body(captureScript, 200, { 'Content-Type': 'text/javascript' }))
    .post('/identity-check', async (c) => {
      const { token, picture } = await c.req.json();
      // The page sends only a token and a picture, so the shareholder is looked for in all
      // records. A token that matches nobody changes nothing.
      for (const record of world.onboarding.values())
        for (const shareholder of record.shareholders ?? [])
          if (tokenOf(shareholder.id) === token) checkIdentity(world, record, shareholder, picture);
      return c.json({ success: true });
    });
}

/**
 * Derived from the id instead of being stored: id 12 gives `shareholder-12`. The prefix must agree
 * with the pattern in the documents route of `shareholderRoutes`, or link holders would be taken
 * for clients.
 */
const tokenOf = (id: number | string) => `shareholder-${id}`;
/**
 * Resolving against the request's address keeps the host and port through which the caller reached
 * the server.
 */
const linkFor = (c: Context, id: number | string) =>
  new URL(`/shareholder-verification/${tokenOf(id)}`, c.req.url).href;

/** The picture decides whether the check is passed, repeated or failed. */
function checkIdentity(
  world: World,
  record: OnboardingRecord,
  shareholder: OnboardingShareholder,
  picture: string,
): void {
  // Both refusals come before the assignment, so a failed attempt leaves `kycStatus` as it was and
  // the check can be repeated.
  if (picture === 'dark') refuse(422, 'The picture is too dark. Please take it again.');
  if (picture !== 'clear') refuse(422, 'This is not the face on the document. Please ask your company what to do.');
  // The identity check may be the last open step, which is why the progress is updated right after
  // it.
  shareholder.kycStatus = EShareholderKYCStatus.APPROVED;
  refreshProgress(world, record);
}

/** Companies' onboarding records, which clients edit and operators review. */
export function onboardingRoutes(world: World) {
  // The map has numeric keys while the path gives text. Text that isn't a number becomes NaN,
  // finds nothing and ends in a 404.
  const findRecord = (companyId: string): OnboardingRecord =>
    world.onboarding.get(Number(companyId)) ?? refuse(404, 'This company has no onboarding record.');
  // `fields` replace whole sections of the record, so a caller that wants to keep the rest of a
  // section merges it first, with `mergeData` or a spread. The stored record itself is returned,
  // with its progress updated.
  const save = (onboardingData: OnboardingRecord, fields: Partial<OnboardingRecord> = {}) => ({
    onboardingData: refreshProgress(world, Object.assign(onboardingData, fields)),
    message: 'Saved',
  });
  /** The company or shareholder whose checks are requested. */
  const findSubject = (c: Context): Omit<CheckResults, 'riskInfo'> => {
    // The checks have one path for the company and one for a shareholder, told apart by
    // `shareholderId`. The result is the stored object, so what handlers assign to it is saved.
    // That is also why a missing company is attached with `??=`.
    const { companyId, shareholderId } = c.req.param() as Record<string, string | undefined>;
    const record = findRecord(companyId!);
    if (!shareholderId) return (record.company ??= {});
    return byId(record.shareholders ?? [], shareholderId) ?? refuse(404, 'There is no such owner.');
  };

  return new Hono<WithCaller>()
    .use('/companies/:companyId/*', async (c, next) => {
      // The wildcard also matches paths with a word in place of the id, and those name no company
      // to check.
      if (/^\d+$/.test(c.req.param('companyId'))) demandCompany(c, c.req.param('companyId'));
      await next();
      // Runs after the handler, because only a successful change by an operator is logged. Reads,
      // refusals and clients' own edits end here.
      if (c.req.method === 'GET' || !c.res.ok || !isOperator(c)) return;
      // The first pattern that matches wins, so the order of `auditNames` matters. A path ending
      // in `/access` is logged as "Change Access", and one without a match isn't logged.
      const [, subType] = auditNames.find(([path]) => path.test(c.req.path)) ?? [];
      if (!subType) return;
      // The handler may have read the body already; Hono keeps it, so it can be read again. A
      // request without valid JSON is logged with an empty object.
      addAuditLog(world, c, Number(c.req.param('companyId')), subType, {
        type: AuditLogTypeEnum.ONBOARDING,
        metadata: JSON.stringify(await c.req.json().catch(() => ({}))),
      });
    })
    .post(agreedEndpoints.onboarding.search, (c) =>
      c.json({ companies: searchRegister(c.req.query('companyName') ?? '', c.req.query('countryCode')) }),
    )
    .get(onboarding.companies, (c) => {
      // Dates are compared as text. An empty string sorts before them and "9" after those whose
      // year starts with a lower digit, so both ends are open by default.
      const { skip = '0', limit = '10', search = '', addedFromDate = '', addedToDate = '9', ...query } = c.req.query();
      // A filter is a JSON list in text form: `["A","B"]` lets A and B through and drops C. A
      // filter that wasn't sent lets all records pass.
      const matchesFilter = (name: string, value = '') => !query[name] || JSON.parse(query[name]).includes(value);
      // A search that looks like a status name must equal one of the record's three statuses.
      // Other text is looked for in the whole record and in the company's bank numbers.
      const records = [...world.onboarding.values()]
        .filter(
          (record) =>
            (isStatus(search)
              ? [record.status, record.amStatus, record.cmStatus].some((status) => status === search)
              : containsText([record, bankNumbers(world, record.companyId)], search)) &&
            matchesFilter('status', record.status) &&
            matchesFilter('amStatus', record.amStatus) &&
            matchesFilter('cmStatus', record.cmStatus) &&
            record.createdAt!.slice(0, 10) >= addedFromDate &&
            record.createdAt!.slice(0, 10) <= addedToDate,
        )
        .sort((a, b) => b.createdAt!.localeCompare(a.createdAt!));
      // The total counts all matches, while the list holds only the requested window.
      return c.json({ onboardingItems: windowOf(records, skip, limit), totalCount: records.length });
    })
    .get(agreedEndpoints.onboarding.company, (c) => c.json({ onboardingData: findRecord(c.req.param('companyId')) }))
    .post(agreedEndpoints.onboarding.company, async (c) => {
      const record = findRecord(c.req.param('companyId'));
      const changes: CompanyUpdateBatch = await c.req.json();
      // Taken before the merges, for the comparison in `withdrawApprovals`.
      const before = structuredClone(record);
      const { company, companyAddresses, selectedProducts, subscription, riskAssessment } = changes;
      // Operators' entries pass unchanged. For clients, the operators' fields are removed from the
      // data of each entry, while its action is kept.
      const entriesOf = <T extends object>(entries?: BatchEntry<T>[], except?: keyof T) =>
        isOperator(c) ? entries : entries?.map((entry) => ({ ...entry, data: clientFields(entry.data, except) }));
      const companyDocuments = withFileDetails(world, entriesOf(changes.companyDocuments));
      // The client decides whether a shareholder is active.
      const shareholders = entriesOf(changes.shareholders, 'status');
      const shareholderDocuments = withFileDetails(world, entriesOf(changes.shareholderDocuments));
      // `mergeData` returns an object even if no company was sent, and the `!` on `addresses`
      // below relies on that.
      record.company = mergeData(record.company, isOperator(c) ? company : clientFields(company));
      apply((record.companyDocuments ??= []), companyDocuments, 'id', { status: EDocumentStatus.PENDING });
      // The defaults apply to added shareholders only. A client may send another `status`, but
      // `kycStatus` has been removed from a client's entry, so there the identity check starts as
      // pending.
      apply((record.shareholders ??= []), shareholders, 'id', {
        status: EShareholderStatus.ACTIVE,
        kycStatus: EShareholderKYCStatus.PENDING,
      });
      // Addresses are told apart by `type` instead of an id, so an update reaches the address of
      // the same type.
      apply((record.company!.addresses ??= []), companyAddresses, 'type');
      // Documents of several shareholders arrive in one list. Each entry goes to the owner it
      // names, and an unknown owner ends the request with a 404.
      for (const entry of shareholderDocuments ?? []) {
        const owner =
          byId(record.shareholders, entry.data.shareholderId) ?? refuse(404, 'There is no such shareholder.');
        apply(((owner.verification ??= {}).documents ??= []), [entry], 'id', { status: EDocumentStatus.PENDING });
      }
      copyToUsers(world, record, changes);
      // An operator's correction keeps the approvals, while a client's change to declared data
      // calls for a new check.
      if (!isOperator(c)) withdrawApprovals(world, record, before);
      // These sections are replaced whole. Those that weren't sent are filtered out, because
      // `Object.assign` in `save` would copy undefined over the stored ones.
      const sections = Object.entries({ selectedProducts, subscription, riskAssessment });
      return c.json(save(record, Object.fromEntries(sections.filter(([, value]) => value !== undefined))));
    })
    .patch(onboarding.details, async (c) => {
      const record = findRecord(c.req.param('companyId'));
      const changes: OnboardingCompany = await c.req.json();
      // True only for the step into the archive, so saving an archived company again adds no
      // second action. It compares with the old status, so it has to come before the changes
      // below.
      const isArchived = Company.isArchive(changes.status) && !Company.isArchive(record.company?.status);
      if (changes.status) setCompanyStatus(world, record.companyId, changes.status);
      if (isArchived)
        world.adminActions.unshift({
          id: 3200 + world.adminActions.length,
          companyId: record.companyId,
          entity: EAdminActionEntity.USER,
          entityReference: record.company?.reference ?? '',
          action: EUserAction.ARCHIVE,
          actionLabel: EArchiveLevel.SOFT_ARCHIVE,
          reason: 'Archived in its review',
          state: true,
          operator: c.get('caller').record.profile?.fullName,
          createdAt: new Date().toISOString(),
        });
      return c.json(save(record, { company: mergeData(record.company, changes) }));
    })
    .patch(onboarding.addresses, async (c) => {
      const record = findRecord(c.req.param('companyId'));
      const changes: CompanyUpdateBatch = await c.req.json();
      apply(((record.company ??= {}).addresses ??= []), changes.companyAddresses, 'type');
      copyToUsers(world, record, changes);
      return c.json(save(record));
    })
    .patch(onboarding.applicant, async (c) => c.json(save(findRecord(c.req.param('companyId')), await c.req.json())))
    .put(onboarding.detailsApproval, async (c) => {
      const record = findRecord(c.req.param('companyId'));
      // The answer is taken as sent, so the same route can also take an approval back.
      record.company = { ...record.company, isCompanyDetailsApproved: (await c.req.json()).approved };
      return c.json(save(record));
    })
    .post(onboarding.access, async (c) => {
      const { access, reason } = await c.req.json();
      const isGranted = access === 'grant';
      const record = findRecord(c.req.param('companyId'));
      const { isIndividualProfile, isCompanyDetailsApproved } = record.company ?? {};
      // Approval needs both checks at the moment of the decision. A client's edit may have
      // withdrawn one since the operator opened the record, so the state is checked again here.
      if (isGranted && (isIndividualProfile || !isCompanyDetailsApproved || !record.isUBOCheck))
        refuse(409, 'This company cannot be approved yet: a colleague has withdrawn a check.');
      // Spaces alone don't count as a reason, because the text goes into the message to the users
      // and into `rejectReason`.
      if (!isGranted && !reason?.trim()) refuse(422, 'Say why.');
      // All refusals are behind us here, so nobody is told about a decision that then fails.
      for (const { record: user } of world.people) {
        if (user.companyId !== record.companyId) continue;
        user.onboardingData = { ...user.onboardingData, onboardingState: isGranted ? 'complete' : 'user_completed' };
        if (isGranted)
          notifyClient(world, user, 'Your account is open', 'We have checked your company. You can start now.');
        else notifyClient(world, user, 'We cannot open your account', `The reason is: ${reason}`);
      }
      setVerified(world, record.companyId, isGranted);
      if (!isGranted) endSessions(world, record.companyId);
      // On approval, `rejectReason` is set to undefined on purpose: it overwrites the reason of an
      // earlier rejection.
      return c.json(
        save(record, {
          status: isGranted ? EOnboardingStatusV4.APPROVED : EOnboardingStatusV4.REJECTED,
          rejectReason: isGranted ? undefined : reason,
        }),
      );
    })
    .put(onboarding.status, async (c) => c.json(save(findRecord(c.req.param('companyId')), await c.req.json())))
    .put(onboarding.amStatus, async (c) =>
      c.json(save(findRecord(c.req.param('companyId')), { amStatus: (await c.req.json()).status })),
    )
    .put(onboarding.cmStatus, async (c) =>
      c.json(save(findRecord(c.req.param('companyId')), { cmStatus: (await c.req.json()).status })),
    )
    .post(onboarding.risk, (c) => {
      const record = findRecord(c.req.param('companyId'));
      // The score depends only on the company's id, so repeating the request gives the same one.
      // Id 10 leaves 3 when divided by 7, which makes 90 + 3 * 45 = 225 and a medium risk.
      // Remainders 0 to 2 stay below 200 and count as low, 3 to 5 are medium, and 6 gives 360,
      // which is high.
      const score = 90 + (record.companyId % 7) * 45;
      const computedRisk = score < 200 ? ERiskTypeV4.LOW : score < 330 ? ERiskTypeV4.MEDIUM : ERiskTypeV4.HIGH;
      // The order of the spread matters: a stored `finalRiskScore` wins over the new score, a
      // final risk set by an operator is kept, and `computedRisk` is replaced.
      const riskInfo = { finalRiskScore: score, ...record.company?.riskInfo, computedRisk };
      record.company = { ...record.company, riskInfo };
      record.modifiedAt = new Date().toISOString();
      // Building the answer also stores a starting risk on each owner who has none. Owners with a
      // risk keep theirs.
      return c.json({
        company: { companyId: record.companyId, riskInfo },
        shareholders: (record.shareholders ?? []).map((owner) => ({
          shareholderId: owner.id,
          riskInfo: (owner.riskInfo ??= { risk: ERiskType.LOW, finalRiskScore: 60, nationalityScore: 20 }),
        })),
      });
    })
    .put(onboarding.finalRisk, async (c) => {
      const record = findRecord(c.req.param('companyId'));
      // Keeps the computed risk and the score next to the operator's final decision.
      const riskInfo = { ...record.company?.riskInfo, finalRisk: (await c.req.json()).finalRisk };
      return c.json(save(record, { company: { ...record.company, riskInfo } }));
    })
    .post(onboarding.downloadLink, async (c) => c.json({ url: `/files/${(await c.req.json()).link}` }))
    .on('GET', [onboarding.documentChecks, onboarding.shareholderDocumentChecks], (c) => {
      const { companyId, shareholderId } = c.req.param() as Record<string, string | undefined>;
      const record = findRecord(companyId!);
      // An unknown shareholder gives an empty list here, not a 404.
      const documents = shareholderId
        ? byId(record.shareholders ?? [], shareholderId)?.verification?.documents
        : record.companyDocuments;
      // Photos are checked by people.
      const readable = (documents ?? []).filter(({ originalFilename }) => originalFilename?.endsWith('.pdf'));
      return c.json({
        documents: readable.map((data) => ({
          data,
          verificationResult: { readable: true, tampered: false, fields: { name: record.company?.name, pages: 2 } },
        })),
      });
    })
    .on('GET', [agreedEndpoints.onboarding.checks, agreedEndpoints.onboarding.shareholderChecks], (c) => {
      // The cast is needed because `findSubject` promises only the checks that companies and
      // shareholders share. Without a `kycStatus`, `kycCheck` is undefined and JSON leaves it out.
      const { amlCheck, fraudCheck, kycStatus, verification } = findSubject(c) as OnboardingShareholder;
      const papers = verification?.documents?.map(({ originalFilename }) => originalFilename);
      return c.json({ amlCheck, fraudCheck, kycCheck: kycStatus && { result: { status: kycStatus, papers } } });
    })
    .on('POST', [onboarding.fraudCheck, onboarding.shareholderFraudCheck], (c) => {
      const subject = findSubject(c);
      // The spread keeps earlier results under other names. Only these two are replaced.
      subject.fraudCheck = {
        ...subject.fraudCheck,
        nationalDBResult: { matches: 0 },
        onlineDataResult: { matches: 0 },
      };
      return c.json({ fraudCheck: subject.fraudCheck });
    })
    .on('POST', [onboarding.amlCheck, onboarding.shareholderAmlCheck], (c) => {
      const subject = findSubject(c);
      // As with the fraud check, what else `amlCheck` holds is kept and the stored subject is
      // changed.
      subject.amlCheck = { ...subject.amlCheck, result: { lists: ['Sanctions', 'PEP'], matches: 0 } };
      return c.json({ amlCheck: subject.amlCheck });
    })
    .get(agreedEndpoints.onboarding.documents, (c) =>
      c.json(documentsToSubmit(c.req.query('showDefault') ? undefined : findRecord(c.req.param('companyId')))),
    )
    .post(agreedEndpoints.onboarding.shareLink, (c) =>
      c.json({ verificationLink: linkFor(c, c.req.param('shareholderId')) }),
    )
    .get(onboarding.partnerLead, (c) => c.json({}))
    .get(agreedEndpoints.onboarding.riskFactors, (c) => c.json({ items: [] }))
    .get(onboarding.industries, (c) => c.json({ industries }))
    .get(onboarding.allIndustries, (c) => c.json({ items: industries }))
    .get(onboarding.questions, (c) => c.json({ items: onboardingQuestions(world.questions) }))
    .get(onboarding.transactionsPerMonth, (c) => c.json({ noOfTransactions: ['1 - 10', '11 - 50', 'More than 50'] }))
    .get(onboarding.paymentPerMonth, (c) => c.json({ totalTransactions: ['Up to 50,000', 'Up to 500,000', 'More'] }));
}

/** How the audit log names operators' actions. */
const auditNames: [RegExp, string][] = [
  [/access$/, 'Change Access'],
  [/status/, 'Change Status'],
  [/approval$/, 'Company Check'],
  [/applicant$/, 'UBO Check'],
  [/(details|addresses)$/, 'Update Company'],
  [/risk/, 'Change Risk'],
  [/companies\/\d+$/, 'Update Onboarding'],
];

/** Status names occur in many fields of a record, but a search for one only looks at the record's own statuses. */
const isStatus = (search: string) => /^[A-Z]+(_[A-Z]+)*$/.test(search);

/**
 * The text is escaped by itself first and then again together with the tags around it. Undoing one
 * layer thus gives back the tags while the text between them is still escaped. The same message
 * goes to the inbox and out as an email.
 */
function notifyClient(world: World, client: UserRecord, emailSubject: string, text: string): void {
  const emailBody = escaped(`<p>Dear ${client.profile?.firstName},</p><p>${escaped(text)}</p><p>Your Lumra team</p>`);
  const message = { type: 'Onboarding - Decision', emailSubject, emailBody };
  notify(world, client, message);
  sendEmail(world, client, message);
}

/** Merges new data into a record. Results of checks are merged field by field, so those that weren't sent are kept. */
function mergeData<T extends object>(current: T | undefined, changes: Partial<T> = {}): T {
  const [currentChecks, newChecks] = [current, changes] as [CheckResults | undefined, CheckResults];
  // If `{ a: 1 }` is stored for a check and `{ b: 2 }` is sent, the result is `{ a: 1, b: 2 }`.
  // Other nested values and arrays are replaced whole.
  const checks = (['amlCheck', 'fraudCheck', 'riskInfo'] as const)
    .filter((name) => newChecks[name])
    .map((name) => [name, { ...currentChecks?.[name], ...newChecks[name] }]);
  // The merged checks come last, because `changes` holds the partial ones, which would otherwise
  // replace what is stored.
  return { ...current, ...changes, ...Object.fromEntries(checks) } as T;
}

type CheckResults = Pick<OnboardingCompany, 'amlCheck' | 'fraudCheck' | 'riskInfo'>;

/** Operators don't send the name, type and size of a document's file. */
const withFileDetails = <T extends SubmittedDocument>({ fileDetails }: World, entries?: BatchEntry<T>[]) =>
  entries?.map((entry) => ({ ...entry, data: { ...fileDetails.get(`${entry.data.link}`), ...entry.data } }));

/** Applies the entries of a batch to one section of a record. */
function apply<T extends object>(
  records: T[],
  entries: BatchEntry<T>[] = [],
  key = 'id' as keyof T,
  defaults: Partial<T> = {},
): void {
  // Entries take effect one after another on the same list, so an update of a record that an
  // earlier entry deleted ends in a 404.
  for (const { action, data } of entries) {
    // Compared as text, so a numeric id also matches the same id sent as a string.
    const index = records.findIndex((record) => `${record[key]}` === `${data[key]}`);
    // Sent fields win over the defaults, but a sent id is replaced. Adding the length keeps ids
    // apart within one millisecond: at time 1000, lists of 2 and then 3 records give 1002 and
    // 1003.
    if (action === 'ADD') records.push({ ...defaults, ...data, id: Date.now() + records.length } as T);
    else if (index < 0) refuse(404, 'This record no longer exists.');
    else if (action === 'DELETE') records.splice(index, 1);
    else records[index] = mergeData(records[index], data);
  }
}
