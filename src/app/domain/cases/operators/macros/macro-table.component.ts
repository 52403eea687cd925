/*
 * Renders a `MacroList` as a table, with a search box above it and paging below. The list holds
 * the state: typing writes to its `searchText`, the table reads its rows, loading flag and
 * failure, and retrying or clearing the filters calls back into it. The component itself only
 * passes on the macro of a row that was opened. Content from the host appears beside the search
 * box, except for an element marked `whenEmpty`, which is handed to the table.
 */
import { Component, input, output } from '@angular/core';

import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import type { Macro } from '@app/domain/cases/case';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioInputComponent } from '@brio/input.component';
import { BrioTableComponent } from '@brio/table.component';
import type { MacroList } from './macro.list';

/** A searchable table of macros to pick from. */
@Component({
  selector: 'app-macro-table',
  imports: [BrioColumnDirective, BrioInputComponent, BrioTableComponent, ListPagesComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @let rows = list().rows();
    <div class="flex flex-wrap items-center gap-3 px-gutter py-4">
      <br-input
        class="w-full md:max-w-80"
        hideLabel
        type="search"
        label="Search macros"
        placeholder="Search macros"
        [(value)]="list().searchText"
      />
      <ng-content />
    </div>
    <br-table
      flush
      class="min-h-0 flex-1"
      label="Macros"
      [rows]="rows"
      [loading]="list().loading()"
      [failed]="list().failure()"
      [filtered]="!!list().searchText() || list().activeLabel() !== 'all'"
      (retry)="list().load()"
      (clearFilters)="list().clearFilters()"
      (opened)="selected.emit($event)"
    >
      <ng-template brColumn="Title" phone="title" [of]="rows" let-row>
        <b class="block max-w-72 truncate">{{ row.title }}</b>
      </ng-template>
      <ng-template brColumn="Text" phone="note" [of]="rows" let-row>
        <span class="block max-w-160 truncate">{{ row.response }}</span>
      </ng-template>
      <ng-template brColumn="Label" phone="end" [of]="rows" let-row>
        <span class="br-badge br-badge-light">{{ row.visibleFor.toUpperCase() }}</span>
      </ng-template>
      <ng-content select="[whenEmpty]" ngProjectAs="[whenEmpty]" />
    </br-table>
    <app-list-pages class="border-t border-line px-gutter py-3" label="macros" [list]="list()" />
  `,
})
export class MacroTableComponent {
  /**
   * Created by the host, which may also set its label. The table counts as filtered if there is a
   * search text or a label other than 'all'.
   */
  readonly list = input.required<MacroList>();
  readonly selected = output<Macro>();
}
