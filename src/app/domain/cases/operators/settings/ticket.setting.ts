import { DestroyRef, Directive, Signal, computed, inject, input, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { getAuthData } from '@app/core/session/auth.state';
import type { CaseChange, SupportCase } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import type { ChangedCase } from '@app/domain/cases/feedback/case.feedback';
import { authorStamp } from '@app/domain/cases/person.stamp';
import { AccessDraft } from './access.draft';

export type StatusCheck = (status: SupportCase['status']) => Promise<unknown> | undefined;

/** Base class of the tabs in a case's settings. Each tab saves its own part. */
@Directive()
export abstract class TicketSetting {
  readonly ticket = input.required<SupportCase>();
  readonly checkBefore = input<StatusCheck>();
  /** What was saved, or what a colleague has changed in the meantime. */
  readonly changed = output<ChangedCase>();

  protected readonly cases = inject(CaseManagementService);
  protected readonly toaster = inject(ToasterService);
  private readonly loader = inject(LoaderService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly auth = inject(Store).selectSignal(getAuthData);
  private readonly saving = oneAtATime();
  readonly busy = this.saving.busy;
  /** Whether there are changes, and they can be saved. */
  abstract readonly isReady: Signal<boolean>;
  abstract onSubmit(): Promise<void> | undefined;

  /** Whether there are unsaved edits, valid or not. */
  isEdited(): boolean {
    return this.isReady();
  }

  /** Reads the current record, so that what others have changed in its access or tags is kept. */
  protected async readCurrent(): Promise<SupportCase> {
    return (await this.cases.getSingleCase(this.ticket().id)).items[0];
  }

  /** Ensures that the status hasn't changed, as a colleague may have resolved the case, or the client reopened it. */
  private recheck(): Promise<Seen<string>> {
    const shown = this.ticket();
    return ensureUnchanged(shown.id, {
      recordLabel: 'case',
      shown,
      read: () => this.readCurrent(),
      dependsOn: ({ status }) => [status],
      show: (current) => current && !this.destroyRef.destroyed && this.changed.emit(current),
    });
  }

  /** Calls `onSuccess` after saving, if the panel is still open. */
  protected save(changeOf: () => CaseChange | Promise<CaseChange>, onSuccess: () => void): Promise<void> {
    return this.saving.run(async () => {
      this.loader.setBusy();
      const { id } = this.ticket();
      try {
        const { status, ...others } = await changeOf();
        const change = { ...others, author: authorStamp(this.auth()) };
        if (status) {
          await this.checkBefore()?.(status);
          await this.cases.updateCase(await this.recheck(), { ...change, status });
        } else await this.cases.updateCase(id, change);
        if (this.destroyRef.destroyed) return;
        this.changed.emit({ id, ...others, ...(status && { status }) });
        onSuccess();
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      } finally {
        this.loader.unsetBusy();
      }
    });
  }
}

/** Base class of the tabs that edit a list of people or teams with access to the case. */
@Directive()
export abstract class AccessSetting extends TicketSetting {
  protected readonly draft = new AccessDraft(computed(() => this.ticket().permissions));

  readonly isReady = this.draft.isChanged;

  onSubmit(): Promise<void> {
    return this.save(
      async () => ({ permissions: this.draft.appliedTo((await this.readCurrent()).permissions) }),
      () => this.draft.clear(),
    );
  }
}
