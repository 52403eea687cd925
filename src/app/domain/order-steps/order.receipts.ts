import { inject } from '@angular/core';

import { NewTab } from '@app/core/pages/new.tab';
import { messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';

const FAILED = 'Some error occurred while downloading proof of accounts. Please try again.';

/**
 * Opens the receipt of an order, or of another payment with a reference, or says why there is none: in the server's words,
 * else in those given.
 */
export function orderReceipts(failed = FAILED) {
  const history = inject(TransactionHistoryService);
  const tabs = inject(NewTab);
  const action = oneAtATime();
  return {
    busy: action.busy,
    /** A trade is found by its `key`, in which its offer stands too. */
    open: (reference: string, userRecordId: number | string | null = null, key = reference) =>
      action.run(() =>
        tabs.openFile(async () => (await history.getTransactionDetails(reference, userRecordId, key)).response?.link, {
          missing: 'There is no receipt for this payment yet.',
          failed: (failure) => messageOf(failure, failed),
        }),
      ),
  };
}
