import { Combobox, ComboboxPopup, ComboboxWidget } from '@angular/aria/combobox';
import { Listbox, Option } from '@angular/aria/listbox';
import { Component, computed, input, model, output, signal } from '@angular/core';

import { UserRecord } from '@app/core/session/user.record';
import { BrioButtonDirective, type ButtonVariant } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioPopoverDirective } from '@brio/popover.directive';
import { environment } from '@env';
import { QuickAction, Shortcut, permitted, quickActions } from './quick.actions';

/** A button that opens the actions a viewer may take, to search and to choose from. */
@Component({
  selector: 'app-quick-action-dropdown',
  imports: [
    BrioButtonDirective,
    BrioIconComponent,
    BrioPopoverDirective,
    Combobox,
    ComboboxPopup,
    ComboboxWidget,
    Listbox,
    Option,
  ],
  host: { class: 'inline-flex', '[hidden]': '!permittedActions().length && !pages().length' },
  template: `
    <button type="button" brButton class="flex-1" [variant]="variant()" [brPopover]="menu" (click)="searchText.set('')">
      <br-icon name="bolt" /><span [class]="variant() === 'quiet' ? 'max-md:sr-only' : ''">Quick actions</span
      ><br-icon name="arrow_drop_down" class="-mr-1" />
    </button>
    <ng-template #menu let-popover="dialogRef">
      <div class="-m-2 w-72">
        <div
          class="flex h-control items-center rounded-md border border-line-strong px-3 text-control has-[input:focus]:outline-2 has-[input:focus]:-outline-offset-1 has-[input:focus]:outline-focus"
        >
          <br-icon name="search" class="text-ink-faint" />
          <input
            ngCombobox
            alwaysExpanded
            #combobox="ngCombobox"
            class="h-full w-full min-w-0 bg-transparent pl-2 outline-none placeholder:text-ink-faint"
            placeholder="Search"
            aria-label="Search actions"
            [tabindex]="isMobileApp ? -1 : 0"
            [(value)]="searchText"
            (keydown.escape)="popover.close()"
          />
        </div>
        <ng-template ngComboboxPopup [combobox]="combobox">
          <ul
            ngComboboxWidget
            ngListbox
            #list="ngListbox"
            class="mt-2"
            aria-label="Actions"
            focusMode="activedescendant"
            selectionMode="explicit"
            [activeDescendant]="list.activeDescendant()"
            (valueChange)="setAction($event[0]); popover.close()"
          >
            @for (action of availableActions(); track action.title) {
              <li
                ngOption
                class="flex h-9 cursor-pointer items-center gap-2.5 rounded-md px-2.5 text-control hover:bg-sunken data-[active=true]:bg-sunken max-md:h-10"
                [class.font-bold]="action.title === activeMenu()"
                [class.mt-2]="action === pages()[0]"
                [value]="action"
                [label]="action.title"
              >
                <br-icon class="text-ink-soft" [name]="action.icon" />{{ action.title }}
              </li>
            }
          </ul>
        </ng-template>
        @if (!availableActions().length) {
          <p role="status" class="px-2.5 pb-2 text-ink-faint">Nothing found</p>
        }
      </div>
    </ng-template>
  `,
})
export class QuickActionDropdownComponent {
  /** The title of the action chosen last. */
  readonly activeMenu = model<string>();
  /** The viewer's access type. */
  readonly role = input<string | null>();
  readonly emitActiveMenu = output<string>();
  /** Listed below the actions. */
  readonly pages = input<readonly Shortcut[]>([]);
  readonly pageChosen = output<Shortcut>();
  readonly variant = input<ButtonVariant>('secondary');

  protected readonly searchText = signal('');
  /** On a phone the search box would call up the keyboard. */
  protected readonly isMobileApp = environment.IS_MOBILE_APP;
  private readonly permitted = permitted();

  protected readonly permittedActions = computed(() => {
    const isAdmin = UserRecord.isLumraAdmin(this.role());
    return quickActions.filter((one) => this.permitted(one, isAdmin));
  });
  readonly availableActions = computed(() => {
    const text = this.searchText().trim().toLowerCase();
    return [...this.permittedActions(), ...this.pages()].filter(({ title }) => title.toLowerCase().includes(text));
  });

  setAction(action?: QuickAction | Shortcut): void {
    if (!action) return;
    if ('path' in action) return this.pageChosen.emit(action);
    this.activeMenu.set(action.title);
    this.emitActiveMenu.emit(action.title);
  }
}
