import { inject } from '@angular/core';

import { NewTab } from '@app/core/pages/new.tab';
import { messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { TransactionHistoryService } from '@app/domain/history/transaction-history.service';

const FAILED = 'Some error occurred while downloading transaction receipt. Please try again.';

/** Opens the receipt of an order, or of another payment with a reference, or says why there is none. */
export function orderReceipts() {
  const history = inject(TransactionHistoryService);
  const tabs = inject(NewTab);
  const action = oneAtATime();
  return {
    busy: action.busy,
    open: (reference: string, userRecordId: number | null = null) =>
      action.run(() =>
        tabs.openFile(
          async () => (await history.getTransactionDetails(reference, userRecordId, reference)).response?.link,
          { missing: 'There is no receipt for this payment yet.', failed: (failure) => messageOf(failure, FAILED) },
        ),
      ),
  };
}
