/*
 * Lists the watchers of a case, and adds or removes them through the `OperatorCase` it's given.
 * The list is read from the case, so the component itself holds only the state of the row for
 * adding: whether it's open, what is searched for and who is picked. The pick goes to `add`, which
 * passes it to the case and then closes the row. Removing calls the case straight from the
 * template.
 */
import { Component, input, signal } from '@angular/core';

import type { PersonStamp } from '@app/domain/cases/case';
import { nameOf } from '@app/domain/cases/person.stamp';
import { BrioAvatarComponent } from '@brio/avatar.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioSelectComponent } from '@brio/select.component';
import type { OperatorCase } from './operator.case';
import { PeoplePicker } from './pickers';

/** Shows and edits the watchers of a case. */
@Component({
  selector: 'app-case-watchers',
  imports: [BrioAvatarComponent, BrioButtonComponent, BrioIconButtonComponent, BrioSelectComponent],
  host: { class: 'block' },
  template: `
    <div class="flex items-center">
      <h3 class="mr-auto font-bold">Watchers</h3>
      <br-button
        class="-mr-3"
        size="sm"
        variant="quiet"
        [label]="addNewWatcher() ? 'Close' : 'Add'"
        (onClick)="addNewWatcher.set(!addNewWatcher())"
      />
    </div>
    @if (addNewWatcher()) {
      <div class="my-2 flex items-end gap-2">
        <br-select
          remote
          hideLabel
          class="min-w-0 flex-1"
          label="Add a watcher"
          placeholder="Type a name"
          [loading]="people.loading()"
          [searchFailed]="people.failed()"
          [options]="people.options()"
          [(value)]="selectedWatcher"
          (searched)="people.typed.set($event ?? '')"
        />
        <br-button
          variant="secondary"
          label="Add watcher"
          [busy]="case().busy()"
          [disabled]="!selectedWatcher()"
          (onClick)="add()"
        />
      </div>
    }
    <ul>
      @for (entry of case().watchers(); track entry.user.clientReference) {
        <li class="flex min-h-9 items-center gap-2.5">
          <br-avatar size="xs" aria-hidden="true" [avatars]="[nameOf(entry.user)]" />
          <span class="min-w-0 flex-1 truncate">{{ nameOf(entry.user) }}</span>
          <span class="truncate text-ink-soft">{{ entry.user.team }}</span>
          <br-icon-button
            size="sm"
            icon="close"
            class="-mr-1.5"
            [label]="'Remove ' + nameOf(entry.user)"
            [disabled]="case().busy()"
            (onClick)="case().watcherDelete(entry.user)"
          />
        </li>
      } @empty {
        <li class="text-ink-soft">Nobody yet</li>
      }
    </ul>
  `,
})
export class WatchersComponent {
  readonly case = input.required<OperatorCase>();

  protected readonly addNewWatcher = signal(false);
  /**
   * Null while nobody is picked, which disables the button for adding. Closing the row by hand
   * doesn't clear it, so the pick is still there when the row is opened again.
   */
  protected readonly selectedWatcher = signal<PersonStamp | null>(null);
  /**
   * The select's search event feeds the typed text into it, with a missing value turned into an
   * empty string.
   */
  protected readonly people = new PeoplePicker(undefined, 'items');
  /**
   * A template reaches only the members of its component, so the imported function is exposed
   * here.
   */
  protected readonly nameOf = nameOf;

  protected async add(): Promise<void> {
    const person = this.selectedWatcher();
    if (!person) return;
    // The row stays open with its pick until the case has finished. If the call rejects, the lines
    // below don't run and the pick is kept for another try.
    await this.case().addNewWatcherToPermissions(person);
    // Without this, the row would open next time with the person who was just added.
    this.selectedWatcher.set(null);
    this.addNewWatcher.set(false);
  }
}
