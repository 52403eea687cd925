import { inject } from '@angular/core';

import { NewTab } from '@app/core/pages/new.tab';
import { messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';

const FAILED = 'Some error occurred while downloading proof of accounts. Please try again.';

/** Opens the receipt of an order or another payment. If that fails, shows the server's message or `fallbackMessage`. */
export function orderReceipts(fallbackMessage = FAILED) {
  const history = inject(TransactionHistoryService);
  const tabs = inject(NewTab);
  const action = oneAtATime();
  return {
    busy: action.busy,
    /** The receipt of a trade is found by `key`, which also contains the offer. */
    open: (reference: string, userRecordId: number | string | null = null, key = reference) =>
      action.run(() =>
        tabs.openFile(async () => (await history.getTransactionDetails(reference, userRecordId, key)).response?.link, {
          missing: 'There is no receipt for this payment yet.',
          failed: (failure) => messageOf(failure, fallbackMessage),
        }),
      ),
  };
}
