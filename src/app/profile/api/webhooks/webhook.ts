export type WebhookType = 'PAYMENT_STATUS_CHANGE' | 'FX_STATUS_CHANGE' | 'BENEFICIARY_STATUS_CHANGE';

/** What a company can be told of, in the order in which it is listed. */
export const webhookTypes: readonly { value: WebhookType; name: string }[] = [
  { value: 'PAYMENT_STATUS_CHANGE', name: 'A payment changes' },
  { value: 'FX_STATUS_CHANGE', name: 'A conversion changes' },
  { value: 'BENEFICIARY_STATUS_CHANGE', name: 'A beneficiary changes' },
];

export const webhookName = (type: WebhookType) => webhookTypes.find(({ value }) => value === type)?.name ?? type;

/** Where a company is told of one kind of change. What else the back end sends goes back with it. */
export interface WebhookSetting {
  type: WebhookType;
  url: string;
  enabled: boolean;
  userId?: number;
}

/** One call of a company's own system. */
export interface WebhookLog {
  type: WebhookType;
  payload: object;
  isSuccessful: boolean;
  isResponseReceived?: boolean;
  responseStatusCode: number;
  /** Milliseconds. */
  responseTime: number;
  responseBody: string;
  createdAt?: string;
}

export interface WebhookLogSearch {
  limit: number;
  /** From 0. */
  pageNo: number;
  searchField: 'isSuccessful' | 'isResponseReceived' | 'type' | 'all';
  searchValue: boolean | WebhookType;
  startDate: string | null;
  endDate: string | null;
}
