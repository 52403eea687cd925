import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { inTurn } from '@app/core/requests/in.turn';
import { onceOnly } from '@app/core/requests/once.only';
import type { CompanySettings } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';

export const POLICIES_SAVED = 'Blocking Policies updated successfully';

/** Saves a client's blocking policies. If the response is lost, it checks whether they were applied. */
export function policySaver(): (id: number, policies: CompanySettings) => Promise<unknown> {
  const admin = inject(AdminService);
  const saving = onceOnly();
  const takeTurn = inTurn();
  return (id, policies) =>
    takeTurn(['client', id], () =>
      saving.run({
        record: ['client', id],
        send: async () => (await firstValueFrom(admin.createPolicies({ id, ...policies }))) ?? {},
        resultIfDoneByAnyone: async () => {
          const { policy } = await firstValueFrom(admin.getPolicies(id));
          const stored: CompanySettings = { ...policy, ...policy?.companySettings };
          const names = Object.keys(policies) as (keyof CompanySettings)[];
          return names.every((name) => !!stored[name] === !!policies[name]) ? stored : undefined;
        },
        message: POLICIES_SAVED,
      }),
    );
}
