import type { RecordField } from '../record.fields';

/** Scores by name, which the back end stores as one JSON string. "-NA-" marks a score that nobody has given. */
export type Scores = Readonly<Record<string, number | string | null | undefined>>;

export const MISSING = 'Cannot be calculated as information is missing';
const SOME_MISSING = '(Some information is missing)';

/** Returns `null` if there are no scores or they can't be parsed. */
export function readScores(text: string | null | undefined): Scores | null {
  try {
    const scores = JSON.parse(text || 'null');
    return typeof scores === 'object' ? scores : null;
  } catch {
    return null;
  }
}

/** Returns the fallback if the score is missing. A stored 0 counts as 0. */
export function scoreOf(scores: Scores, name: string, fallback: number): number {
  const value = scores[name];
  return value === null || value === undefined || value === '' || value === '-NA-' ? fallback : Number(value);
}

export const hasScore = (scores: Scores) => (name: string) => scoreOf(scores, name, 0) !== 0;

/** Returns the sum as text, with a note if scores are missing, or `MISSING` if there are none. */
export function scoreText(scores: Scores, sum: number, anyOf: readonly string[], allOf: readonly string[]): string {
  if (!anyOf.some(hasScore(scores))) return MISSING;
  return `${sum} ${allOf.every(hasScore(scores)) ? '' : SOME_MISSING}`;
}

const factors = ['companyJurisdictionCodeRisk', 'companyCategoryRisk', 'amlRisk'];
const addends = ['monthlyTransactionVolumeRisk', 'monthlyTransactionValueRisk'];
export const answerScores = [
  'moneyLaunderingRisk',
  'amlChecksRisk',
  'beneficialOwnersRisk',
  'entityAddressVerifiedRisk',
];
export const baseScores = [...factors, ...addends];
export const manualScores = [...baseScores, 'UBORisk'];

const sumOf = (scores: Scores, names: readonly string[]) =>
  names.reduce((sum, name) => sum + scoreOf(scores, name, 0), 0);
const productOf = (scores: Scores, names: readonly string[]) =>
  names.reduce((product, name) => product * scoreOf(scores, name, 1), 1);

/** The total score before and after the questions of the final assessment. */
export function riskTexts(scores: Scores | null): { initial: string; final: string } {
  if (!scores) return { initial: '', final: '' };
  const initial = productOf(scores, factors) + sumOf(scores, [...addends, 'UBORisk']);
  return {
    initial: scoreText(scores, initial, manualScores, baseScores),
    final: scoreText(scores, initial + sumOf(scores, answerScores), manualScores, [...baseScores, ...answerScores]),
  };
}

/** The older pages multiply all six scores, and add the owners' score again for the final risk. */
export function olderRisk(scores: Scores): { initial: number; final: number } {
  const initial = productOf(scores, manualScores);
  return { initial, final: initial + sumOf(scores, [...answerScores, 'UBORisk']) };
}

export const scoreField = (name: string, label: string): RecordField<Scores> => ({
  name,
  label,
  kind: 'figure',
  figure: 'score',
  read: (scores) => (Number.isNaN(scoreOf(scores, name, NaN)) ? null : scoreOf(scores, name, 0)),
  write: (scores, value) => ({ ...scores, [name]: value as number | null }),
});

export const riskFields = [
  scoreField('companyJurisdictionCodeRisk', 'Company jurisdiction'),
  scoreField('companyCategoryRisk', 'Company category'),
  scoreField('amlRisk', 'AML'),
  scoreField('monthlyTransactionVolumeRisk', 'Monthly transaction volume'),
  scoreField('monthlyTransactionValueRisk', 'Monthly transaction value'),
  scoreField('UBORisk', 'Beneficial owners'),
];
