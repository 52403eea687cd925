import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { inTurn } from '@app/core/requests/in.turn';
import { OnceOnly } from '@app/core/requests/once.only';
import type { CompanySettings } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';

export const POLICIES_SAVED = 'Blocking Policies updated successfully';

/**
 * Saves a client's blocking policies. If the response is lost, it checks whether they were applied. Others can be saved in the
 * meantime, so this uses the service: `onceOnly` would ignore them.
 */
export function policySaver(): (id: number, policies: CompanySettings) => Promise<unknown> {
  const admin = inject(AdminService);
  const once = inject(OnceOnly);
  const hasLeftPage = watchPageLeave();
  const takeTurn = inTurn();
  return (id, policies) =>
    takeTurn(['client', id], () =>
      once.run(
        {
          record: ['client', id, ...Object.keys(policies)],
          send: async () => (await firstValueFrom(admin.createPolicies({ id, ...policies }))) ?? {},
          resultIfDoneByAnyone: async () => {
            const { policy } = await firstValueFrom(admin.getPolicies(id));
            const stored: CompanySettings = { ...policy, ...policy?.companySettings };
            const names = Object.keys(policies) as (keyof CompanySettings)[];
            return names.every((name) => !!stored[name] === !!policies[name]) ? stored : undefined;
          },
          message: POLICIES_SAVED,
        },
        () => !hasLeftPage(),
      ),
    );
}
