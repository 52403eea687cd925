import { DestroyRef, ElementRef, Service, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { lazy } from './lazy';
import { PanelService } from './panel.service';

export interface LeaveQuestion {
  heading: string;
  text: string;
  confirmLabel: string;
  cancelLabel: string;
  danger?: boolean;
}

const defaultQuestion: LeaveQuestion = {
  heading: 'Leave without finishing?',
  text: 'What you changed here will be lost.',
  confirmLabel: 'Leave',
  cancelLabel: 'Keep editing',
  danger: true,
};

type Within = (place: HTMLElement) => boolean;

/** Knows what was typed or changed on screen but not saved yet. Code that removes a part of the screen asks here first. */
@Service()
export class Unsaved {
  private readonly panels = inject(PanelService);
  private readonly places = new Map<HTMLElement, () => boolean>();

  /** Registers a place where something can be lost, for as long as the calling component exists. */
  static register(hasChanges: () => boolean): void {
    const { places } = inject(Unsaved);
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    places.set(host, hasChanges);
    inject(DestroyRef).onDestroy(() => places.delete(host));
  }

  constructor() {
    // A page that is reloaded, or left for another site, can't ask in its own words.
    addEventListener('beforeunload', (event) => this.hasChanges() && event.preventDefault());
  }

  hasChanges(within: Within = () => true): boolean {
    return [...this.places].some(([place, hasChanges]) => within(place) && hasChanges());
  }

  /** Whether the user may leave: immediately if nothing is lost, otherwise depending on their answer. */
  async confirmLeave(within?: Within): Promise<boolean> {
    return !this.hasChanges(within) || this.askToLeave();
  }

  async askToLeave(question = defaultQuestion): Promise<boolean> {
    const dialog = this.panels.openDialog(
      () => lazy(import('./confirmation.component')).then((m) => m.BrioConfirmationComponent),
      { inputs: { ...question, action: async () => true } },
    );
    return !!(await firstValueFrom(dialog.closed));
  }
}
