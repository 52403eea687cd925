/*
 * Lets a user enter a role's settings and saves them, either as a new role or as changes to the
 * one passed in. On start the form and the chosen parent are filled from that role, and the parent
 * is kept in a signal outside the form group. Typing in the parent field drives a search whose
 * matches, joined with the saved parent, become the options. Submitting checks the form, sends an
 * update or an add, marks the panel as done and then emits the saved role, on which the
 * surrounding dialog closes.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, OnInit, computed, inject, input, output, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { notBlank } from '@app/core/forms/not.blank';
import { onlyChanges } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { onSearch } from '@app/core/lists/on.search';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { EPlatformAccessType } from '@app/core/session/user.record';
import { AdminService, type RoleRecord } from '@app/domain/people/admin.service';
import { LONGEST_MFA_TIMEOUT, LONGEST_TIMEOUT, SHORTEST_TIMEOUT } from '@app/admin/manage/configuration/timeout.limits';
import { RolePermissionModalService } from './role.permission.modal.service';

/**
 * Both time-outs share the lower limit and differ in the upper one. `min` and `max` accept `null`,
 * so an empty field is valid and leaves the default in force.
 */
const timeoutControl = (longest: number) =>
  new FormControl<number | null>(null, [Validators.min(SHORTEST_TIMEOUT), Validators.max(longest)]);

/** A role's name, time-outs and parent role. */
@Component({
  selector: 'app-add-role',
  imports: [BrioButtonComponent, BrioInputComponent, BrioPanelComponent, BrioSelectComponent, ReactiveFormsModule],
  template: `
    <form [formGroup]="addRoleForm" (ngSubmit)="onSubmit()">
      <br-panel [heading]="heading()" [busy]="action.busy()" [done]="isDone()">
        <br-input formControlName="name" label="Name" autocomplete="off" [error]="{ required: 'Name the role.' }" />
        <br-select
          remote
          clearable
          optional
          label="Parent role"
          placeholder="Search for a role"
          [loading]="isTyping() || matchingRoles.isLoading()"
          [searchFailed]="!!matchingRoles.error()"
          [options]="parentOptions()"
          [value]="parentRoleId()"
          (searched)="typed.set($event ?? '')"
          (valueChange)="parentRoleId.set($event ?? null)"
        />
        <br-input
          optional
          figure="minutes"
          suffix="minutes"
          formControlName="overrideTimeout"
          label="Signed out when idle for"
          hint="0.5 to 540 minutes. If left empty, the platform’s default applies."
          [error]="{ min: 'Enter half a minute or more.', max: 'Enter 540 minutes (9 hours) or less.' }"
        />
        <br-input
          optional
          figure="count"
          suffix="seconds"
          formControlName="overrideMFATimeout"
          label="A code is valid for"
          hint="30 to 360 seconds. If left empty, the default applies."
          [error]="{ min: 'Enter 30 seconds or more.', max: 'Enter 360 seconds or less.' }"
        />
        <ng-container panelFooter>
          <br-button variant="secondary" label="Cancel" [disabled]="action.busy()" (onClick)="close()" />
          <br-button type="submit" [label]="selectedRoleFromList() ? 'Save role' : 'Add role'" [busy]="action.busy()" />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class AddRoleComponent implements OnInit {
  /** `undefined` for a new role. */
  readonly selectedRoleFromList = input<RoleRecord>();
  readonly filteredRole = input(EPlatformAccessType.LUMRA_ADMIN);
  readonly emitRoleAddedEvent = output<RoleRecord>();

  private readonly panel = inject(DialogRef);
  private readonly admin = inject(AdminService);
  private readonly roles = inject(RolePermissionModalService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Used only when a role is added; updates go straight to the service.
   */
  private readonly adding = onceOnly();
  protected readonly action = oneAtATime();
  protected readonly isDone = signal(false);

  protected readonly heading = computed(() => {
    if (this.selectedRoleFromList()) return 'Edit role';
    return this.filteredRole() === EPlatformAccessType.NORMAL_CLIENT ? 'Add client role' : 'Add admin role';
  });
  /**
   * Has to hold exactly the keys that `ngOnInit` passes to `setValue`, which throws on a missing
   * or unknown one.
   */
  protected readonly addRoleForm = new FormGroup({
    name: new FormControl('', { nonNullable: true, validators: notBlank }),
    overrideTimeout: timeoutControl(LONGEST_TIMEOUT),
    overrideMFATimeout: timeoutControl(LONGEST_MFA_TIMEOUT),
  });

  /**
   * Kept outside the form group, so `save` has to read it separately and the form's validity
   * doesn't depend on it.
   */
  protected readonly parentRoleId = signal<number | null>(null);
  protected readonly typed = signal('');
  /**
   * Starts as `undefined`, which keeps `matchingRoles` idle: a resource without params doesn't
   * load. An empty string does count as a search.
   */
  private readonly searchText = signal<string | undefined>(undefined);
  protected readonly isTyping = onSearch(this.typed, (text) => this.searchText.set(text));
  protected readonly matchingRoles = rxResource({
    params: () => this.searchText(),
    stream: ({ params }) => this.admin.getAdminParentRole(params),
  });
  /**
   * Loads the saved parent by its id, so that its name can be shown before anything is searched.
   * Without a parent the params are `undefined` and no request is made.
   */
  private readonly parentRole = rxResource({
    params: () => this.selectedRoleFromList()?.parentRoleId || undefined,
    stream: ({ params }) => this.admin.getRoleById(`${params}`),
  });
  /**
   * Keyed by id, so a saved parent that also matches the search is listed once. With saved parent
   * 7 and matches 3 and 7, the options are 7, then 3. `hasValue()` is asked first because reading
   * the value of a failed resource throws.
   */
  protected readonly parentOptions = computed(() => {
    const savedParent = this.parentRole.hasValue() ? [this.parentRole.value().userRole] : [];
    const matches = this.matchingRoles.hasValue() ? this.matchingRoles.value().items : [];
    const roles = new Map([...savedParent, ...matches].map((role) => [role.id, role]));
    // A role can't be picked as its own parent.
    roles.delete(this.selectedRoleFromList()?.id ?? 0);
    return [...roles.values()].map(({ id, name }) => ({ name, value: id }));
  });

  /**
   * Inputs aren't set yet in the constructor, so the role is copied here. This happens once: a
   * later change of the input wouldn't reach the form. Missing time-outs become `null`, the
   * controls' empty value.
   */
  ngOnInit(): void {
    const { name = '', overrideTimeout, overrideMFATimeout, parentRoleId } = this.selectedRoleFromList() ?? {};
    this.addRoleForm.setValue({
      name,
      overrideTimeout: overrideTimeout ?? null,
      overrideMFATimeout: overrideMFATimeout ?? null,
    });
    this.parentRoleId.set(parentRoleId ?? null);
  }

  /**
   * Failures end up as a toast and leave the form open with what was typed. The `finally` block
   * pairs each `setBusy` with an `unsetBusy`, including when no role comes back.
   */
  protected async onSubmit(): Promise<void> {
    if (this.addRoleForm.invalid) return;
    await this.action.run(async () => {
      this.loader.setBusy();
      try {
        const role = await this.save();
        // No role means that nothing is marked as done or emitted, so the panel stays open.
        if (!role) return;
        this.isDone.set(true);
        // The panel may have been closed while the request ran. Emitting from a destroyed
        // component throws, and the `catch` would then report an error for a role that was saved.
        if (!this.destroyRef.destroyed) this.emitRoleAddedEvent.emit(role);
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      } finally {
        this.loader.unsetBusy();
      }
    });
  }

  protected close(): void {
    this.panel.close();
  }

  /**
   * Resolves to the saved role, or to `undefined` if the response holds none.
   */
  private async save(): Promise<RoleRecord | undefined> {
    const { name, overrideTimeout, overrideMFATimeout } = this.addRoleForm.getRawValue();
    const selectedRole = this.selectedRoleFromList();
    // Either an object or `false`; spreading `false` adds nothing, so `isClient` is sent for
    // client roles only.
    const clientFlag = this.filteredRole() === EPlatformAccessType.NORMAL_CLIENT && { isClient: true };
    const parentRoleId = this.parentRoleId();
    const fields = { name: name.trim(), overrideTimeout, ...clientFlag };
    if (selectedRole) {
      // Compares the whole edited role with the one that was opened. Emptied fields are passed as
      // `null` here, so that clearing a time-out or the parent counts as a change. The id is added
      // afterwards, as the update has to name its role whatever has changed.
      const edited = onlyChanges(selectedRole, { ...selectedRole, ...fields, overrideMFATimeout, parentRoleId });
      return (await firstValueFrom(this.admin.updateUserRole({ ...edited, id: selectedRole.id })))?.userRole;
    }
    // For a new role, an empty code time-out or parent is left out, whereas `overrideTimeout` is
    // sent even when `null`. The name " Support " for a client role with nothing else filled in
    // gives `{ name: 'Support', overrideTimeout: null, isClient: true }`.
    const sentFields = {
      ...fields,
      ...(overrideMFATimeout !== null && { overrideMFATimeout }),
      ...(parentRoleId !== null && { parentRoleId }),
    };
    const role = { ...sentFields, permissions: [] };
    const added = await this.adding.run({
      actionKey: ['add a role', role],
      send: () => firstValueFrom(this.admin.saveAdminRole(role)),
      // Looks up roles of the same kind with a similar name. Each match is given a `role` property
      // because the result is read through `added?.role` below, whether it comes from `send` or
      // from here.
      existing: async () =>
        (await this.roles.rolesLike(role)).map((match) => ({ ...match, role: { ...match, permissions: [] } })),
      sent: sentFields,
      message: `The role ${role.name} was added`,
    });
    return added?.role;
  }
}
