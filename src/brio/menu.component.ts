import { CdkMenu, CdkMenuItem, CdkMenuTrigger } from '@angular/cdk/menu';
import { Component, ElementRef, TemplateRef, ViewChild, inject, input } from '@angular/core';

import type { IconName } from './icon-names';
import { BrioIconComponent } from './icon.component';

export interface BrioMenuEntry {
  title: string;
  /** A second line in a softer colour. */
  text?: string;
  action: () => void;
  icon?: IconName;
  danger?: boolean;
  disabled?: boolean;
  /** Adds a separator above the entry. */
  separatorAbove?: boolean;
}

/** Makes a button open a dropdown menu: `<button brButton variant="icon" aria-label="More" [brMenu]="entries">`. */
@Component({
  selector: 'button[brMenu]',
  imports: [BrioIconComponent, CdkMenu, CdkMenuItem],
  hostDirectives: [CdkMenuTrigger],
  template: `
    <ng-content />
    <ng-template #menu>
      <section [attr.aria-label]="name()">
        <div cdkMenu class="br-opened min-w-60 p-1.5">
          @for (entry of brMenu(); track entry.title) {
            @if (entry.separatorAbove && !$first) {
              <div role="separator" class="mx-1 my-1.5 h-px bg-line"></div>
            }
            <button
              type="button"
              cdkMenuItem
              class="flex min-h-9 w-full items-center gap-2.5 rounded-md px-2.5 py-1.5 text-left text-control -outline-offset-2! max-md:min-h-10"
              [class]="entry.disabled ? disabledClasses : entry.danger ? dangerClasses : normalClasses"
              [cdkMenuItemDisabled]="!!entry.disabled"
              (cdkMenuItemTriggered)="run(entry)"
            >
              @if (entry.icon; as icon) {
                <br-icon [name]="icon" [class.text-ink-soft]="!entry.danger && !entry.disabled" />
              }
              @if (entry.text; as text) {
                <span>
                  {{ entry.title }}
                  <span class="block text-sm" [class.text-ink-soft]="!entry.disabled">{{ text }}</span>
                </span>
              } @else {
                {{ entry.title }}
              }
            </button>
          }
        </div>
      </section>
    </ng-template>
  `,
})
export class BrioMenuComponent {
  readonly brMenu = input.required<readonly BrioMenuEntry[]>();

  protected readonly disabledClasses = 'cursor-not-allowed text-ink-faint';
  protected readonly normalClasses = 'hover:bg-sunken focus:bg-sunken';
  protected readonly dangerClasses = 'text-error hover:bg-error-soft focus:bg-error-soft';

  private readonly trigger = inject(CdkMenuTrigger);

  private readonly button = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /** The trigger needs its menu before a signal query would have a result. */
  @ViewChild('menu', { static: true })
  protected set menu(menu: TemplateRef<unknown>) {
    this.trigger.menuTemplateRef = menu;
  }

  /** A panel that the entry opens returns the focus to the button, since the entry no longer exists by then. */
  protected run(entry: BrioMenuEntry): void {
    this.button.focus();
    entry.action();
  }

  /** An open menu is outside the page's landmarks, so it is one itself, named after its button. */
  protected name(): string {
    return this.button.ariaLabel || this.button.textContent.trim();
  }
}
