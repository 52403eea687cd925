/*
 * Collects the fields of a new case, looks up the record that it's about and posts both together.
 * The look-up starts on init, to show the company and the client's name, and `onSubmit` waits for
 * it because the body needs the client's reference and ids. `lumraData` holds its result, while
 * `fields` mirrors the form as a signal for the template and the pickers. On success the panel
 * closes with `true`, which tells the opener to reload. On failure it stays open with the input
 * intact.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { DateUtils } from '@app/core/format/date.utils';
import { notBlank } from '@app/core/forms/not.blank';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { getAuthData } from '@app/core/session/auth.state';
import type { UserRecord } from '@app/core/session/user.record';
import {
  CM_Priority,
  type CaseTag,
  type CaseTemplate,
  MAX_SUMMARY_LENGTH,
  type PersonStamp,
  type SupportCase,
  TicketStatus,
  TicketType,
} from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { entityOf } from '@app/domain/cases/case.reference';
import { authorStamp, nameOf } from '@app/domain/cases/person.stamp';
import { type Order, recipientIdOf } from '@app/domain/orders/order';
import { AdminService } from '@app/domain/people/admin.service';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { MISSING_CLIENT_ERROR, clientAccessText, ownerOf } from './case.rules';
import { PeoplePicker, TagPicker, TemplatePicker } from './pickers';

/** Data from the record that the case is about. */
interface LumraData {
  client?: UserRecord;
  beneficiaryId?: number | string;
  companyId?: number;
  /**
   * Comes from a second request, so it can be absent while `beneficiaryId` is already set.
   */
  beneficiaryReference?: string;
}

/**
 * Also the list of fields that a template may fill, since `applyTemplate` ignores other keys. A
 * field added here is therefore both filled by templates and reset when the template is cleared.
 */
const initialValues = {
  summary: '',
  status: 'open' as SupportCase['status'],
  priority: 'low' as SupportCase['priority'],
  type: 'question' as SupportCase['type'],
  description: '',
  tags: [] as CaseTag[],
  assignees: [] as PersonStamp[],
  dueDate: null as Date | null,
};
/**
 * `T` is inferred from the value, which is why the initial values above are cast: a bare `[]` or
 * `null` would give too narrow a type. With `nonNullable`, a reset returns to the initial value
 * instead of `null`.
 */
const createControl = <T>(value: T, ...validators: (typeof Validators)['required'][]) =>
  new FormControl<T>(value, { nonNullable: true, validators });

/** The panel in which operators raise a case. */
@Component({
  selector: 'app-create-ticket',
  imports: [
    BrioButtonComponent,
    BrioCheckboxComponent,
    BrioDateComponent,
    BrioIconComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    BrioTextareaComponent,
    ReactiveFormsModule,
  ],
  template: `
    <br-panel [heading]="'Raise a case about ' + againstReference()" [busy]="busy()">
      <span panelStatus class="text-ink-soft empty:hidden">{{ lumraData().client?.company?.companyName }}</span>
      <form id="create-case" class="flex flex-col gap-5" [formGroup]="ticketForm" (ngSubmit)="onSubmit()">
        <br-select
          remote
          optional
          clearable
          formControlName="template"
          label="Start from a template"
          placeholder="Type its title"
          [loading]="templates.loading()"
          [searchFailed]="templates.failed()"
          [options]="templates.options()"
          (searched)="templates.typed.set($event ?? '')"
          (valueChange)="applyTemplate($event)"
        />
        <br-input
          formControlName="summary"
          label="Summary"
          [error]="{ required: 'Enter a summary.', maxlength: 'Use at most ' + maxSummaryLength + ' characters.' }"
        />
        <br-textarea optional formControlName="description" label="Description" rows="4" />
        <div class="grid gap-5 sm:grid-cols-2">
          <br-select formControlName="type" label="Type" [options]="types" />
          <br-select formControlName="priority" label="Priority" [options]="priorities" />
          <br-select formControlName="status" label="Status" [options]="statuses" />
          <br-date formControlName="dueDate" label="Due" [error]="{ required: 'Choose a day.' }" />
        </div>
        <br-select
          multiple
          remote
          formControlName="assignees"
          label="Assignees"
          placeholder="Type a name"
          [error]="{ required: 'Choose who works on it.' }"
          [loading]="people.loading()"
          [searchFailed]="people.failed()"
          [options]="people.options()"
          [compareWith]="people.isSame"
          (searched)="people.typed.set($event ?? '')"
        />
        <br-select
          multiple
          remote
          optional
          formControlName="tags"
          label="Tags"
          placeholder="Search, or type a new one"
          [loading]="tags.loading()"
          [searchFailed]="tags.failed()"
          [options]="tags.options()"
          [compareWith]="tags.isSame"
          (searched)="tags.typed.set($event ?? '')"
        />
        <div class="flex flex-col gap-3">
          @if (entityOf(againstReference())) {
            <br-checkbox formControlName="includeClient" [label]="clientAccessText(fields().isPrivate)" />
          }
          <br-checkbox formControlName="isPrivate" label="Private" hint="Only people on the case can find it." />
        </div>
      </form>
      <span panelFooter class="mr-auto flex items-center gap-1.5 text-sm text-ink-soft max-md:basis-full">
        @let isVisibleToClient = fields().includeClient && !fields().isPrivate;
        <br-icon class="size-4!" [name]="isVisibleToClient ? 'visibility' : 'lock'" />
        {{ isVisibleToClient ? clientName() + ' sees this case' : 'Only colleagues see this case' }}
      </span>
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="onClose()" />
      <br-button panelFooter type="submit" form="create-case" label="Raise case" [busy]="busy()" />
    </br-panel>
  `,
})
export class CreateTicketComponent implements OnInit {
  readonly againstReference = input.required<string>();

  private readonly panel = inject(DialogRef);
  private readonly cases = inject(CaseManagementService);
  private readonly admin = inject(AdminService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly auth = inject(Store).selectSignal(getAuthData);
  private readonly posting = onceOnly();
  /**
   * Covers the whole of `onSubmit`, including the wait for the look-up, during which nothing is
   * being posted yet.
   */
  private readonly isSubmitting = signal(false);
  protected readonly busy = computed(() => this.posting.busy() || this.isSubmitting());

  protected readonly maxSummaryLength = MAX_SUMMARY_LENGTH;
  protected readonly clientAccessText = clientAccessText;
  /** Including the client is only offered for references that this recognises. For others, the client isn't known here. */
  protected readonly entityOf = entityOf;
  protected readonly types = TicketType;
  protected readonly priorities = CM_Priority;
  protected readonly statuses = TicketStatus;
  protected readonly ticketForm = new FormGroup({
    summary: createControl(initialValues.summary, notBlank, Validators.maxLength(MAX_SUMMARY_LENGTH)),
    status: createControl(initialValues.status),
    priority: createControl(initialValues.priority),
    type: createControl(initialValues.type),
    tags: createControl(initialValues.tags),
    description: createControl(initialValues.description),
    dueDate: createControl(initialValues.dueDate, notBlank),
    assignees: createControl(initialValues.assignees, notBlank),
    template: createControl<CaseTemplate | null>(null),
    isPrivate: createControl(false),
    includeClient: createControl(false),
  });
  /**
   * Makes the form readable in `computed` and in the pickers. Values in `valueChanges` are typed
   * as optional, hence the fallbacks in the next lines.
   */
  protected readonly fields = toSignal(this.ticketForm.valueChanges, { initialValue: this.ticketForm.value });
  /**
   * The pickers get functions rather than values, so they can read the current selection whenever
   * they need it.
   */
  protected readonly people = new PeoplePicker(() => this.fields().assignees ?? []);
  protected readonly tags = new TagPicker(() => this.fields().tags ?? []);
  protected readonly templates = new TemplatePicker(() => this.fields().template ?? null);

  /**
   * Stays empty until the look-up answers, and also if it finds no entity. Readers must expect
   * each field to be undefined.
   */
  protected readonly lumraData = signal<LumraData>({});
  /** The look-up of the record that the case is about; `undefined` once it has failed. */
  private dataRequest?: Promise<void>;
  protected readonly clientName = computed(() => {
    const profile = this.lumraData().client?.profile;
    return profile ? nameOf({ ...profile, type: 'user' }) : 'The client';
  });

  ngOnInit(): void {
    // Not awaited, so the form can be used at once. A failure stays silent here, and `onSubmit`
    // tries again.
    void this.loadLumraData();
  }

  /** Fills the form from a template. If it's cleared, the initial values return, but `isPrivate` stays as it is. */
  protected applyTemplate(template: CaseTemplate | null): void {
    // Overwrites what was typed in these fields too, not only what the template had filled in.
    if (!template) return this.ticketForm.patchValue(initialValues);
    // Empty values are skipped, so they don't erase what was typed. With `{ summary: 'Refund',
    // description: '', tags: [] }`, the summary is set and the description stays, but the tags are
    // cleared, because an empty array is truthy.
    const templateValues = Object.entries(template).filter(([name, value]) => value && name in initialValues);
    // A template can switch `isPrivate` on but never off: with `false`, nothing is spread and the
    // checkbox keeps its state.
    return this.ticketForm.patchValue({
      ...Object.fromEntries(templateValues),
      ...(template.isPrivate && { isPrivate: true }),
    });
  }

  protected async onSubmit(): Promise<void> {
    // `others` keeps the remaining controls, including `template`, `isPrivate` and
    // `includeClient`, and they are sent with the body.
    const { summary, assignees, dueDate, ...others } = this.ticketForm.getRawValue();
    // Ignores a second submit, for example by the Enter key, while the first one is still running.
    if (this.busy()) return;
    // `ngSubmit` also fires for an invalid form, so the limits are checked here again before
    // anything is sent.
    if (summary.length > MAX_SUMMARY_LENGTH)
      return this.toaster.warning('The summary should have 50 characters at most');
    if (!assignees?.length || !summary.trim() || !dueDate) return this.toaster.warning('Please fill mandatory fields');

    // Set only after the checks, so the early returns above have nothing to undo. From here on,
    // `finally` resets both flags.
    this.loader.setBusy();
    this.isSubmitting.set(true);
    try {
      // Joins the look-up from `ngOnInit`, or repeats it if that failed. It never rejects: a
      // failure shows only as an absent client, which stops the submit only if the client should
      // be included.
      await this.loadLumraData();
      const { client, ...subjectData } = this.lumraData();
      if (others.includeClient && !client) return this.toaster.error(MISSING_CLIENT_ERROR);
      const againstId = this.againstReference();
      const clientReference = client?.profile?.reference;
      // Each assignee is sent with the type "admin", whatever type the picker gave. Empty entries
      // are dropped from `metaData`: for a case about the client LU-7 there is no company or
      // beneficiary, so it's just `{ clientReference: 'LU-7' }`.
      const body = {
        ...others,
        summary,
        dueDate: DateUtils.convertToUTCISO(dueDate),
        assignees: assignees.map((user) => ({ ...user, type: 'admin' })),
        againstId,
        owner: { ...authorStamp(this.auth()), lumraId: this.auth().profile?.id },
        ...(others.includeClient && {
          client: { clientReference, type: 'user', lumraId: client?.profile?.id, team: 'Normal User' },
        }),
        metaData: Object.fromEntries(Object.entries({ ...subjectData, clientReference }).filter(([, value]) => value)),
      };
      const query = { againstId, team: this.auth().roleName, isClient: false };
      // The key consists of the action, the reference and the summary, so two cases about one
      // reference have different keys if their summaries differ.
      await this.posting.run<unknown>({
        actionKey: ['raise case', againstId, summary],
        send: () => this.cases.createCaseAgainstReference(body),
        // Reads the cases about this reference in ranges and lifts the owner out of the access
        // list, because `body` has its owner in a field of that name as well.
        existing: async () =>
          (await fetchAllRows((_, rowRange) => this.cases.getCasesForClientAndAdmins({ ...query, ...rowRange }))).map(
            (ticket) => ({
              ...ticket,
              owner: ownerOf(ticket.permissions),
            }),
          ),
        sent: body,
        message: 'The case has been raised.',
      });
      // Reached only if `run` succeeded. The opener reloads its list on `true`.
      this.panel.close(true);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      // Also runs after the return for an unknown client, so the form becomes usable again.
      this.isSubmitting.set(false);
      this.loader.unsetBusy();
    }
  }

  protected onClose(): void {
    // Closes without a result, so the opener doesn't reload.
    this.panel.close();
  }

  /** All callers share one look-up. If it fails, the next call repeats it. */
  private loadLumraData(): Promise<void> {
    // The `catch` turns a failure into a normal end, so callers have to look at `lumraData` to
    // learn whether the client is known. Clearing the field is what allows the next attempt.
    this.dataRequest ??= this.readLumraData().catch(() => {
      this.dataRequest = undefined;
    });
    return this.dataRequest;
  }

  /**
   * Loads the record and stores its client. For an order or a transfer request, it also stores the
   * ids of the company and the beneficiary, and then the beneficiary's reference.
   */
  private async readLumraData(): Promise<void> {
    const reference = this.againstReference();
    const entity = (await this.cases.loadLumraData(reference))?.entity;
    // An absent entity isn't a failure, so the finished look-up is kept and later calls don't
    // repeat it.
    if (!entity) return;
    if (entityOf(reference) === 'user') return this.lumraData.set({ client: entity as UserRecord });
    const { userRecord } = entity as Order | TransferRequest;
    // Orders and transfer requests keep this id in different places. The first one that isn't null
    // or undefined wins.
    const beneficiaryId =
      recipientIdOf(entity as Order) ??
      (entity as { accountId?: number }).accountId ??
      (entity as TransferRequest).account?.id;
    const data = { client: userRecord as UserRecord, companyId: userRecord?.companyId, beneficiaryId };
    // Stored before the second request, so the client is known even if the beneficiary can't be
    // loaded. In that case the next call repeats both requests.
    this.lumraData.set(data);
    if (!beneficiaryId) return;
    const { account } = await firstValueFrom(this.admin.getBeneficiaryById(beneficiaryId));
    this.lumraData.set({ ...data, beneficiaryReference: account.reference });
  }
}
