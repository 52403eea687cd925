/*
 * Lists the approved people of a company as options for a card's user, and turns a chosen officer
 * into plain personal details and a home address. `cardUsers` must be called in an injection
 * context; its signals all derive from one resource, which loads again when the query changes. The
 * other two functions are pure and fill gaps in the officer's record.
 */
import { Signal, computed, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';

import { fullNameOf } from '@app/core/helpers/full.name';
import { messageOf } from '@app/core/requests/failure';
import { readDate } from '@app/core/format/read.date';
import { EShareholderType } from '@app/domain/onboarding/shareholder.type';
import { type Officer, SupplementaryUsersService } from '@app/domain/onboarding/supplementary.users.service';
import { emptyAddress } from './address-fields.component';

/** The people in a company who can have a card, because operators have approved them as its owners. */
export function cardUsers(query: Signal<{ userRecordId?: number; onlyShareholders: boolean }>) {
  const service = inject(SupplementaryUsersService);
  const response = rxResource({
    // Without a `userRecordId` the params are undefined, so the resource stays idle and sends no
    // request.
    params: () => (query().userRecordId ? query() : undefined),
    stream: ({ params: { userRecordId, onlyShareholders } }) =>
      service
        .listDirectors(userRecordId!, onlyShareholders)
        .pipe(
          map(({ items }) =>
            items.filter((officer) => officer.isUBOApproved && officer.ownerType !== EShareholderType.CORPORATE),
          ),
        ),
  });
  // `hasValue()` is checked first because reading `value()` of a failed resource throws. While
  // this is undefined, `isEmpty` is false, so loading or failing never looks like an empty
  // company.
  const approvedOfficers = computed(() => (response.hasValue() ? response.value() : undefined));
  return {
    loading: response.isLoading,
    failure: computed(() => response.error() && messageOf(response.error())),
    reload: () => response.reload(),
    isEmpty: computed(() => approvedOfficers()?.length === 0),
    options: computed(() =>
      (approvedOfficers() ?? []).map((officer) => ({
        name: fullNameOf(officer),
        detail: officer.email,
        value: officer,
      })),
    ),
  };
}

/** An officer's details for the card processor. Some officers only have a full name. */
export function personalDetailsOf(officer: Officer) {
  // "Anna Maria Lopez" gives `first` "Anna" and `others` ["Maria", "Lopez"], so the last name
  // falls back to "Maria Lopez". A blank name gives two empty strings.
  const [first = '', ...others] = (officer.fullName ?? '').trim().split(/\s+/);
  const { email = '', country = '', countryCode = '', telephone = '', dob } = officer;
  const birthDate = readDate(dob?.slice(0, 10));
  return {
    firstName: officer.firstName || first,
    lastName: officer.lastName || others.join(' '),
    email,
    country,
    mobileNumber: telephone ? `${countryCode}-${telephone}` : '',
    dob: Number.isNaN(birthDate.getTime()) ? null : birthDate,
  };
}

export function homeAddressOf(officer: Officer) {
  const { addressLine1, addressLine2, city, state, country, zipcode } = officer;
  // Spreading the officer's fields can overwrite a default with undefined, so missing values are
  // turned into empty strings afterwards.
  return Object.fromEntries(
    Object.entries({ ...emptyAddress, addressLine1, addressLine2, city, state, zipcode, country }).map(
      ([name, value]) => [name, value ?? ''],
    ),
  ) as typeof emptyAddress;
}
