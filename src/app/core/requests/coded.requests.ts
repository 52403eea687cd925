import { agreed, endpoints } from './endpoints';
import { agreedOperatorEndpoints, operatorEndpoints as office } from './operator.endpoints';

const { session, users, companies, bankAccounts, clientWallets, withdrawals, orders, cards, cases } = endpoints;

declare const held: unique symbol;

/**
 * The code with which an operator has confirmed an action; of clients, who type a phrase instead, it is empty. Requests that
 * need it take it: who has not asked by `showWithCode` has none.
 */
export type ConfirmationCode = string & { readonly [held]: true };

/**
 * What the back end does for operators only with a code that still holds. Where just some steps need one for a request, as
 * to delete a payout, to pay an order from a balance or to accept a bid or a deal, the route decides by what is asked.
 */
export const codedRequests = {
  POST: [
    ...[orders.state, orders.toRecipient, orders.toWallet, orders.outward, orders.cancel, office.orders.fromEscrow],
    ...[office.payments.approvals, office.payments.queue, office.requests.walletFreeze],
    ...[clientWallets.transactions, clientWallets.inboundPayments, office.accounts.transfers],
    ...[withdrawals.acknowledge, office.accounts.webhook],
    ...[agreed.deals.inward, agreed.deals.outward],
    ...[bankAccounts.close, bankAccounts.reopen, agreed.plans.move, office.documents.approval],
    ...[users.operators, cards.all],
    ...[session.forgotPassword, users.verificationLink, users.newPassword, companies.passwordMail, cards.replace],
  ],
  PUT: [agreed.offers.transfer],
  PATCH: [office.documents.status, agreed.offers.one],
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
