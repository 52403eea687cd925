import { inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { DateUtils } from '@app/core/format/date.utils';
import { fetchAllRows } from '@app/core/requests/responses';
import { onceOnly } from '@app/core/requests/once.only';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import type { CardPostalAddress } from '@app/domain/company-cards/address-fields.component';

interface NewCardUser {
  firstName: string;
  lastName: string;
  email: string;
  /** Dial code, hyphen and number. */
  telephone: string;
  dob: Date | null;
  country: string;
  homeAddress: CardPostalAddress;
  deliveryAddress: CardPostalAddress;
}

export interface KnownCardUser {
  id?: number;
  firstName: string;
  lastName: string;
  /** Whether the person was already in the company. */
  isKnown: boolean;
}

const isSameText = (first = '', second = '') => first.trim().toLowerCase() === second.trim().toLowerCase();

/** Adds people to a company, so that they can have its cards. */
export function newCardUsers() {
  const admin = inject(AdminService);
  const { busy, run } = onceOnly();
  return {
    busy,

    /** Reuses a person who is in the company already, perhaps added for a card that wasn't ordered in the end. */
    async create({ dob, ...person }: NewCardUser, companyId: number): Promise<KnownCardUser> {
      const [countryCode, telephone = ''] = person.telephone.split('-');
      const { email, homeAddress, deliveryAddress } = person;
      const address = [homeAddress, deliveryAddress];
      const profile = { ...person, countryCode, telephone, dob: DateUtils.convertToUTCISO(dob), address };
      const findExisting = async () => {
        const candidates = await fetchAllRows((page) =>
          admin.getClientUsers({ ...page, searchQuery: email }, companyId),
        );
        // Compares the names too: the email address may be a colleague's, who would otherwise get the card. The back end refuses
        // to add another person with the same email address.
        const isSamePerson = ({ profile }: UserRecord) =>
          (['email', 'firstName', 'lastName'] as const).every((key) => isSameText(profile?.[key], person[key]));
        return candidates.filter(isSamePerson).map((user) => ({ ...user, user }));
      };
      let isKnown = false;
      const { user } = await run({
        actionKey: ['add a card user', companyId, email],
        check: async () => (await findExisting()).at(0),
        send: async (existingUser): Promise<{ user: UserRecord }> => {
          isKnown = !!existingUser;
          return existingUser ?? firstValueFrom(admin.saveUserProfile({ profile }, companyId));
        },
        existing: findExisting,
        sent: { profile },
      });
      const { id, firstName = person.firstName, lastName = person.lastName } = user.profile ?? {};
      return { id, firstName, lastName, isKnown };
    },
  };
}
