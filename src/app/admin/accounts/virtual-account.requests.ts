/*
 * Gathers what operators can request for a virtual account: its transactions, statement, balance,
 * state, withdrawals and closing. The reading methods for transactions share
 * `transactionsBetween`, which picks the account's identifiers and unwraps the answer.
 * `withdrawal` sends nothing itself but describes the action, with its checks and its request, for
 * a caller to run. `currentState` joins two requests into the state against which a decision is
 * rechecked. Methods of the admin service return observables, which are turned into promises here.
 */
import { Service, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { DateUtils } from '@app/core/format/date.utils';
import { isSameId } from '@app/core/lists/by.id';
import { type PageRequest, type PageRows, fetchAllRows } from '@app/core/requests/responses';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { isResponseLost, isNotFound } from '@app/core/requests/failure';
import { type Seen, duplicateCheck } from '@app/core/requests/seen';
import { CSVUtils } from '@app/domain/exports/csv.utils';
import type { MoneyAction } from '@app/domain/wallets/money.action';
import { AdminService } from '@app/domain/people/admin.service';
import { RecipientCheck } from '@app/domain/recipients/recipient.check';
import { type Recipient, ofClient } from '@app/domain/wallets/recipient';
import type { BankAccount, BankTransaction } from '@app/domain/wallets/wallet';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { now } from '@brio/now';

const DAY = 24 * 60 * 60 * 1000;

export type AccountState = Pick<BankAccount, 'status'> & { balance: number | null };

/** Operators' requests about virtual accounts. */
@Service()
export class VirtualAccountRequests {
  private readonly wallets = inject(WalletService);
  private readonly admin = inject(AdminService);
  private readonly recipientCheck = inject(RecipientCheck);
  private readonly checkDuplicates = duplicateCheck();

  /** Returns transactions of the month that contains `day`. */
  transactions(account: BankAccount, day: Date, page: number, pageSize: number): Promise<PageRows<BankTransaction>> {
    return this.transactionsBetween(account, DateUtils.getStartDate(day), DateUtils.getEndDate(day), page, pageSize);
  }

  /** Returns transactions of the last 31 days. */
  latestTransactions(account: BankAccount, page: number, pageSize: number): Promise<PageRows<BankTransaction>> {
    // The start is exactly 31 times 24 hours ago, not the start of a day, and there is no end
    // date.
    return this.transactionsBetween(account, new Date(now() - 31 * DAY), null, page, pageSize);
  }

  /** The bank returns no total: the list ends with an empty page. */
  allTransactions(account: BankAccount, start?: Date | null, end?: Date | null): PageRequest<BankTransaction> {
    return async ({ page, customPageSize }) => ({
      items: await this.transactionsBetween(account, start, end, page, customPageSize),
    });
  }

  async balance({ accountReference, currency }: BankAccount): Promise<number> {
    return (await this.wallets.getBalance(accountReference, 'clearbank', currency.currencyName)).balance;
  }

  /** Saves a month's transactions as a file. */
  async downloadStatement(account: BankAccount, day: Date): Promise<void> {
    // Reads all pages before the file is written, so a failed page means no file rather than a
    // shortened one.
    const transactions = await fetchAllRows(
      this.allTransactions(account, DateUtils.getStartDate(day), DateUtils.getEndDate(day)),
    );
    const name = `Bank Account Statement - ${DateUtils.getMonthName(day)}.csv`;
    CSVUtils.dowloadClearbankTransactionsAsCSV(transactions, name);
  }

  /** The report is emailed to the operator. */
  emailCrimeReport({ userRecordId }: BankAccount): Promise<unknown> {
    // The `!` checks nothing at runtime: callers have to pass an account that has a
    // `userRecordId`.
    return firstValueFrom(this.admin.downloadFincrimeReports(userRecordId!));
  }

  /** `show` gets the current recipient if it has changed or isn't approved, or `undefined` if it was deleted. */
  withdrawal(
    { id: accountId, userRecordId }: Pick<BankAccount, 'id' | 'userRecordId'>,
    amount: number,
    recipient: Recipient,
    show: (current: Recipient | undefined) => void,
  ): MoneyAction<{ id?: number }, Seen<Recipient>> {
    // Reads all pages of the account's requests afresh at each call. It serves both the search for
    // duplicates and `existing`.
    const listRequests = () => fetchAllRows((page) => this.wallets.getVirtualAccountRequests(accountId, page));
    return {
      actionKey: ['withdraw from', accountId, amount, recipient.id],
      // Duplicates are checked first; if that rejects, the recipient isn't checked. The recipient
      // returned here is the one that `send` gets as `seen`.
      check: async () => {
        await this.checkDuplicates(accountId, {
          recordLabel: 'account',
          // Similar means the same recipient and amount. `Number` lets an amount that arrives as
          // the text '50.00' equal 50.
          findSimilar: async () =>
            (await listRequests()).filter(
              (request) => isSameId(request.recipient, recipient.id) && Number(request.amount) === amount,
            ),
          keyOf: ({ id }) => id,
          dateOf: ({ createdAt }) => createdAt,
          describe: () => `The same withdrawal was requested`,
        });
        return this.recipientCheck.ensurePayableAsShown(recipient, ofClient({ userRecordId }), show);
      },
      // The request carries the whole checked recipient, while `sent` below has only its id.
      send: (seen, sendMoneyRequest) =>
        sendMoneyRequest(this.wallets.createVirtualAccountRequests({ amount, accountId, recipient: seen })),
      existing: listRequests,
      sent: { amount, accountId, recipient: recipient.id },
      message: 'Withdraw request submitted',
    };
  }

  /** Returns the current status and balance (`null` if unknown), or `undefined` if the account was deleted. */
  async currentState(shown: BankAccount): Promise<AccountState | undefined> {
    // Both requests start at once, and each handles its own expected failure, as `Promise.all`
    // would reject at the first one.
    const requests = [
      firstValueFrom(this.admin.virtualAccountDetails(shown.id)).catch((failure) => {
        // Only "not found" means that the account was deleted. Other failures must go on, or a
        // server error would look like a deletion.
        if (!isNotFound(failure)) throw failure;
        return undefined;
      }),
      this.balance(shown).catch((failure) => {
        // A lost response says nothing about the balance, so the whole check fails. After other
        // failures the balance is merely unknown, and the status can still be used.
        if (isResponseLost(failure)) throw failure;
        return null;
      }),
    ] as const;
    const [details, balance] = await Promise.all(requests);
    // Without details the result is `undefined`, whatever the balance. If the details lack a
    // status, the shown one is kept, so a recheck finds no change in it.
    return details && { status: details.account.status ?? shown.status, balance };
  }

  /**
   * The `Seen` type asks for an id that has been through a check, so a plain id doesn't fit here
   * or in the next two methods.
   */
  close(id: Seen<BankAccount['id']>, code: ConfirmationCode): Promise<unknown> {
    return this.wallets.closeVirtualAccount(id, code);
  }

  reopen(id: Seen<BankAccount['id']>, code: ConfirmationCode): Promise<unknown> {
    return this.wallets.reopenVirtualAccount(id, code);
  }

  delete(id: Seen<BankAccount['id']>, code: ConfirmationCode): Promise<unknown> {
    return firstValueFrom(this.admin.deleteAdminVirtualAccount(id, code));
  }

  /**
   * The dates are passed on as they are, including `null` and `undefined`.
   */
  private async transactionsBetween(
    account: BankAccount,
    start: Date | null | undefined,
    end: Date | null | undefined,
    page: number,
    pageSize: number,
  ): Promise<PageRows<BankTransaction>> {
    // An account without a `virtualAccountId` is identified by its own `id`.
    const { transactions } = await this.wallets.listVirtualAccountTransactions(
      account.accountReference,
      page,
      pageSize,
      start,
      end,
      account.currency.currencyName,
      account.virtualAccountId ?? account.id,
    );
    return transactions.transactions;
  }
}
