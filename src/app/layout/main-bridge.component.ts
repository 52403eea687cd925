/*
 * Renders one of two frames, picked by a signal from the store, and hands the same three inputs to
 * whichever it is. A change of that signal destroys one frame and creates the other, so what a
 * frame keeps in its own fields is lost in the switch. The skip button stands outside this choice.
 */
import { Component, ElementRef, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import { getUIVersion } from '@app/core/state/interface.selector';
import { MainComponent as ClassicMainComponent } from './classic/main.component';
import { MainComponent } from './v4/main.component';

/** Shows the frame of the chosen interface generation around the routed page. */
@Component({
  selector: 'v-main-bridge',
  imports: [ClassicMainComponent, MainComponent],
  template: `
    @if (!unauthenticatedPageLayout()) {
      <button
        type="button"
        class="br-link fixed top-2 left-2 z-notice -translate-y-16 rounded-md bg-raised px-4 py-2 focus:translate-y-0 focus:shadow-popover"
        (click)="skipMenu()"
      >
        Skip to content
      </button>
    }
    @if (showNewUI()) {
      <v-main
        [showLayoutComponents]="showLayoutComponents()"
        [showMFA]="showMFA()"
        [unauthenticatedPageLayout]="unauthenticatedPageLayout()"
      />
    } @else {
      <app-main
        [showLayoutComponents]="showLayoutComponents()"
        [showMFA]="showMFA()"
        [unauthenticatedPageLayout]="unauthenticatedPageLayout()"
      />
    }
  `,
})
export class MainBridgeComponent {
  readonly showLayoutComponents = input(true);
  readonly showMFA = input(false);
  readonly unauthenticatedPageLayout = input(false);

  protected readonly showNewUI = inject(Store).selectSignal(getUIVersion);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected skipMenu(): void {
    // Looked up at each click, since the frame inside the host can be swapped. Without a `main`
    // element the click does nothing, and that element must be focusable, for instance through a
    // tabindex.
    this.host.querySelector('main')?.focus();
  }
}
