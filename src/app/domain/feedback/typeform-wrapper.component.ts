/*
 * Lays out the projected screens side by side and slides the strip so that one of them is visible.
 * The current index drives the shift, the progress bar, the choice between Next and Continue, and
 * which screens are inert. Buttons never change the index themselves: they emit a request whose
 * callback does it, so the form stays put until the host calls that callback.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  TemplateRef,
  booleanAttribute,
  computed,
  contentChildren,
  input,
  output,
  signal,
} from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioProgressBarComponent } from '@brio/progress-bar.component';

export interface StepRequest {
  screenIndex: number;
  totalScreens: number;
  /** Makes the move. */
  callback: () => void;
}

/**
 * The screens of a long form, one at a time: each is an `<ng-template #typeformScreen>`. A press only asks for the move,
 * so that the host can check the screen first.
 */
@Component({
  selector: 'v-typeform-wrapper',
  imports: [BrioButtonComponent, BrioProgressBarComponent, NgTemplateOutlet],
  host: { class: 'block' },
  template: `
    <br-progress-bar label="Progress" [value]="progressValue()" />
    <div class="overflow-hidden" [style.height]="wrapperHeight()">
      <div class="flex h-full transition-transform duration-slide" [style.transform]="position()">
        @for (screen of screens(); track screen) {
          <div class="h-full w-full shrink-0 overflow-y-auto py-6" [inert]="$index !== index()">
            <ng-container [ngTemplateOutlet]="screen" />
          </div>
        }
      </div>
    </div>
    <div class="flex flex-wrap items-center gap-3 border-t border-line pt-4">
      @if (!isFirstElement()) {
        <br-button variant="secondary" label="Back" [disabled]="isPrevDisabled()" (onClick)="prev()" />
      }
      <br-button class="mr-auto" variant="quiet" label="Save for later" (onClick)="onSaveForLaterClick.emit()" />
      @if (index() < screens().length - 1) {
        <br-button label="Next" [disabled]="isNextDisabled()" (onClick)="next()" />
      } @else {
        <br-button label="Continue" [disabled]="isNextDisabled()" (onClick)="continue()" />
      }
    </div>
  `,
})
export class TypeformWrapperComponent {
  /**
   * A fixed height is needed because each screen fills the wrapper and scrolls inside it.
   */
  readonly wrapperHeight = input('500px');
  /** There is nothing to go back to. */
  readonly isFirstElement = input(false, { transform: booleanAttribute });
  /**
   * Applies to Continue as well as Next.
   */
  readonly isNextDisabled = input(false, { transform: booleanAttribute });
  readonly isPrevDisabled = input(false, { transform: booleanAttribute });
  readonly onNextClick = output<StepRequest>();
  readonly onPreviousClick = output<StepRequest>();
  /** From the last screen. */
  readonly onContinueClick = output<StepRequest>();
  /**
   * Carries no request, since saving doesn't move between screens.
   */
  readonly onSaveForLaterClick = output<void>();

  protected readonly screens = contentChildren<TemplateRef<unknown>>('typeformScreen');
  protected readonly index = signal(0);
  /**
   * Each screen is as wide as the wrapper, so index 2 gives translateX(-200%) and shows the third
   * one.
   */
  protected readonly position = computed(() => `translateX(${-100 * this.index()}%)`);
  /**
   * The first screen is 0 and the last is 100: with 4 screens, index 1 gives 33. With one screen
   * or none it stays 0, which avoids dividing by zero.
   */
  readonly progressValue = computed(() => {
    const last = this.screens().length - 1;
    return last > 0 ? Math.round((100 * this.index()) / last) : 0;
  });

  next(): void {
    this.onNextClick.emit(this.request(1));
  }

  /**
   * The index is already at the end here, so the callback leaves it unchanged. Moving on from the
   * form is up to the host.
   */
  continue(): void {
    this.onContinueClick.emit(this.request(1));
  }

  prev(): void {
    this.onPreviousClick.emit(this.request(-1));
  }

  private request(step: number): StepRequest {
    const totalScreens = this.screens().length;
    // The index is read when the callback runs, not when the button is pressed, so calling it
    // twice moves two screens. The result is kept between 0 and the last screen: with 4 screens, 3
    // + 1 stays 3, and 0 - 1 stays 0.
    const callback = () => this.index.update((index) => Math.max(0, Math.min(index + step, totalScreens - 1)));
    return { screenIndex: this.index(), totalScreens, callback };
  }
}
