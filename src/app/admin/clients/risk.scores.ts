type Score = number | string | null | undefined;

/** Stands where a value is not known. */
export const NOT_KNOWN = '-NA-';

/** The least and the most that a score may be; 1000 ends every business with a client. */
const bounds: [field: string, name: string, least: number, most: number, mayEnd?: boolean][] = [
  ['companyJurisdictionCodeRisk', 'Company Jurisdiction', 1, 5, true],
  ['monthlyTransactionVolumeRisk', 'Monthly Transaction Volume', 1, 5],
  ['monthlyTransactionValueRisk', 'Monthly Transaction Value', 1, 9],
  ['companyCategoryRisk', 'Company Category', 1, 1000],
  ['amlRisk', 'AML', 1, 1, true],
  ['UBORisk', 'UBO', 1, 5, true],
];

/** What is wrong with the first score that is out of bounds. One that is missing is not wrong. */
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
