import { countryRows } from './country.rows';

/** A country as used by forms and risk checks. */
export interface Country {
  name: string;
  /** Dial code, including the plus sign. */
  code: string;
  /** Whether most lists of countries leave it out, as it has no dial code. */
  isHidden: boolean;
  /** Scores of 600 or more are outside the platform's risk appetite. */
  riskScore: number;
  /** Whether money may come from this country. */
  allowPayIn: boolean;
  /** Whether money may go to this country. */
  allowPayOut: boolean;
}

export const COUNTRY_DATA: Country[] = countryRows.map(([name, code, riskScore]) => ({
  name,
  code,
  isHidden: !code,
  riskScore,
  allowPayIn: riskScore < 600,
  allowPayOut: riskScore < 600,
}));
