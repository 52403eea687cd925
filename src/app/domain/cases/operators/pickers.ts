import { type Signal, computed, inject } from '@angular/core';
import { from, map } from 'rxjs';

import type { BrioOption } from '@brio/select.component';
import type { CaseTag, CaseTemplate, PersonStamp } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { nameOf } from '@app/domain/cases/person.stamp';
import { PickerSearch } from '@app/core/lists/picker.search';
import { fetchAllRows } from '@app/core/requests/answers';

const SHORTEST = 2;

/** Offers the chosen tags, the search results and, with `withNew`, the typed text as a new tag. */
export class TagPicker extends PickerSearch<CaseTag> {
  readonly options: Signal<BrioOption<CaseTag>[]>;
  readonly isSame = (one: CaseTag, other?: CaseTag) => one.name === other?.name;

  constructor(chosen: () => readonly CaseTag[], withNew = true) {
    const cases = inject(CaseManagementService);
    super((text) => cases.getTagsForCase(text).pipe(map(({ items }) => items)), SHORTEST);
    this.options = computed(() => {
      const name = this.typed().trim();
      const known = [...chosen(), ...this.list()];
      const isNew = withNew && !!name && !this.loading() && !known.some((one) => one.name === name);
      const all = [...known, ...(isNew ? [addCustomTags(name)] : [])];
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
  readonly isSame = (one: PersonStamp, other?: PersonStamp) => one.clientReference === other?.clientReference;

  constructor(chosen: () => readonly PersonStamp[] = () => [], kind: 'newResult' | 'items' = 'newResult') {
    const cases = inject(CaseManagementService);
    super((text) => cases.getAllAdminRolesCaseManagement(text).pipe(map((answer) => answer[kind] ?? [])), SHORTEST);
    this.options = computed(() =>
      unique([...chosen(), ...this.list()], (user) => user.clientReference).map((user) => ({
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

  constructor(chosen: () => CaseTemplate | null) {
    const cases = inject(CaseManagementService);
    super((search) => from(fetchAllRows((_, window) => cases.getTemplatesForCase({ search, ...window }))), SHORTEST);
    this.options = computed(() =>
      unique([...(chosen() ? [chosen()!] : []), ...this.list()], ({ id }) => id).map((one) => ({
        name: one.title,
        value: one,
      })),
    );
  }
}

function addCustomTags(name: string): CaseTag {
  return { type: 'new', name };
}

function unique<T>(list: readonly T[], keyOf: (one: T) => unknown): T[] {
  return list.filter((one, index) => list.findIndex((other) => keyOf(other) === keyOf(one)) === index);
}
