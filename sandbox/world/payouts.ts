/*
 * Takes money out of wallets, either for a bank account or another business (payOut) or to pay for
 * a conversion order (payForConversion). Both find the wallet and run their checks before
 * moveMoney debits it, and only then record the payment, count its use and store its document.
 * That order matters, since a check that refuses after the debit would leave money gone with no
 * record of why. The fee and wallet helpers serve these two paths, and openWallet also creates the
 * wallet a receiving business lacks.
 */
import { fxAmount, totalDue } from '../../src/app/domain/orders/order.amounts';
import type { ConversionPayment, ConversionPayout, Order } from '../../src/app/domain/orders/order';
import { PricingUtils } from '../../src/app/domain/subscriptions/pricing.utils';
import type { PaymentResponse, WalletPaymentRequest } from '../../src/app/domain/wallets/wallet.payments';
import { AccountUtils } from '../../src/app/domain/recipients/account.utils';
import type { Recipient } from '../../src/app/domain/wallets/recipient';
import type { TransferRequest } from '../../src/app/domain/wallets/transfer.request';
import { type Wallet, WalletType } from '../../src/app/domain/wallets/wallet';
import type { UserRecord } from '../../src/app/core/session/user.record';

import { byId } from '../routes/paged';
import { refuse } from '../refuse';
import { demandOrderAllows } from './allowed';
import { feeAbovePlan, planOf, usagesOf } from './company';
import { storeDocument } from './documents';
import { cents, moveMoney, newReference } from './ledger';
import { walletInCurrency } from './locks';
import type { Money } from './money';
import { demandRecipient, demandPaymentAllowed } from './stops';
import type { StoredOrder } from './transfers';
import type { World } from '.';

/** Who receives a payment from a wallet. */
export function receiverOf(money: Money, payment: WalletPaymentRequest) {
  // At most one of the two is set, and neither if the id is unknown, so callers have to deal with
  // a missing receiver.
  const isPayout = payment.paymentType === 'walletPayout';
  return {
    account: isPayout ? byId(money.recipients, payment.targetAccountId) : undefined,
    business: isPayout ? undefined : byId(money.businesses, payment.targetCompanyId),
  };
}

const demandWallet = ({ money }: World, id: number | string) =>
  byId(money.wallets, id) ?? refuse(404, 'There is no such wallet.');

/** The wallet in which a business receives a currency, opened if needed. Businesses without wallets here are paid elsewhere. */
export function receivingWalletOf(world: World, companyId: number | undefined, currencyId: number): Wallet | undefined {
  // One wallet in another currency is enough for a new one to be opened. Without any, the result
  // is undefined, and payOut debits the payer without crediting a wallet.
  const hasWallets = world.money.wallets.some((wallet) => wallet.companyId === companyId);
  return (
    walletInCurrency(world, companyId, currencyId) ??
    (hasWallets ? openWallet(world, companyId, { currencyId }) : undefined)
  );
}

/** Pays a bank account or another business from a wallet. */
export function payOut(
  world: World,
  { id, companyId, company }: Pick<UserRecord, 'id' | 'companyId' | 'company'>,
  payment: WalletPaymentRequest,
): PaymentResponse {
  const { money } = world;
  const source = demandWallet(world, payment.sourceWalletId);
  const { account, business } = receiverOf(money, payment);
  // From here on, a set account is what marks a bank payout. One that got past this point without
  // an account would be recorded as wallet_to_wallet.
  if (payment.paymentType === 'walletPayout') demandRecipient(world, payment.targetAccountId);
  else if (!business) refuse(404, 'This business is not on Lumra any more, and nothing was paid.');
  const reference = newReference('TO');
  const type = account ? 'wallet_to_account' : 'wallet_to_wallet';
  if (account) demandPaymentAllowed(world, 'fromWalletToAccount', source.companyId, { recipient: account });
  // On other plans, the fee is billed later.
  const isFeeDue = !!account && PricingUtils.isFeeDueNow(planOf(world, companyId));
  const overageFee = isFeeDue ? feeAbovePlan(world, companyId, 'LOCAL', source.currency.currencyName) : 0;
  // The debit covers the amount and the fee together, whereas the receiving wallet is credited
  // with the amount alone and the request keeps the two apart.
  moveMoney(world, source, -Number(totalDue(payment.sourceAmount, overageFee)), {
    reference,
    type,
    counterparty: account ? AccountUtils.getTitle(account) : business?.companyName,
    label: payment.customPaymentReference,
  });
  const payer = { id, companyId, company };
  // The target wallet has the source's currency, so the same figure can be credited without a
  // conversion.
  const target = business && receivingWalletOf(world, business.companyId, source.currencyId);
  // Money that stays on the platform arrives without an operator.
  if (target)
    moveMoney(world, target, payment.sourceAmount, {
      reference,
      type,
      counterparty: company?.companyName,
    });
  // A bank payout starts as requested and is completed later; a payment to a business is completed
  // at once. The id counts up from the number of requests, so it stays unique only while none are
  // removed.
  const request: TransferRequest = {
    id: 20_000 + money.requests.length,
    reference,
    companyId,
    userRecord: payer,
    type,
    state: account ? 'requested' : 'completed',
    amount: payment.sourceAmount,
    ...(overageFee && { overageFee }),
    purposeId: payment.purposeId,
    currency: source.currency,
    currencyId: source.currencyId,
    wallet: { ...source, userRecord: payer },
    walletId: source.id,
    createdAt: new Date().toISOString(),
    account,
    customPaymentReference: payment.customPaymentReference,
    ...(business && {
      toWallet: { ...target, userRecord: { companyId: business.companyId, company: business } },
      toWalletId: target?.id,
    }),
  };
  money.requests.unshift(request);
  // Counted after the fee was worked out, so a payment does not count towards its own fee.
  // Payments between businesses are not counted.
  if (account) usagesOf(world, companyId).lumralocalUsages++;
  storeDocument(world, request, payment.supportingDocS3Key);
  return { reference, wallet: source, type, state: request.state };
}

/** Refuses a payment whose amounts differ from the order's. */
export function demandAmounts({ amountFrom, amountTo }: Order, { sourceAmount, targetAmount }: ConversionPayment) {
  // Both sides are converted by cents before they are compared, and a difference in either amount
  // is enough to refuse.
  if (cents(amountFrom) !== cents(sourceAmount) || cents(amountTo) !== cents(targetAmount))
    refuse(409, 'The payment’s amounts do not match this order.');
}

/** The order fields that depend on its recipient: `amountFrom` includes the fee for sending money to a bank. */
export function feeFieldsOf(
  world: World,
  order: Order,
  isToBank = true,
): Partial<Pick<Order, 'amountFrom' | 'overageFee'>> {
  const { companyId, currencyFrom } = order;
  const overageFee = isToBank ? feeAbovePlan(world, companyId, 'INTERNATIONAL', currencyFrom.currencyName) : 0;
  // An order that had a fee and no longer needs one must go on, so that its fee is reset to 0 and
  // amountFrom is worked out again.
  if (!overageFee && !order.overageFee) return {};
  // Starts from fxAmount rather than amountFrom, which may already include an earlier fee.
  return { overageFee, amountFrom: Number(totalDue(fxAmount(order), overageFee)) };
}

/** Pays for a conversion from a wallet, and sets the bank account that receives the money. */
export function payForConversion(world: World, order: StoredOrder, accountTo: Recipient, payment: ConversionPayout) {
  demandOrderAllows(world, order, order.status === 'recipient_added' ? 'pay' : 'pay at once');
  // Compares with the amounts stored on the order, before any fee fields are renewed below. The
  // debit can therefore differ from the sourceAmount that was checked.
  demandAmounts(order, payment);
  const { reference } = order;
  const source = demandWallet(world, payment.sourceWalletId);
  demandPaymentAllowed(world, 'fromWalletToAccount', source.companyId, { recipient: accountTo });
  // With a recipient already added, the order's stored amount is charged as it stands. Otherwise
  // the fee for sending to a bank is worked out now.
  const feeFields = order.status === 'recipient_added' ? {} : feeFieldsOf(world, order);
  const { amountFrom } = { ...order, ...feeFields };
  moveMoney(world, source, -Number(amountFrom), {
    reference,
    type: 'wallet_to_account',
    counterparty: AccountUtils.getTitle(accountTo),
    label: payment.customPaymentReference,
  });
  const now = new Date().toISOString();
  // Changes the stored order itself, after the debit. Money from a wallet needs no wait for a
  // deposit, so the order goes straight to inward_remittance_confirmed, and the payment is
  // appended to its earlier transactions.
  Object.assign(order, {
    ...feeFields,
    status: 'deposit_recorded',
    isInitiatedFromWallet: true,
    inwardTransactionConfirmedAt: now,
    updatedAt: now,
    deliverToWallet: false,
    customPaymentReference: payment.customPaymentReference,
    accountTo,
    depositAccount: accountTo,
    depositAccountId: Number(accountTo.id),
    transactionState: 'inward_remittance_confirmed',
    transactions: [
      ...(order.transactions ?? []),
      {
        mode: 'user_to_escrow',
        transactionID: reference,
        amount: amountFrom,
        isInitiatedFromWallet: true,
        createdAt: now,
      },
    ],
  } satisfies Partial<StoredOrder>);
  usagesOf(world, order.companyId).lumrainternationalUsages++;
  storeDocument(world, order, payment.supportingDocS3Key);
  return { reference, wallet: source };
}

/**
 * Does not look for an existing wallet: a second one in the same currency is opened too, but not
 * as the default. receivingWalletOf therefore searches first.
 */
export function openWallet(
  { money, people }: World,
  companyId: number | undefined,
  request: { currencyId: number; customReferenceLabel?: string },
) {
  const { currencyId, customReferenceLabel } = request;
  const currency = byId(money.currencies, currencyId) ?? refuse(400, 'Choose a currency.');
  // The id and isDefault both depend on the list before the new wallet joins it. With 4 wallets
  // the next id is 705, and ids stay unique only while wallets are never removed.
  const wallet: Wallet = {
    id: 701 + money.wallets.length,
    reference: newReference('W'),
    companyId,
    userRecordId: people.find(({ record }) => record.companyId === companyId)?.record.id,
    balance: '0.00',
    ledgerBalance: '0.00',
    currency,
    currencyId,
    customReferenceLabel,
    type: WalletType.STANDARD,
    isDefault: !money.wallets.some((other) => other.companyId === companyId && other.currencyId === currencyId),
    isArchived: false,
    walletAccounts: [],
  };
  // The stored object itself is returned, so callers work with the wallet in the list and not a
  // copy.
  money.wallets.push(wallet);
  return wallet;
}
