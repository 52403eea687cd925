/*
 * Supplies sample webhook settings and delivery logs for one company. Settings are grouped by
 * company id, while logs form a flat list in which each entry names its company. A log's position
 * decides its type, outcome and age, and the outcome then sets the status, body and response time
 * together, so that they agree.
 */
import type { WebhookLog, WebhookSetting, WebhookType } from '../../src/app/profile/api/webhooks/webhook';

export type StoredWebhookLog = WebhookLog & { companyId: number };

const HOUR = 60 * 60 * 1000;
/**
 * Settings and logs refer to these by position, so reordering them changes both.
 */
const types: WebhookType[] = ['PAYMENT_STATUS_CHANGE', 'FX_STATUS_CHANGE', 'BENEFICIARY_STATUS_CHANGE'];

/** By company id. */
export const createWebhookSettings = (): Record<string, WebhookSetting[]> => ({
  501: [
    { type: types[0], url: 'https://erp.northgate.example/hooks/payments', enabled: false, userId: 101 },
    { type: types[1], url: 'https://erp.northgate.example/hooks/conversions', enabled: false, userId: 101 },
  ],
});

/** Newest first. */
export const createWebhookLogs = (): StoredWebhookLog[] =>
  Array.from({ length: 24 }, (_, index) => {
    // Indexes 1, 4, 7 and so on are conversions, the others payments. The third type doesn't occur
    // in the logs.
    const type = types[index % 3 === 1 ? 1 : 0];
    // Index 4 gets no response, 2, 11 and 20 are refused, and the other 20 are accepted.
    const outcome = index === 4 ? 'silent' : index % 9 === 2 ? 'refused' : 'accepted';
    // Status 0 stands for no response at all, in line with isResponseReceived being false.
    const status = { silent: 0, refused: 503, accepted: 200 }[outcome];
    return {
      companyId: 501,
      type,
      payload: { type, reference: `${type === types[1] ? 'EN' : 'TO'}-${48_120 - index * 7}`, status: 'completed' },
      isSuccessful: outcome === 'accepted',
      isResponseReceived: outcome !== 'silent',
      responseStatusCode: status,
      responseTime: outcome === 'silent' ? 5000 : 96 + index * 11,
      responseBody: { silent: '', refused: 'Service Unavailable', accepted: '{"received":true}' }[outcome],
      createdAt: new Date(Date.now() - (5 + index * 19) * HOUR).toISOString(),
    };
  });
