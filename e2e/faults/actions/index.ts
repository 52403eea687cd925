/*
 * Joins the action lists of the separate areas into one flat array. The entries keep their order
 * within a list, and the lists follow each other in the order of the spreads, not of the imports.
 */
import { clientReview } from './client-review';
import type { Action } from '../action';
import { account } from './account';
import { approvals } from './approvals';
import { cards } from './cards';
import { cases } from './cases';
import { classicMoney } from './classic.money';
import { clientDetails } from './client-details';
import { conversions } from './conversions';
import { developerApi } from './developer-api';
import { funding } from './funding';
import { management } from './management';
import { marketplace } from './marketplace';
import { operators } from './operators';
import { orderPayouts } from './order-payouts';
import { orders } from './orders';
import { partners } from './partners';
import { paymentLinks } from './payment-links';
import { payments } from './payments';
import { payoutQueues } from './payout-queues';
import { recipients } from './recipients';
import { registration } from './registration';
import { signIn } from './sign-in';
import { team } from './team';
import { treasury } from './treasury';
import { walletDesk } from './wallet-desk';
import { wallets } from './wallets';

/**
 * A new list needs both an import and a spread here; with the import alone, its actions would be
 * left out without an error. A list spread twice would repeat its actions.
 */
export const actions: Action[] = [
  ...conversions,
  ...payments,
  ...approvals,
  ...funding,
  ...paymentLinks,
  ...cards,
  ...classicMoney,
  ...marketplace,
  ...orders,
  ...orderPayouts,
  ...wallets,
  ...recipients,
  ...signIn,
  ...registration,
  ...team,
  ...operators,
  ...clientDetails,
  ...clientReview,
  ...cases,
  ...treasury,
  ...walletDesk,
  ...payoutQueues,
  ...partners,
  ...management,
  ...account,
  ...developerApi,
];
