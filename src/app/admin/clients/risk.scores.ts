type Score = number | string | null | undefined;

/** Placeholder for unknown values. */
export const NOT_KNOWN = '-NA-';

/** The lowest and highest valid scores. 1000 rules out any business with the client. */
const bounds: [field: string, name: string, least: number, most: number, mayEnd?: boolean][] = [
  ['companyJurisdictionCodeRisk', 'Company Jurisdiction', 1, 5, true],
  ['monthlyTransactionVolumeRisk', 'Monthly Transaction Volume', 1, 5],
  ['monthlyTransactionValueRisk', 'Monthly Transaction Value', 1, 9],
  ['companyCategoryRisk', 'Company Category', 1, 1000],
  ['amlRisk', 'AML', 1, 1, true],
  ['UBORisk', 'UBO', 1, 5, true],
];

/** Returns what's wrong with the first score that is out of range. Missing scores are skipped. */
export function scoreWarning(scores: object): string | undefined {
  for (const [field, name, least, most, mayEnd] of bounds) {
    const score = (scores as Record<string, Score>)[field];
    if (score === null || score === undefined || score === NOT_KNOWN) continue;
    const value = Number(score);
    if ((mayEnd && value === 1000) || (value >= least && value <= most)) continue;
    return `${name} Risk Score should be ${least === most ? '1 or 1000' : `between ${least} and ${most}`}`;
  }
  return undefined;
}
