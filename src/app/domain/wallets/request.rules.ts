import { refundOfRequest } from './refunds';
import { type TransferRequest, type TransferState, type TransferType, typesMappingEnums } from './transfer.request';

const payouts: TransferType[] = ['wallet_to_account', 'card_withdrawal'];
/** Credited once it's known how the client has paid. */
const transfers: TransferType[] = ['account_to_wallet', 'bank_account_to_wallet'];
/** Whether a request settles on its own. The two halves of a conversion between wallets settle with their order. */
const isStandalone = {
  wallet_topup: false,
  wallet_deduction: false,
  wallet_to_account: true,
  card_withdrawal: true,
  wallet_to_wallet: true,
  card_issuing: true,
  freeze: true,
  account_to_wallet: true,
  bank_account_to_wallet: true,
  iban_to_wallet: true,
  card_to_wallet: true,
  pay_by_link_to_wallet: true,
  'admin-initiated': true,
} satisfies Record<TransferType, boolean>;
const standaloneTypes = Object.values(typesMappingEnums).filter((type) => isStandalone[type]);

interface Rule {
  types: readonly TransferType[];
  states: readonly TransferState[];
  /** Not allowed while the payout is in a queue, which would still pay it. */
  isBlockedByQueue?: boolean;
  /** The states that the order of this half may be in. */
  orderStates?: readonly string[];
}

const openStates: TransferState[] = ['requested', 'disputed'];

/** What operators can do with a request to move money into or out of a wallet. */
const rules = {
  complete: { types: [...payouts, ...transfers, 'iban_to_wallet'], states: openStates, isBlockedByQueue: true },
  /** A queued payout has to leave its queue first, as with orders. */
  dispute: { types: standaloneTypes, states: ['requested'], isBlockedByQueue: true },
  delete: { types: standaloneTypes, states: openStates, isBlockedByQueue: true },
  /** Refunds can be partial, with more to follow, and can return money that came back after it had left. */
  refund: { types: payouts, states: [...openStates, 'completed', 'refunded'], isBlockedByQueue: true },
  'settle freeze': { types: ['freeze'], states: openStates },
  'take for order': {
    types: ['wallet_deduction'],
    states: openStates,
    orderStates: ['inward_remittance_pending', 'inward_remittance_disputed'],
  },
  'dispute for order': {
    types: ['wallet_deduction'],
    states: ['requested'],
    orderStates: ['inward_remittance_pending'],
  },
  'pay from order': { types: ['wallet_topup'], states: ['requested'], orderStates: ['inward_remittance_confirmed'] },
} satisfies Record<string, Rule>;
export type RequestAction = keyof typeof rules;

type RequestFields = Pick<TransferRequest, 'type' | 'state' | 'archive' | 'transaction'> &
  Partial<Pick<TransferRequest, 'amount' | 'currency' | 'refunds'>>;

/** What the request itself doesn't show. */
export interface RequestContext {
  isQueued?: boolean;
  /** State of the order that this request is half of; `undefined` while unknown. */
  orderState?: string;
  /** The state of that order and its money, as a sentence. */
  orderPhaseText?: string;
  /** An operator has archived that order. */
  isOrderArchived?: boolean;
}

const stateTexts: Record<TransferState, string> = {
  requested: 'This request has not been completed yet.',
  completed: 'This request has been completed already.',
  disputed: 'This request is disputed.',
  refunded: 'This request has been refunded.',
};

/** The state of a request, as a sentence. */
const requestStateText = ({ state, archive }: Pick<RequestFields, 'state' | 'archive'>): string =>
  archive
    ? 'This request has been deleted.'
    : (stateTexts[state] ?? 'We can’t tell yet where the money for this request is.');

/** Why an action isn't possible, or `undefined` if it is. */
export function requestObstacle(
  request: RequestFields,
  action: RequestAction,
  { isQueued, orderState, orderPhaseText, isOrderArchived }: RequestContext = {},
): string | undefined {
  const { type, state, archive, transaction } = request;
  const { types, states, isBlockedByQueue, orderStates }: Rule = rules[action];
  if (!types.includes(type)) return 'This cannot be done with this kind of request.';
  const isFullyRefunded = state === 'refunded' && refundOfRequest(request)?.remaining === '';
  if (archive || !states.includes(state) || (action === 'refund' && isFullyRefunded)) return requestStateText(request);
  if (action === 'complete' && transfers.includes(type) && !transaction)
    return 'The client hasn’t reported a payment yet.';
  if (isBlockedByQueue && isQueued) return 'This payout is waiting in a queue.';
  if (orderStates && isOrderArchived) return 'The order of this request was archived. It has to be recovered first.';
  if (orderStates && orderState !== undefined && !orderStates.includes(orderState))
    return orderPhaseText ?? 'We can’t tell yet where the money for its order is.';
  return undefined;
}

/** What has to happen before a request can be completed; empty if it can be completed now, or never. */
export function completionObstacle(request: RequestFields): string {
  const { types, states } = rules.complete;
  const isOpen = types.includes(request.type) && states.includes(request.state) && !request.archive;
  return (isOpen && requestObstacle(request, 'complete')) || '';
}

/** The action that completes a request, or `null` if it can't be completed now. */
export function acknowledgeActionLabel(request: RequestFields): 'ACKNOWLEDGE' | 'TRANSFER' | null {
  if (requestObstacle(request, 'complete')) return null;
  return transfers.includes(request.type) ? 'TRANSFER' : 'ACKNOWLEDGE';
}

export const canDispute = (request: RequestFields): boolean => !requestObstacle(request, 'dispute');
export const canDelete = (request: RequestFields): boolean => !requestObstacle(request, 'delete');

/** Whether the money leaves the platform. */
export const isPayout = ({ type }: Pick<TransferRequest, 'type'>): boolean => payouts.includes(type);
