/*
 * Shows a panel with a form for one person and turns what was entered back into a complete
 * `UserRecord`. `ngOnInit` fills the form from `user` and remembers the stored email and phone,
 * which the validators, `editedUser` and the change check compare against. On submit, the role and
 * the form are checked, and `save` picks the request by who is edited, who edits and whether the
 * person is new. Saving and the authenticator reset both go through `run`, which decides whether
 * the panel closes and shows errors.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, Signal, computed, inject, input, isSignal, signal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { Store } from '@ngrx/store';

import { notBlank } from '@app/core/forms/not.blank';
import { isSameId } from '@app/core/lists/by.id';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { getAvailableTeamPermissions } from '@app/core/permissions/client.team.permissions';
import { getAuthData } from '@app/core/session/auth.state';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { EUserProfileType } from '@app/core/session/user.profile';
import { HEAD_ROLE, type UserRecord } from '@app/core/session/user.record';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { SentenceCasePipe } from '@app/core/format/sentence-case.pipe';
import { ToasterService } from '@app/core/notices/toaster.service';
import { CustomFormValidators } from '@app/core/forms/custom.form.validators';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { RolesPermissionsComponent, TeamRole } from '@app/domain/people/roles-permissions/roles-permissions.component';
import { TelephoneInputComponent } from '@app/core/forms/telephone-input.component';
import { RoleSearchComponent } from './role-search.component';
import { UserProfileSaves } from './user.profile.saves';

const roleNames = new EnumFormatterPipe();

/** Adds or edits an operator or a member of a client's team. */
@Component({
  selector: 'app-add-user-profile-modal',
  imports: [
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    ReactiveFormsModule,
    RoleSearchComponent,
    RolesPermissionsComponent,
    SentenceCasePipe,
    TelephoneInputComponent,
  ],
  templateUrl: './add-user-profile-modal.component.html',
})
export class AddUserProfileModalComponent implements OnInit {
  /**
   * Also needed when adding a person: `editedUser` builds on this record, so fields that the form
   * lacks, such as the company, are carried over from it.
   */
  readonly user = input.required<UserRecord>();
  readonly inEditMode = input<boolean | undefined>(false);
  /** Whether the person is an operator. */
  readonly isAdminAccount = input<boolean | undefined>(false);
  /** Whether the user who edits is an operator. */
  readonly isAdmin = input<boolean | undefined>(true);
  /** The company of a new team member. */
  readonly overrideCompanyId = input<number>();
  /** A signal if the roles may still be loading. */
  readonly availableRoles = input<TeamRole[] | Signal<TeamRole[]> | undefined>([]);

  readonly getTitle = computed(
    () => `${this.inEditMode() ? 'Update' : 'Add'} ${this.isAdminAccount() ? 'Admin User' : 'Team Member'}`,
  );
  /** Whether the person owns the client's account. */
  readonly isClientSuperAdmin = computed(() => this.user().profile?.userType === EUserProfileType.CLIENT_SUPER_ADMIN);
  /**
   * Not the opposite of `showClientTeamMemberRolesDropdown`: when a client opens the owner of the
   * account, both are false and no role can be picked.
   */
  readonly showAdminRolesDropdown = computed(
    () => this.isAdmin() && (this.isAdminAccount() || this.isClientSuperAdmin()),
  );
  readonly showClientTeamMemberRolesDropdown = computed(() => !this.isAdminAccount() && !this.isClientSuperAdmin());
  /**
   * Matches the branch of `save` that calls `requestOwnerChange`. If one condition changes, the
   * other has to follow.
   */
  readonly submitChangesForApproval = computed(
    () => this.inEditMode() && !this.isAdmin() && !this.isAdminAccount() && this.isClientSuperAdmin(),
  );

  protected readonly panel = inject(DialogRef);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly saves = inject(UserProfileSaves);
  private readonly toaster = inject(ToasterService);
  /**
   * One guard serves both saving and the authenticator reset, so `busy` covers either of them.
   */
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  private readonly session = inject(Store).selectSignal(getAuthData);
  protected readonly isSelf = computed(() => this.inEditMode() && isSameId(this.session().profile?.id, this.user().id));
  private readonly teamPermissions = inject(Store).selectSignal(getAvailableTeamPermissions);
  protected readonly canResetMFA = computed(
    () => this.inEditMode() && this.isAdminAccount() && this.session().roleName === HEAD_ROLE,
  );

  /** The stored values, which are valid as long as they aren't changed. */
  private readonly storedValues = { email: '', telephone: '' };
  /**
   * Has to be declared after `storedValues`: Angular runs validators as soon as a control is
   * created, and two of them read that field.
   */
  protected readonly adminUserForm = new FormGroup({
    firstName: new FormControl('', { nonNullable: true, validators: notBlank }),
    lastName: new FormControl('', { nonNullable: true, validators: notBlank }),
    email: new FormControl('', {
      nonNullable: true,
      validators: [
        notBlank,
        (control) => (control.value === this.storedValues.email ? null : CustomFormValidators.validateEmail(control)),
      ],
    }),
    telephone: new FormControl('', {
      nonNullable: true,
      // An empty phone number passes while the stored one is empty too, so validity alone doesn't
      // show that a number was entered. `disableForm` tests for that.
      validators: (control) =>
        control.value === this.storedValues.telephone ? null : CustomFormValidators.validatePhone(control),
    }),
    overrideTimeout: new FormControl<number | null>(null, [Validators.min(30), Validators.max(32400)]),
  });

  /**
   * Unwrapping the inner signal within `computed` makes the options and the current role follow
   * when the roles arrive later.
   */
  private readonly offeredRoles = computed(() => {
    const roles = this.availableRoles();
    return (isSignal(roles) ? roles() : roles) ?? [];
  });
  protected readonly newRole = signal<TeamRole | undefined>(undefined);
  /**
   * Can refer to `currentRole`, declared further down, because a `computed` callback runs only
   * when it is first read.
   */
  readonly selectedRole = computed(() => this.newRole() ?? this.currentRole());
  protected readonly roleOptions = computed(() =>
    this.offeredRoles().map((role) => ({ name: roleNames.transform(role.name, 'role'), value: role })),
  );
  /**
   * Roles are compared by id because `currentRole` builds a new object, which is never identical
   * to the offered one.
   */
  protected readonly isSameRole = (a: TeamRole, b?: TeamRole) => a.id === b?.id;
  /** Everything that the company can grant to its team. A role from the search brings its own permissions. */
  readonly clientSuperAdminPermissions = computed(() => {
    // Only the search is trusted to bring permissions. For a role from the team's own dropdown
    // this stays undefined, and the company's team permissions apply.
    const rolePermissions = this.showAdminRolesDropdown() ? this.newRole()?.permissions : undefined;
    return rolePermissions ?? (this.isAdminAccount() ? [] : this.teamPermissions());
  });
  /**
   * The id comes from the person's record, the permissions from the offered role of the same name.
   * If no such role is offered, or the roles are still loading, a team member's role has no
   * permissions yet but can still be saved.
   */
  private readonly currentRole = computed((): TeamRole | undefined => {
    const { roleId: id, roleName: name } = this.user();
    if (!name) return undefined;
    const role = this.offeredRoles().find((offered) => offered.name === name);
    return { id, name, permissions: this.isClientSuperAdmin() ? this.teamPermissions() : role?.permissions };
  });

  ngOnInit(): void {
    const { profile = {}, profileSettings } = this.user();
    const { firstName = '', lastName = '', email = '', countryCode, telephone } = profile;
    // Has to happen before `setValue`, which runs the validators: they accept an old email or
    // phone number only if it equals the stored one. The phone becomes one string, so +1 and
    // 555-0100 give "+1-5550100". Without the inner hyphens, `splitTelephone` finds the right
    // place to split.
    Object.assign(this.storedValues, {
      email,
      telephone: telephone ? `${countryCode}-${telephone.replace(/\D/g, '')}` : '',
    });
    const overrideTimeout = profileSettings?.overrideTimeout ?? null;
    // `setValue` throws if a control's value is undefined, hence the defaults above and the `null`
    // for a missing timeout. It leaves the form pristine, so `isEdited` starts as false.
    this.adminUserForm.setValue({ firstName, lastName, ...this.storedValues, overrideTimeout });
  }

  onSubmit(): void {
    // An empty timeout is valid, as Angular's `min` and `max` ignore `null`. A value such as 29 or
    // 32401 ends here, before the role is asked for.
    if (this.adminUserForm.controls.overrideTimeout.invalid) return;
    const role = this.selectedRole();
    if (!role?.id || !role.name) return this.toaster.warning('Please select role');
    if (this.adminUserForm.valid) void this.run(() => this.save(this.editedUser(role)));
  }

  protected resetMFA(): void {
    const { id, profile } = this.user();
    this.confirmation.showWithCode({
      text: 'remove authenticator',
      heading: `Reset the authenticator of ${profile?.firstName}?`,
      summary:
        'Codes from the authenticator app will stop working immediately. A new one can be set up after signing in.',
      confirmLabel: 'Reset authenticator',
      cancelLabel: 'Keep authenticator',
      callback: (code) =>
        this.run(async () => {
          await this.saves.resetMFA(id, code);
          // Without edits this is true and the panel closes. With unsaved edits it is false, so
          // the reset doesn't discard them.
          return !this.isEdited();
        }),
    });
  }

  protected isOtherwiseFilled(): boolean {
    const { firstName, lastName, email } = this.adminUserForm.getRawValue();
    return [firstName, lastName, email].every((text) => !!text?.trim());
  }

  /** Nothing can be saved without a phone number. */
  protected disableForm(): boolean {
    // Requires a digit after a hyphen: "+1-5" is enough, while "" and a mere dial code such as
    // "+1-" are not.
    return !/-\d/.test(this.adminUserForm.controls.telephone.value);
  }

  private isEdited(): boolean {
    return this.adminUserForm.dirty || !!this.newRole();
  }

  /** Closes the panel if the action succeeds, unless it resolves to `false`. After an error, everything typed stays. */
  private run(action: () => Promise<unknown>): Promise<void> {
    return this.action.run(async () => {
      try {
        // Only `false` keeps the panel open, which the saves return when a code dialog is
        // cancelled. `requestOwnerChange` resolves to undefined and therefore closes it.
        if ((await action()) !== false) this.panel.close();
      } catch (failure) {
        this.toaster.warning(messageOf(failure, GENERIC_ERROR));
      }
    });
  }

  private save(user: UserRecord): Promise<unknown> {
    if (this.isAdminAccount())
      return this.inEditMode() ? this.saves.updateOperator(this.user(), user) : this.saves.addOperator(user);
    // Callers that add a team member have to set `overrideCompanyId`, as the `!` relies on it.
    if (!this.inEditMode()) return this.saves.addMember(user, this.overrideCompanyId()!);
    // Permissions are passed on only if an operator picked a new role for the owner. Otherwise
    // undefined leaves the company's permissions in the store as they are.
    if (this.isAdmin())
      return this.saves.updateMember(
        this.user(),
        user,
        this.isClientSuperAdmin() ? this.newRole()?.permissions : undefined,
      );
    return this.isClientSuperAdmin()
      ? this.saves.requestOwnerChange(this.user(), user)
      : this.saves.updateMemberWithCode(this.user(), user);
  }

  private editedUser(role: TeamRole): UserRecord {
    const { overrideTimeout, telephone, ...names } = this.adminUserForm.getRawValue();
    const user = this.user();
    const profile = { ...user.profile, ...names };
    // An unchanged number keeps its stored spelling. Otherwise a stored "555-0100" would become
    // "5550100" and count as an edit.
    if (telephone !== this.storedValues.telephone) [profile.countryCode, profile.telephone] = splitTelephone(telephone);
    // A team member's type follows a newly chosen role. Operators and the owner keep theirs
    // whatever role they get.
    if (role.id !== user.roleId && !this.isAdminAccount() && !this.isClientSuperAdmin())
      profile.userType = role.name as EUserProfileType;
    return {
      ...user,
      roleId: role.id,
      roleName: role.name,
      profile,
      profileSettings: { ...user.profileSettings, overrideTimeout },
    };
  }
}

/** Splits a phone number at the last hyphen into dial code and number. */
function splitTelephone(telephone: string): [string, string] {
  // The last hyphen counts because dial codes can contain one: "+1-684-5550100" gives "+1-684" and
  // "5550100". The text has to contain a hyphen.
  const hyphen = telephone.lastIndexOf('-');
  return [telephone.slice(0, hyphen), telephone.slice(hyphen + 1)];
}
