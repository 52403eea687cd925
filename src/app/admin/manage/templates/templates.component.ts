/*
 * Lists the notification templates page by page, with a search, and opens the panel to add or edit
 * one. The page, its size and the loaded rows live in the store, while the search text lives in
 * this component; `query` joins them for each request. Changes of page, size or search first
 * update their state and then call `refresh`, which dispatches the query. A row is read again from
 * the server before its panel opens, and the list is reloaded if the panel reports a change.
 */
import { Component, DestroyRef, computed, effect, inject, signal, untracked } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { onSearch } from '@app/core/lists/on.search';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import type { NotificationTemplate } from '@app/domain/messages/notification.template';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { lazy } from '@brio/lazy';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { readChaser, ruleText } from './chaser.rules';
import { kindOf } from './template.form';
import {
  emptyTemplates,
  getTemplates,
  loadTemplates,
  refreshTemplates,
  setPageNumber,
  setPageSize,
} from './templates.feature';

/**
 * Applies to the trimmed text, so two letters and a space don't start a search.
 */
const MIN_SEARCH_LENGTH = 3;
const kindLabels = { hook: 'Hook Based', email: 'Email', rule: 'Rule Based' };

/**
 * The null `id` makes the panel create a record. The same object is passed on each opening, so it
 * must not be changed in place; `recordToSave` builds a copy.
 */
const newTemplate: NotificationTemplate = {
  id: null,
  type: null,
  shouldCreateRecord: false,
  actionableLink: null,
  title: null,
  description: null,
  shouldSendEmail: false,
  emailSubject: null,
  emailBody: null,
  shouldSendAttachment: false,
  attachmentName: null,
  attachmentContent: null,
  shouldSendSms: false,
  smsBody: null,
  rule: null,
  isEmailTemplate: false,
};

/** The templates of notifications to clients and operators. */
@Component({
  selector: 'app-templates',
  imports: [
    BrioButtonComponent,
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPaginationComponent,
    BrioStateComponent,
    BrioTableComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let rows = items();
    <div class="flex flex-wrap items-center gap-3 px-gutter py-3">
      <br-input
        class="mr-auto max-w-80 flex-1 basis-60"
        hideLabel
        type="search"
        label="Search templates"
        placeholder="Search templates"
        [(value)]="typed"
      />
      <br-icon-button label="Refresh" icon="refresh" (onClick)="refresh()" />
      @if (templatesWrite) {
        <div class="br-next shrink-0">
          <br-button icon="add" label="Add template" (onClick)="addNewTemplate()" />
        </div>
      }
    </div>
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Templates"
      [rows]="rows"
      [loading]="list().loading"
      [placeholderRows]="list().pageSize"
      [failed]="list().error"
      [filtered]="!!searchQuery()"
      (retry)="refresh()"
      (clearFilters)="typed.set(''); search('')"
      (opened)="selectTemplate($event)"
    >
      <ng-template brColumn="Title" phone="title" [of]="rows" let-row>
        <b class="block max-w-96 truncate">{{ row.type }}</b>
      </ng-template>
      <ng-template brColumn="Kind" phone="end" [of]="rows" let-row>
        <span class="br-badge br-badge-light">{{ kindLabels[kindOf(row)] }}</span>
      </ng-template>
      <ng-template brColumn="Sent to" phone="note" [of]="rows" let-row>
        <span class="block max-w-160 truncate text-ink-soft">{{ audienceOf(row) }}</span>
      </ng-template>
      <br-state
        whenEmpty
        icon="notifications"
        heading="No templates yet"
        text="A template says what clients are told, and when."
      >
        @if (templatesWrite) {
          <br-button variant="secondary" icon="add" label="Add template" (onClick)="addNewTemplate()" />
        }
      </br-state>
    </br-table>
    @if (list().total > 10 && !list().error) {
      <br-pagination
        class="border-t border-line px-gutter py-3"
        label="Pages of templates"
        [page]="list().pageNumber"
        [pageSize]="list().pageSize"
        [total]="list().total"
        (pageChange)="onPageChange($event)"
        (pageSizeChange)="pageSizeChanged($event)"
      />
    }
  `,
})
export class TemplatesComponent {
  private readonly store = inject(Store);
  private readonly admin = inject(AdminService);
  private readonly panels = inject(PanelService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  /**
   * Covers both the request and the opening, so that quick clicks on rows don't open several
   * panels.
   */
  private readonly opening = oneAtATime();
  protected readonly templatesWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.templatesWrite);

  protected readonly kindLabels = kindLabels;
  protected readonly kindOf = kindOf;
  protected readonly list = this.store.selectSignal(getTemplates);
  /**
   * Until a first result has arrived, this is the empty `loadedQuery` instead of an array, which
   * keeps "not loaded yet" apart from "no templates".
   */
  protected readonly items = computed(() => this.list().loadedQuery && this.list().items);
  protected readonly typed = signal('');
  /**
   * The query in use, as opposed to `typed`, which follows each keystroke and may be too short to
   * search for.
   */
  protected readonly searchQuery = signal('');

  constructor() {
    inject(TitleService).setDashboardHeader('Notification Templates');
    // Takes the page number and size that the store still holds from an earlier visit, but starts
    // with an empty search.
    this.store.dispatch(loadTemplates(this.query()));
    onSearch(this.typed, (text) => this.search(text));
    // Otherwise, the results would appear under an empty search field on the next visit.
    inject(DestroyRef).onDestroy(() => this.searchQuery() && this.store.dispatch(emptyTemplates()));
    // Leaves a page that no longer exists. With 11 templates and 10 per page, deleting the only
    // one on page 2 leaves a total of 10 and no rows there, so page 1 is loaded. Comparing
    // `loadedQuery.page` makes sure that the empty rows belong to this page and not to the
    // previous one. `untracked` keeps signals that `onPageChange` reads, such as `searchQuery`,
    // from triggering the effect.
    effect(() => {
      const { items, total, pageNumber, loadedQuery } = this.list();
      if (loadedQuery?.page === pageNumber && !items.length && total && pageNumber > 1)
        untracked(() => this.onPageChange(1));
    });
  }

  protected search(text: string): void {
    const query = text.trim();
    // With nothing searched yet, `ab` is ignored and `abc` is searched for. An emptied field ends
    // the search, but a field with only spaces doesn't, as its text isn't empty. A repeated query
    // is skipped, so clearing the filters, which sets `typed` and also calls `search`, loads once.
    if (query === this.searchQuery() || (query ? query.length < MIN_SEARCH_LENGTH : !!text)) return;
    // Must be set before the page changes, because `query` reads it for the request. Results of a
    // new search start on page 1.
    this.searchQuery.set(query);
    this.onPageChange(1);
  }

  protected refresh(): void {
    this.store.dispatch(refreshTemplates(this.query()));
  }

  protected onPageChange(pageNumber: number): void {
    // The number has to be in the store first, as `refresh` takes the page from there.
    this.store.dispatch(setPageNumber({ pageNumber }));
    this.refresh();
  }

  protected pageSizeChanged(size: number): void {
    this.store.dispatch(setPageSize({ size }));
    this.refresh();
  }

  protected addNewTemplate(): void {
    this.open(newTemplate);
  }

  protected selectTemplate({ id }: NotificationTemplate): Promise<void> {
    return this.opening.run(async () => {
      this.loader.setBusy();
      try {
        // The panel compares later changes with the template it was opened with, so it gets a
        // fresh one rather than the row, which may be old.
        const { template } = await firstValueFrom(this.admin.getTemplateDetails(id!));
        if (template) this.open(template);
        else this.toaster.error('This template was not found. A colleague may have deleted it.');
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      } finally {
        this.loader.unsetBusy();
      }
    });
  }

  /**
   * A rule that can't be read isn't an error here: the text then comes from the flags, as for a
   * `hook` template. With SMS and `isVisibleToAdmin` set, that gives "Users and Operators", and
   * without any flag "-".
   */
  protected audienceOf(template: NotificationTemplate): string {
    const { rule, isVisibleToUser, isVisibleToAdmin, shouldSendEmail, shouldSendSms } = template;
    const chaser = kindOf(template) === 'rule' && readChaser(rule!);
    if (chaser) return `Users, if ${ruleText(chaser)}`;
    if (kindOf(template) === 'email') return 'Clients an operator writes to';
    const audiences = [
      (isVisibleToUser || shouldSendEmail || shouldSendSms) && 'Users',
      isVisibleToAdmin && 'Operators',
    ];
    return audiences.filter(Boolean).join(' and ') || '-';
  }

  private open(template: NotificationTemplate): void {
    // The panel's code is imported only when a template is opened, not with the list.
    const load = () => lazy(import('./template-content.component')).then((m) => m.TemplateContentComponent);
    const panel = this.panels.open(load, { inputs: { template }, size: 'md' });
    // A panel closed without a result gives `undefined`, which doesn't reload the list either.
    panel.closed.subscribe((hasChanged) => hasChanged && this.refresh());
  }

  private query() {
    const { pageNumber: page, pageSize: customPageSize } = this.list();
    return { customPageSize, page, listAll: false, searchQuery: this.searchQuery() };
  }
}
