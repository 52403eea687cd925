import { createSelector } from '@ngrx/store';

import type { UserRecord } from '@app/core/session/user.record';
import { isSameId } from '@app/core/lists/by.id';
import { openedFeature } from '@app/core/state/feature';

/** The clients that an operator has listed, and the selected one. */
export interface AdminClientsState {
  items: UserRecord[];
  activeUserId?: number | string | null;
  /** The full record of the client under review. */
  activeUser?: UserRecord | null;
}

export const ADMIN_CLIENTS_FEATURE = 'Admin Clients';

export const getFeature = openedFeature<AdminClientsState>(ADMIN_CLIENTS_FEATURE);
export const getItems = createSelector(getFeature, (clients) => clients?.items);

export const getActiveItem = createSelector(getFeature, (clients) =>
  clients?.items.find(({ id }) => isSameId(id, clients.activeUserId)),
);
export const getActiveUserObject = createSelector(getFeature, (clients) => clients?.activeUser);
