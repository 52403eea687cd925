/*
 * Connects the actions of the template list to the server through `listEffect`: load and refresh
 * lead to a request, and its outcome becomes `setTemplates` or `templatesLoadFailure`.
 */
import { inject } from '@angular/core';

import { listEffect } from '@app/core/lists/list.effect';
import type { PagedResponse } from '@app/core/lists/paged.list';
import type { NotificationTemplate } from '@app/domain/messages/notification.template';
import { AdminService } from '@app/domain/people/admin.service';
import {
  type TemplateQuery,
  getTemplates,
  loadTemplates,
  loadTemplatesFromStore,
  refreshTemplates,
  setTemplates,
  templatesLoadFailure,
} from './templates.feature';

export const templates$ = listEffect<TemplateQuery, PagedResponse<NotificationTemplate>>({
  load: loadTemplates,
  refresh: refreshTemplates,
  list: getTemplates,
  // `inject` needs an injection context, so it is called in the outer function and not for each
  // query.
  request: () => {
    const admin = inject(AdminService);
    return (query) => admin.getTemplates(query);
  },
  set: (payload, query) => setTemplates({ payload, query }),
  failure: (message) => templatesLoadFailure({ message }),
  fromStore: loadTemplatesFromStore,
});
