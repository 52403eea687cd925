/*
 * Sends new and edited people to the server and then brings the store in line with the response.
 * Most methods first get a confirmation code, stop with `false` if there is none, send the
 * request, dispatch the returned person and show a success message. Edits are reduced to the
 * changed parts by `changesOf`. Clients' edits to the owner take another path: they become pending
 * requests, which replace earlier ones for the same fields.
 */
import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { Observable, firstValueFrom } from 'rxjs';

import { updateUser } from '@app/domain/people/clients.action';
import { AddUser, UpdateUser } from '@app/domain/people/admin.action';
import { SetProfile } from '@app/core/session/auth.action';
import { isSameId, searchById } from '@app/core/lists/by.id';
import { addClientTeam, updateClientTeam } from '@app/domain/people/client.team';
import { TeamPermission, setAvailableTeamPermissions } from '@app/core/permissions/client.team.permissions';
import { EUserStatus } from '@app/core/session/user.profile';
import type { UserRecord } from '@app/core/session/user.record';
import { EProfileActionStatus, EProfileActionType, type FieldChange } from '@app/domain/onboarding/profile.action';
import { AdminService } from '@app/domain/people/admin.service';
import { signInCode } from '@app/domain/people/sign.in.code';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { type Page, fetchAllRows } from '@app/core/requests/responses';
import { OnceOnly } from '@app/core/requests/once.only';
import { ensureUnchanged } from '@app/core/requests/seen';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { onlyChanges, mergeChanges } from '@app/core/helpers/changes';
import { type ChangedField, DeepCompare } from '@app/core/helpers/deep.compare';

/** The parts of a phone number, which only belong together. */
const phoneFields = ['countryCode', 'telephone'];

/** Saves people, updates the lists and reports success to the user. Callers show errors, unless a code dialog does. */
@Service()
export class UserProfileSaves {
  private readonly admin = inject(AdminService);
  private readonly session = inject(AuthenticatorService);
  private readonly onboarding = inject(OnboardingService);
  private readonly codes = inject(OtpV2ModalService);
  private readonly store = inject(Store);
  private readonly toaster = inject(ToasterService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly once = inject(OnceOnly);
  private readonly signInCode = signInCode();

  /** Returns whether the person was added, as the operator may cancel. */
  async addOperator(operator: UserRecord): Promise<boolean> {
    const code = await this.codeToAdd(operator);
    if (code === undefined) return false;
    const email = operator.profile?.email;
    // The key and `sent` hold the record as entered; `activated` adds the status only to the
    // request. Whether the result comes from `send` or from `existing`, it has a `user`, which
    // `findByEmail` provides for this purpose.
    const { user } = await this.once.run({
      actionKey: ['add an operator', operator],
      send: () => firstValueFrom(this.admin.saveUser(activated(operator), code)),
      existing: () => findByEmail(email, (query) => this.admin.getAdminUsers(query)),
      sent: { profile: operator.profile },
    });
    this.store.dispatch(AddUser(user));
    this.toaster.success('Profile added successfully.');
    return true;
  }

  /** Returns whether the changes were saved, as the operator may cancel. */
  async updateOperator(before: UserRecord, operator: UserRecord): Promise<boolean> {
    const code = await this.signInCode(before.profile, operator.profile);
    if (code === undefined) return false;
    // Runs after the code was given, so the current settings are read shortly before they are
    // overwritten, not before a dialog that may stay open for long.
    const changes = await changesOf(before, operator, (query) => this.admin.getAdminUsers(query));
    // If the response has no person, the edited record is shown instead.
    const { user = operator } = await firstValueFrom(this.session.updateUser(changes, code));
    this.showOperator(user);
    this.toaster.success('Profile updated successfully.');
    return true;
  }

  async resetMFA(id: number, code: ConfirmationCode): Promise<void> {
    const { user } = await firstValueFrom(this.session.resetUserMFA(id, code));
    // Without a person in the response, the list and the session stay as they are.
    if (user) this.showOperator(user);
    this.toaster.success('MFA profile deleted successfully');
  }

  async addMember(member: UserRecord, companyId: number): Promise<boolean> {
    const code = await this.codeToAdd(member);
    if (code === undefined) return false;
    const email = member.profile?.email;
    const { user } = await this.once.run({
      actionKey: ['add a member', companyId, member],
      // The company is passed separately, and `existing` searches only among the people of that
      // company.
      send: () => firstValueFrom(this.admin.saveUserProfile(activated(member), companyId, code)),
      existing: () => findByEmail(email, (query) => this.admin.getClientUsers(query, companyId)),
      sent: { profile: member.profile },
    });
    this.store.dispatch(addClientTeam({ user }));
    this.toaster.success('Profile added successfully. An email has been sent to the user to set up a password.');
    return true;
  }

  /** An operator's changes apply immediately. `ownerPermissions` limit what the company can grant to its team. */
  async updateMember(before: UserRecord, member: UserRecord, ownerPermissions?: TeamPermission[]): Promise<boolean> {
    const code = await this.signInCode(before.profile, member.profile);
    if (code === undefined) return false;
    const changes = await this.changesOfMember(before, member);
    const { user = member } = await firstValueFrom(this.session.updateUser(changes, code));
    this.store.dispatch(updateClientTeam({ user }));
    this.store.dispatch(updateUser({ user }));
    // Undefined means that the owner's role wasn't changed, so the stored permissions stay.
    // `RoleSearchComponent` has already arranged those passed here, hence `reArrangePermissions:
    // false`.
    if (ownerPermissions)
      this.store.dispatch(setAvailableTeamPermissions({ permissions: ownerPermissions, reArrangePermissions: false }));
    this.toaster.success('Profile updated successfully.');
    return true;
  }

  /** Clients confirm with a one-time code. Returns whether the change was made. */
  updateMemberWithCode(before: UserRecord, member: UserRecord): Promise<boolean> {
    const { id, companyId } = member;
    return this.codes.open({
      authorises: `change the profile of ${before.profile?.firstName}`,
      // The changes are worked out inside the callback, so each call with a code starts from the
      // settings as they are at that time. Errors are left to the dialog.
      callbackFn: async (code) => {
        const changes = await this.changesOfMember(before, member);
        const { user = member } = await firstValueFrom(this.admin.updateUserProfile(id, companyId!, changes, code));
        this.store.dispatch(updateClientTeam({ user }));
        this.updateSession(user);
        this.toaster.success('Profile updated successfully.');
      },
    });
  }

  /** Clients' changes to their company's owner have to be approved by an operator. They replace earlier requests. */
  async requestOwnerChange(before: UserRecord, after: UserRecord): Promise<void> {
    // Both records need a profile. Only profiles are compared, so a request consists of profile
    // fields.
    const changes = new DeepCompare().getUpdatedFields(before.profile!, after.profile!);
    // Returns before anything is withdrawn, so submitting without changes leaves earlier requests
    // pending.
    if (!changes.length) return this.toaster.warning('No details updated.');
    // Has to come before `profileUpdate`: requests are deleted by field, so withdrawing afterwards
    // would delete the new ones as well. If it fails, no new request is made.
    await this.withdrawChanges(before.id, changes);
    const status = EProfileActionStatus.PENDING;
    const action = changes.map((change) => ({ ...change, status, type: EProfileActionType.USER_DETAILS }));
    await this.onboarding.profileUpdate({ action, userRecordId: before.id, status });
    this.toaster.success('User profile change request raised.');
  }

  /** Withdraws what is pending for the same fields: operators may accept it later than the new request, and undo that. */
  private async withdrawChanges(userRecordId: number, changes: readonly ChangedField[]): Promise<void> {
    const type = EProfileActionType.USER_DETAILS;
    const isPhoneChanged = changes.some(({ field }) => phoneFields.includes(field));
    // If only `telephone` changed, a pending `countryCode` is withdrawn too. Otherwise an old dial
    // code could later be accepted for the new number.
    const replaced = new Set([...changes.map(({ field }) => field), ...(isPhoneChanged ? phoneFields : [])]);
    let pending: FieldChange[] = [];
    const id = await ensureUnchanged<number, unknown>(userRecordId, {
      recordLabel: 'user',
      shown: {},
      // The call returns just the id, so the pending changes are kept in the outer variable for
      // the loop below.
      read: async () => {
        const response = await firstValueFrom(this.onboarding.getProfileChanges(`${userRecordId}`, type));
        pending = response.changes;
        return response;
      },
      dependsOn: () => [],
      show: () => undefined,
    });
    // Several requests can be pending for one field. The set makes sure that each field is deleted
    // only once, as one call covers it.
    for (const field of new Set(pending.map((change) => change.field)))
      if (replaced.has(field)) await this.onboarding.deleteProfileChange({ userRecordId: id, action: { field, type } });
  }

  private codeToAdd({ profile, roleName }: UserRecord): Promise<ConfirmationCode | undefined> {
    return this.confirmation.codeFor({
      text: 'add this person',
      summary: `${profile?.email} will get a link to sign in, with the role ${new EnumFormatterPipe().transform(roleName, 'role')}.`,
      confirmLabel: 'Add person',
    });
  }

  private changesOfMember(before: UserRecord, member: UserRecord) {
    // The company comes from the member's own record, which therefore has to contain it.
    return changesOf(before, member, (query) => this.admin.getClientUsers(query, member.companyId!));
  }

  /** The session says where one-time codes go. A team's records lack other parts of it, such as the company. */
  private updateSession({ id, profile }: UserRecord): void {
    // Nothing happens if nobody is signed in or someone else was edited. Otherwise the new profile
    // fields are laid over the old ones, and the rest of the session stays.
    const user = this.session.profile;
    if (user && isSameId(id, user.id))
      this.store.dispatch(SetProfile({ ...user, profile: { ...user.profile, ...profile } }));
  }

  private showOperator(user: UserRecord): void {
    this.store.dispatch(UpdateUser(user));
    // Operators who edit themselves get the whole record as their session, whereas `updateSession`
    // merges only the profile.
    if (isSameId(user.id, this.session.profile?.id)) this.store.dispatch(SetProfile(user));
  }
}

/**
 * Lets the same helpers search operators or one company's members, depending on the function
 * passed in.
 */
type ListUsers = (query: object) => Observable<Page<UserRecord>>;

async function findByEmail(email = '', listUsers: ListUsers) {
  // Goes through all pages, as the match may not be on the first one.
  const users = await fetchAllRows((page) => listUsers({ ...page, searchQuery: email }));
  // The search may also return people who merely resemble the text, so only an exactly equal email
  // counts.
  return users.filter(({ profile }) => profile?.email === email).map((user) => ({ ...user, user }));
}

function activated(user: UserRecord): UserRecord {
  // Copies the record and its profile, so the caller's object keeps its own status.
  return { ...user, profile: { ...user.profile, status: EUserStatus.ACTIVE } };
}

/**
 * Returns only what was edited, as a colleague may have blocked the person. Settings are sent as a whole, with the edits applied
 * to their current state.
 */
async function changesOf(
  before: UserRecord,
  after: UserRecord,
  listUsers: ListUsers,
): Promise<Pick<UserRecord, 'id'> & Partial<UserRecord>> {
  const [oldSettings, newSettings] = [before.profileSettings ?? {}, after.profileSettings ?? {}];
  const haveSettingsChanged = !!Object.keys(onlyChanges(oldSettings, newSettings)).length;
  // The extra search is made only if settings changed; otherwise `current` is false. It uses the
  // email from before the edit, as the server doesn't know a new one yet.
  const current =
    haveSettingsChanged &&
    (await searchById(after.id, before.profile?.email, (searchQuery) => (page) => listUsers({ ...page, searchQuery })));
  // The profile is sent even if it is empty, the role and the settings only if they changed. Say
  // the timeout was 600 when the panel opened, a colleague then changed another setting, and the
  // user enters 900: the result has 900 and the colleague's change. If the person isn't found, the
  // settings from when the panel opened are the basis.
  return {
    id: after.id,
    profile: onlyChanges(before.profile ?? {}, after.profile ?? {}),
    ...(after.roleId !== before.roleId && { roleId: after.roleId }),
    ...(haveSettingsChanged && {
      profileSettings: mergeChanges((current && current.profileSettings) || oldSettings, oldSettings, newSettings),
    }),
  };
}
