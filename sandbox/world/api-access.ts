/*
 * Supplies the initial data of the developer API: access settings by user record id, clients with
 * their keys, and results of test cases. Each call builds new objects, so changing one result
 * doesn't affect the next.
 */
import type { ApiAccess, ApiClient, ApiTestCase } from '../../src/app/core/session/session';

const DAY = 24 * 60 * 60 * 1000;
const accessEntry = (userId: number, ips: string[]): [number, Required<ApiAccess>] => [
  userId,
  { id: 40 + userId, userId, rateLimit: 60, isApiEnabled: true, permission: 'read', ips },
];

/** Access to the developer API, by user record id. */
export const createApiAccess = () => new Map([accessEntry(101, ['203.0.113.7', '2001:db8::7'])]);

export const createApiClients = (): (ApiClient & { apiKey: string })[] => [
  { id: 7301, userRecordId: 101, apiKey: 'lmr_sandbox_erp', status: 'active' },
  { id: 7302, userRecordId: 101, apiKey: 'lmr_sandbox_reports', status: 'inactive' },
];

/**
 * Rows run from newest to oldest: the first gets id 3 and a time two days ago, the last id 1 and
 * four days ago.
 */
export const createTestCases = (): (ApiTestCase & { companyId: number })[] =>
  (
    [
      ['Read wallets', 'passed', ''],
      ['Read recipients', 'passed', ''],
      ['Read balances', 'failed', 'There is no such list.'],
    ] as const
  ).map(([name, status, message], index) => ({
    id: 3 - index,
    companyId: 501,
    name,
    status,
    message,
    updatedAt: new Date(Date.now() - (index + 2) * DAY).toISOString(),
  }));
