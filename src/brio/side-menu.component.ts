import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input, model, output } from '@angular/core';
import { RouterLink } from '@angular/router';

import type { IconName } from './icon-names';
import { BrioIconComponent } from './icon.component';

export interface BrioSideMenuEntry {
  title: string;
  icon?: IconName;
  /** Replaces the icon while the entry is selected, such as with its filled form. */
  selectedIcon?: IconName;
  /** The page it leads to. */
  path?: string;
  /** Called on selection, instead of opening a page or as well. */
  callback?: () => void;
  selected?: boolean;
  children?: readonly BrioSideMenuEntry[];
}

/** How entries look on each background. Selected entries take no more room than others. */
const listClasses = 'min-h-9 gap-2 px-2 py-1.5 text-left text-base max-md:min-h-10';
const denseListClasses = 'min-h-8 gap-2 px-3 py-1 text-left text-control max-md:min-h-10';
const backgrounds = {
  rail: {
    shape: 'flex-col justify-center gap-1 px-1 py-2 text-center text-xs leading-tight',
    normal: 'hover:bg-rail-active/50 hover:text-rail-ink',
    selected: 'bg-rail-active font-bold text-rail-ink',
  },
  surface: {
    shape: listClasses,
    normal: 'text-ink hover:bg-sunken',
    selected: 'bg-raised font-bold tracking-[-0.02em] text-brand-strong',
  },
  raised: {
    shape: denseListClasses,
    normal: 'text-ink hover:bg-sunken',
    selected: 'bg-brand-soft font-bold text-brand-strong',
  },
};

/**
 * A column of entries that lead to pages or perform an action. An entry with children opens them below itself, one entry at a
 * time: `open` is its title, or null for none. Initially, the one with the selected child is open. The `rail` has its icons above
 * the text, and shows no children.
 */
@Component({
  selector: 'br-side-menu',
  imports: [BrioIconComponent, NgTemplateOutlet, RouterLink],
  host: { class: 'block' },
  templateUrl: './side-menu.component.html',
})
export class BrioSideMenuComponent {
  readonly entries = input.required<readonly BrioSideMenuEntry[]>();
  readonly background = input<keyof typeof backgrounds>('surface');
  readonly open = model<string | null>();
  readonly onSelect = output<BrioSideMenuEntry>();

  protected readonly items = computed(() => {
    const { shape, normal, selected } = backgrounds[this.background()];
    return this.entries().map((entry) => {
      const children = this.background() === 'rail' || !entry.children?.length ? null : entry.children;
      const open = this.open() === undefined ? !!children?.some(containsSelected) : this.open() === entry.title;
      const classes = `flex w-full items-center rounded-md transition-colors duration-quick ${shape}`;
      return { entry, children, open, classes: `${classes} ${entry.selected && !children ? selected : normal}` };
    });
  });

  protected toggle(entry: BrioSideMenuEntry, open: boolean): void {
    this.open.set(open ? null : entry.title);
    this.select(entry);
  }

  protected select(entry: BrioSideMenuEntry): void {
    entry.callback?.();
    this.onSelect.emit(entry);
  }
}

function containsSelected({ selected, children = [] }: BrioSideMenuEntry): boolean {
  return selected || children.some(containsSelected);
}
