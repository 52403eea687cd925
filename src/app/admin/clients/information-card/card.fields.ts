/*
 * Translates between the labelled rows of a card and the fields of the record behind it. A table
 * per card mode gives a label its path and kind of input; `fieldOf` looks it up, and both the
 * number check and `formatData` rely on the result. On saving, values are converted by their kind
 * of input and then written by path into an initially empty body, so it holds only what the given
 * rows contain. Separate helpers check and normalise a currency's limits, and turn stored values
 * into the words on the card.
 */
import type { Figure } from '@brio/figure';
import { DateUtils } from '@app/core/format/date.utils';
import {
  AML_CHECKS_RISK,
  BENEFICIAL_OWNERS_RISK,
  ENTITY_ADDRESS_VERIFIED_RISK,
  MONEY_LAUNDERING_RISK,
} from '@app/domain/onboarding/risk-calculation';
import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import { type Path, readAt, writeAt } from '../details/paths';
import { NOT_KNOWN } from '../risk.scores';

export type CardValue = string | number | boolean | Date | null | undefined;

/** One row of a card: a label and its value. */
export interface InformationRow {
  /**
   * Serves as the lookup key in `fieldsByMode` too, so a label reworded in only one place loses
   * its path there and its row becomes read-only unless `field` is set.
   */
  key: string;
  value: CardValue;
  /** Path of the value in the record, if the label doesn't determine it. */
  field?: Path;
}

/** What a card is about, which decides what saving it changes. */
export type CardMode = 'client' | 'shareholder' | 'risk' | 'policy' | 'currency';

/**
 * Besides the input, this decides how a value is saved: kinds with a number format in `figureOf`
 * are turned into numbers, while text of the other kinds is only trimmed.
 */
export type CardControl =
  | 'text'
  | 'share'
  | 'score'
  | 'rate'
  | 'count'
  /** An amount that may be left empty. */
  | 'limit'
  | 'date'
  | 'switch'
  | 'answer'
  | 'country'
  | 'diallingCode'
  | 'role'
  | 'companyType'
  | 'employees'
  | 'industry'
  | 'transactionsPerMonth'
  | 'paymentPerMonth'
  | 'risk'
  | 'priority'
  | 'onboardingState';

type Fields = Record<string, [path: string, control: CardControl]>;

/**
 * Puts the `riskScores.` prefix before every field and gives them all the same control: 'AML Risk
 * Score' with 'amlRisk' becomes ['riskScores.amlRisk', 'score'].
 */
const scoreFields = (fields: Record<string, string>, control: CardControl): Fields =>
  Object.fromEntries(Object.entries(fields).map(([key, field]) => [key, [`riskScores.${field}`, control]]));

/** Access has no field here: it's changed in its own panel, with a reason. */
const fieldsByMode: Record<CardMode, Fields> = {
  client: {
    'Full name': ['profile.fullName', 'text'],
    Email: ['profile.email', 'text'],
    'Owner Email': ['profile.email', 'text'],
    'Country Code': ['company.countryCode', 'diallingCode'],
    'Mobile number': ['company.telephone', 'text'],
    Telephone: ['profile.telephone', 'text'],
    DOB: ['profile.dob', 'date'],
    Role: ['profile.designation', 'role'],
    'Risk factor': ['company.risk', 'risk'],
    Priority: ['company.priority', 'priority'],
    Country: ['company.country', 'country'],
    Name: ['company.companyName', 'text'],
    'Company Name': ['company.companyName', 'text'],
    'Company ID': ['company.companyNumber', 'text'],
    Type: ['company.companyType', 'companyType'],
    Website: ['company.companyWebsite', 'text'],
    Category: ['company.companyCategory', 'industry'],
    'Number of Employees': ['company.companyNumberOfEmployees', 'employees'],
    'Onboarding State': ['onboardingData.onboardingState', 'onboardingState'],
    'Percentage Ownership': ['profile.percentOwnershipInCompany', 'share'],
    // The host has to set the `field` of these two.
    'Transaction per month': ['', 'transactionsPerMonth'],
    'Average payment per month': ['', 'paymentPerMonth'],
  },
  shareholder: {
    'Full name': ['fullName', 'text'],
    Email: ['email', 'text'],
    'Country code': ['countryCode', 'diallingCode'],
    Telephone: ['telephone', 'text'],
    Designation: ['designation', 'text'],
    DOB: ['dob', 'date'],
    'Building no, Street name': ['addressLine1', 'text'],
    'Address Line 2': ['addressLine2', 'text'],
    'Town / City': ['city', 'text'],
    State: ['state', 'text'],
    'Zip/Post/Area code': ['zipcode', 'text'],
    Country: ['country', 'country'],
  },
  risk: {
    ...scoreFields(
      {
        'Company Jurisdiction Code Risk Score': 'companyJurisdictionCodeRisk',
        'Monthly Transaction Volume Risk Score': 'monthlyTransactionVolumeRisk',
        'Monthly Transaction Value Risk Score': 'monthlyTransactionValueRisk',
        'Company Category Risk Score': 'companyCategoryRisk',
        'AML Risk Score': 'amlRisk',
        'UBO Risk Score': 'UBORisk',
      },
      'score',
    ),
    ...scoreFields(
      {
        [BENEFICIAL_OWNERS_RISK]: 'beneficialOwnersRisk',
        [ENTITY_ADDRESS_VERIFIED_RISK]: 'entityAddressVerifiedRisk',
        [MONEY_LAUNDERING_RISK]: 'moneyLaunderingRisk',
        [AML_CHECKS_RISK]: 'amlChecksRisk',
      },
      'answer',
    ),
  },
  policy: { 'Block B2B Transfer': ['blockB2BTransfer', 'switch'] },
  currency: {
    'Spread Rate (%)': ['spreadRatePercent', 'rate'],
    'Marketplace (%)': ['spreadRatePercentForMarketplace', 'rate'],
    'Weekend (%)': ['spreadRatePercentForWeekend', 'rate'],
    'Reference Prefix': ['referencePrefix', 'text'],
    Priority: ['priority', 'count'],
    'Minimum Transaction Amount': ['minimumTransactionAmount', 'limit'],
    'Maximum Transaction Amount': ['maximumTransactionAmount', 'limit'],
    'Daily Limit': ['dailyLimit', 'limit'],
    'Trade Lock-In Percent (%)': ['tradeLockedPercent', 'share'],
    'Offer Lock-In Percent (%)': ['offerLockedPercent', 'share'],
  },
};

/** Returns the field behind a row, or `null` if the row is read-only. */
export function fieldOf(mode: CardMode, { key, field }: InformationRow): { path: Path; control: CardControl } | null {
  // An unknown label yields an empty tuple, so `path` is undefined and `control` falls back to
  // 'text'. Such a row can still be edited if it brings its own `field`.
  const [path, control = 'text'] = fieldsByMode[mode][key] ?? [];
  if (field) return { path: field, control };
  // Splitting gives strings only: 'company.risk' becomes ['company', 'risk']. Numeric list
  // positions can therefore come only from a row's own `field`, and `formatData` recognises lists
  // by them.
  return path ? { path: path.split('.'), control } : null;
}

/**
 * These names are passed on unchanged as number formats, so they have to be valid `Figure` values
 * as well as controls. 'limit' is missing because its format depends on the currency's decimals.
 */
const numericControls = ['share', 'score', 'rate', 'count'] as const;

/** Removes the thousands separators from a stored number. */
const withoutCommas = (value: CardValue) => `${value ?? ''}`.replaceAll(',', '').trim();

/** The number format of a row's input; `undefined` if it isn't numeric. */
export const figureOf = (control?: CardControl, currency?: Currency | null): Figure | undefined =>
  control === 'limit' ? decimalsOf(currency) : numericControls.find((figure) => figure === control);

/** Returns the label of the first row that should contain a number but doesn't. Scores have their own warnings. */
export function findInvalidNumber(mode: CardMode, rows: readonly InformationRow[]): string | undefined {
  if (mode === 'risk') return undefined;
  return rows.find((row) => {
    const control = fieldOf(mode, row)?.control;
    const text = withoutCommas(row.value);
    // '1,250' passes as 1250 and 'abc' is reported. An empty text needs its own test, since
    // `Number('')` is 0 and not NaN; it's accepted for a limit but reported for a share, a rate or
    // a count.
    return (
      figureOf(control) !== undefined &&
      row.value !== NOT_KNOWN &&
      (isNaN(Number(text)) || (control !== 'limit' && !text))
    );
  })?.key;
}

/**
 * Numeric text becomes a number, so '1,250.50' is saved as 1250.5. Empty text stays an empty
 * string instead of becoming 0, which lets `withLimits` tell a cleared limit from a typed zero.
 */
function valueOf(control: CardControl, value: CardValue): unknown {
  if (value instanceof Date) return DateUtils.convertToUTCISO(value);
  if (figureOf(control) === undefined) return typeof value === 'string' ? value.trim() : value;
  const text = withoutCommas(value);
  return text && !isNaN(Number(text)) ? Number(text) : text;
}

/** Builds the record to save from the rows, leaving out unknown values. */
export function formatData(
  mode: CardMode,
  rows: readonly InformationRow[],
  record: object = {},
): Record<string, unknown> {
  return rows.reduce<Record<string, unknown>>((body, row) => {
    const field = fieldOf(mode, row);
    // An empty string isn't skipped here, so clearing a text does reach the record.
    if (!field || row.value === NOT_KNOWN || row.value === undefined) return body;
    const value = valueOf(field.control, row.value);
    if (field.path.at(-1) === 'fullName') {
      // The first word is the first name and the rest the last name: 'A B C' gives 'A' and 'B C',
      // and a single word leaves the last name empty. `valueOf` has already trimmed the text, so
      // the first part can't be empty because of a leading space.
      const [firstName, ...others] = `${value}`.split(/\s+/);
      const names = { firstName, lastName: others.join(' '), ...(mode === 'shareholder' && { fullName: value }) };
      // Writes the parts beside the full name, for example to `profile.firstName` and
      // `profile.lastName`. The inner `record` is the body built so far and hides the parameter of
      // the same name.
      return Object.entries(names).reduce(
        (record, [name, part]) => writeAt(record, [...field.path.slice(0, -1), name], part),
        body,
      );
    }
    // Lists are saved as a whole.
    const list = field.path.slice(
      0,
      field.path.findIndex((name) => typeof name === 'number'),
    );
    // Without a number in the path, `findIndex` returns -1 and `list` is merely the path without
    // its last name, so `list` may be used only when this is true.
    const isInList = field.path.some((name) => typeof name === 'number');
    // Copies the list from `record` before the first change to it. Later rows of the same list
    // find it in the body already; copying again would undo the changes of earlier rows.
    const bodyWithList = isInList && !readAt(body, list) ? writeAt(body, list, readAt(record, list) ?? []) : body;
    return writeAt(bodyWithList, field.path, value);
  }, {});
}

/** Whether a change includes a limit that `limitsWarning` checks. */
export const changesLimits = (change: object): boolean =>
  ['minimumTransactionAmount', 'maximumTransactionAmount', 'tradeLockedPercent', 'offerLockedPercent'].some(
    (name) => name in change,
  );

/** Returns why a currency's limits can't be saved, if there's a reason. */
export function limitsWarning(currency: Record<string, unknown>): string | undefined {
  // A missing limit becomes NaN, for which every comparison below is false, so it causes no
  // warning. An empty string counts as 0.
  const [min, max] = [currency['minimumTransactionAmount'], currency['maximumTransactionAmount']].map(Number);
  const lockedPercents = [currency['tradeLockedPercent'], currency['offerLockedPercent']].map(Number);
  if (min < 0) return 'Minimum transaction amount cannot be negative';
  if (max < 0) return 'Maximum transaction amount cannot be negative';
  // With a minimum of 500, a maximum of 100 is refused, but a maximum of 0 skips the comparison.
  if (max && min > max) return 'Minimum transaction amount cannot be greater than maximum transaction amount';
  return lockedPercents.some((percent) => percent > 100) ? 'Lock-in percent cannot be greater than 100' : undefined;
}

/** Empty minimum and maximum amounts become 0, and an empty or zero daily limit `null`. A maximum of 0 means no limit. */
export function withLimits<T extends object>(currency: T): T & Record<string, unknown> {
  // Expects the whole currency, as all three limits are set in the result even if the input lacks
  // them. A caller that wants to send only changes has to pick them out afterwards.
  const { minimumTransactionAmount, maximumTransactionAmount, dailyLimit } = currency as Record<string, unknown>;
  return {
    ...currency,
    minimumTransactionAmount: minimumTransactionAmount === '' ? '0' : minimumTransactionAmount,
    maximumTransactionAmount: maximumTransactionAmount === '' ? '0' : maximumTransactionAmount,
    dailyLimit: Number(dailyLimit) ? dailyLimit : null,
  };
}

/**
 * A map keeps booleans apart from text: `true` is shown as 'Enabled', whereas the string 'true'
 * has no entry and is shown as it is.
 */
const displayTexts = new Map<CardValue, string>([
  ['ACTIVE', 'Active'],
  ['BLOCKED', 'InActive'],
  ['LOW', 'Low'],
  ['MEDIUM', 'Medium'],
  ['HIGH', 'High'],
  [false, 'Disabled'],
  [true, 'Enabled'],
]);

export const displayValue = (value: CardValue): CardValue => displayTexts.get(value) ?? value;

/** The scores that "Yes" and "No" stand for. */
const answerScores: Record<string, [yes: number, no: number]> = {
  [BENEFICIAL_OWNERS_RISK]: [1, 1000],
  [AML_CHECKS_RISK]: [1, 1000],
  [ENTITY_ADDRESS_VERIFIED_RISK]: [1, 1000],
  [MONEY_LAUNDERING_RISK]: [1000, 1],
};

/**
 * Returns `undefined` for a label without answers, so the caller can fall back to the ordinary
 * text. Any score other than the one for "Yes" reads as "No": for `AML_CHECKS_RISK`, 1 is "Yes",
 * and both 1000 and 500 are "No".
 */
export function displayRiskAnswer(key: string, value: CardValue): string | undefined {
  // Has to come first, or an unknown answer would be shown as "No".
  if (value === NOT_KNOWN) return NOT_KNOWN;
  return answerScores[key] && (Number(value) === answerScores[key][0] ? 'Yes' : 'No');
}

/**
 * The names must stay in the order of the tuples in `answerScores`, because the index picks the
 * score.
 */
export const answerOptions = (key: string) =>
  ['Yes', 'No'].map((name, index) => ({ name, value: answerScores[key]?.[index] }));
