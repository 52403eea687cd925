export type WebhookType = 'PAYMENT_STATUS_CHANGE' | 'FX_STATUS_CHANGE' | 'BENEFICIARY_STATUS_CHANGE';

/** The events that a company can be notified of, in display order. */
export const webhookTypes: readonly { value: WebhookType; name: string }[] = [
  { value: 'PAYMENT_STATUS_CHANGE', name: 'A payment changes' },
  { value: 'FX_STATUS_CHANGE', name: 'A conversion changes' },
  { value: 'BENEFICIARY_STATUS_CHANGE', name: 'A beneficiary changes' },
];

export const webhookName = (type: WebhookType) => webhookTypes.find(({ value }) => value === type)?.name ?? type;

/** Where a company is notified of one kind of event. Other fields from the back end are sent back unchanged. */
export interface WebhookSetting {
  type: WebhookType;
  url: string;
  enabled: boolean;
  userId?: number;
}

/** A single call to a company's own system. */
export interface WebhookLog {
  type: WebhookType;
  payload: object;
  isSuccessful: boolean;
  isResponseReceived?: boolean;
  responseStatusCode: number;
  /** In milliseconds. */
  responseTime: number;
  responseBody: string;
  createdAt?: string;
}

export interface WebhookLogSearch {
  limit: number;
  /** Starts at 0. */
  pageNo: number;
  searchField: 'isSuccessful' | 'isResponseReceived' | 'type' | 'all';
  searchValue: boolean | WebhookType;
  startDate: string | null;
  endDate: string | null;
}
