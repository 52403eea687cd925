import { EPaymentLinkStatus, type PaymentLinkDetails } from '../../src/app/domain/payment-links/payment.link';
import type { Wallet } from '../../src/app/domain/wallets/wallet';

const day = (days: number) => new Date(Date.now() + days * 24 * 60 * 60 * 1000).toISOString();

export function createPaymentLink(wallet: Wallet): PaymentLinkDetails {
  return {
    id: 'invoice-2041',
    reference: 'PL-20410',
    status: EPaymentLinkStatus.ACTIVE,
    customerName: 'Iris Calder',
    customerEmail: 'iris@brightwater.example',
    amount: 480,
    walletId: wallet.id,
    wallet,
    userRecord: { companyId: 501, company: { id: 501, companyName: 'Northgate Trading' } },
    paymentPurposeId: 27,
    invoiceReferenceId: '2041',
    invoiceDocumentLink: 'invoice-2041.pdf',
    dueDate: day(14).slice(0, 10),
    expiryDate: day(30).slice(0, 10),
    notifyViaEmailUponGeneration: true,
    notifyViaSmsUponGeneration: false,
    shortenedURL: 'https://pay.lumra.example/invoice-2041',
    isRecurring: false,
    transferRequestId: 8001,
    createdAt: day(-1),
    updatedAt: day(-1),
  };
}
