/*
 * Supplies the options of select fields for a case's status, tags, people and templates. The
 * pickers hand `PickerSearch` a function that requests rows for the typed text, then compute their
 * options from the chosen values followed by the rows found. Duplicates are dropped by key and the
 * first one stays, so a chosen object wins over its copy from the search. The constructors call
 * `inject`, so a picker must be created in an injection context.
 */
import { type Signal, computed, inject } from '@angular/core';
import { from, map } from 'rxjs';

import type { BrioOption } from '@brio/select.component';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import {
  type CaseTag,
  type CaseTemplate,
  type PersonStamp,
  type SupportCase,
  TicketStatus,
} from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { nameOf } from '@app/domain/cases/person.stamp';
import { PickerSearch } from '@app/core/lists/picker.search';
import { fetchAllRows } from '@app/core/requests/responses';

const MIN_SEARCH_LENGTH = 2;

/** The statuses that a case can get, and its current one if that isn't among them, such as "archived". */
export function statusOptionsFor({ status }: SupportCase): readonly BrioOption<SupportCase['status']>[] {
  if (TicketStatus.some(({ value }) => value === status)) return TicketStatus;
  return [...TicketStatus, { name: new EnumFormatterPipe().transform(status), value: status }];
}

/** Offers the chosen tags, the search results and, with `withNew`, the typed text as a new tag. */
export class TagPicker extends PickerSearch<CaseTag> {
  readonly options: Signal<BrioOption<CaseTag>[]>;
  /**
   * Compares by name, because a search can return another object for a tag that is already chosen.
   */
  readonly isSame = (tag: CaseTag, other?: CaseTag) => tag.name === other?.name;

  constructor(selected: () => readonly CaseTag[], withNew = true) {
    const cases = inject(CaseManagementService);
    super((text) => cases.getTagsForCase(text).pipe(map(({ items }) => items)), MIN_SEARCH_LENGTH);
    this.options = computed(() => {
      const name = this.typed().trim();
      const tags = [...selected(), ...this.list()];
      // Nothing is offered as new during loading, since the results may still contain the name.
      // The comparison is exact after trimming: with a tag "vip" present, " vip " offers nothing
      // new, but "VIP" does.
      const isNew = withNew && !!name && !this.loading() && !tags.some((tag) => tag.name === name);
      const all = [...tags, ...(isNew ? [addCustomTags(name)] : [])];
      return unique(all, (tag) => tag.name).map((tag) => ({
        name: tag.name,
        value: tag,
        detail: tag.type === 'new' ? 'new' : undefined,
      }));
    });
  }
}

/** Offers the chosen people and the search results: only operators, or with `items` their teams too. */
export class PeoplePicker extends PickerSearch<PersonStamp> {
  readonly options: Signal<BrioOption<PersonStamp>[]>;
  readonly isSame = (person: PersonStamp, other?: PersonStamp) => person.clientReference === other?.clientReference;

  constructor(selected: () => readonly PersonStamp[] = () => [], kind: 'newResult' | 'items' = 'newResult') {
    const cases = inject(CaseManagementService);
    super(
      (text) => cases.getAllAdminRolesCaseManagement(text).pipe(map((response) => response[kind] ?? [])),
      MIN_SEARCH_LENGTH,
    );
    this.options = computed(() =>
      unique([...selected(), ...this.list()], (user) => user.clientReference).map((user) => ({
        name: nameOf(user),
        detail: user.team,
        value: user,
      })),
    );
  }
}

/** Offers templates for new cases. */
export class TemplatePicker extends PickerSearch<CaseTemplate> {
  readonly options: Signal<BrioOption<CaseTemplate>[]>;

  constructor(selected: () => CaseTemplate | null) {
    const cases = inject(CaseManagementService);
    super(
      (search) => from(fetchAllRows((_, rowRange) => cases.getTemplatesForCase({ search, ...rowRange }))),
      MIN_SEARCH_LENGTH,
    );
    this.options = computed(() =>
      unique([...(selected() ? [selected()!] : []), ...this.list()], ({ id }) => id).map((template) => ({
        name: template.title,
        value: template,
      })),
    );
  }
}

function addCustomTags(name: string): CaseTag {
  // The type "new" is also what makes `TagPicker` show the detail "new" beside the option.
  return { type: 'new', name };
}

/**
 * Keeps the first item for each key and the order of the list: keys a, b, a give a, b. It searches
 * the list again for every item, which suits short option lists.
 */
function unique<T>(list: readonly T[], keyOf: (item: T) => unknown): T[] {
  return list.filter((item, index) => list.findIndex((other) => keyOf(other) === keyOf(item)) === index);
}
