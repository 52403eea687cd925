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

/** A team role with its permissions. */
export interface TeamRole {
  id?: number;
  name?: string;
  permissions?: TeamPermission[];
}

/**
 * A role's permissions, by screen, out of everything that its company can grant. Starts again from the role whenever an input
 * changes, and saves nothing.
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
  /** Whether this is the role of the company's owner, which can't be edited. */
  readonly isClientAdminRole = input(false, { transform: booleanAttribute });
  /** Hides the summary of each screen: an operator screen's permissions don't list everything it can do. */
  readonly isOfOperators = input(false, { transform: booleanAttribute });
  readonly isEdit = input(false, { transform: booleanAttribute });

  readonly reArrangedPermissions = computed(() => screensOf(this.availablePermissions()));
  readonly permissionsForm = computed(() => {
    const rolePermissions = this.role()?.permissions ?? [];
    const controls = this.options().map((option) => [
      getFormattedFieldName(option),
      new FormControl(isGranted(option, rolePermissions), { nonNullable: true }),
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

  /** Whether the role has full access to the screen. */
  getToggleStatus(screenName: string): boolean {
    return this.screen(screenName).childPermissions.every((row) => this.control(highestOption(row)).value);
  }

  /** Grants full access to the screen, or removes all access. */
  toggleScreen(screenName: string, { checked }: { checked: boolean }): void {
    const screen = this.screen(screenName);
    for (const option of checked ? screen.childPermissions.map(highestOption) : optionsOf(screen)) {
      this.control(option).setValue(checked);
      this.disableAlternateOptions(option);
    }
  }

  /** Only one option of a permission can be selected. */
  disableAlternateOptions(option: TeamPermission): void {
    const isSelected = this.control(option).value;
    for (const other of this.options().filter(({ name }) => name === option.name)) {
      const control = this.control(other);
      if (isSelected && control !== this.control(option)) control.disable();
      else control.enable();
    }
  }

  protected control(option: TeamPermission): FormControl<boolean> {
    return this.permissionsForm().controls[getFormattedFieldName(option)];
  }

  /** The selected option, if any. */
  protected selectedOption({ controls }: PermissionRow): TeamPermission | undefined {
    return controls.find((option) => this.control(option).value);
  }

  protected summary(screen: PermissionScreen): string {
    const labels = new Set(screen.childPermissions.flatMap((row) => this.selectedOption(row) ?? []).map(this.labelOf));
    if (labels.size === 1 && labels.has(READ_ONLY)) return READ_ONLY;
    if (this.getToggleStatus(screen.name)) return 'Full access';
    return labels.size ? 'Some access' : 'No access';
  }

  /** Only the access level, as the permission's name is already on screen. */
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
