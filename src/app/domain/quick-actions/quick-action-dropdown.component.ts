/*
 * Lets a viewer search the actions they may take, followed by the pages passed in, and reports the
 * choice to the parent. Permissions filter the actions first and the search text narrows that
 * result, so typing can't bring back an action that was filtered out. Pages are listed as they
 * come, so the parent has to filter them beforehand. Nothing is run here: setAction sends pages
 * and actions through separate outputs.
 */
import { Component, computed, input, model, output, signal } from '@angular/core';

import { UserRecord } from '@app/core/session/user.record';
import { BrioButtonDirective, type ButtonVariant } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioPopoverDirective } from '@brio/popover.directive';
import { BrioSearchListComponent } from '@brio/search-list.component';
import { environment } from '@env';
import { QuickAction, Shortcut, actionPermissionCheck, quickActions } from './quick.actions';

/** A button that opens a searchable list of the actions available to the viewer. */
@Component({
  selector: 'app-quick-action-dropdown',
  imports: [BrioButtonDirective, BrioIconComponent, BrioPopoverDirective, BrioSearchListComponent],
  host: { class: 'inline-flex', '[hidden]': '!permittedActions().length && !pages().length' },
  template: `
    <button type="button" brButton class="flex-1" [variant]="variant()" [brPopover]="menu" (click)="searchText.set('')">
      <br-icon name="bolt" /><span [class]="variant() === 'quiet' ? 'max-md:sr-only' : ''">Quick actions</span
      ><br-icon name="arrow_drop_down" class="-mr-1" />
    </button>
    <ng-template #menu let-popover="dialogRef">
      <div class="-m-2 w-72">
        <br-search-list
          hasActions
          label="Actions"
          searchLabel="Search actions"
          [searchFirst]="!isMobileApp"
          [options]="availableActions()"
          [namesOf]="namesOf"
          [secondGroupStart]="pages()[0]"
          [(text)]="searchText"
          (selected)="setAction($event); popover.close()"
          (dismissed)="popover.close()"
          (rendered)="popover.updatePosition()"
        >
          <ng-template #option let-action>
            <br-icon class="text-ink-soft" [name]="action.icon" />
            <span [class.font-bold]="action.title === activeMenu()">{{ action.title }}</span>
          </ng-template>
        </br-search-list>
      </div>
    </ng-template>
  `,
})
export class QuickActionDropdownComponent {
  /** The title of the last selected action. */
  readonly activeMenu = model<string>();
  /** The viewer's access type. */
  readonly role = input<string | null>();
  /**
   * Emits on every selection, even of the same action twice in a row, whereas the activeMenu model
   * only emits when its value changes.
   */
  readonly emitActiveMenu = output<string>();
  /** Listed below the actions. */
  readonly pages = input<readonly Shortcut[]>([]);
  readonly pageSelected = output<Shortcut>();
  readonly variant = input<ButtonVariant>('secondary');

  protected readonly searchText = signal('');
  /** In the mobile app, focusing the search box would open the keyboard. */
  protected readonly isMobileApp = environment.IS_MOBILE_APP;
  protected readonly namesOf = ({ title: name, alias }: QuickAction | Shortcut) => ({ name, alias });
  /**
   * Created in a field initialiser because actionPermissionCheck calls inject, which needs an
   * injection context.
   */
  private readonly isPermitted = actionPermissionCheck();

  /**
   * The host's hidden binding reads this list rather than the searched one, so a search without
   * matches doesn't hide the button.
   */
  protected readonly permittedActions = computed(() => {
    const isAdmin = UserRecord.isLumraAdmin(this.role());
    return quickActions.filter((action) => this.isPermitted(action, isAdmin));
  });
  /**
   * Case and outer spaces don't matter: ' WALLET ' is compared as 'wallet' and finds 'Convert
   * between wallets'. Blank text keeps everything.
   */
  readonly availableActions = computed(() => {
    const text = this.searchText().trim().toLowerCase();
    return [...this.permittedActions(), ...this.pages()].filter(({ title, alias = '' }) =>
      `${title} ${alias}`.toLowerCase().includes(text),
    );
  });

  setAction(action?: QuickAction | Shortcut): void {
    if (!action) return;
    // Only shortcuts have a path, so its presence tells a page from an action. Choosing a page
    // leaves activeMenu as it was.
    if ('path' in action) return this.pageSelected.emit(action);
    this.activeMenu.set(action.title);
    this.emitActiveMenu.emit(action.title);
  }
}
