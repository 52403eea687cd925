import type { Order } from '@app/domain/orders/order';
import {
  type TransferRequest,
  type TransferWallet,
  typesMappingEnums as kinds,
} from '@app/domain/wallets/transfer.request';
import { AccountUtils } from '@app/domain/recipients/account.utils';

interface Movement {
  /** Who paid, or was paid. */
  party?: string | null;
  /** The currencies of a conversion. */
  pair?: string;
  /** What is known where neither is. */
  kind?: string;
  reference?: string | null;
}

/**
 * What money that moved is called in every list, and what stands below it: first who paid or was paid. Only a conversion
 * that stays with the client is named after its currencies.
 */
export function movementName({ party, pair, kind, reference }: Movement): { title: string; note: string } {
  const note = [party && pair, reference].filter(Boolean).join(', ');
  return { title: party || pair || kind || '-', note };
}

type Side = { currencyName?: string } | null;

export const pairOf = ({ currencyFrom, currencyTo }: { currencyFrom?: Side; currencyTo?: Side }): string =>
  [currencyFrom, currencyTo].map((currency) => currency?.currencyName ?? '-').join(' to ');

/** Whom a conversion pays; nobody where the money stays with the client. */
export const payeeOf = ({ accountTo }: Partial<Pick<Order, 'accountTo'>>): string =>
  AccountUtils.getTitle(accountTo) || accountTo?.beneficiaryCompanyName || '';

export const orderName = (order: Partial<Order>) =>
  movementName({ party: payeeOf(order), pair: pairOf(order), reference: order.reference });

const isOwn = (wallet?: TransferWallet, companyId?: number) =>
  !!companyId && wallet?.userRecord?.companyId === companyId;

export const isBetweenOwn = ({ type, wallet, toWallet }: TransferRequest, companyId?: number): boolean =>
  type === kinds.WALLET_TO_WALLET && isOwn(wallet, companyId) && isOwn(toWallet, companyId);

/** Who has paid a request, or is paid by it; nobody where that is not known yet. */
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
      const other = isOwn(toWallet, companyId) ? wallet : toWallet;
      return isBetweenOwn(request, companyId) ? '' : (other?.userRecord?.company?.companyName ?? '');
    }
    case kinds.WALLET_TO_ACCOUNT:
      return AccountUtils.getTitle(account);
    default:
      return '';
  }
}
