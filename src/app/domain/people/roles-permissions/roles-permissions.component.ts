import { Component, booleanAttribute, computed, input, linkedSignal } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';

import type { TeamPermission } from '@app/core/permissions/client.team.permissions';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { EUserProfileType } from '@app/core/session/user.profile';
import { PermissionNamePipe } from '@app/core/permissions/permission-name.pipe';
import {
  PermissionRow,
  PermissionScreen,
  getFormattedFieldName,
  highestOption,
  isGranted,
  screensOf,
} from './permission.matrix';

const lockedRoles: string[] = [
  EUserProfileType.CLIENT_APPROVER,
  EUserProfileType.CLIENT_CREATOR,
  EUserProfileType.CLIENT_READER,
  EUserProfileType.CLIENT_SUB_ADMIN,
];

const READ_ONLY = 'Read only';
const permissionNames = new PermissionNamePipe();

/** A team role with what it may do. */
export interface TeamRole {
  id?: number;
  name?: string;
  permissions?: TeamPermission[];
}

/**
 * What a role may do, screen by screen, of all that its company can give. Every change of an input starts anew from the
 * role; nothing is saved here.
 */
@Component({
  selector: 'app-roles-permissions',
  imports: [
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioCheckboxComponent,
    BrioSwitchComponent,
    PermissionNamePipe,
    ReactiveFormsModule,
  ],
  host: { class: 'block' },
  templateUrl: './roles-permissions.component.html',
})
export class RolesPermissionsComponent {
  readonly role = input<TeamRole>();
  readonly availablePermissions = input<TeamPermission[]>([]);
  /** The role of the company's owner, which nobody edits. */
  readonly isClientAdminRole = input(false, { transform: booleanAttribute });
  /** The permissions of an operators' screen do not say what there is to do: there is no full access to sum up. */
  readonly isOfOperators = input(false, { transform: booleanAttribute });
  readonly isEdit = input(false, { transform: booleanAttribute });

  readonly reArrangedPermissions = computed(() => screensOf(this.availablePermissions()));
  readonly permissionsForm = computed(() => {
    const held = this.role()?.permissions ?? [];
    const controls = this.options().map((option) => [
      getFormattedFieldName(option),
      new FormControl(isGranted(option, held), { nonNullable: true }),
    ]);
    const form = new FormGroup<Record<string, FormControl<boolean>>>(Object.fromEntries(controls));
    if (this.isLocked()) form.disable();
    return form;
  });
  readonly selectedScreen = linkedSignal({
    source: this.permissionsForm,
    computation: () => this.reArrangedPermissions()[0]?.name ?? '',
  });

  protected readonly isLocked = computed(
    () => !this.isEdit() || this.isClientAdminRole() || lockedRoles.includes(this.role()?.name ?? ''),
  );
  private readonly options = computed(() => this.reArrangedPermissions().flatMap(optionsOf));

  selectPermissionScreen(screenName: string): void {
    this.selectedScreen.set(screenName);
  }

  /** Whether a role has all that the screen offers. */
  getToggleStatus(screenName: string): boolean {
    return this.screen(screenName).childPermissions.every((row) => this.control(highestOption(row)).value);
  }

  /** Gives all that the screen offers, or nothing of it. */
  toggleScreen(screenName: string, { checked }: { checked: boolean }): void {
    const screen = this.screen(screenName);
    for (const option of checked ? screen.childPermissions.map(highestOption) : optionsOf(screen)) {
      this.control(option).setValue(checked);
      this.disableAlternateOptions(option);
    }
  }

  /** Of one permission, only one option can be on. */
  disableAlternateOptions(option: TeamPermission): void {
    const isOn = this.control(option).value;
    for (const other of this.options().filter(({ name }) => name === option.name)) {
      const control = this.control(other);
      if (isOn && control !== this.control(option)) control.disable();
      else control.enable();
    }
  }

  protected control(option: TeamPermission): FormControl<boolean> {
    return this.permissionsForm().controls[getFormattedFieldName(option)];
  }

  /** The option that the role has, if any. */
  protected granted({ controls }: PermissionRow): TeamPermission | undefined {
    return controls.find((option) => this.control(option).value);
  }

  protected summary(screen: PermissionScreen): string {
    const levels = new Set(screen.childPermissions.flatMap((row) => this.granted(row) ?? []).map(this.labelOf));
    if (levels.size === 1 && levels.has(READ_ONLY)) return READ_ONLY;
    if (this.getToggleStatus(screen.name)) return 'Full access';
    return levels.size ? 'Some access' : 'No access';
  }

  /** The level alone, where the row tells the permission's name. */
  protected labelOf({ name, accessLevel, entityType }: TeamPermission): string {
    const label = permissionNames.transform(entityType === 'button' ? name : '', accessLevel, entityType);
    return label && label !== name ? label : 'Allow access';
  }

  private screen(screenName: string): PermissionScreen {
    return this.reArrangedPermissions().find(({ name }) => name === screenName)!;
  }
}

function optionsOf({ childPermissions }: PermissionScreen): TeamPermission[] {
  return childPermissions.flatMap(({ controls }) => controls);
}
