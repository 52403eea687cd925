import { type Signal, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import type { Seen } from '@app/core/requests/seen';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { UserFlag, UserRecord } from '@app/core/session/user.record';
import { UpdateUser } from '@app/domain/people/admin.action';
import { declaredCompany, clientFinder, staleClientCheck, declaredPerson } from '../clients/details/client.look';

export interface Approval {
  field: UserFlag;
  /** The part of the record that contains the field. */
  part: 'profile' | 'company' | 'onboardingData' | 'companySettings';
  label: string;
  on: string;
  off: string;
  /** Whether the list of clients is reloaded after a change. */
  reloads?: boolean;
  /** The details being approved, which must still be as shown. */
  basis?: (user: UserRecord) => readonly unknown[];
}

const moved = (what: string) => ({ on: `${what} moved to Approved status`, off: `${what} moved to Pending status` });

export const userDetails: Approval = {
  field: 'isUserDetailsApproved',
  part: 'profile',
  label: 'User details approved',
  ...moved('User Details'),
  basis: declaredPerson,
};
export const companyDetails: Approval = {
  field: 'isCompanyDetailsApproved',
  part: 'company',
  label: 'Company details approved',
  ...moved('Company Details'),
  basis: (user) => [...declaredCompany(user), user.company?.address],
};

export const approvals: readonly Approval[] = [
  userDetails,
  companyDetails,
  {
    field: 'showNewOnboarding',
    part: 'onboardingData',
    label: 'New onboarding',
    on: 'User switched to access the new onboarding flow',
    off: 'User switched to use the old onboarding flow',
    reloads: true,
  },
  {
    field: 'isDemoConducted',
    part: 'company',
    label: 'Demo held',
    on: 'Demo successfully conducted',
    off: 'demo pending',
  },
  {
    field: 'triggerEDDQuestions',
    part: 'companySettings',
    label: 'Ask the due diligence questions',
    on: 'User will be asked EDD questionnaire',
    off: 'User won’t be asked EDD questionnaire',
  },
  {
    field: 'triggerChasers',
    part: 'companySettings',
    label: 'Reminder emails',
    on: 'Automated Emails are turned on for the user',
    off: 'Automated Emails are turned off for the user',
    reloads: true,
  },
];

type Flags = Record<string, boolean | undefined> | undefined;

export const isOn = (user: UserRecord, { part, field }: Approval): boolean => !!(user[part] as Flags)?.[field];

/** Whether the operator may change a client's people, and whether the company. */
export function clientRights() {
  const rights = inject(AppDataService);
  return {
    changePeople: rights.checkIfPermissionExist(CorePermission.userDetailsWrite),
    changeCompany: rights.checkIfPermissionExist(CorePermission.companyDetailsWrite),
  };
}

/** Saves or withdraws a client's approvals, one at a time. */
export function approvalSaves() {
  const session = inject(AuthenticatorService);
  const look = staleClientCheck();
  const find = clientFinder();
  const once = onceOnly();
  const store = inject(Store);
  const toaster = inject(ToasterService);
  const rights = clientRights();
  const saving = signal('');
  return {
    /** The field being saved. */
    saving: saving.asReadonly(),
    may: ({ part }: Approval) => (part === 'profile' ? rights.changePeople : rights.changeCompany),
    /**
     * Returns the saved client, or the current one if a colleague's change has prevented the save, otherwise `undefined`. Other
     * changes made on screen in the meantime are kept.
     */
    async save(user: Signal<UserRecord>, approval: Approval, isApproved: boolean) {
      if (saving()) return undefined;
      const { part, field, on, off } = approval;
      saving.set(field);
      const asked = user();
      let changed: UserRecord | undefined;
      try {
        const basis = (one: UserRecord) => [isOn(one, approval), ...(approval.basis?.(one) ?? [])];
        await once.run<unknown, Seen<number>>({
          record: ['client', asked.id],
          check: () => look(asked, basis, (now) => (changed = now)),
          send: (id) => firstValueFrom(session.updateUserDetails({ id, [field]: isApproved })),
          doneByAnyone: () => find({ ...asked, [part]: { ...asked[part], [field]: isApproved } }, basis),
        });
        // Another client may be on screen by now.
        const held = isSameId(user().id, asked.id) ? user() : asked;
        const saved: UserRecord = { ...held, [part]: { ...held[part], [field]: isApproved } };
        store.dispatch(UpdateUser(saved));
        toaster.success(isApproved ? on : off);
        return saved;
      } catch (failure) {
        toaster.error(messageOf(failure));
        return changed;
      } finally {
        saving.set('');
      }
    },
  };
}
