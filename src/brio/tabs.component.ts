import { Tab, TabContent, TabList, TabPanel, Tabs } from '@angular/aria/tabs';
import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  ElementRef,
  afterRenderEffect,
  booleanAttribute,
  computed,
  contentChildren,
  inject,
  input,
  model,
  output,
  signal,
  untracked,
} from '@angular/core';

import { scrollToItem } from './scroll-to-item';
import { BrioTabDirective } from './tab.directive';

/**
 * Tabs switch what the page contains. `active` is the open tab's id, or its heading if it has none. By default, the first
 * enabled tab is open. `onSelect` reports the tab that the user has selected. With `flush`, the line below the tabs reaches the
 * edges of the sheet.
 */
@Component({
  selector: 'br-tabs',
  imports: [NgTemplateOutlet, Tab, TabContent, TabList, TabPanel, Tabs],
  host: { class: 'block' },
  template: `
    <div ngTabs>
      <div class="overflow-x-auto [scrollbar-width:none]" [class]="flush() ? '' : '-m-1 p-1'">
        <div
          ngTabList
          selectionMode="explicit"
          class="flex w-full min-w-max gap-6 border-b border-line"
          [class.px-gutter]="flush()"
          [attr.aria-label]="label() || null"
          [selectedTab]="openKey()"
          (selectedTabChange)="select($event)"
        >
          @for (tab of tabs(); track tab) {
            <button
              ngTab
              class="-mb-px inline-flex h-11 items-center gap-1.5 border-b-2 border-transparent text-control font-bold whitespace-nowrap text-ink-soft transition-colors duration-quick hover:text-ink focus-visible:rounded-sm aria-disabled:cursor-not-allowed aria-disabled:text-ink-faint aria-disabled:opacity-60 aria-selected:border-brand aria-selected:text-ink"
              [value]="'' + tab.key()"
              [disabled]="tab.disabled()"
            >
              {{ tab.heading() }}
              @if ((tab.badge() ?? '') !== '') {
                <span class="font-normal text-ink-faint">{{ tab.badge() }}</span>
              }
            </button>
          }
        </div>
      </div>
      @for (tab of tabs(); track tab) {
        <div
          ngTabPanel
          class="[&[inert]]:hidden"
          [value]="'' + tab.key()"
          [preserveContent]="keep() || tab.keep() || tabsWithText().includes(tab)"
          [class.hidden]="!tab.content()"
          (input)="trackTyping(tab, $event.target)"
        >
          <ng-template ngTabContent>
            @if (tab.content(); as content) {
              <div class="pt-6" [class.px-gutter]="flush()"><ng-container [ngTemplateOutlet]="content" /></div>
            }
          </ng-template>
        </div>
      }
    </div>
  `,
})
export class BrioTabsComponent {
  readonly label = input('');
  readonly active = model<string | number>();
  /** Keeps the content of every tab while another one is open. A tab's own `keep` does so for that tab. */
  readonly keep = input(false, { transform: booleanAttribute });
  readonly flush = input(false, { transform: booleanAttribute });
  readonly onSelect = output<{ id: string | number; heading: string }>();

  protected readonly tabs = contentChildren(BrioTabDirective);
  protected readonly openKey = computed(() => {
    const tab = this.tabs().find((tab) => tab.key() === this.active()) ?? this.tabs().find((tab) => !tab.disabled());
    return tab && `${tab.key()}`;
  });
  private readonly inputCount = signal(0);
  /** The tabs whose text would be lost when another one opens. */
  protected readonly tabsWithText = computed(() => {
    // Fields aren't signals, so typing triggers this. Whether text was sent is checked when another tab opens.
    this.inputCount();
    this.openKey();
    return this.tabs().filter((tab) => !this.keep() && !tab.keep() && tab.hasText());
  });

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // Tabs kept for their text are notified when they open again, even if the text was sent in the meantime.
    let keptTabs: readonly BrioTabDirective[] = [];
    afterRenderEffect(() => {
      const openKey = this.openKey();
      untracked(() => {
        keptTabs.find((tab) => `${tab.key()}` === openKey)?.openedAgain.next();
        keptTabs = this.tabsWithText();
      });
      const list = host.querySelector('[role=tablist]');
      if (list) scrollToItem(list.parentElement!, list.querySelector('[aria-selected=true]'));
    });
  }

  protected trackTyping(tab: BrioTabDirective, target: EventTarget | null): void {
    tab.typedFields.track(target);
    this.inputCount.update((count) => count + 1);
  }

  protected select(key: string | undefined): void {
    const tab = this.tabs().find((tab) => `${tab.key()}` === key);
    if (!tab || key === this.openKey()) return;
    this.active.set(tab.key());
    this.onSelect.emit({ id: tab.key(), heading: tab.heading() });
  }
}
