/*
 * Shows the case templates in a searchable, paged table that can be narrowed by audience, and
 * opens panels to add, view, edit or delete them. The search box, pills, pager and table all work
 * on one shared list object, which fetches rows through the case service. A click on a row opens
 * the viewing panel, whose edit event leads to the same form that adds templates. Each panel
 * reports on closing whether it changed something, and only then is the list loaded again.
 */
import { Component, inject } from '@angular/core';

import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { TitleService } from '@app/core/pages/title.service';
import type { CaseTemplate } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { SearchedPage } from '@app/domain/cases/operators/searched.page';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { lazy } from '@brio/lazy';
import { type PanelHandle, PanelService } from '@brio/panel.service';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { audiences, optionNameOf } from './template.fields';

/** The templates that new cases can start from. */
@Component({
  selector: 'app-template-cm',
  imports: [
    BrioButtonComponent,
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioPillsComponent,
    BrioStateComponent,
    BrioTableComponent,
    ListPagesComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let rows = list.rows();
    <div class="flex flex-wrap items-center gap-3 px-gutter py-3">
      <br-input
        class="w-full md:max-w-80"
        hideLabel
        type="search"
        label="Search templates"
        placeholder="Search templates"
        [(value)]="list.searchText"
      />
      <br-pills
        class="mr-auto"
        label="For"
        [options]="audiences"
        [value]="list.activeLabel()"
        (onChange)="list.onActivate($event.value)"
      />
      <br-icon-button label="Refresh" icon="refresh" (onClick)="list.load()" />
      <div class="br-next shrink-0">
        <br-button icon="add" label="Add template" (onClick)="addTemplate()" />
      </div>
    </div>
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Templates"
      [rows]="rows"
      [loading]="list.loading()"
      [failed]="list.failure()"
      [filtered]="!!list.searchText() || list.activeLabel() !== 'all'"
      (retry)="list.load()"
      (clearFilters)="list.clearFilters()"
      (opened)="selectTemplate($event)"
    >
      <ng-template brColumn="Title" phone="title" [of]="rows" let-row>
        <b class="block max-w-80 truncate">{{ row.title }}</b>
      </ng-template>
      <ng-template brColumn="Description" phone="note" [of]="rows" let-row>
        <span class="block max-w-120 truncate">{{ row.description || '-' }}</span>
      </ng-template>
      <ng-template brColumn="Type" phone="hidden" [of]="rows" let-row>{{ optionNameOf('type', row.type) }}</ng-template>
      <ng-template brColumn="Priority" phone="hidden" [of]="rows" let-row>{{
        optionNameOf('priority', row.priority)
      }}</ng-template>
      <ng-template brColumn="For" phone="end" [of]="rows" let-row>
        <span class="br-badge br-badge-light">{{ optionNameOf('visibleFor', row.visibleFor) }}</span>
      </ng-template>
      <br-state
        whenEmpty
        icon="description"
        heading="No templates yet"
        text="A template fills in a new case. Clients choose from the templates that are meant for them."
      >
        <br-button variant="secondary" icon="add" label="Add template" (onClick)="addTemplate()" />
      </br-state>
    </br-table>
    <app-list-pages class="border-t border-line px-gutter py-3" label="templates" [list]="list" />
  `,
})
export class TemplateCmComponent {
  private readonly cases = inject(CaseManagementService);
  private readonly panels = inject(PanelService);
  /**
   * Pages, searches and filters through one callback, which gets the wanted range of rows and the
   * current label and search text. The label "all" is sent as undefined, because "all" is also a
   * value that a template itself can have in visibleFor. With the "Client" pill active, the
   * request has visibleFor "client"; with "All" it names no audience.
   */
  protected readonly list = new SearchedPage<CaseTemplate, CaseTemplate['visibleFor']>((rowRange, { label, search }) =>
    this.cases.getTemplates({ ...rowRange, visibleFor: label === 'all' ? undefined : label, search }),
  );
  /**
   * This and optionNameOf are imports that are repeated as members, because an Angular template
   * can only reach members of its component.
   */
  protected readonly audiences = audiences;
  protected readonly optionNameOf = optionNameOf;

  constructor() {
    inject(TitleService).setDashboardHeader('Case templates');
  }

  /**
   * Opens the form, empty or for an existing template. The buttons call it without an argument, so
   * the form's template input is undefined; the viewing panel's edit event passes the template
   * that was shown.
   */
  protected addTemplate(template?: CaseTemplate): void {
    // The import stands inside a function, so the form's code is requested when the function is
    // called, not when this page loads.
    const load = () => lazy(import('./add-template-cm.component')).then((m) => m.AddTemplateCmComponent);
    this.reloadAfter(this.panels.open(load, { inputs: { template } }));
  }

  protected selectTemplate(template: CaseTemplate): void {
    const load = () => lazy(import('./view-template.component')).then((m) => m.ViewTemplateComponent);
    // Editing opens a second panel with its own subscription in reloadAfter. The viewing panel
    // then closes without a result, so the reload after an edit depends on what the form reports,
    // not on this panel.
    const outputs = { edit: () => this.addTemplate(template) };
    this.reloadAfter(this.panels.open(load, { inputs: { template }, outputs }));
  }

  /** Panels close with `true` if something was changed. */
  private reloadAfter(panel: PanelHandle<unknown>): void {
    // Anything but a truthy result leaves the rows as they are, for example when the viewing panel
    // is closed by its "Close" button, which passes nothing. The void discards the result of the
    // expression, as nothing here waits for the reload.
    panel.closed.subscribe((isChanged) => void (isChanged && this.list.load()));
  }
}
