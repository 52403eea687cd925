/*
 * Provides what the simulated world knows about a company beyond its profile: onboarding record,
 * plans, invoices, plan usage and reminders. onboardingOf derives the record from the user at each
 * call and completes it with either submittedRecord or incompleteRecord. Fees run through
 * feeAbovePlan, which takes the plan from planOf and the month's counters from usagesOf, and
 * converts the plan's dollar fee to the currency sent. The counters are shared state: usagesOf
 * returns the stored object itself, so whoever changes it changes the world.
 */
import { round } from '../../src/app/core/format/amount';
import { EAddressType } from '../../src/app/core/session/address';
import { ERiskType, ERiskTypeV4 } from '../../src/app/core/session/company';
import { EDocumentStatus } from '../../src/app/domain/documents/document';
import { decimalsOf } from '../../src/app/domain/currencies/currency';
import { EBusinessEntityType } from '../../src/app/domain/onboarding/business.entity.type';
import {
  EOnboardingAMStatus,
  EOnboardingCMStatus,
  EOnboardingStatusV4,
  EShareholderKYCStatus,
  EShareholderStatus,
  type OnboardingRecord,
} from '../../src/app/domain/onboarding/onboarding.record';
import type { IReminder } from '../../src/app/domain/messages/reminder';
import { type OverageFeeTypes } from '../../src/app/domain/subscriptions/lumra.subscriptions';
import { PricingUtils } from '../../src/app/domain/subscriptions/pricing.utils';
import type { Invoice } from '../../src/app/domain/subscriptions/invoices.service';
import type { PricingPlan } from '../../src/app/domain/subscriptions/pricing.service';
import { EShareholderType } from '../../src/app/domain/onboarding/shareholder.type';
import type { UserRecord } from '../../src/app/core/session/user.record';

import { byId } from '../routes/paged';
import { currencyNamed } from './ledger';
import { incompleteRecord, updateProgress } from './onboarding';
import type { World } from '.';

/**
 * Needs a score for every risk that onboardingOf can produce. VERY_HIGH is missing because it is
 * turned into HIGH before the lookup.
 */
const riskScores = { LOW: 180, MEDIUM: 276, HIGH: 420, OUT_OF_RISK_APPETITE: 540 };

/** A company's onboarding record, which depends on whether it has passed its checks. */
export function onboardingOf(user: UserRecord): OnboardingRecord {
  const { company, profile } = user;
  const isApproved = !!company?.isKYBDone;
  // The position decides the meaning: first the company's address, then the operating one. If one
  // is missing, the record still has an entry for it that contains only the type.
  const [companyAddress, operatingAddress] = company?.address ?? [];
  // The current scale has no "very high".
  const { risk: companyRisk = ERiskType.MEDIUM } = company ?? {};
  // The other risks have the same key on both scales and are looked up by name. A company at
  // VERY_HIGH becomes HIGH and so scores 420. One without a risk counts as MEDIUM, with 276.
  const risk = companyRisk === ERiskType.VERY_HIGH ? ERiskTypeV4.HIGH : ERiskTypeV4[companyRisk];
  // The spread at the end has to stay last. For an approved company, its three documents and two
  // shareholders replace the shorter lists given before. Most fields tolerate a missing company,
  // but the ids don't, so the user must have one.
  return updateProgress({
    id: company!.id,
    companyId: company!.id,
    createdAt: profile?.createdAt,
    status: isApproved ? EOnboardingStatusV4.APPROVED : EOnboardingStatusV4.IN_PROGRESS,
    amStatus: isApproved
      ? EOnboardingAMStatus.PASSED_TO_COMPLIANCE
      : EOnboardingAMStatus.WAITING_FOR_INFORMATION_FROM_CLIENT,
    cmStatus: isApproved ? EOnboardingCMStatus.COMPLIANCE_PROFILE_REVIEW_COMPLETED : undefined,
    version: 'V4',
    isUBOCheck: isApproved,
    company: {
      reference: company?.reference,
      status: company?.status,
      name: company?.companyName,
      country: company?.country,
      identificationNumber: company?.companyNumber,
      incorporationDate: company?.incorporationDate,
      type: EBusinessEntityType.PRIVATE_LIMITED_COMPANY,
      category: company?.companyCategory,
      subCategory: company?.companySubCategory,
      website: company?.companyWebsite,
      isCompanyDetailsApproved: isApproved,
      riskInfo: { finalRisk: risk, computedRisk: risk, finalRiskScore: riskScores[risk] },
      addresses: [
        { ...companyAddress, type: EAddressType.COMPANY_ADDRESS },
        { ...operatingAddress, type: EAddressType.OPERATING_ADDRESS },
      ],
    },
    companyDocuments: isApproved
      ? [{ id: 1, typeId: 11, link: 'incorporation.pdf', status: EDocumentStatus.APPROVED }]
      : [],
    shareholders: [
      {
        id: company!.id * 10,
        ownerType: EShareholderType.INDIVIDUAL,
        firstName: profile?.firstName,
        lastName: profile?.lastName,
        email: profile?.email,
        percentOwnershipInCompany: 60,
        kycStatus: isApproved ? EShareholderKYCStatus.APPROVED : EShareholderKYCStatus.PENDING,
        verification: { documents: [] },
      },
    ],
    ...(isApproved ? submittedRecord(user) : incompleteRecord(user)),
  });
}

/** What a company submitted before it was approved. */
function submittedRecord({ company, profile }: UserRecord): Partial<OnboardingRecord> {
  const status = EDocumentStatus.APPROVED;
  // The position gives the question: the first answer belongs to question 1 and the last to
  // question 6. Inserting one in the middle would shift all that follow.
  const answers = [
    '$50K to $499.9K',
    '$50K to $499.9K',
    ['United Kingdom', 'Ireland'],
    ['Germany', 'Poland', 'Kenya'],
    'No',
    'Food and drink, sold to shops and restaurants',
  ];
  // Shared by both owners, so that neither is left with a pending check in an approved record.
  const approvedOwner = {
    status: EShareholderStatus.ACTIVE,
    kycStatus: EShareholderKYCStatus.APPROVED,
    isUBOApproved: true,
  };
  // The shares of the two owners add up to 100 %. Their ids are ten times the company's id plus 0
  // or 1, for example 5010 and 5011 for company 501, which keeps them apart from the owners of
  // other companies. The individual has the same id as before approval.
  return {
    riskAssessment: answers.map((answer, index) => ({ questionId: index + 1, answer })),
    companyDocuments: [
      { id: 1, typeId: 11, link: 'incorporation.pdf', originalFilename: 'Incorporation.pdf', status },
      { id: 2, typeId: 12, link: 'shareholders.pdf', originalFilename: 'Shareholders 2026.pdf', status },
      { id: 3, typeId: 13, link: 'statement.pdf', originalFilename: 'Statement May.pdf', status },
    ],
    shareholders: [
      {
        ...approvedOwner,
        id: company!.id * 10,
        ownerType: EShareholderType.INDIVIDUAL,
        firstName: profile?.firstName,
        lastName: profile?.lastName,
        email: profile?.email,
        nationality: 'United Kingdom',
        dateOfBirth: '1984-05-17',
        countryCode: '+44',
        telephone: profile?.telephone,
        address: { addressLine1: '18 Alder Street', city: 'Manchester', zipcode: 'M4 5JD', country: 'United Kingdom' },
        isControllingOfficer: true,
        percentOwnershipInCompany: 60,
        verification: { documents: [] },
      },
      {
        ...approvedOwner,
        id: company!.id * 10 + 1,
        ownerType: EShareholderType.CORPORATE,
        businessEntityType: EBusinessEntityType.PRIVATE_LIMITED_COMPANY,
        businessName: 'Alder Holdings',
        businessRegistrationNumber: '07115520',
        email: 'office@alder.example',
        nationality: 'United Kingdom',
        percentOwnershipInCompany: 40,
        verification: { documents: [] },
      },
    ],
  };
}

/**
 * Each row lists the id, name, monthly price, local and international allowance, the fees beyond
 * them, the margin discount and the description. The free plan has to stay first, as planOf falls
 * back on the first entry. Its price of 0 is also what makes it POSTPAID.
 */
export const createPlans = (): PricingPlan[] =>
  (
    [
      ['start', 'Start', 0, 10, 2, 0.8, 6, 0, 'For the occasional transfer.'],
      ['grow', 'Grow', 49, 60, 20, 0.5, 4, 5, 'For a business that pays abroad every week.'],
      ['scale', 'Scale', 199, 400, 150, 0.2, 2.5, 15, 'For payroll and many suppliers.'],
    ] as const
  ).map(([id, name, price, local, international, localFee, internationalFee, discount, description]) => ({
    id: `plan-${id}`,
    name,
    description,
    isActive: true,
    isDefault: id === 'start',
    price: { amount: price, currency: 'USD' },
    durationUnit: 'month',
    // On a paid plan, payments beyond the allowance are charged at once.
    planType: price ? ('PREPAID' as const) : ('POSTPAID' as const),
    lumralocalAllowance: local,
    lumrainternationalAllowance: international,
    overageLocalTransactionFee: localFee,
    overageInternationalTransactionFee: internationalFee,
    overageTransactionFeeCurrency: 'USD',
    marginDiscountPercent: discount,
    forexSpreadRate: 0.5,
    exoticForexSpreadRate: 1.5,
    marketplaceSellerFee: 0,
    taxRate: 0,
    rateLimit: 60,
  }));

/** Newest first for each company. */
export const createInvoices = (): StoredInvoice[] =>
  (
    [
      [501, 11, 2043],
      [611, 10, 3043],
    ] as const
  ).flatMap(([companyId, months, latestNumber]) =>
    Array.from({ length: months }, (_, monthsAgo) => {
      const now = new Date();
      // The first of the month at 9:00 local time. A negative month rolls back into the previous
      // year, so one month before January is December.
      const date = new Date(now.getFullYear(), now.getMonth() - monthsAgo, 1, 9);
      // Numbers fall with age: company 501 has 2043 for this month down to 2033 for ten months
      // ago. Only this month's invoice is unpaid, and the one from six months ago is marked as
      // both paid and refunded.
      return createInvoice(companyId, 49, date, latestNumber - monthsAgo, {
        isPaid: monthsAgo > 0,
        isRefunded: monthsAgo === 6,
      });
    }),
  );

/**
 * The invoice itself doesn't say whose it is, so the stored form adds the company for filtering.
 */
export type StoredInvoice = Invoice & { companyId: number };

/**
 * Unpaid and not refunded unless the caller says otherwise. The number must be unique, since both
 * the id and the file's address are made from it.
 */
export function createInvoice(
  companyId: number,
  amount: number,
  date: Date,
  number: number,
  { isPaid = false, isRefunded = false } = {},
): StoredInvoice {
  const id = `INV-${number}`;
  const file = { url: `/files/invoice-${id}.pdf` };
  return { id, companyId, amount, currency: 'USD', isPaid, isRefunded, createdAt: date.toISOString(), ...file };
}

/**
 * A template that is copied wherever it is used. Storing it directly would make companies share
 * one set of counters.
 */
const noUsages = {
  lumralocalUsages: 0,
  lumralocalSystemAddedUsages: 0,
  lumrainternationalUsages: 0,
  lumrainternationalSystemAddedUsages: 0,
};
export type Usages = typeof noUsages;

/** Brightwater has used up its plan, and pays a fee for each further payment. */
export const createUsages = () =>
  new Map<string, Usages>([
    ['501', { ...noUsages, lumralocalUsages: 14, lumrainternationalUsages: 5 }],
    ['611', { ...noUsages, lumralocalUsages: 60, lumrainternationalUsages: 20 }],
  ]);

/** A factor for usage in past months: 1 for companies with sample usage, 0 for others. */
export const pastUsageFactor = (companyId?: string) => (createUsages().has(`${companyId}`) ? 1 : 0);

/** A company's plan usage this month. */
export function usagesOf({ usages }: World, companyId: number | string | undefined): Usages {
  // Ids are turned into text, so 501 and '501' reach the same counters. A company without any
  // starts with a fresh copy of zeros.
  const companyUsages = usages.get(`${companyId}`) ?? { ...noUsages };
  // Storing the new counters is what makes later increments last. Without it, a caller would be
  // counting on an object that nobody else sees.
  usages.set(`${companyId}`, companyUsages);
  return companyUsages;
}

export function planOf({ subscriptions, plans }: World, companyId: number | string | undefined): PricingPlan {
  // The last entry in a company's list of subscriptions is the current one. A company without
  // subscriptions, or with a plan that isn't found, gets the first plan.
  return byId(plans, subscriptions[`${companyId}`]?.at(-1)?.['planId']) ?? plans[0];
}

/** The fee for one more payment, in the currency that is sent. 0 while the company's plan covers it. */
export function feeAbovePlan(
  world: World,
  companyId: number | string | undefined,
  kind: keyof typeof OverageFeeTypes,
  currencyName: string,
): number {
  const plan = planOf(world, companyId);
  // Reading the usage also creates counters for a company that had none, so even asking for a fee
  // can add an entry to the world.
  const isCovered = PricingUtils.isAllowanceLeft(kind, { plan, usage: { allowances: usagesOf(world, companyId) } });
  // The second condition is needed because planOf returns a plan even for companies that never
  // subscribed. Without it, they could be charged the fees of the first plan.
  if (isCovered || !world.subscriptions[`${companyId}`]) return 0;
  const { overageLocalTransactionFee: local, overageInternationalTransactionFee: international } = plan;
  const currency = currencyNamed(world.money, currencyName);
  // Any kind other than LOCAL is charged at the international fee.
  const dollars = Number(kind === 'LOCAL' ? local : international);
  // Converted from dollars and rounded to the decimals that the currency has. An international fee
  // of 4 dollars at 0.8 units per dollar is 3.2. The currency needs an entry in unitsPerDollar, or
  // the result isn't a number.
  return round(dollars * world.unitsPerDollar[currencyName], decimalsOf(currency));
}

/**
 * In milliseconds. Reminder dates are offsets from now, so they stay due whenever the world is
 * built: 0 days means today, and -4 means four days ago, which also marks the reminder as seen.
 * The notes themselves were written 100, 120, 140 and 160 hours ago.
 */
const HOUR = 60 * 60 * 1000;

/** For notes and orders: due today, in the coming days and a few days ago. */
export const createReminders = (): IReminder[] => [
  ...(
    [
      ['Call Hollis & Wren about their missing certificate', true, 1, 0, '103', 'C-50977'],
      ['Review the limits of Northgate Trading', false, 1, 1, '101', 'C-48231'],
      ['Renew the liquidity agreement', true, 9, 2, '103', 'C-50977'],
      ['Ask Northgate again for the invoice', true, 1, -4, '101', 'C-48231'],
    ] as const
  ).map(([description, showToAll, authorUserRecordId, days, entityId, entityReference], index) => ({
    id: 301 + index,
    isSeenByUser: days < 0,
    sentOnce: index !== 1,
    notes: {
      id: 401 + index,
      description,
      title: 'Quick Note',
      authorUserRecordId,
      entity: 'user',
      entityId,
      entityReference,
      createdAt: new Date(Date.now() - (index + 5) * 20 * HOUR).toISOString(),
      settings: {
        showToAll,
        allowEditToAll: true,
        setReminder: true,
        reminderDate: new Date(Date.now() + days * 24 * HOUR).toISOString(),
      },
    },
  })),
  {
    id: 351,
    isSeenByUser: false,
    sentOnce: true,
    date: new Date().toISOString(),
    caseManagement: { reference: 'EN-73281', subject: 'Has the bank answered about this payout?' },
  },
];
