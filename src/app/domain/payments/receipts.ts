import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { NewTab } from '@app/core/pages/new.tab';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { TransferRequestService } from './transfer.request.service';

/** Opens the receipt of a request, or says why there is none. */
export function receipts() {
  const requests = inject(TransferRequestService);
  const toaster = inject(ToasterService);
  const tabs = inject(NewTab);
  const action = oneAtATime();
  return {
    busy: action.busy,
    open: (id: number | string) =>
      action.run(async () => {
        try {
          const { link } = await firstValueFrom(requests.getTransferReceipt(`${id}`));
          if (link) tabs.open(link);
          else toaster.error('No Receipt Found');
        } catch (failure) {
          toaster.error(messageOf(failure, 'Some error occurred. Please try again after some time.'));
        }
      }),
  };
}
