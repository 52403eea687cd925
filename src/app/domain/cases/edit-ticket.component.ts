/*
 * Fills a form from the given case, and on submission sends the edited fields with a stamp of the
 * current user. After a successful save, the host is told the same changes without the author, and
 * the panel closes. A failed save shows a message and leaves the panel open with the entered
 * values, so the user can try again.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, OnInit, inject, input, output } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';

import { DateUtils } from '@app/core/format/date.utils';
import { dayOf } from '@app/core/format/read.date';
import { notBlank } from '@app/core/forms/not.blank';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { getAuthData } from '@app/core/session/auth.state';
import { UserRecord } from '@app/core/session/user.record';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import type { PersonStamp, SupportCase } from './case';
import { CaseManagementService } from './case-management.service';
import { changedFields } from './changed.fields';
import type { ChangedCase } from './feedback/case.feedback';

/** Edits the summary, description and due date of a case. Only edited fields are sent. */
@Component({
  selector: 'app-edit-ticket',
  imports: [
    BrioButtonComponent,
    BrioDateComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioTextareaComponent,
    ReactiveFormsModule,
  ],
  template: `
    <br-panel heading="Edit case" [busy]="busy()">
      <form id="edit-case" class="flex flex-col gap-5" [formGroup]="form" (ngSubmit)="updateTicket()">
        <br-input formControlName="summary" label="Summary" [error]="{ required: 'Enter a summary.' }" />
        <br-textarea optional formControlName="description" label="Description" rows="5" />
        <br-date optional formControlName="dueDate" label="Due" />
      </form>
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="close()" />
      <br-button panelFooter type="submit" form="edit-case" label="Save changes" [busy]="busy()" />
    </br-panel>
  `,
})
export class EditTicketComponent implements OnInit {
  readonly ticket = input.required<SupportCase>();
  /**
   * Emitted only after the back end has accepted the change.
   */
  readonly changed = output<ChangedCase>();

  private readonly panel = inject(DialogRef);
  private readonly cases = inject(CaseManagementService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly auth = inject(Store).selectSignal(getAuthData);
  private readonly saving = oneAtATime();
  protected readonly busy = this.saving.busy;
  protected readonly form = new FormGroup({
    summary: new FormControl('', { nonNullable: true, validators: notBlank }),
    description: new FormControl('', { nonNullable: true }),
    dueDate: new FormControl<Date | null>(null),
  });

  /**
   * Runs here rather than in the constructor because a required input can't be read before it's
   * set. `setValue` needs a value for every control, so a missing description becomes an empty
   * text. It leaves the controls pristine, which `changedFields` relies on to tell edited fields
   * from loaded ones.
   */
  ngOnInit(): void {
    const { summary, description, dueDate } = this.ticket();
    this.form.setValue({ summary, description: description ?? '', dueDate: dayOf(dueDate) });
  }

  protected async updateTicket(): Promise<void> {
    if (this.form.invalid) return;
    await this.saving.run(async () => {
      this.loader.setBusy();
      // The date is taken out because it needs converting, while the texts are sent as they are.
      const { dueDate, ...texts } = changedFields(this.form);
      // `undefined` means that the date wasn't edited, so the key is left out. `null` means that
      // it was cleared, so the key must be kept. If only the summary was edited to "Lost card",
      // the change is `{ summary: 'Lost card' }`, without `dueDate`. An empty result of the
      // conversion is sent as `null`.
      const change = {
        ...texts,
        ...(dueDate !== undefined && { dueDate: DateUtils.convertToUTCISO(dueDate) || null }),
      };
      // Read before the request, so that the emitted change names the case that was saved.
      const { id } = this.ticket();
      try {
        await this.cases.updateCase(id, { ...change, author: this.stamp() });
        // Emitting from a destroyed component throws. The `catch` below would then report an error
        // for a change that has been saved.
        if (!this.destroyRef.destroyed) this.changed.emit({ id, ...change });
        this.close();
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      } finally {
        // Runs after success and failure alike, to match `setBusy` above.
        this.loader.unsetBusy();
      }
    });
  }

  protected close(): void {
    this.panel.close();
  }

  /**
   * Without a profile, the name, reference and email are `undefined`, but the type still follows
   * from the role. `lumraId` is the id of the outer record, not of the profile inside it.
   */
  private stamp(): PersonStamp {
    const { role, profile: record } = this.auth();
    const { reference, firstName, lastName, email } = record?.profile ?? {};
    return {
      clientReference: reference,
      firstName,
      lastName,
      type: UserRecord.isLumraAdmin(role) ? 'admin' : 'user',
      email,
      lumraId: record?.id,
    };
  }
}
