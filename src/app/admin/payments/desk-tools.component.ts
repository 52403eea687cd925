/*
 * Offers the same list of tools in two forms: a row of icon buttons, or a single "More" menu on a
 * phone. An empty list shows nothing in either form.
 */
import { Component, input } from '@angular/core';

import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import type { IconName } from '@brio/icon-names';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioMenuComponent, type BrioMenuEntry } from '@brio/menu.component';
import { isPhone } from '@brio/phone';

/**
 * Extends the menu's entry type, so that one array can feed both forms. Titles must be unique
 * within a list, because the template tracks the buttons by title.
 */
export interface DeskTool extends BrioMenuEntry {
  icon: IconName;
  /**
   * Read here only for the icon buttons; on a phone the entries go to the menu as they are.
   */
  busy?: boolean;
}

/** Further tools for a client's money, beside the sections of its panel. On a phone, there is only room for one menu. */
@Component({
  selector: 'app-desk-tools',
  imports: [BrioButtonDirective, BrioIconButtonComponent, BrioIconComponent, BrioMenuComponent],
  host: { class: 'flex shrink-0 items-center gap-2' },
  template: `
    @if (!isPhone()) {
      @for (tool of tools(); track tool.title) {
        <br-icon-button [icon]="tool.icon" [label]="tool.title" [busy]="!!tool.busy" (onClick)="tool.action()" />
      }
    } @else if (tools().length) {
      <button type="button" brButton variant="icon" aria-label="More" [brMenu]="tools()">
        <br-icon name="more_vert" />
      </button>
    }
  `,
})
export class DeskToolsComponent {
  readonly tools = input.required<readonly DeskTool[]>();

  protected readonly isPhone = isPhone();
}
