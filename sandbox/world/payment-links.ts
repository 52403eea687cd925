/*
 * Builds a fixed set of sample payment links whose dates count from the moment of the call, so
 * they look equally recent on any day. For each row, createPaymentLinks finds a wallet in the
 * row's currency, works out when the link expires and when it last changed, and adds charge
 * details if it was paid through the link. Two separate lists of codes tell which rows were paid
 * by hand and which recur monthly, so a code changed in a row has to change there too.
 */
import {
  EPaymentLinkStatus as Status,
  PaymentFrequencies,
  type PaymentLinkDetails,
} from '../../src/app/domain/payment-links/payment.link';
import type { Wallet } from '../../src/app/domain/wallets/wallet';
import { purposes } from './documents';

/**
 * Negative days lie in the past: -1 is this time yesterday.
 */
const daysFromNow = (days: number) => new Date(Date.now() + days * 24 * 60 * 60 * 1000).toISOString();
/**
 * The first ten characters of an ISO time are its UTC date, which can differ from the local one
 * around midnight.
 */
const dateFromNow = (days: number) => daysFromNow(days).slice(0, 10);

/** The end of a payment link's address, which nobody can guess. */
export const newCode = () => Math.random().toString(36).slice(2, 10).padEnd(8, '7');

/** Code, payer, email address, amount, currency, status, purpose, invoice, creation and due day counted from today. */
const sampleLinks: [string, string, string, number, string, Status, number, string, number, number][] = [
  ['k7qm2x4c', 'Iris Calder', 'iris@brightwater.example', 480, 'GBP', Status.ACTIVE, 21, '2041', -1, 14],
  ['t4wn9z1b', 'Tom Ashby', 'accounts@kestrelretail.example', 3975, 'GBP', Status.ACTIVE, 21, '20598', -2, 9],
  ['h2vd8s6f', 'Léa Bonnard', 'lea@atelierbonnard.example', 1260.5, 'EUR', Status.ACTIVE, 22, '20571', -3, 4],
  ['p9xc3r7j', 'Orla Quinn', 'orla@dunmore.example', 742.8, 'EUR', Status.PAID, 21, '20562', -9, -2],
  ['m5ky1g8t', 'Harbour & Pine Inc.', 'ap@harbourpine.example', 2140, 'USD', Status.PAID, 22, '20549', -16, -8],
  ['b8zf6w2n', 'Pennine Print Works', 'office@pennineprint.example', 310, 'GBP', Status.PAID, 21, '20531', -23, -12],
  ['d3ls7q5v', 'Severn Valley Dairy', 'ledger@severndairy.example', 96.4, 'GBP', Status.EXPIRED, 21, '20520', -40, -26],
  [
    'w6jr4c9k',
    'Tallow & Finch Studio',
    'hello@tallowfinch.example',
    850,
    'GBP',
    Status.CANCELLED,
    22,
    '20514',
    -44,
    -30,
  ],
  ['f1tb5m3x', 'Quayside Storage', 'rent@quayside.example', 425, 'GBP', Status.ACTIVE, 24, '', -5, 6],
  ['q8gn2h7z', 'Quayside Storage', 'rent@quayside.example', 425, 'GBP', Status.PAID, 24, '', -35, -24],
  ['c4pv9d6s', 'Alina Marsh', 'alina@marshandco.example', 1890, 'GBP', Status.EXPIRED, 22, '20486', -61, -47],
  ['z7xk3f1w', 'Brightwater Foods', 'iris@brightwater.example', 615.25, 'GBP', Status.PAID, 21, '20477', -66, -55],
];
/** These were settled another way, and marked as paid by hand. */
const markedAsPaid = ['b8zf6w2n'];
/**
 * Links with these codes get a monthly frequency with its occurrence and duration; the others are
 * one-time and have neither.
 */
const monthlyLinks = ['f1tb5m3x', 'q8gn2h7z'];

export function createPaymentLinks(wallets: Wallet[]): PaymentLinkDetails[] {
  return sampleLinks.map(
    ([id, customerName, customerEmail, amount, code, status, purposeId, invoice, creationDay, dueDay], index) => {
      // Takes the first default wallet in the currency, whichever company owns it. The wallets
      // passed in must include a default one for GBP, EUR and USD, or reading wallet.id below
      // throws.
      const wallet = wallets.find(({ currency, isDefault }) => currency.currencyName === code && isDefault)!;
      const isCharged = status === Status.PAID && !markedAsPaid.includes(id);
      // Clients choose both dates when they create the link.
      const expiryDay = dueDay + [10, 12, 9][index % 3];
      // The day of the last change follows from the status. For d3ls7q5v, at index 6, the expiry
      // day is -26 + 10 = -16, so it changed on day -15; p9xc3r7j was due on day -2 and paid on
      // day -3.
      const lastChange = {
        [Status.ACTIVE]: creationDay,
        [Status.PAID]: dueDay - 1,
        [Status.EXPIRED]: expiryDay + 1,
        [Status.CANCELLED]: dueDay,
      };
      // Numbers come from a row's position: the fourth row gets PL-20407, transaction 9103 and
      // transfer request 8003. A row inserted higher up shifts them all.
      return {
        id,
        reference: `PL-${20_410 - index}`,
        status,
        customerName,
        customerEmail,
        amount,
        walletId: wallet.id,
        wallet,
        userRecord: { companyId: 501, company: { id: 501, companyName: 'Northgate Trading' } },
        paymentPurposeId: purposeId,
        paymentPurpose: { documentType: purposes.find((purpose) => purpose.id === purposeId) },
        ...(invoice && { invoiceReferenceId: invoice, invoiceDocumentLink: `invoice-${invoice}.pdf` }),
        dueDate: dateFromNow(dueDay),
        expiryDate: dateFromNow(expiryDay),
        paymentReminder: '1,3',
        notifyViaEmailUponGeneration: true,
        notifyViaSmsUponGeneration: false,
        shortenedURL: '',
        isRecurring: monthlyLinks.includes(id),
        ...(monthlyLinks.includes(id)
          ? { paymentFrequency: PaymentFrequencies.MONTHLY, occurrence: 1, duration: 6 }
          : { paymentFrequency: PaymentFrequencies.ONE_TIME }),
        ...(isCharged && {
          transactionId: 9100 + index,
          transaction: { updatedAt: daysFromNow(lastChange[status]) },
          transferRequestId: 8000 + index,
        }),
        createdAt: daysFromNow(creationDay),
        updatedAt: daysFromNow(lastChange[status]),
      };
    },
  );
}
