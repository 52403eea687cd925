type Score = number | string | null | undefined;

/** Placeholder for unknown values. */
export const NOT_KNOWN = '-NA-';

/** The lowest and highest valid scores. 1000 rules out any business with the client. */
const bounds: [field: string, name: string, min: number, max: number, allowsExclusion?: boolean][] = [
  ['companyJurisdictionCodeRisk', 'Company Jurisdiction', 1, 5, true],
  ['monthlyTransactionVolumeRisk', 'Monthly Transaction Volume', 1, 5],
  ['monthlyTransactionValueRisk', 'Monthly Transaction Value', 1, 9],
  ['companyCategoryRisk', 'Company Category', 1, 1000],
  ['amlRisk', 'AML', 1, 1, true],
  ['UBORisk', 'UBO', 1, 5, true],
];

/** Returns what's wrong with the first score that is out of range. Missing scores are skipped. */
export function scoreWarning(scores: object): string | undefined {
  for (const [field, name, min, max, allowsExclusion] of bounds) {
    const score = (scores as Record<string, Score>)[field];
    if (score === null || score === undefined || score === NOT_KNOWN) continue;
    const value = Number(score);
    if ((allowsExclusion && value === 1000) || (value >= min && value <= max)) continue;
    return `${name} Risk Score should be ${min === max ? '1 or 1000' : `between ${min} and ${max}`}`;
  }
  return undefined;
}
