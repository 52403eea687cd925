/*
 * Fills a form from the case once, tracks edits through the form's dirty state and sends only the
 * changed fields. Status and tags get extra care because others may change them meanwhile: a new
 * status in `ticket` resets its control, and tags are merged into the current record. A change
 * that includes a status also goes through the checks in the inherited `save`. Success makes the
 * form pristine again, while failure leaves the edits in place.
 */
import { Component, OnInit, computed, effect } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { map } from 'rxjs';

import { DateUtils } from '@app/core/format/date.utils';
import { dayOf } from '@app/core/format/read.date';
import { notBlank } from '@app/core/forms/not.blank';
import { mergeChanges } from '@app/core/helpers/changes';
import { CM_Priority, type CaseTag, MAX_SUMMARY_LENGTH, type SupportCase, TicketType } from '@app/domain/cases/case';
import { changedFields } from '@app/domain/cases/changed.fields';
import { BrioDateComponent } from '@brio/date.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { isReadByClient } from '@app/domain/cases/operators/case.rules';
import { TagPicker, statusOptionsFor } from '@app/domain/cases/operators/pickers';
import { TicketSetting } from './ticket.setting';

const requiredControl = <T>(value: T) => new FormControl(value, { nonNullable: true, validators: notBlank });

const notTooLong = Validators.maxLength(MAX_SUMMARY_LENGTH);

/** Settings tab with the general fields of a case. Only edited fields are sent. */
@Component({
  selector: 'app-ticket-setting-general',
  imports: [BrioDateComponent, BrioInputComponent, BrioSelectComponent, BrioTextareaComponent, ReactiveFormsModule],
  template: `
    <form class="flex flex-col gap-5" [formGroup]="form" (ngSubmit)="onSubmit()">
      <br-input
        formControlName="summary"
        label="Summary"
        [error]="{ required: 'Enter a summary.', maxlength: 'Use at most ' + maxSummaryLength + ' characters.' }"
      />
      <br-textarea
        optional
        formControlName="description"
        label="Description"
        rows="4"
        [hint]="isReadByClient(ticket()) ? 'The client can see this too.' : ''"
      />
      <div class="grid gap-5 sm:grid-cols-2">
        <br-select formControlName="type" label="Type" [options]="types" />
        <br-select formControlName="priority" label="Priority" [options]="priorities" />
        <br-select formControlName="status" label="Status" [options]="statuses()" />
        <br-date optional formControlName="dueDate" label="Due" />
      </div>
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
    </form>
  `,
})
export class TicketSettingGeneralComponent extends TicketSetting implements OnInit {
  protected readonly maxSummaryLength = MAX_SUMMARY_LENGTH;
  protected readonly isReadByClient = isReadByClient;
  /** The case as it was when the form was filled. */
  private originalTicket?: SupportCase;
  protected readonly types = TicketType;
  protected readonly priorities = CM_Priority;
  protected readonly statuses = computed(() => statusOptionsFor(this.ticket()));
  /**
   * The initial values are placeholders that `ngOnInit` replaces. The signals below subscribe to
   * this form, so it has to be initialized before them.
   */
  protected readonly form = new FormGroup({
    summary: new FormControl('', {
      nonNullable: true,
      // Clients can write longer summaries, which mustn't block other changes.
      validators: [
        notBlank,
        (control) => (control.value === this.originalTicket?.summary ? null : notTooLong(control)),
      ],
    }),
    description: new FormControl('', { nonNullable: true }),
    type: requiredControl<SupportCase['type']>('question'),
    priority: requiredControl<SupportCase['priority']>('low'),
    status: requiredControl<SupportCase['status']>('open'),
    dueDate: new FormControl<Date | null>(null),
    tags: new FormControl<CaseTag[]>([], { nonNullable: true }),
  });
  /**
   * The form's `dirty` and `valid` aren't signals. Each form event yields a new object here, which
   * makes the computed values that read it run again.
   */
  private readonly formEvent = toSignal(this.form.events.pipe(map(() => ({}))), { initialValue: {} });
  readonly isReady = computed(() => this.isEdited() && this.form.valid);

  /**
   * Passes the current selection to the tag picker as a signal, and must therefore be declared
   * before it.
   */
  private readonly selectedTags = toSignal(this.form.controls.tags.valueChanges, { initialValue: [] });
  protected readonly tags = new TagPicker(this.selectedTags);

  /** If the client or a colleague changes the status, the selection is reset to theirs, so that it isn't overwritten unseen. */
  private readonly status = computed(() => this.ticket().status);

  constructor() {
    super();
    // Runs again only when the status itself differs, not on every new `ticket`. Only this control
    // becomes pristine, so edits to other fields stay and can still be saved.
    effect(() => this.form.controls.status.reset(this.status()));
  }

  ngOnInit(): void {
    // Has to precede `setValue`, whose validation compares the summary with this one. Otherwise a
    // long summary written by a client would count as invalid.
    this.originalTicket = this.ticket();
    // `setValue` throws if the value for a control is undefined, hence the defaults for the
    // optional fields.
    const { summary, description = '', type, priority, status, dueDate, tags = [] } = this.originalTicket;
    const due = dayOf(dueDate);
    // Setting values in code doesn't mark the form as dirty, so the tab starts without unsaved
    // edits.
    this.form.setValue({ summary, description, type, priority, status, dueDate: due, tags });
  }

  /**
   * Unlike `isReady`, this is also true for invalid input, so the panel still reports it as
   * unsaved.
   */
  override isEdited(): boolean {
    // The event is always truthy; reading it only registers the dependency and has to come first,
    // before `dirty` can end the expression.
    return !!this.formEvent() && this.form.dirty;
  }

  onSubmit(): Promise<void> | undefined {
    // The form can also be submitted from the keyboard, without the disabled Save button.
    if (!this.isReady()) return undefined;
    const { dueDate, tags, ...others } = changedFields(this.form);
    // An undefined date means no change and is left out, whereas a cleared one is sent as `null`
    // to remove the saved date.
    const dueDateChange = dueDate === undefined ? {} : { dueDate: DateUtils.convertToUTCISO(dueDate) || null };
    // The record is read only if the tags were edited. An empty array is truthy, so removing all
    // the tags is sent as well.
    return this.save(
      async () => ({
        ...others,
        ...dueDateChange,
        // Colleagues may have changed the tags in the meantime.
        ...(tags && { tags: mergeChanges((await this.readCurrent()).tags, this.originalTicket?.tags, tags) }),
      }),
      () => {
        // The saved tags become the base of the next merge. With the old base, a second save would
        // count the first one's changes again.
        this.originalTicket = { ...this.originalTicket!, tags: this.form.getRawValue().tags };
        this.form.markAsPristine();
      },
    );
  }
}
