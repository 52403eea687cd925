import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  Directive,
  TemplateRef,
  booleanAttribute,
  computed,
  contentChildren,
  inject,
  input,
  output,
  signal,
} from '@angular/core';

import { BrioProgressBarComponent } from '@brio/progress-bar.component';
import { OnboardingSheetComponent } from './onboarding-sheet.component';

export interface StepRequest {
  screenIndex: number;
  totalScreens: number;
  /** Changes the screen. */
  callback: () => void;
}

/** One screen of a long form, with its question as the heading. */
@Directive({ selector: 'ng-template[typeformScreen]' })
export class TypeformScreenDirective {
  readonly heading = input.required<string>({ alias: 'typeformScreen' });
  readonly lead = input('');
  readonly template = inject<TemplateRef<unknown>>(TemplateRef);
}

/**
 * Shows the screens of a long form one at a time, each an `<ng-template typeformScreen="Who are you?">`. A click only requests
 * the change, so that the host can check and save the screen first.
 */
@Component({
  selector: 'v-typeform-wrapper',
  imports: [BrioProgressBarComponent, NgTemplateOutlet, OnboardingSheetComponent],
  host: { class: 'contents' },
  template: `
    @if (screens()[index()]; as screen) {
      <v-onboarding-sheet
        note="Each screen is saved when you continue."
        [heading]="screen.heading()"
        [lead]="screen.lead()"
        [isFirst]="isFirstElement()"
        [busy]="busy()"
        (back)="isPrevDisabled() || prev()"
        (next)="isLast() ? continue() : next()"
        (later)="onSaveForLaterClick.emit()"
      >
        @if (screens().length > 1) {
          <br-progress-bar sheetTop class="mb-6" label="Progress" [value]="progressValue()" />
        }
        <ng-container [ngTemplateOutlet]="screen.template" />
      </v-onboarding-sheet>
    }
  `,
})
export class TypeformWrapperComponent {
  /** Whether there's nothing to go back to. */
  readonly isFirstElement = input(false, { transform: booleanAttribute });
  readonly isPrevDisabled = input(false, { transform: booleanAttribute });
  readonly busy = input(false, { transform: booleanAttribute });
  readonly onNextClick = output<StepRequest>();
  readonly onPreviousClick = output<StepRequest>();
  /** Emitted on the last screen, instead of `onNextClick`. */
  readonly onContinueClick = output<StepRequest>();
  readonly onSaveForLaterClick = output<void>();

  protected readonly screens = contentChildren(TypeformScreenDirective);
  protected readonly index = signal(0);
  protected readonly isLast = computed(() => this.index() >= this.screens().length - 1);
  readonly progressValue = computed(() => {
    const last = this.screens().length - 1;
    return last > 0 ? Math.round((100 * this.index()) / last) : 0;
  });

  next(): void {
    this.onNextClick.emit(this.request(1));
  }

  continue(): void {
    this.onContinueClick.emit(this.request(1));
  }

  prev(): void {
    this.onPreviousClick.emit(this.request(-1));
  }

  private request(step: number): StepRequest {
    const totalScreens = this.screens().length;
    const callback = () => this.index.update((index) => Math.max(0, Math.min(index + step, totalScreens - 1)));
    return { screenIndex: this.index(), totalScreens, callback };
  }
}
