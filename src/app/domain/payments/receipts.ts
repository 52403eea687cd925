/*
 * Fetches the link of a transfer receipt and hands it to a new tab, with texts for a missing
 * receipt and for a failure. It calls `inject`, so it must be called in an injection context, such
 * as a field initializer.
 */
import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { NewTab } from '@app/core/pages/new.tab';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { messageOf } from '@app/core/requests/failure';
import { TransferRequestService } from './transfer.request.service';

/** Opens the receipt of a request, or shows why there is none. */
export function receipts() {
  const requests = inject(TransferRequestService);
  const tabs = inject(NewTab);
  const action = oneAtATime();
  return {
    busy: action.busy,
    open: (id: number | string) =>
      action.run(() =>
        tabs.openFile(async () => (await firstValueFrom(requests.getTransferReceipt(`${id}`))).link, {
          missing: 'No Receipt Found',
          failed: (failure) => messageOf(failure, 'Some error occurred. Please try again after some time.'),
        }),
      ),
  };
}
