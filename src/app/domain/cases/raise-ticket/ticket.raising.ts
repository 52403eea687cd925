/*
 * Loads the reasons that a client can pick, and creates a case from the picked reason, a message
 * and the reference. Loading starts in the constructor, so a subclass needs no call of its own.
 * `onSubmit` builds the body with `applyTemplate` and sends it through `creating`, together with a
 * way to fetch the client's existing cases. The dialog closes with a result only after a success,
 * and a failure leaves it open with its input.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Directive, computed, inject, input, signal } from '@angular/core';
import type { NgForm } from '@angular/forms';
import { Store } from '@ngrx/store';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { getAuthData } from '@app/core/session/auth.state';
import type { CaseTemplate, PersonStamp } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';

/** Lets a client raise a case with a message and a reason, which is a template prepared by operators. */
@Directive()
export abstract class TicketRaising {
  /** Reference of what the case is about. */
  readonly againstReference = input.required<string>();

  private readonly panel = inject(DialogRef);
  private readonly cases = inject(CaseManagementService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly auth = inject(Store).selectSignal(getAuthData);
  private readonly creating = onceOnly();
  protected readonly busy = this.creating.busy;

  /**
   * Null until a load has succeeded, which sets it apart from a loaded but empty list.
   */
  protected readonly templates = signal<CaseTemplate[] | null>(null);
  /**
   * Holds the error of loading the templates. A failed submit is shown as a toast instead.
   */
  protected readonly failure = signal('');
  protected readonly reasons = computed(() =>
    (this.templates() ?? []).map((template) => ({ name: template.title, value: template })),
  );
  protected readonly selectedTemplate = signal<CaseTemplate | null>(null);
  protected readonly message = signal('');
  /**
   * Needs one character that isn't white space, so a message of only spaces or line breaks doesn't
   * match.
   */
  protected readonly notBlankPattern = /\S/;

  constructor() {
    // `loadTemplates` handles its own errors, so nothing is left to reject here. It mustn't read
    // `againstReference` before its first wait, as a required input has no value in the
    // constructor.
    void this.loadTemplates();
  }

  protected async loadTemplates(): Promise<void> {
    this.loader.setBusy();
    // Clears the error of an earlier attempt, so the method can be called again to retry.
    this.failure.set('');
    try {
      this.templates.set(
        await fetchAllRows((_, rowRange) => this.cases.getTemplates({ ...rowRange, visibleFor: 'client' })),
      );
    } catch (failure) {
      this.failure.set(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  protected async onSubmit({ invalid }: NgForm): Promise<void> {
    const template = this.selectedTemplate();
    // An invalid form returns without a toast, while a missing reason gets its own message below.
    if (this.busy() || invalid) return;
    if (!template) return this.toaster.warning('Please select reason');
    // The message and `metaData` come after the template, so they win over template fields with
    // the same names.
    const body = { ...this.applyTemplate(template), message: this.message(), metaData: {} };
    this.loader.setBusy();
    try {
      // The key contains the whole body, so a different reason, message or reference gives a
      // different key.
      await this.creating.run({
        actionKey: ['case', body],
        send: async () => (await this.cases.createCaseAgainstReference(body)) as object,
        existing: () => this.ownCases(),
        sent: body,
        message: 'Service request created successfully.',
      });
      this.toaster.success('Service request created successfully.');
      // Tells the opener that a case was created. `onLeave` closes without a value.
      this.panel.close(true);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  protected onLeave(): void {
    this.panel.close();
  }

  /** Takes over the template's fields, except its id, its dates and `isPrivate`, which would hide the case from the client. */
  private applyTemplate({
    id: _id,
    createdAt: _created,
    modifiedAt: _modified,
    isPrivate: _private,
    ...template
  }: CaseTemplate): object {
    const { profile: record } = this.auth();
    const owner: PersonStamp = {
      clientReference: record?.profile?.reference,
      type: 'user',
      lumraId: record?.id,
      team: 'Normal User',
    };
    // Drops falsy values, which include false and 0 as well as empty strings and null. A template
    // with a priority and an empty title passes on only the priority. Empty arrays are truthy and
    // stay.
    const templateValues = Object.fromEntries(Object.entries(template).filter(([, value]) => !!value));
    // Set last, so a template can't replace the reference or the owner.
    return { ...templateValues, againstId: this.againstReference(), owner };
  }

  /**
   * Asks only for the client's cases about the same reference, since a case about something else
   * can't be the one that was sent.
   */
  private ownCases(): Promise<(object & { id: string })[]> {
    const { profile: record, roleName: team } = this.auth();
    const reference = record?.profile?.reference;
    const againstId = this.againstReference();
    const query = { againstId, reference, team, isClient: true };
    return fetchAllRows((_, rowRange) => this.cases.getCasesForClientAndAdmins({ ...query, ...rowRange }));
  }
}
