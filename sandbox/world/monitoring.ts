/*
 * Builds sample monitoring results, keyed by payment reference. Ages are kept as hours before now
 * and become timestamps when createMonitoring runs, so the samples stay recent: 0.3 hours becomes
 * a check made 18 minutes ago. Each call returns a new map, so changes to one don't reach another.
 */
import type { MonitoredTransaction } from '../../src/app/domain/people/operator.records';

type Report = MonitoredTransaction['report'] & { checkedAt: string };

const HOUR = 60 * 60 * 1000;
/** Reference, result, reason, score, hours ago. */
const sampleReports: [string, string, string, number, number][] = [
  ['TO-52310', 'in_review', 'First deposit from this sender', 41, 0.3],
  ['EN-73305', 'in_review', 'Ten times the usual amount', 68, 31],
  ['EN-73287', 'flagged', 'Sender and client have different names', 74, 1.6],
  ['TO-52359', 'flagged', 'Recipient changed on the day of the payout', 71, 6],
  ['EN-73293', 'rejected', 'The recipient’s bank is on a watch list', 93, 5],
  ['TO-52331', 'in_review', 'Third payment in an hour', 52, 9],
];

/** The results of transaction monitoring, by reference. Payments that aren't listed were accepted. */
export const createMonitoring = () =>
  new Map<string, Report>(
    sampleReports.map(([reference, state, reason, riskScore, hours]) => [
      reference,
      { state, reason, riskScore, checkedAt: new Date(Date.now() - hours * HOUR).toISOString() },
    ]),
  );
