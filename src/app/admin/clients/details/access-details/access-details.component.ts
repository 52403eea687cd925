/*
 * Lets operators change a client's policies, group by group, and shows the admin actions taken on
 * the client. Loading fetches the current policies and merges them into the shared client record,
 * on which the fields are based. Saving compares that record with the edited copy, asks for
 * confirmation if the client would lose something, sends only the changed flags, and merges them
 * into the shared record once the back end has accepted them. The client can change while a
 * request is under way, so each merge first checks that the same client is still open.
 */
import { Component, OnInit, booleanAttribute, inject, input, linkedSignal, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { connectionErrorOr, messageOf } from '@app/core/requests/failure';
import type { CompanySettings, UserRecord } from '@app/core/session/user.record';
import { EUserAction } from '@app/domain/people/admin.action.request';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { partners } from '@app/domain/banks/partners';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { AdminActionsListComponent } from '../../admin-actions-list.component';
import { POLICIES_SAVED, policySaver } from '../../policy.saver';
import { BaseDetailsComponent } from '../base-details.component';
import { confirmationPrompt } from '../confirmation.prompt';
import { RecordFieldsComponent } from '../record-fields.component';
import { type RecordField, field, isSameValue } from '../record.fields';

type Flag = keyof CompanySettings;

/**
 * `restrictsWhen` names the position of the switch that takes something away from the client. Here
 * that is "on", and `save` uses it to decide whether to ask first.
 */
const blockingFlag = (name: Flag, label: string) =>
  field('companySettings', name, label, { kind: 'flag', flagTexts: ['Blocked', 'Allowed'], restrictsWhen: 'on' });
/**
 * The opposite of a blocking flag: switching it off takes the accounts away, so "off" needs the
 * confirmation.
 */
const allowingFlag = (name: Flag, label: string) =>
  field('companySettings', name, label, { kind: 'flag', restrictsWhen: 'off' });

/** A client's policies, and what operators have done to the client. */
@Component({
  selector: 'app-access-details',
  imports: [
    AdminActionsListComponent,
    BrioButtonComponent,
    BrioPillsComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    RecordFieldsComponent,
  ],
  host: { class: 'flex flex-col gap-6' },
  template: `
    @if (failure(); as text) {
      <br-state kind="failed" heading="The policies did not load" [text]="text" (action)="policyDetails()" />
    } @else if (isLoaded()) {
      @for (group of groups; track group.heading) {
        <app-record-fields
          [holder]="this"
          [heading]="group.heading"
          [saveLabel]="group.saveLabel"
          [fields]="group.fields"
          [allowEdit]="allowEdit()"
          [send]="save"
        />
      }
    } @else {
      <br-skeleton rows="6" />
    }
    @if (showAdminActions && original(); as client) {
      <section>
        <div class="flex flex-wrap items-center justify-between gap-2">
          <h3 class="text-base font-bold">Admin actions</h3>
          @if (writeAdminAction) {
            <br-button variant="quiet-danger" label="Change access" (onClick)="openArchiveSidepanel()" />
          }
        </div>
        <br-pills
          class="mt-2"
          label="Kind of action"
          [options]="kinds"
          [value]="kind()"
          (valueChange)="kind.set($event!)"
        />
        <!-- A change of status rebuilds the list, so that it includes the latest action. -->
        @for (status of [client.company?.status]; track status) {
          <app-admin-actions-list class="mt-1 block" [user]="client" [action]="kind()" />
        }
      </section>
    }
  `,
})
export class AccessDetailsComponent extends BaseDetailsComponent implements OnInit {
  readonly user = input<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });

  private readonly panels = inject(OperationsModalService);
  private readonly confirm = confirmationPrompt();
  private readonly savePolicies = policySaver();
  private readonly permissions = inject(AppDataService);
  /**
   * Seeing the actions and changing access are separate permissions. The button sits inside the
   * section, so it needs both.
   */
  protected readonly showAdminActions = this.permissions.checkIfPermissionExist(CorePermission.showAdminActions);
  protected readonly writeAdminAction = this.permissions.checkIfPermissionExist(CorePermission.adminActionsWrite);

  protected readonly isLoaded = signal(false);
  protected readonly failure = signal('');
  protected readonly kinds = [
    { name: 'Access', value: EUserAction.INACTIVE },
    { name: 'Freezes', value: EUserAction.FREEZE },
    { name: 'Archive', value: EUserAction.ARCHIVE },
  ];
  protected readonly kind = linkedSignal<EUserAction>(() => EUserAction.INACTIVE);

  /**
   * Each group has its own save button and hands over only its own fields. `forcedPobo` has no
   * `restrictsWhen`, so it is saved without a confirmation. A partner adds a switch only if it has
   * both an accounts flag and a label; for the others, the empty list makes `flatMap` add nothing.
   */
  protected readonly groups = [
    {
      heading: 'Blocking policies',
      saveLabel: 'Save policies',
      fields: [
        blockingFlag('blockB2BTransfer', 'B2B transfers'),
        blockingFlag('blockBeneficiary', 'Beneficiaries'),
        blockingFlag('bankOutDisabled', 'Bank payments out'),
        blockingFlag('walletOutDisabled', 'Wallet payments out'),
      ],
    },
    {
      heading: 'Forced POBO',
      saveLabel: 'Save',
      fields: [field('companySettings', 'forcedPobo', 'Always pay on behalf of the client', { kind: 'flag' })],
    },
    {
      heading: 'Local and global accounts',
      saveLabel: 'Save accounts',
      fields: [
        allowingFlag('eligibleForGlobalAndLocalAccount', 'Local and global accounts'),
        allowingFlag('eligibleForClearbankUK', 'Clearbank UK'),
        ...partners.flatMap(({ accounts, accountsLabel }) =>
          accounts && accountsLabel ? allowingFlag(accounts.flag, accountsLabel) : [],
        ),
      ],
    },
  ];

  ngOnInit(): void {
    void this.policyDetails();
  }

  /** Loads the current policies, which take precedence over those in the client's record. */
  async policyDetails(): Promise<void> {
    const id = this.original()?.id;
    if (!id) return;
    // Clearing the text first makes a retry show the skeleton, or the fields if they had loaded
    // before, instead of the old failure.
    this.failure.set('');
    try {
      const { policy } = await firstValueFrom(this.admin.getPolicies(id));
      // Must come before `isLoaded` is set, so that the fields first appear with the current
      // policies and not with those of the older record.
      this.applyPolicies(id, policy?.companySettings);
      this.isLoaded.set(true);
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }

  openArchiveSidepanel(): void {
    this.panels.showArchiveSidepanel({ user: this.original()!, entity: 'Profile' });
  }

  /**
   * An arrow function, because the template passes it on as a value through `[send]`; a plain
   * method would lose `this` there. It resolves to true only after a successful save.
   */
  protected readonly save = async (fields: readonly RecordField[]): Promise<boolean> => {
    const [saved, changed] = [this.original(), this.modified()];
    if (!saved || !changed) return false;
    // Keeps the flags whose change takes something away. If `blockBeneficiary` goes from off to
    // on, its new position "on" equals `restrictsWhen`, so it is listed. Going back to off gives
    // "off", which does not match, and no question is asked.
    const restrictions = fields.filter(
      (flag) => !isSameValue(flag, saved, changed) && flag.restrictsWhen === (flag.read(changed) ? 'on' : 'off'),
    );
    const labels = restrictions.map(({ label }) => label).join(', ');
    const clientName = saved.company?.companyName ?? 'The client';
    // Without restrictions, the prompt is skipped. Within a group, all flags that restrict do so
    // in the same position, so a single "on" is enough to choose the text for the whole list.
    const isConfirmed =
      !restrictions.length ||
      (await this.confirm({
        heading: 'Remove this from the client?',
        text: restrictions.some((flag) => flag.restrictsWhen === 'on')
          ? `${clientName} loses these at once: ${labels}. Payments already requested can still go out. A freeze stops those too.`
          : `${clientName} will no longer be able to request these accounts: ${labels}. Existing ones stay open.`,
        confirmLabel: 'Remove',
        cancelLabel: 'Keep as it is',
      }));
    // If the operator declines, nothing is sent and the edits stay in the form.
    return isConfirmed && this.send(saved.id, fields);
  };

  private async send(id: number, fields: readonly RecordField[]): Promise<boolean> {
    const [saved, changed] = [this.original()!, this.modified()!];
    // Unchanged flags are left out, so a save does not write back values that the operator never
    // touched. With only `blockBeneficiary` switched on, `flags` is `{ blockBeneficiary: true }`.
    const edited = fields.filter((flag) => !isSameValue(flag, saved, changed));
    // The double negation sends a flag without a value as false.
    const flags: CompanySettings = Object.fromEntries(edited.map((flag) => [flag.name, !!flag.read(changed)]));
    this.loader.setBusy();
    try {
      await this.savePolicies(id, flags);
      this.toaster.success(POLICIES_SAVED);
      // Brings the shared record in line with what was just saved, without loading the policies
      // again.
      this.applyPolicies(id, flags);
      return true;
    } catch (failure) {
      const rejectionText = 'Sorry, a user with these details already exists. Please try again';
      // This text is more than a message: the comparison below uses it to decide whether the edits
      // are reset.
      const text = connectionErrorOr(failure, rejectionText);
      this.toaster.warning(text);
      // After a connection error, the edits are kept for a retry.
      if (text === rejectionText) this.reset(fields);
      return false;
    } finally {
      // Runs after success and failure alike, so the busy state set above always ends.
      this.loader.unsetBusy();
    }
  }

  /** Adds the policies to the record that all panels share, if this client is still open. */
  private applyPolicies(id: number, settings: CompanySettings = {}): void {
    // The ID was taken before the request. If another client has been opened since, the policies
    // are dropped, as they would otherwise end up in the wrong record.
    const client = this.activeClient();
    if (!client || !isSameId(client.id, id)) return;
    // The new settings come last and win, while flags that they do not mention keep their value.
    // If the response had no policies, the default `{}` changes nothing.
    this.take({ ...client, companySettings: { ...client.companySettings, ...settings } }, []);
  }
}
