import { Hono } from 'hono';

import { endpoints } from '../../src/app/core/requests/endpoints';
import {
  type BatchEntry,
  EOnboardingStatusV4,
  EShareholderKYCStatus,
  type OnboardingRecord,
} from '../../src/app/domain/onboarding/onboarding.record';

import countries from '../../public/assets/json/country-iso-codes.json' with { type: 'json' };
import type { World } from '../world';
import { type Signed, refuse } from './caller';
import { byId } from './paged';
import { industries } from './people';

const { onboarding } = endpoints;

/** What a shareholder with a verification link asks for; the token of the link names the shareholder. */
export function shareholderRoutes(world: World) {
  const find = (authorization = '') => {
    const token = authorization.replace('Bearer ', '');
    for (const { companyId, shareholders } of world.onboarding.values()) {
      const shareholder = shareholders?.find(({ id }) => `shareholder-${id}` === token);
      if (shareholder) return { shareholder, companyId };
    }
    return refuse(401, 'JWT token expired');
  };
  const path = onboarding.currentShareholder;

  return new Hono()
    .get(path, (c) => c.json({ shareholderData: find(c.req.header('Authorization')) }))
    .patch(path, async (c) => {
      const found = find(c.req.header('Authorization'));
      const { documents, basicInformation } = await c.req.json();
      Object.assign(found.shareholder, basicInformation);
      if (documents) apply(((found.shareholder.verification ??= {}).documents ??= []), documents);
      return c.json({ shareholderData: found });
    })
    .put(`${path}/generateDownloadLink`, async (c) => c.json({ url: `/files/${(await c.req.json()).documentKey}` }))
    .post(`${path}/shareVerificationLink`, (c) => c.json({ success: true }))
    .post(`${path}/biometricVerification`, (c) => {
      find(c.req.header('Authorization')).shareholder.kycStatus = EShareholderKYCStatus.IN_PROGRESS;
      return c.json({ kycInitResponse: { data: { directUrl: '/files/identity-check.html' } } });
    });
}

/** The onboarding records of companies, edited by their owners and reviewed by operators. */
export function onboardingRoutes(world: World) {
  const find = (companyId: string): OnboardingRecord =>
    world.onboarding.get(Number(companyId)) ?? refuse(404, 'This company has no onboarding record.');
  const answer = (onboardingData: OnboardingRecord, fields: Partial<OnboardingRecord> = {}) => ({
    onboardingData: Object.assign(onboardingData, fields),
    message: 'Saved',
  });
  const check = { result: 'No match', nationalDBResult: 'No match', onlineDataResult: 'No match' };

  return new Hono<Signed>()
    .post('/companies/search', (c) => {
      const name = c.req.query('companyName') ?? '';
      const addresses = [{ addressLine1: '1 Market Square', zipcode: 'M1 1AA', city: 'Manchester', state: '' }];
      const found = ['Ltd', 'Group', 'Holdings'].map((ending, index) => ({
        name: `${name} ${ending}`,
        identificationNumber: `0${9_100_200 + index}`,
        incorporationDate: '2019-04-01',
        addresses,
      }));
      return c.json({ companies: name ? found : [] });
    })
    .get(onboarding.companies, (c) => {
      const { skip = '0', limit = '10', search = '' } = c.req.query();
      const all = [...world.onboarding.values()].filter((one) =>
        JSON.stringify(one).toLowerCase().includes(search.toLowerCase()),
      );
      return c.json({ onboardingItems: all.slice(Number(skip), Number(skip) + Number(limit)), totalCount: all.length });
    })
    .get(onboarding.company, (c) => c.json({ onboardingData: find(c.req.param('companyId')) }))
    .post(onboarding.company, async (c) => {
      const record = find(c.req.param('companyId'));
      const { company, companyDocuments, shareholders, shareholderDocuments, companyAddresses, ...rest } =
        await c.req.json();
      record.company = { ...record.company, ...company };
      apply((record.companyDocuments ??= []), companyDocuments);
      apply((record.shareholders ??= []), shareholders);
      apply((record.company!.addresses ??= []), companyAddresses, 'type');
      for (const entry of shareholderDocuments ?? []) {
        const owner =
          byId(record.shareholders, entry.data.shareholderId) ?? refuse(404, 'There is no such shareholder.');
        apply(((owner.verification ??= {}).documents ??= []), [entry]);
      }
      return c.json(answer(record, rest));
    })
    .patch(onboarding.details, async (c) => {
      const record = find(c.req.param('companyId'));
      return c.json(answer(record, { company: { ...record.company, ...(await c.req.json()) } }));
    })
    .patch(onboarding.addresses, async (c) => {
      const record = find(c.req.param('companyId'));
      apply(((record.company ??= {}).addresses ??= []), (await c.req.json()).companyAddresses, 'type');
      return c.json(answer(record));
    })
    .patch(onboarding.applicant, async (c) => c.json(answer(find(c.req.param('companyId')), await c.req.json())))
    .put(onboarding.detailsApproval, async (c) => {
      const record = find(c.req.param('companyId'));
      record.company = { ...record.company, isCompanyDetailsApproved: (await c.req.json()).approved };
      return c.json(answer(record));
    })
    .post(onboarding.access, async (c) => {
      const isGranted = (await c.req.json()).access === 'grant';
      const record = find(c.req.param('companyId'));
      for (const { record: user } of world.people)
        if (user.companyId === record.companyId) user.company = { ...user.company!, isKYBDone: isGranted };
      return c.json(
        answer(record, { status: isGranted ? EOnboardingStatusV4.APPROVED : EOnboardingStatusV4.REJECTED }),
      );
    })
    .put(onboarding.status, async (c) => c.json(answer(find(c.req.param('companyId')), await c.req.json())))
    .put(onboarding.amStatus, async (c) =>
      c.json(answer(find(c.req.param('companyId')), { amStatus: (await c.req.json()).status })),
    )
    .put(onboarding.cmStatus, async (c) =>
      c.json(answer(find(c.req.param('companyId')), { cmStatus: (await c.req.json()).status })),
    )
    .post(onboarding.risk, (c) => {
      const { company, companyId, shareholders } = find(c.req.param('companyId'));
      return c.json({ company: { companyId, riskInfo: company?.riskInfo }, shareholders });
    })
    .put(onboarding.finalRisk, async (c) => {
      const record = find(c.req.param('companyId'));
      const riskInfo = { ...record.company?.riskInfo, finalRisk: (await c.req.json()).finalRisk };
      return c.json(answer(record, { company: { ...record.company, riskInfo } }));
    })
    .post(onboarding.downloadLink, async (c) => c.json({ url: `/files/${(await c.req.json()).link}` }))
    .on('GET', [onboarding.documentChecks, onboarding.shareholderDocumentChecks], (c) => c.json({ documents: [] }))
    .on('GET', ['/companies/:companyId/checks', '/companies/:companyId/shareholders/:shareholderId/checks'], (c) =>
      c.json({ amlCheck: check, fraudCheck: check }),
    )
    .on('POST', [onboarding.fraudCheck, onboarding.shareholderFraudCheck], (c) => c.json({ fraudCheck: check }))
    .on('POST', [onboarding.amlCheck, onboarding.shareholderAmlCheck], (c) => c.json({ amlCheck: check }))
    .get('/companies/:companyId/documentsToSubmit', (c) => {
      const wanted = [
        { id: 11, title: 'Certificate of incorporation', category: 'BUSINESS DOCUMENTS' },
        { id: 13, title: 'Bank statement', category: 'PROOF OF BUSINESS ADDRESS' },
      ].map((type) => ({
        ...type,
        description: '',
        minimum: 1,
        allowedFileTypes: ['pdf', 'jpeg', 'png'],
        companyType: '',
      }));
      const lists = {
        documentsToSubmit: wanted,
        requiredDocumentTitles: wanted.map(({ title }) => title),
        requiredDocumentCategories: wanted.map(({ category }) => category),
      };
      const shareholders = find(c.req.param('companyId')).shareholders ?? [];
      return c.json({
        company: lists,
        shareholders: shareholders.map(({ id, ownerType }) => ({
          shareholderId: id,
          shareholderType: ownerType,
          ...lists,
        })),
      });
    })
    .post('/companies/:companyId/shareholders/:shareholderId/shareVerificationLink', (c) =>
      c.json({ verificationLink: `/shareholder-verification/shareholder-${c.req.param('shareholderId')}` }),
    )
    .get(onboarding.partnerLead, (c) => c.json({}))
    .get('/riskfactors', (c) => c.json({ items: [] }))
    .get(onboarding.industries, (c) => c.json({ industries }))
    .get(onboarding.allIndustries, (c) => c.json({ items: industries }))
    .get(onboarding.questions, (c) => c.json({ items: world.questions }))
    .get(onboarding.countries, (c) => c.json(countries))
    .get(onboarding.transactionsPerMonth, (c) => c.json({ noOfTransactions: ['1 - 10', '11 - 50', 'More than 50'] }))
    .get(onboarding.paymentPerMonth, (c) => c.json({ totalTransactions: ['Up to 50,000', 'Up to 500,000', 'More'] }));
}

/** Carries out the entries of a batch on one section of a record. */
function apply<T extends object>(records: T[], entries: BatchEntry<T>[] = [], key = 'id' as keyof T): void {
  for (const { action, data } of entries) {
    const index = records.findIndex((one) => `${one[key]}` === `${data[key]}`);
    if (action === 'ADD') records.push({ ...data, id: Date.now() + records.length } as T);
    else if (index < 0) refuse(404, 'This record is gone.');
    else if (action === 'DELETE') records.splice(index, 1);
    else records[index] = { ...records[index], ...data };
  }
}
