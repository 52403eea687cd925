import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { isSameId } from '@app/core/lists/by.id';
import type { UserRecord } from '@app/core/session/user.record';
import { updateActiveUserObject, updateUser } from '@app/domain/people/clients.action';
import { getActiveUserObject } from '@app/domain/people/clients.state';

type Changes = Partial<UserRecord>;

/**
 * Updates a client's record with changes that were saved separately, in the list and wherever the client is still open. Changes
 * to a field of a part, such as the company, are a function of the latest record, which may have been saved in the meantime.
 */
export function clientUpdater(): (client: UserRecord, changes: Changes | ((latest: UserRecord) => Changes)) => void {
  const store = inject(Store);
  const activeClient = store.selectSignal(getActiveUserObject);
  return (client, changes) => {
    const isOpen = isSameId(activeClient()?.id, client.id);
    const latest = isOpen ? activeClient()! : client;
    const user = { ...latest, ...(typeof changes === 'function' ? changes(latest) : changes) };
    store.dispatch(updateUser({ user }));
    if (isOpen) store.dispatch(updateActiveUserObject({ user }));
  };
}
