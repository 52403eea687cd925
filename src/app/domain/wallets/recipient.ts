/** A recipient (beneficiary) account. */
export interface Recipient {
  id: number | string;
  [field: string]: any;
}

export interface FlutterwaveBanks {
  country: string;
  Banks: { Name: string; Code: string }[];
}
