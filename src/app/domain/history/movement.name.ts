import { type Order, recipientAccountOf } from '@app/domain/orders/order';
import {
  type TransferRequest,
  type TransferWallet,
  typesMappingEnums as kinds,
} from '@app/domain/wallets/transfer.request';
import { AccountUtils } from '@app/domain/recipients/account.utils';

interface Movement {
  /** The payer or payee. */
  party?: string | null;
  /** The currency pair of a conversion. */
  pair?: string;
  /** Shown if neither is known. */
  kind?: string;
  reference?: string | null;
}

/**
 * The title and note of a movement in lists. The title is the payer or payee; a conversion that stays with the client is named
 * after its currencies.
 */
export function movementName({ party, pair, kind, reference }: Movement): { title: string; note: string } {
  const note = [party && pair, reference].filter(Boolean).join(', ');
  return { title: party || pair || kind || '-', note };
}

type NamedCurrency = { currencyName?: string } | null;

interface CurrencyPair {
  currencyFrom?: NamedCurrency;
  currencyTo?: NamedCurrency;
}

export const pairOf = ({ currencyFrom, currencyTo }: CurrencyPair): string =>
  [currencyFrom, currencyTo].map((currency) => currency?.currencyName ?? '-').join(' to ');

/** The recipient of a conversion; empty if the money stays with the client. */
export function payeeOf(order: Partial<Order>): string {
  const account = recipientAccountOf(order);
  return AccountUtils.getTitle(account) || account?.beneficiaryCompanyName || '';
}

export const orderName = (order: Partial<Order>) =>
  movementName({ party: payeeOf(order), pair: pairOf(order), reference: order.reference });

const isOwn = (wallet?: TransferWallet, companyId?: number) =>
  !!companyId && wallet?.userRecord?.companyId === companyId;

export const isBetweenOwn = ({ type, wallet, toWallet }: TransferRequest, companyId?: number): boolean =>
  type === kinds.WALLET_TO_WALLET && isOwn(wallet, companyId) && isOwn(toWallet, companyId);

/**
 * The payer or payee of a request, or the last digits of the card that paid. Empty if unknown, and for transfers between the
 * client's own wallets.
 */
export function partyOf(request: TransferRequest, companyId?: number): string {
  const { userRecord, state, cardTopUpRequest, transactionSettlementResponse, account, wallet, toWallet } = request;
  switch (request.type) {
    case kinds.ACCOUNT_TO_WALLET:
      return userRecord?.company?.companyName ?? '';
    case kinds.CARD_TO_WALLET:
      return (state === 'completed' && cardTopUpRequest?.hashedCardNumber?.slice(10)) || '';
    case kinds.IBAN_TO_WALLET:
      return transactionSettlementResponse?.ultimateDebitorName ?? '';
    case kinds.WALLET_TO_WALLET: {
      const otherWallet = isOwn(toWallet, companyId) ? wallet : toWallet;
      return isBetweenOwn(request, companyId) ? '' : (otherWallet?.userRecord?.company?.companyName ?? '');
    }
    case kinds.WALLET_TO_ACCOUNT:
      return AccountUtils.getTitle(account);
    default:
      return '';
  }
}
