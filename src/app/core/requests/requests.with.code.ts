import { agreedEndpoints, endpoints } from './endpoints';
import { agreedOperatorEndpoints, operatorEndpoints as office } from './operator.endpoints';

const { session, users, companies, bankAccounts, clientWallets, withdrawals, orders, cards, cases } = endpoints;

declare const confirmed: unique symbol;

/**
 * The code with which an operator has confirmed an action. It's empty for clients, who don't need one. Requests that need a
 * code take this type, which callers only get from `ConfirmationModalService`.
 */
export type ConfirmationCode = string & { readonly [confirmed]: true };

/**
 * Requests that the back end accepts from operators only with a valid code. Those that need one only in some cases aren't
 * listed, such as deleting a payout, paying an order from a balance or accepting a bid or a deal. Their routes check this.
 */
export const requestsWithCode = {
  POST: [
    ...[orders.state, orders.toRecipient, orders.toWallet, orders.outward, orders.cancel, office.orders.fromEscrow],
    ...[office.payments.approvals, office.payments.queue, office.requests.walletFreeze],
    ...[clientWallets.transactions, clientWallets.inboundPayments, office.accounts.transfers],
    ...[withdrawals.acknowledge, office.accounts.webhook],
    ...[agreedEndpoints.deals.inward, agreedEndpoints.deals.outward],
    ...[bankAccounts.close, bankAccounts.reopen, agreedEndpoints.plans.move, office.documents.approval],
    ...[users.operators, cards.all],
    ...[session.forgotPassword, users.verificationLink, users.newPassword, companies.passwordMail, cards.replace],
  ],
  PUT: [agreedEndpoints.offers.transfer],
  PATCH: [office.documents.status, agreedEndpoints.offers.one],
  DELETE: [
    users.authenticator,
    ...[
      office.accounts.virtualOne,
      bankAccounts.ibanLink,
      companies.ibans,
      office.roles.one,
      agreedOperatorEndpoints.questions.one,
    ],
    ...[cases.one, cases.template, cases.macro],
  ],
} as const;
