/*
 * Shows who is on a case and at what level, with a remove button on entries other than the
 * owner's. It changes nothing itself: a click emits the entry, and the row stays until the parent
 * passes in a new list.
 */
import { Component, input, output } from '@angular/core';

import type { AccessEntry } from '@app/domain/cases/case';
import { nameForOperators } from '@app/domain/cases/person.stamp';
import { BrioAvatarComponent } from '@brio/avatar.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';

/**
 * The `Record` type demands a label for every access level, so adding a level without one fails to
 * compile.
 */
const levelLabels: Record<AccessEntry['accessLevel'], string> = {
  owner: 'Raised the case',
  assignee: 'Assignee',
  watcher: 'Watcher',
  client: 'Client',
  team_write: 'Team',
};

/** The people and teams on a case. The owner can't be removed. */
@Component({
  selector: 'app-access-list',
  imports: [BrioAvatarComponent, BrioIconButtonComponent],
  host: { class: 'block' },
  template: `
    <ul class="divide-y divide-line">
      @for (entry of entries(); track entry) {
        <li class="flex min-h-13 items-center gap-3">
          <br-avatar size="sm" aria-hidden="true" [avatars]="[nameOf(entry.user)]" />
          <span class="min-w-0 flex-1">
            <span class="block truncate font-bold">{{ nameOf(entry.user) }}</span>
            <span class="block truncate text-sm text-ink-soft">{{ levelLabels[entry.accessLevel] }}</span>
          </span>
          @if (entry.accessLevel !== 'owner') {
            <br-icon-button icon="close" [label]="'Remove ' + nameOf(entry.user)" (onClick)="removed.emit(entry)" />
          }
        </li>
      } @empty {
        <li class="py-3 text-ink-soft">Nobody yet</li>
      }
    </ul>
  `,
})
export class AccessListComponent {
  readonly entries = input.required<readonly AccessEntry[]>();
  /**
   * Emits the whole entry rather than just the user, so the parent can tell apart two entries of
   * one person with different levels.
   */
  readonly removed = output<AccessEntry>();

  /**
   * Templates can reach only members of the component, so the module's constant and the imported
   * function are exposed here.
   */
  protected readonly levelLabels = levelLabels;
  protected readonly nameOf = nameForOperators;
}
