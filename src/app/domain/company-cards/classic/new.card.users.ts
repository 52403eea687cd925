import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { DateUtils } from '@app/core/format/date.utils';
import { everyRow } from '@app/core/requests/answers';
import { onceOnly } from '@app/core/requests/once.only';
import { AdminService } from '@app/domain/people/admin.service';
import type { CardPostalAddress } from '@app/domain/company-cards/address-fields.component';

interface NewCardUser {
  firstName: string;
  lastName: string;
  email: string;
  /** The dial code, a hyphen and the number. */
  telephone: string;
  dob: Date | null;
  country: string;
  homeAddress: CardPostalAddress;
  deliveryAddress: CardPostalAddress;
}

/** Makes people known to a company, who then can have its cards. */
export function newCardUsers() {
  const admin = inject(AdminService);
  const { busy, run } = onceOnly();
  return {
    busy,

    /** Gives the id of the new person. */
    async create({ dob, ...person }: NewCardUser, companyId: number): Promise<number | undefined> {
      const [countryCode, telephone = ''] = person.telephone.split('-');
      const { email, homeAddress, deliveryAddress } = person;
      const address = [homeAddress, deliveryAddress];
      const profile = { ...person, countryCode, telephone, dob: DateUtils.convertToUTCISO(dob), address };
      const { user } = await run({
        what: ['add a card user', companyId, email],
        send: () => firstValueFrom(admin.saveUserProfile({ profile }, companyId)),
        existing: async () => {
          const found = await everyRow((page) => admin.getClientUsers({ ...page, searchQuery: email }, companyId));
          return found.filter(({ profile }) => profile?.email === email).map((user) => ({ ...user, user }));
        },
        sent: { profile },
      });
      return user.profile?.id;
    },
  };
}
