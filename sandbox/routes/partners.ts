/*
 * Answers requests about bank accounts, withdrawals and payment notices from two stores in the
 * shared world: the clients' wallets and payments, and the partner data with the platform's own
 * accounts. A transfer from a platform account changes its stored balance through `book`, while a
 * client's wallet is credited or debited through `moveMoney`, so a transfer to a client uses both.
 * Several handlers look for a platform account first and call `next()` if there is none, which
 * leaves the request to a handler registered later. Refusals rely on `refuse` not returning, since
 * the code after it carries on as if the check had passed.
 */
import { type Context, Hono } from 'hono';

import { agreedEndpoints, endpoints } from '../../src/app/core/requests/endpoints';
import { amountText } from '../../src/app/core/format/amount';
import { agreedOperatorEndpoints, operatorEndpoints as office } from '../../src/app/core/requests/operator.endpoints';
import {
  type WithdrawalActionKey,
  type WithdrawalState,
  actionsFor,
} from '../../src/app/domain/banks/bank-request-card/withdrawal.actions';
import { AccountUtils } from '../../src/app/domain/recipients/account.utils';
import type { PartnerAccount } from '../../src/app/domain/banks/vendors.service';
import type { Order } from '../../src/app/domain/orders/order';
import type { PaymentNotice, PlatformTransfer } from '../../src/app/domain/people/operator.records';
import type { TransferRequest } from '../../src/app/domain/wallets/transfer.request';
import type { BankAccount } from '../../src/app/domain/wallets/wallet';

import type { World } from '../world';
import { demandNewPayment, demandRequestAllows, demandUnchangedState, waitingPayout } from '../world/allowed';
import { cents, demandAmount, moveMoney, newReference } from '../world/ledger';
import { walletOfAccount } from '../world/locks';
import { payIntoWallet } from '../world/exchange-legs';
import { completePayout, completeRequest, completeOrderPayout } from '../world/payment-approvals';
import { type StoredAccount, flutterwaveBanks } from '../world/partners';
import { demandPaymentAllowed } from '../world/stops';
import { refuse } from '../refuse';
import { type WithCaller } from './caller';
import { byId, paged } from './paged';

const { bankAccounts, withdrawals } = endpoints;

/** The state that each decision leads to, and the button for it. */
const decisions: Record<keyof typeof withdrawals, [WithdrawalState, WithdrawalActionKey]> = {
  acknowledge: ['processing', 'transfer'],
  dispute: ['disputed', 'dispute'],
  reject: ['rejected', 'reject'],
  hold: ['hold', 'hold'],
  unhold: ['requested', 'unhold'],
  unfreeze: ['rejected', 'unFreezeTransaction'],
  complete: ['completed', 'markComplete'],
};
/**
 * Maps the filter names in the query to the stored statuses. The account list compares with the
 * result directly, so "Closed" keeps the accounts whose status is "CLOSED".
 */
const statuses: Record<string, string> = { Active: 'ACTIVE', Closed: 'CLOSED' };

/** The platform's accounts at its banks, and the clients' accounts there. */
export function partnerRoutes(world: World) {
  // Both objects are taken once and shared by all handlers below. Replacing a list inside them, as
  // the delete route does with `partners.accounts`, is seen by later requests because the handlers
  // read the property anew.
  const { money, partners } = world;
  const findPlatformAccount = (key: string | undefined) =>
    partners.accounts.find(({ id, accountReference }) => `${id}` === key || accountReference === key);
  // Copies the account without its balance and entries, so the responses built with it carry
  // neither. Both have routes of their own further down.
  const publicAccount = ({
    transactions: _transactions,
    balance: _balance,
    ...account
  }: StoredAccount): PartnerAccount => account;

  /** The platform's own accounts have no wallet that could keep their money. */
  const demandEmpty = ({ balance, currency }: StoredAccount) => {
    // Any balance other than zero refuses, including a negative one. Deleting and closing call
    // this first, whereas reopening does not need it.
    if (cents(balance))
      refuse(409, `Move the ${amountText(balance, currency.currencyName)} out of this account first.`);
  };

  // Builds the list anew from the wallets on each call, so setting a field on an entry does not
  // change the wallet's account. The reference is derived from the id: account 42 becomes "BA-42".
  // An account without a status counts as active, which lets the status filter find it.
  const clientAccounts = (): PartnerAccount[] =>
    money.wallets.flatMap(({ walletAccounts = [], currency, currencyId, companyId }) =>
      walletAccounts.map(({ virtualAccount }) => {
        // A wallet whose company has no person yields an empty object here, so the account is
        // still listed, with its owner's fields undefined.
        const { record } = world.people.find((person) => person.record.companyId === companyId) ?? {};
        return {
          ...virtualAccount,
          accountReference: `BA-${virtualAccount.id}`,
          status: virtualAccount.status ?? 'ACTIVE',
          currency,
          currencyId,
          userRecordId: record?.id,
          userRecord: { company: record?.company },
        };
      }),
    );
  // Changes the balance and adds the matching entry together, so the two stay in step. The sign of
  // the amount gives the direction: -25 is stored as a "DBIT" entry of 25, and 25 as a "CRDT"
  // entry of 25. It checks neither funds nor status, so callers must do that first.
  const book = (account: StoredAccount, amount: number, name: string) => {
    // Adding in whole cents avoids the rounding errors of decimal fractions: 0.1 and 0.2 become 10
    // + 20 = 30 cents, which is stored as 0.3.
    account.balance = (cents(account.balance) + cents(amount)) / 100;
    account.transactions.unshift({
      transactionReference: newReference('MT'),
      transactionTime: new Date().toISOString(),
      debitCreditCode: amount < 0 ? 'DBIT' : 'CRDT',
      counterpartAccount: { identification: { accountName: name } },
      amount: { currency: account.currency.currencyName, instructedAmount: Math.abs(amount) },
      status: 'completed',
    });
  };
  // Orders are searched before transfer requests, so an order wins if both have the reference. The
  // result can be either type, and callers tell them apart by `amountFrom`, which marks an order.
  const findPayment = (reference: string) =>
    [...money.orders, ...money.requests].find((payment) => payment.reference === reference);
  /** Adds the receiving account for money that stays on the platform: the one behind the payee's wallet. */
  const withReceiver = (payment: Order | TransferRequest) => {
    const isOrder = 'amountFrom' in payment;
    if (isOrder ? payment.depositAccount : payment.account) return payment;
    // For a transfer request the receiver is the company behind the target wallet, if it is known.
    // Otherwise, and for orders, it is the payment's own company.
    const ownerId = (!isOrder && payment.toWallet?.userRecord?.companyId) || payment.companyId;
    const currencyId = isOrder ? payment.currencyTo.id : payment.currencyId;
    const wallet = money.wallets.find(
      (candidate) => candidate.companyId === ownerId && candidate.currencyId === currencyId,
    );
    // A wallet without bank accounts leaves all three undefined. The number shown then falls back
    // step by step: account number, IBAN, the wallet's reference, and finally an id from the
    // payment itself, so the field is always filled.
    const { accountNumber, iban, sortCode } = wallet?.walletAccounts?.[0]?.virtualAccount ?? {};
    const receiver = {
      beneficiaryCompanyName: world.people.find(({ record }) => record.companyId === ownerId)?.record.company
        ?.companyName,
      accountNumber: accountNumber ?? iban ?? wallet?.reference ?? `${isOrder ? payment.id : payment.walletId}`,
      nationalId: sortCode,
    };
    // Returns a copy, so looking up a payment does not write the derived receiver into the stored
    // order or request.
    return { ...payment, [isOrder ? 'depositAccount' : 'account']: receiver };
  };
  const findAccount = (c: Context) =>
    findPlatformAccount(c.req.param('id')) ?? refuse(404, 'There is no such account.');

  return new Hono<WithCaller>()
    .get(agreedOperatorEndpoints.vendors.clearbankAccounts, (c) => {
      const { type, filter = '', currency, sort } = c.req.query();
      const all = type === 'Admin' ? partners.accounts.map(publicAccount) : clientAccounts();
      // The first filter returns a new array, so sorting does not reorder the stored accounts. The
      // currency is compared as text because query values are text, and "all" skips that test.
      // Sorting has to come before paging, or each page would only be sorted within itself.
      const matching = all
        .filter(({ status }) => status === statuses[filter])
        .filter(({ currencyId }) => currency === 'all' || `${currencyId}` === currency)
        .sort((a, b) => (a.name ?? '').localeCompare(b.name ?? '') * (sort === 'desc' ? -1 : 1));
      const { items: accounts, metadata } = paged(c, matching);
      return c.json({ accounts, metadata });
    })
    .get(agreedOperatorEndpoints.vendors.realAccounts, (c) =>
      c.json({ accounts: partners.accounts.filter(({ isMCCY }) => isMCCY).map(publicAccount) }),
    )
    .get(agreedOperatorEndpoints.vendors.clearbankTransfers, (c) => {
      const { items: requests, metadata } = paged(
        c,
        partners.withdrawals.filter(({ state }) => state === c.req.query('filter')),
      );
      return c.json({ requests, metadata });
    })
    .on('POST', Object.values(withdrawals) as string[], async (c) => {
      const request = byId(partners.withdrawals, c.req.param('id')) ?? refuse(404, 'There is no such request.');
      // The last segment of the path is used as the key into `decisions`, so each withdrawal path
      // must end with the name of its decision. A path ending in "/unhold" gives the state
      // "requested" and requires the action "unhold".
      const decision = c.req.path.split('/').at(-1) as keyof typeof withdrawals;
      const [state, action] = decisions[decision];
      // Tests the request's present state before anything is changed. A decision that is no longer
      // offered, for example because a colleague was faster, is refused here.
      if (!actionsFor(request).includes(action)) refuse(409, 'Somebody has decided on this request already.');
      if (decision === 'acknowledge') {
        // A missing or unreadable body counts as an empty object, so the check receives an
        // undefined state instead of the request failing while it is parsed.
        demandUnchangedState((await c.req.json().catch(() => ({}))).state, request);
        const { record } = c.get('caller');
        const wallet = walletOfAccount(world, request.account?.id);
        const entry = {
          type: 'wallet_to_account' as const,
          counterparty: AccountUtils.getTitle(request.recipient),
        };
        // The amount has been locked since it was requested, so it doesn't count as available.
        const isLocked = money.accountTransfers.some(({ id }) => id === request.id);
        const payment = { ...entry, reference: request.reference! } as const;
        const recipient = byId(money.recipients, request.recipient?.id);
        // Has to run before `moveMoney`, so that a stopped payment is refused while the wallet is
        // still untouched.
        demandPaymentAllowed(world, 'byOperator', wallet?.companyId, { recipient });
        if (wallet)
          moveMoney(world, wallet, -Number(request.amount), payment, { paymentKind: 'byOperator', isForced: isLocked });
        request.audits = [{ subType: 'Acknowledge Withdrawal Request', userRecord: { profile: record.profile } }];
      }
      // Writes the new state into the stored request itself. For "acknowledge" this comes after
      // the debit, so a refusal on the way leaves the state as it was.
      return c.json({ request: Object.assign(request, { state }) });
    })

    .get(office.accounts.virtual, (c) =>
      c.json({
        accounts: partners.accounts
          .filter(({ status, currency }) => status === 'ACTIVE' && currency.currencyName === c.req.query('currency'))
          .map(publicAccount),
      }),
    )
    .post(office.accounts.virtual, async (c) => {
      const { currencyName, realAccountId: _real, ...details } = await c.req.json();
      const currency = money.currencies.find((candidate) => candidate.currencyName === currencyName);
      if (!currency) return refuse(422, 'Choose a currency.');
      if (findPlatformAccount(details.accountReference)) refuse(409, 'Another account has this reference.');
      // The fixed fields come after the spread details and override them, so a request body can't
      // choose the id, the status or an opening balance.
      const added: StoredAccount = {
        ...details,
        id: 8_100 + partners.accounts.length,
        currency,
        currencyId: currency.id,
        provider: 'Clearbank',
        isAdmin: true,
        status: 'ACTIVE',
        balance: 0,
        transactions: [],
      };
      partners.accounts.push(added);
      return c.json({ account: publicAccount(added) }, 201);
    })
    .post(office.accounts.transfers, async (c) => {
      const { amount, currency, senderVirtualAccountId, receiver } = await c.req.json<PlatformTransfer>();
      const sender = findPlatformAccount(`${senderVirtualAccountId}`) ?? refuse(404, 'There is no such account.');
      if (sender.status === 'CLOSED') refuse(409, 'This account is closed.');
      if (sender.currency.currencyName !== currency) refuse(422, `This account does not hold ${currency}.`);
      demandAmount(amount, sender.currency);
      // Both sides are compared in cents, and an amount equal to the balance is allowed: 100 can
      // leave an account that holds exactly 100.
      if (cents(amount) > cents(sender.balance)) refuse(409, 'There is not enough money on this account.');
      // Matches an account by either its IBAN or its account number. The same test serves the
      // closed check and the search for the receiving platform account and client wallet.
      const isReceiver = ({ iban, accountNumber }: Partial<BankAccount>) =>
        [iban, accountNumber].includes(receiver.accountNumber);
      if (
        [...partners.accounts, ...clientAccounts()].some(
          (account) => isReceiver(account) && account.status === 'CLOSED',
        )
      )
        refuse(409, 'The recipient’s account is closed.');
      // The refusals above come before this first booking because nothing here undoes an entry. If
      // the receiver is neither a platform account nor a client's, the money has left the platform
      // and only this debit is booked.
      book(sender, -amount, receiver.name);
      const receivingAccount = partners.accounts.find(isReceiver);
      if (receivingAccount) book(receivingAccount, amount, sender.name!);
      const wallet = money.wallets.find(({ walletAccounts }) =>
        walletAccounts?.some(({ virtualAccount }) => isReceiver(virtualAccount)),
      );
      // `book` puts new entries first, so this is the reference of the transfer just booked. The
      // client's wallet entry gets the same one, which ties both sides together.
      const reference = sender.transactions[0].transactionReference;
      if (wallet) moveMoney(world, wallet, amount, { reference, type: 'iban_to_wallet', counterparty: 'Lumra' });
      return c.json({ success: true }, 201);
    })
    .get(`${office.accounts.virtualOne}{\\d+}`, (c) => c.json({ account: publicAccount(findAccount(c)) }))
    .patch(office.accounts.virtualOne, async (c) => {
      const account = findAccount(c);
      const { currencyName = account.currency.currencyName, realAccountId: _, ...details } = await c.req.json();
      // The balance is a plain number without a currency, so changing the currency of a filled
      // account would turn 500 of one into 500 of another.
      if (currencyName !== account.currency.currencyName && account.balance)
        refuse(409, 'You can’t change the currency of an account that holds money.');
      const currency =
        money.currencies.find((candidate) => candidate.currencyName === currencyName) ?? account.currency;
      // The currency and its id are assigned after the details, so they override such fields from
      // the body and always belong together. An unknown currency name keeps the present currency.
      return c.json({ account: publicAccount(Object.assign(account, details, { currency, currencyId: currency.id })) });
    })
    .delete(office.accounts.virtualOne, async (c, next) => {
      const account = findPlatformAccount(c.req.param('id'));
      if (!account) return next();
      demandEmpty(account);
      partners.accounts = partners.accounts.filter((other) => other !== account);
      return c.json({ success: true });
    })
    .on('POST', [bankAccounts.close, bankAccounts.reopen], async (c, next) => {
      const account = findPlatformAccount(c.req.param('id'));
      if (!account) return next();
      const isClosed = c.req.path.endsWith('/close');
      if (isClosed) demandEmpty(account);
      account.status = isClosed ? 'CLOSED' : 'ACTIVE';
      return c.json({ success: true });
    })
    .get(bankAccounts.balance, async (c, next) => {
      const account = findPlatformAccount(c.req.param('reference'));
      return account ? c.json({ balance: account.balance }) : next();
    })
    .get(agreedEndpoints.bankAccounts.transactions, async (c, next) => {
      const account = findPlatformAccount(c.req.param('accountId'));
      if (!account) return next();
      const { start, end, page = '1', pageSize = '10' } = c.req.query();
      // ISO times sort as text in the order of time, so plain comparison is enough. Both limits
      // are inclusive, and a missing one leaves that side open.
      const transactions = account.transactions.filter(
        ({ transactionTime }) => (!start || transactionTime >= start) && (!end || transactionTime <= end),
      );
      const from = (Number(page) - 1) * Number(pageSize);
      return c.json({ transactions: { transactions: transactions.slice(from, from + Number(pageSize)) } });
    })
    .get(agreedEndpoints.bankAccounts.statement, (c) => {
      const { year, month = '', currency } = c.req.query();
      // The month is padded to two digits, so "3" ends the key with "-03.csv". The entry goes to
      // the front of the list that the statements route filters by IBAN.
      const key = `${currency}-${year}-${month.padStart(2, '0')}.csv`;
      partners.statements.unshift({ iban: c.req.param('iban'), key });
      return c.json({ success: true }, 202);
    })
    .get(bankAccounts.statements, (c) =>
      c.json({ statements: partners.statements.filter(({ iban }) => iban === c.req.param('iban')) }),
    )
    .get(office.accounts.bankingCircle, (c) => c.json({ accounts: { result: partners.bankingCircle.accounts } }))
    .get(office.accounts.bankingCircleTransactions, (c) => {
      const [page, size] = [Number(c.req.query('PageNumber')), Number(c.req.query('PageSize'))];
      const result = partners.bankingCircle.transactions.slice((page - 1) * size, page * size);
      return c.json({ transactions: { result } });
    })
    .get(office.accounts.flutterwave, (c) =>
      c.json({
        balances: [
          { currency: 'NGN', balance: 184_250_000 },
          { currency: 'KES', balance: 9_120_400 },
          { currency: 'GHS', balance: 412_008.5 },
          { currency: 'USD', balance: 61_300.25 },
        ],
      }),
    )
    .get(agreedOperatorEndpoints.vendors.flutterwaveBanks, (c) =>
      c.json({ banks: flutterwaveBanks[c.req.query('countryCode') ?? ''] ?? [] }),
    )
    .get(agreedOperatorEndpoints.vendors.flutterwave, (c) => {
      const { from, to, status, currency, page = '1', page_size: size = '10', download } = c.req.query();
      // A date without a time includes the whole day.
      const end = to?.length === 10 ? `${to}T23:59:59.999Z` : to;
      const records = partners.flutterwave.filter(
        (record) =>
          (!from || record.created >= from) &&
          (!end || record.created <= end) &&
          (!status || record.status === status) &&
          (!currency || record.currency === currency),
      );
      const items = records.slice((Number(page) - 1) * Number(size), Number(page) * Number(size));
      const kind = c.req.param('kind');
      // A download gets all records that pass the filters as a bare array, whereas the normal
      // answer wraps one page in an object. Page 3 with a size of 10 holds the records at
      // positions 20 to 29.
      if (kind === 'transactions') return c.json({ transactions: download ? records : { transactions: items } });
      return c.json({ [kind.replace('-', '_')]: items });
    })
    .post(agreedOperatorEndpoints.reconciliation.run, (c) => {
      // Only the first difference is reported, and the run succeeds once the list is empty.
      const [difference] = partners.differences;
      return difference ? refuse(409, difference) : c.json({ success: true });
    })

    .get(office.orders.byReference, (c) => {
      // References are compared exactly, so upper case here lets people type them in lower case.
      // An unknown reference is answered with a message in a normal response, not with a refusal.
      const reference = c.req.param('reference').toUpperCase();
      const payment = findPayment(reference);
      return c.json(payment ? { order: withReceiver(payment) } : { message: 'There is no order with this reference.' });
    })
    .post(office.accounts.webhook, async (c) => {
      const notice = await c.req.json<PaymentNotice>();
      const { transaction, metadata, receiver, sender, mode } = notice;
      // The transaction id makes a notice count only once. The notice is stored at the very end,
      // so one that was refused is not taken for a duplicate when it is sent again.
      if (partners.paymentNotices.some((earlier) => earlier.metadata.transactionId === metadata.transactionId))
        refuse(409, 'This transaction has been booked already.');
      if (mode === 'in') {
        // Spaces are removed from the notice's number only, so the stored numbers must be without
        // them for a match.
        const wallet = money.wallets.find(({ walletAccounts }) =>
          walletAccounts?.some(({ virtualAccount: { accountNumber, iban } }) =>
            [accountNumber, iban].includes((receiver.accountNumber ?? '').replace(/\s/g, '')),
          ),
        );
        if (!wallet) return refuse(422, 'No client has this account.');
        if (wallet.currency.currencyName !== transaction.currency)
          refuse(422, `This account takes ${wallet.currency.currencyName}.`);
        demandAmount(transaction.amount, wallet.currency);
        demandNewPayment(world, metadata.transactionId);
        const [amount, counterparty] = [Number(transaction.amount), sender.name ?? undefined];
        // Shared by the wallet's ledger entry and the completed request below, so both carry the
        // transaction id as their reference.
        const entry = { type: 'iban_to_wallet', reference: metadata.transactionId } as const;
        moveMoney(world, wallet, amount, { ...entry, counterparty });
        money.requests.unshift({
          ...entry,
          state: 'completed',
          id: 20_000 + money.requests.length,
          companyId: wallet.companyId,
          walletId: wallet.id,
          wallet,
          amount,
          currency: wallet.currency,
          currencyId: wallet.currencyId,
          transactionSettlementResponse: { ultimateDebitorName: counterparty },
          createdAt: new Date().toISOString(),
        });
      } else {
        const payment =
          findPayment(metadata.lumraReference ?? '') ?? refuse(404, 'There is no order with this reference.');
        // Looked up before the reference leaves the queue, because the result decides the branch
        // below: a waiting payout is completed as such, and only without one does the type of
        // payment matter.
        const queuedPayout = waitingPayout(world, payment.reference);
        // The payout has been made, so it leaves the queue.
        world.routingQueue.delete(payment.reference);
        if (queuedPayout) completePayout(world, queuedPayout);
        else if ('amountFrom' in payment) {
          // An order is paid either into the client's wallet or out to a bank account. Both
          // functions take the same arguments, so the bank's transaction id is passed on in either
          // case.
          const payOut = payment.deliverToWallet ? payIntoWallet : completeOrderPayout;
          payOut(world, payment, { transactionID: metadata.transactionId });
        } else {
          demandRequestAllows(world, payment, 'complete');
          completeRequest(world, payment);
        }
      }
      partners.paymentNotices.unshift(notice);
      return c.json({ success: true });
    });
}
