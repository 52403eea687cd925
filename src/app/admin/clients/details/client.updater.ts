import { inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { isSameId } from '@app/core/lists/by.id';
import type { UserRecord } from '@app/core/session/user.record';
import { updateActiveUserObject, updateUser } from '@app/domain/people/clients.action';
import { getActiveUserObject } from '@app/domain/people/clients.state';

/** Updates a client's record with changes that were saved separately, in the list and wherever the client is still open. */
export function clientUpdater(): (client: UserRecord, changes: Partial<UserRecord>) => void {
  const store = inject(Store);
  const activeClient = store.selectSignal(getActiveUserObject);
  return (client, changes) => {
    const isOpen = isSameId(activeClient()?.id, client.id);
    const user = { ...(isOpen ? activeClient()! : client), ...changes };
    store.dispatch(updateUser({ user }));
    if (isOpen) store.dispatch(updateActiveUserObject({ user }));
  };
}
