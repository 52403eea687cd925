/*
 * Shows the tabs, filters and column choice above a list of clients. The host owns the tab and
 * filters: they come in through `params`, a change goes out as a complete new set, and the
 * controls show it once the host passes it back. The columns work the other way round: this
 * component holds the choice, stores it and reports it to the host, starting with the stored
 * choice on initialisation.
 */
import { Component, OnInit, computed, input, output, signal } from '@angular/core';

import { today } from '@brio/now';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { ERiskType } from '@app/core/session/company';
import { EOnboardingV3State } from '@app/domain/people/user';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import type { BrioDateRange } from '@brio/date-range.component';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioPopoverDirective } from '@brio/popover.directive';
import { type TableColumn, loadColumns, optionalColumns, saveColumns } from './table.columns';

/**
 * Created directly, because the names are built in class fields and not in the template.
 */
const enumFormatter = new EnumFormatterPipe();
/**
 * For lists whose visible text is also the value sent, so rewording an entry changes what the host
 * receives.
 */
const asOption = (value: string) => ({ name: value, value });

/** The tabs of the list, with the label that each sends to the back end. */
export const clientTabs = [
  { name: 'Pipeline', value: 'pipeline' },
  { name: 'Waiting', value: 'waiting' },
  { name: 'All users', value: 'all-users' },
  { name: 'Verified', value: 'verified' },
  { name: 'Archived', value: 'archived' },
  { name: 'Assigned', value: 'assigned' },
  { name: 'Scheduled', value: 'scheduled' },
  { name: 'Deleted', value: 'deleted' },
];

/** The selected tab and filters. */
export interface ClientListParams {
  /**
   * Holds the value of the open tab, not its visible name. Without it the Pipeline tab is active.
   */
  filters?: { label: string };
  onboardingState?: string;
  risk?: string;
  priority?: string;
  showNewOnboarding?: string;
  adminView?: string;
  /**
   * Both dates are UTC strings as written by `setDateRange`, and a missing one leaves that end of
   * the range open.
   */
  minDate?: string;
  maxDate?: string;
}

/** Tabs, filters and columns of a client list. Each change emits all selected filters, which the host keeps. */
@Component({
  selector: 'app-admin-users-control',
  imports: [
    BrioButtonDirective,
    BrioCheckboxComponent,
    BrioDateFilterComponent,
    BrioFilterComponent,
    BrioIconComponent,
    BrioPillsComponent,
    BrioPopoverDirective,
  ],
  host: { class: 'flex flex-col gap-3' },
  template: `
    <div class="flex items-center gap-3">
      <br-pills
        class="mr-auto -ml-3"
        label="Clients"
        [options]="tabs()"
        [value]="activeLabel()"
        (onChange)="onActivate($event.value)"
      />
      <ng-content select="[controlActions]" />
    </div>
    <div class="-m-1 br-filters p-1">
      <ng-content select="[controlSearch]" />
      <br-filter
        label="Risk"
        all="all"
        [options]="risks"
        [value]="params().risk ?? 'all'"
        (valueChange)="update({ risk: $event })"
      />
      <br-filter
        label="Onboarding"
        all="all"
        [options]="states"
        [value]="params().onboardingState ?? 'all'"
        (valueChange)="update({ onboardingState: $event })"
      />
      <br-filter
        label="Priority"
        all="all"
        [options]="priorities"
        [value]="params().priority ?? 'all'"
        (valueChange)="update({ priority: $event })"
      />
      <br-filter
        label="Version"
        all="all"
        [options]="versions"
        [value]="params().showNewOnboarding ?? 'all'"
        (valueChange)="update({ showNewOnboarding: $event })"
      />
      <br-date-filter label="Registered" [max]="today()" [value]="dateRange()" (valueChange)="setDateRange($event)" />
      <br-filter
        label="View"
        all="Super Admin"
        [options]="views"
        [value]="params().adminView ?? 'Super Admin'"
        (valueChange)="update({ adminView: $event })"
      />
      <button brButton type="button" class="ml-auto shrink-0" variant="secondary" [brPopover]="columns">
        <br-icon name="view_column" />Columns
      </button>
    </div>
    <ng-template #columns>
      <div class="flex flex-col gap-3">
        <p class="text-sm text-ink-soft">Client ID and company are always shown.</p>
        @for (column of optionalColumns; track column.label) {
          <br-checkbox
            [label]="column.label"
            [checked]="isShown(column.label)"
            (checkedChange)="toggleColumn(column.label, $event)"
          />
        }
      </div>
    </ng-template>
  `,
})
export class AdminUsersControlComponent implements OnInit {
  readonly params = input<ClientListParams>({});
  /** Number of clients in the open tab. */
  readonly total = input<number>();
  /**
   * Carries the unchanged parameters too, so the host can replace its set with what it receives.
   */
  readonly onUpdate = output<ClientListParams>();
  readonly onTableFieldUpdate = output<readonly TableColumn[]>();

  protected readonly today = today;
  protected readonly activeLabel = computed(() => this.params().filters?.label ?? 'pipeline');
  /**
   * Turns the strings back into dates for the filter. "Tue, 05 Mar 2024 00:00:00 GMT" becomes that
   * moment, and a missing or empty string becomes null.
   */
  protected readonly dateRange = computed((): BrioDateRange => {
    const { minDate, maxDate } = this.params();
    return { from: minDate ? new Date(minDate) : null, to: maxDate ? new Date(maxDate) : null };
  });
  /**
   * Holds the full list with a `selected` flag on each column, not just the columns that are
   * shown.
   */
  private readonly selectedTableFields = signal<readonly TableColumn[]>(optionalColumns);
  protected readonly optionalColumns = optionalColumns;
  /**
   * The total belongs to the open tab, so the others get no badge. With "waiting" open and a total
   * of 12, Waiting shows 12 and the rest show nothing.
   */
  protected readonly tabs = computed(() =>
    clientTabs.map((tab) => ({ ...tab, badge: tab.value === this.activeLabel() ? this.total() : undefined })),
  );

  /**
   * One risk type has a shorter name of its own. Its value stays that of the enum, so the filter
   * is unaffected by the wording.
   */
  protected readonly risks = Object.values(ERiskType).map((value) => ({
    name: value === ERiskType.OUT_OF_RISK_APPETITE ? 'Out of appetite' : enumFormatter.transform(value),
    value,
  }));
  protected readonly states = Object.values(EOnboardingV3State).map((value) => ({
    name: enumFormatter.transform(value),
    value,
  }));
  protected readonly priorities = ['P1', 'P2', 'P3'].map(asOption);
  protected readonly versions = ['V3', 'V2', 'V1'].map(asOption);
  protected readonly views = [
    ...['Super Admin', 'Sales & Business Development', 'Onboarding Specialist'],
    ...['Risk & Compliance', 'Product & Payments'],
  ].map(asOption);

  /**
   * Emits here and not in the constructor, because the host's listeners aren't attached until the
   * component has been created. With no stored choice the default columns apply.
   */
  ngOnInit(): void {
    this.tableFieldsFilter(loadColumns() ?? optionalColumns);
  }

  /**
   * Choosing the tab that is already open emits nothing. Moving to another keeps the selected
   * filters, since `update` merges the label into them.
   */
  onActivate(label: string): void {
    if (label !== this.activeLabel()) this.update({ filters: { label } });
  }

  protected update(changes: ClientListParams): void {
    // The changes come last and win over the current values. A key that is present but undefined
    // also overwrites, which is how a cleared date removes the old one.
    this.onUpdate.emit({ ...this.params(), ...changes });
  }

  protected setDateRange(range: BrioDateRange): void {
    // An end of the range that is null becomes undefined and so clears that limit.
    this.update({ minDate: range.from?.toUTCString(), maxDate: range.to?.toUTCString() });
  }

  protected isShown(label: string): boolean {
    // A column that is missing from the list counts as hidden, the same as one that isn't
    // selected.
    return this.selectedTableFields().some((column) => column.label === label && column.selected);
  }

  protected toggleColumn(label: string, selected: boolean): void {
    // Rebuilds the list from `optionalColumns`, so the order stays fixed whatever order the
    // columns are ticked in, and a stored column that no longer exists is dropped. `isShown` still
    // reads the previous choice here, because the signal is set after the new list is complete.
    this.tableFieldsFilter(
      optionalColumns.map((column) => ({
        ...column,
        selected: column.label === label ? selected : this.isShown(column.label),
      })),
    );
  }

  /**
   * Both the initial load and each toggle go through here, which keeps the checkboxes, the host's
   * table and the stored choice the same.
   */
  private tableFieldsFilter(columns: readonly TableColumn[]): void {
    this.selectedTableFields.set(columns);
    this.onTableFieldUpdate.emit(columns);
    saveColumns(columns);
  }
}
