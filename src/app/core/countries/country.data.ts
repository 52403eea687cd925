import { countryRows } from './country.rows';

/** A country as forms offer it and as the risk checks judge it. */
export interface Country {
  name: string;
  /** Dial code with its plus sign. */
  code: string;
  /** Left out of the phone input, the country selector and the public payment page. */
  isHidden: boolean;
  /** 600 or more lies outside the platform's risk appetite. */
  riskScore: number;
  /** Money may come from there. */
  allowPayIn: boolean;
  /** Money may go there. */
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
