/*
 * Approves a queued payout, puts it back to pending or removes it, and words a payout for display.
 * Each action hands `money.run` three steps: a check that the payout is still as shown, the
 * request itself, and a lookup that tells from the current record whether the action took effect.
 * The check and the lookup share `read`, which searches the back end's pages for the payout.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';

import { amountText, readAmount } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { findRow } from '@app/core/requests/responses';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { AdminService } from '@app/domain/people/admin.service';
import type { PaymentApproval } from '@app/domain/people/operator.records';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { destinationOf } from '@app/domain/recipients/recipient.changes';
import { moneyActions } from '@app/domain/wallets/money.action';

type Status = 'processing' | 'pending';

/** For example "6,342.54 GBP from Juniper Row to Harbour & Pine". */
export function payoutText({ amount, currency, userRecord, account }: PaymentApproval): string {
  // A missing company or title drops its whole phrase, so no lone "from" or "to" remains.
  const from = userRecord?.company?.companyName;
  const to = AccountUtils.getTitle(account);
  return [amountText(amount, currency?.currencyName), from && `from ${from}`, to && `to ${to}`]
    .filter(Boolean)
    .join(' ');
}

/**
 * Operators' actions on queued payouts. Each is done once, and its result is looked up if the response is lost. If a
 * payout has changed, `show` gets its current record.
 */
export function payoutActions(show: (current: PaymentApproval | undefined) => void = () => undefined) {
  // `payoutActions` must be called in an injection context, because of this line.
  const admin = inject(AdminService);
  const money = moneyActions();

  /** The payout's current record; `undefined` once it has left the queue. */
  function read({ id, vendor, createdAt }: PaymentApproval): Promise<PaymentApproval | undefined> {
    // A missing or unreadable date gives NaN, which is falsy, so the query below then has no date
    // bounds. Otherwise the range is one second wide: a payout queued at 10:00:00.000 is sought up
    // to 10:00:00.999.
    const queuedAt = Date.parse(createdAt ?? '');
    // No status is sent, so that the payout is also found after its status has changed. A payout
    // without a vendor is sought as "Manual".
    const query = {
      listAll: false,
      vendor: JSON.stringify([vendor ?? 'Manual']),
      ...(queuedAt && { dateFrom: queuedAt, dateTo: queuedAt + 999 }),
    };
    return findRow(
      (page) =>
        admin
          .getPaymentApproval({ ...page, ...query })
          .pipe(map(({ approvals: items, metadata }) => ({ items, metadata }))),
      (approval) => isSameId(approval.id, id),
    );
  }

  /** Also compares the destination, as the client may have changed it. */
  const recheck = (payout: PaymentApproval): Promise<Seen<PaymentApproval['id']>> =>
    ensureUnchanged(payout.id, {
      recordLabel: 'payout',
      shown: payout,
      read: () => read(payout),
      // A difference in these values counts as a change; others, such as `updatedAt`, are not
      // compared. A missing account is compared as an empty one.
      dependsOn: ({ status, amount, account }) => [status, readAmount(amount), ...destinationOf(account ?? {})],
      show,
    });

  async function setStatus(payout: PaymentApproval, status: Status, message: string): Promise<void> {
    const { id, reference, amount } = payout;
    await money.run({
      record: ['payout', id],
      check: () => recheck(payout),
      // `seen` is what the check returned, so the request can't be built without it.
      send: async (seen, sendMoneyRequest) => {
        await sendMoneyRequest(
          admin.updateApprovalStatus({ status, paymentStatus: 'manual', reference, amount }, [seen]),
        );
        return true;
      },
      // After an approval, "processing" or "completed" gives true, while "pending" gives
      // `undefined`, as does a payout that is no longer found. After an undo, "pending" alone
      // counts as done.
      resultIfDone: async () => {
        const currentStatus = (await read(payout))?.status;
        // The bank may have completed the payout already.
        return currentStatus === status || (status === 'processing' && currentStatus === 'completed') || undefined;
      },
      message,
    });
  }

  return {
    busy: money.busy,
    approve: (payout: PaymentApproval) => setStatus(payout, 'processing', `Payout of ${payout.reference} approved`),
    undo: (payout: PaymentApproval) =>
      setStatus(payout, 'pending', `Payout of ${payout.reference} is awaiting approval again`),
    // The confirmation code goes along with the deletion; it may be null.
    async remove(payout: PaymentApproval, message: string, code: ConfirmationCode | null): Promise<void> {
      await money.run({
        record: ['payout', payout.id],
        check: () => recheck(payout),
        send: async (id, sendMoneyRequest) => {
          await sendMoneyRequest(admin.deletePaymentApproval({ id }, code));
          return true;
        },
        // The reverse of `setStatus`: here a payout that can't be found means success, and one
        // that is still listed gives `undefined`.
        resultIfDone: async () => !(await read(payout)) || undefined,
        message,
      });
    },
  };
}
