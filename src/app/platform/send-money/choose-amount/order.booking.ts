import { inject } from '@angular/core';
import { addDays } from 'date-fns';
import { firstValueFrom } from 'rxjs';

import type { ConversionPayment, Order } from '@app/domain/orders/order';
import type { PaymentResponse } from '@app/domain/wallets/wallet.payments';
import type { Wallet } from '@app/domain/wallets/wallet';
import { OrderService } from '@app/domain/orders/order.service';
import { TransferRequestService } from '@app/domain/payments/transfer.request.service';
import { multiply, readAmount } from '@app/core/format/amount';
import type { LiveQuote } from '@app/domain/orders/conversion.utils';
import { newTransfers } from '@app/domain/payments/new.transfers';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { moneyActions } from '@app/domain/wallets/money.action';
import type { UnifiedRequestPayload } from '@app/platform/send-money/send.types';
import { now } from '@brio/now';

/** The payment purpose for money that goes into the client's own wallet. */
const WALLET_TOP_UP = '27';

interface BookingResult {
  reference?: string;
  order: Order;
  lfx_token?: string;
}

/** A transfer between the client's own wallets, displayed as a paid order. It has no order ID to load it by. */
interface WalletTransfer extends Partial<Order> {
  type: 'wallet_transfer';
  fromWalletName?: string | null;
  toWalletName?: string | null;
}

export interface Conversion {
  currencyFrom: number;
  currencyTo: number;
  amountFrom: string;
  amountTo: string;
  quote: LiveQuote;
}

/** Books orders and moves money between the client's wallets, each at most once. */
export function orderBooking() {
  const orders = inject(OrderService);
  const requests = inject(TransferRequestService);
  const bookings = onceOnly();
  const payments = moneyActions();

  const readOrder = async (id: Order['id']) => (await firstValueFrom(orders.getOrderByID(id))).order;
  /** The order was only just booked, so no page has to be updated if it has changed. */
  const changeCheck = (order: Order) => orders.changeCheck(order, () => undefined);
  /** Archives the order of a failed attempt, as another attempt books a new one. */
  const archiveOrder = (order: Order, reason: string) =>
    ensureUnchanged(order.id, changeCheck(order))
      .then((seen) => firstValueFrom(orders.archiveOrder(seen, reason, true)))
      .catch(() => undefined);

  return {
    busy: () => bookings.busy() || payments.busy(),

    /**
     * Books a conversion at its quote. If it `awaitsPayment`, it stays open for a week. With `hasNextStep`, the step that
     * follows at once reports the outcome of both.
     */
    book(conversion: Conversion, awaitsPayment: boolean, hasNextStep: boolean): Promise<BookingResult> {
      const { quote, ...amounts } = conversion;
      const order = {
        ...amounts,
        rate: quote.rateAfterSpread,
        customRate: quote.rateAfterSpread,
        isLiveRate: true,
        isCurrent: true,
        preselectPayment: null,
        customReferenceLabel: null,
        lfx_token: quote.lfx_token,
        spread: multiply(quote.unitSpread, amounts.amountFrom),
        ...(awaitsPayment && { expiry: addDays(now(), 7) }),
      };
      return bookings.run<BookingResult>({
        actionKey: ['book a conversion', amounts],
        send: () => firstValueFrom(orders.createOrder(order)),
        existing: orders.newOrderReader(conversion),
        sent: order,
        message: hasNextStep ? '' : 'Your conversion is booked.',
      });
    },

    /** Makes the client's own wallet the recipient of an order that's paid by bank transfer. */
    async deliverToWallet(order: Order): Promise<Order> {
      const { id } = order;
      const recipient = { accountID: null, deliverToWallet: true, sendEmailToReceipient: false };
      try {
        return await bookings.run({
          record: ['order', id],
          check: () => ensureUnchanged(id, changeCheck(order)),
          send: async (orderID) =>
            (await firstValueFrom(orders.addRecipient({ orderID, ...recipient, purposeId: WALLET_TOP_UP }))).order,
          resultIfDone: async () => {
            const order = await readOrder(id);
            return order.status === 'recipient_added' ? order : undefined;
          },
          message: 'Your order is booked. Open it to see where to send the money.',
        });
      } catch (failure) {
        await archiveOrder(order, 'No recipient was added');
        throw failure;
      }
    },

    /** Pays a booked order from one wallet into another. */
    async convert(order: Order, payment: UnifiedRequestPayload, source: Wallet, target: Wallet): Promise<Order> {
      const wallets = { sourceWalletId: Number(source.id), targetWalletId: Number(target.id) };
      const resultIfDone = async () => {
        const { status, reference } = await readOrder(order.id);
        return status === 'deposit_recorded' ? { reference } : undefined;
      };
      try {
        await payments.run<PaymentResponse, Seen<ConversionPayment>>({
          record: ['order', order.id],
          check: () => ensureUnchanged({ ...payment, ...wallets }, changeCheck(order)),
          send: (seen, sendMoneyRequest) => sendMoneyRequest(orders.convertWithinWalletUnified(seen)),
          resultIfDone,
          message: 'Your money was converted.',
        });
      } catch (failure) {
        await archiveOrder(order, 'It was not converted');
        throw failure;
      }
      const paid = { status: 'deposit_recorded', isInitiatedFromWallet: true, deliverToWallet: true } as const;
      // The order is paid, even if it can't be read now.
      return readOrder(order.id).catch(() => ({ ...order, ...paid, transactionState: 'inward_remittance_confirmed' }));
    },

    /** Moves money between two wallets in the same currency. */
    async transfer(source: Wallet, target: Wallet, amount: string, otp: string): Promise<Order> {
      const numericAmount = readAmount(amount);
      const transferFilter = {
        type: 'wallet_to_wallet',
        toSelf: 'selfOnly',
        walletId: source.id,
        to: [target.id],
      } as const;
      const findNewTransfers = newTransfers(requests, { ...transferFilter, amount: numericAmount });
      const response = await payments.run<PaymentResponse>({
        actionKey: ['move money between own wallets'],
        send: (_, sendMoneyRequest) =>
          sendMoneyRequest(orders.transferWithinWalletUnified(source.id, numericAmount, target.id, otp)),
        existing: findNewTransfers,
        sent: { walletId: source.id, toWalletId: target.id, amount: numericAmount },
        message: 'Your money was moved.',
      });
      const transfer: WalletTransfer = {
        rate: 1,
        type: 'wallet_transfer',
        amountFrom: amount,
        amountTo: amount,
        currencyFrom: source.currency,
        currencyTo: source.currency,
        status: 'deposit_recorded',
        transactionState: 'wallet_transfer_completed',
        isInitiatedFromWallet: true,
        deliverToWallet: true,
        fromWalletName: source.customReferenceLabel,
        toWalletName: target.customReferenceLabel,
      };
      return { ...transfer, ...response, status: transfer.status } as Order;
    },
  };
}
