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
import { POLICIES_SAVED, policySaves } from '../../policy.saves';
import { BaseDetailsComponent } from '../base-details.component';
import { confirmationPrompt } from '../question';
import { RecordFieldsComponent } from '../record-fields.component';
import { type RecordField, field, isSameValue } from '../record.fields';

type Flag = keyof CompanySettings;

const blocked = (name: Flag, label: string) =>
  field('companySettings', name, label, { kind: 'flag', words: ['Blocked', 'Allowed'], taken: 'on' });
const allowed = (name: Flag, label: string) => field('companySettings', name, label, { kind: 'flag', taken: 'off' });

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
          [of]="this"
          [heading]="group.heading"
          [verb]="group.verb"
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
        @for (standing of [client.company?.status]; track standing) {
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
  private readonly ask = confirmationPrompt();
  private readonly savePolicies = policySaves();
  private readonly rights = inject(AppDataService);
  protected readonly showAdminActions = this.rights.checkIfPermissionExist(CorePermission.showAdminActions);
  protected readonly writeAdminAction = this.rights.checkIfPermissionExist(CorePermission.adminActionsWrite);

  protected readonly isLoaded = signal(false);
  protected readonly failure = signal('');
  protected readonly kinds = [
    { name: 'Access', value: EUserAction.INACTIVE },
    { name: 'Freezes', value: EUserAction.FREEZE },
    { name: 'Archive', value: EUserAction.ARCHIVE },
  ];
  protected readonly kind = linkedSignal<EUserAction>(() => EUserAction.INACTIVE);

  protected readonly groups = [
    {
      heading: 'Blocking policies',
      verb: 'Save policies',
      fields: [
        blocked('blockB2BTransfer', 'B2B transfers'),
        blocked('blockBeneficiary', 'Beneficiaries'),
        blocked('bankOutDisabled', 'Bank payments out'),
        blocked('walletOutDisabled', 'Wallet payments out'),
      ],
    },
    {
      heading: 'Forced POBO',
      verb: 'Save',
      fields: [field('companySettings', 'forcedPobo', 'Always pay on behalf of the client', { kind: 'flag' })],
    },
    {
      heading: 'Local and global accounts',
      verb: 'Save accounts',
      fields: [
        allowed('eligibleForGlobalAndLocalAccount', 'Local and global accounts'),
        allowed('eligibleForClearbankUK', 'Clearbank UK'),
        ...partners.flatMap(({ accounts, opened }) => (accounts && opened ? allowed(accounts.flag, opened) : [])),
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
    this.failure.set('');
    try {
      const { policy } = await firstValueFrom(this.admin.getPolicies(id));
      this.hold(id, policy?.companySettings);
      this.isLoaded.set(true);
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }

  openArchiveSidepanel(): void {
    this.panels.showArchiveSidepanel({ user: this.original()!, entity: 'Profile' });
  }

  protected readonly save = async (fields: readonly RecordField[]): Promise<boolean> => {
    const [saved, changed] = [this.original(), this.modified()];
    if (!saved || !changed) return false;
    const taken = fields.filter(
      (one) => !isSameValue(one, saved, changed) && one.taken === (one.read(changed) ? 'on' : 'off'),
    );
    const names = taken.map(({ label }) => label).join(', ');
    const client = saved.company?.companyName ?? 'The client';
    const isSure =
      !taken.length ||
      (await this.ask({
        heading: 'Remove this from the client?',
        text: taken.some((one) => one.taken === 'on')
          ? `${client} loses these at once: ${names}. Payments already requested can still go out. A freeze stops those too.`
          : `${client} will no longer be able to request these accounts: ${names}. Existing ones stay open.`,
        verb: 'Remove',
        cancelLabel: 'Keep as it is',
      }));
    return isSure && this.send(saved.id, fields);
  };

  private async send(id: number, fields: readonly RecordField[]): Promise<boolean> {
    const [saved, changed] = [this.original()!, this.modified()!];
    const edited = fields.filter((one) => !isSameValue(one, saved, changed));
    const flags: CompanySettings = Object.fromEntries(edited.map((one) => [one.name, !!one.read(changed)]));
    this.loader.setBusy();
    try {
      await this.savePolicies(id, flags);
      this.toaster.success(POLICIES_SAVED);
      this.hold(id, flags);
      return true;
    } catch (failure) {
      const refused = 'Sorry, a user with these details already exists. Please try again';
      const text = connectionErrorOr(failure, refused);
      this.toaster.warning(text);
      // After a connection error, the edits are kept for a retry.
      if (text === refused) this.reset(fields);
      return false;
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** Adds the policies to the record that all panels share, if this client is still open. */
  private hold(id: number, settings: CompanySettings = {}): void {
    const client = this.active();
    if (!client || !isSameId(client.id, id)) return;
    this.take({ ...client, companySettings: { ...client.companySettings, ...settings } }, []);
  }
}
