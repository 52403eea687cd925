/*
 * Connects the list's load and refresh actions to the request for payment links, and turns the
 * response or the error into an action for the reducer.
 */
import { inject } from '@angular/core';

import { listEffect } from '@app/core/lists/list.effect';
import type { PagedResponse } from '@app/core/lists/paged.list';
import { PayByLinkService } from './pay-by-link.service';
import * as actions from './paylinks.action';
import { getPaylinks } from './paylinks.feature';
import type { PaymentLinkDetails } from './payment.link';

export const paylinks$ = listEffect<actions.PaylinkQuery, PagedResponse<PaymentLinkDetails>>({
  load: actions.loadPaylinks,
  refresh: actions.refreshPaylinks,
  list: getPaylinks,
  // `inject` needs an injection context, so the service is fetched here rather than in the
  // returned function.
  request: () => {
    const links = inject(PayByLinkService);
    return (query) => links.loadAllPaymentLinks(query);
  },
  set: (payload, query) => actions.setPaylinks({ payload, query }),
  failure: (message) => actions.paylinksLoadFailure({ message }),
  fromStore: actions.loadPaylinksFromStore,
});
