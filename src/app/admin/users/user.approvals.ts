/*
 * Describes the yes/no flags that operators set on a client and saves changes to them. Each
 * `Approval` says where its flag lives in the record, what to tell the operator and which details
 * the decision rests on; `isOn` reads the flag. `approvalSaver` joins these: it waits for its
 * turn, rechecks the client, sends the single flag, then merges it into the latest record and puts
 * that in the store. It calls `inject`, so it has to be created in an injection context, such as a
 * field initializer.
 */
import { type Signal, inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { inTurn } from '@app/core/requests/in.turn';
import { onceOnly } from '@app/core/requests/once.only';
import type { Seen } from '@app/core/requests/seen';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { UserFlag, UserRecord } from '@app/core/session/user.record';
import { UpdateUser } from '@app/domain/people/admin.action';
import { declaredCompany, clientFinder, staleClientCheck, declaredPerson } from '../clients/details/stale.client.check';

export interface Approval {
  /**
   * Also the key sent to the server and the track key of the switches, so it has to be unique
   * within `approvals`.
   */
  field: UserFlag;
  /** The part of the record that contains the field. */
  part: 'profile' | 'company' | 'onboardingData' | 'companySettings';
  label: string;
  onMessage: string;
  offMessage: string;
  /** Whether the list of clients is reloaded after a change. */
  reloadsList?: boolean;
  /** The details being approved, which must still be as shown. */
  dependsOn?: (user: UserRecord) => readonly unknown[];
}

const statusMessages = (details: string) => ({
  onMessage: `${details} moved to Approved status`,
  offMessage: `${details} moved to Pending status`,
});

export const userDetails: Approval = {
  field: 'isUserDetailsApproved',
  part: 'profile',
  label: 'User details approved',
  ...statusMessages('User Details'),
  dependsOn: declaredPerson,
};
export const companyDetails: Approval = {
  field: 'isCompanyDetailsApproved',
  part: 'company',
  label: 'Company details approved',
  ...statusMessages('Company Details'),
  // The address is added to the declared details, so a company's approval also depends on the
  // address that the operator saw.
  dependsOn: (user) => [...declaredCompany(user), user.company?.address],
};

/**
 * The switches appear in this order.
 */
export const approvals: readonly Approval[] = [
  userDetails,
  companyDetails,
  {
    field: 'showNewOnboarding',
    part: 'onboardingData',
    label: 'New onboarding',
    onMessage: 'User switched to access the new onboarding flow',
    offMessage: 'User switched to use the old onboarding flow',
    reloadsList: true,
  },
  {
    field: 'isDemoConducted',
    part: 'company',
    label: 'Demo held',
    onMessage: 'Demo successfully conducted',
    offMessage: 'demo pending',
  },
  {
    field: 'triggerEDDQuestions',
    part: 'companySettings',
    label: 'Ask the due diligence questions',
    onMessage: 'User will be asked EDD questionnaire',
    offMessage: 'User won’t be asked EDD questionnaire',
  },
  {
    field: 'triggerChasers',
    part: 'companySettings',
    label: 'Reminder emails',
    onMessage: 'Automated Emails are turned on for the user',
    offMessage: 'Automated Emails are turned off for the user',
    reloadsList: true,
  },
];

/**
 * The four parts have different types, so this common shape lets one lookup read a flag from
 * whichever part holds it.
 */
type Flags = Record<string, boolean | undefined> | undefined;

/**
 * A missing part or an unset flag counts as off.
 */
export const isOn = (user: UserRecord, { part, field }: Approval): boolean => !!(user[part] as Flags)?.[field];

/** Whether the operator may change a client's people, and whether the company. */
export function clientEditPermissions() {
  const permissions = inject(AppDataService);
  return {
    changePeople: permissions.checkIfPermissionExist(CorePermission.userDetailsWrite),
    changeCompany: permissions.checkIfPermissionExist(CorePermission.companyDetailsWrite),
  };
}

/** Saves or withdraws a client's approvals, one at a time. */
export function approvalSaver() {
  const session = inject(AuthenticatorService);
  const recheck = staleClientCheck();
  const findClient = clientFinder();
  const once = onceOnly();
  const takeTurn = inTurn();
  const store = inject(Store);
  const toaster = inject(ToasterService);
  const can = clientEditPermissions();
  // Empty means idle. The field name doubles as the busy mark, and is therefore never empty during
  // a save.
  const saving = signal('');
  return {
    /** The field being saved. */
    saving: saving.asReadonly(),
    // The company permission covers the three parts other than `profile`, so the onboarding and
    // reminder switches need it too.
    canChange: ({ part }: Approval) => (part === 'profile' ? can.changePeople : can.changeCompany),
    /**
     * Returns the saved client, or the current one if a colleague's change has prevented the save, otherwise `undefined`. Other
     * changes made on screen in the meantime are kept.
     */
    async save(user: Signal<UserRecord>, approval: Approval, isApproved: boolean) {
      // A second call during a save is dropped, not queued.
      if (saving()) return undefined;
      const { part, field, onMessage, offMessage } = approval;
      saving.set(field);
      // Kept from before the first wait, because `user` can move on to another client while the
      // request runs.
      const shown = user();
      let changedClient: UserRecord | undefined;
      try {
        // The flag itself comes first, so a colleague who has already flipped it counts as a
        // change, as does any difference in the details behind the approval.
        const dependsOn = (client: UserRecord) => [isOn(client, approval), ...(approval.dependsOn?.(client) ?? [])];
        await takeTurn(['client', shown.id], () =>
          once.run<unknown, Seen<number>>({
            record: ['client', shown.id],
            // The callback keeps the current client for the `catch` below, which has no other way
            // to get it.
            check: () => recheck(shown, dependsOn, (current) => (changedClient = current)),
            send: (id) => firstValueFrom(session.updateUserDetails({ id, [field]: isApproved })),
            // Looks for the client as it would be after this save, with the flag already set to
            // the new value.
            resultIfDoneByAnyone: () =>
              findClient({ ...shown, [part]: { ...shown[part], [field]: isApproved } }, dependsOn),
          }),
        );
        // Another client may be on screen by now.
        const latest = isSameId(user().id, shown.id) ? user() : shown;
        // Only the one flag is replaced. If the client has no such part yet, spreading `undefined`
        // adds nothing and the part is created with just this flag.
        const saved: UserRecord = { ...latest, [part]: { ...latest[part], [field]: isApproved } };
        store.dispatch(UpdateUser(saved));
        toaster.success(isApproved ? onMessage : offMessage);
        return saved;
      } catch (failure) {
        toaster.error(messageOf(failure));
        // Still `undefined` if the recheck didn't report a changed client, which tells the caller
        // to leave the screen alone.
        return changedClient;
      } finally {
        // Runs after success and failure alike; otherwise the guard at the top would refuse all
        // later saves.
        saving.set('');
      }
    },
  };
}
