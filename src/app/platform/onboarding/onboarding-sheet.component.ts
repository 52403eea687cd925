/*
 * Frames the fields that a screen projects into it with a heading, an optional lead and a footer
 * of buttons. Clicks go into subjects that double as the component's outputs, and the template
 * asks each subject whether it's observed before it draws the button. The next button submits the
 * form, so the submit handler is the one place that reports a move forward. While `busy` is set,
 * the handler ignores submits, the fields are inert and the other buttons are disabled.
 */
import { Component, ElementRef, booleanAttribute, computed, effect, inject, input, viewChild } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { Subject } from 'rxjs';

import { EOnboardingStatusV4 } from '@app/domain/onboarding/onboarding.record';
import { getOnboardingStatus } from '@app/domain/onboarding/onboarding.v4.selector';
import { BrioButtonComponent } from '@brio/button.component';

/**
 * One screen of the onboarding: a question as its heading, the fields below it, and the buttons to move on. A button only appears
 * if its output has a listener. Each new heading receives the focus.
 */
@Component({
  selector: 'v-onboarding-sheet',
  imports: [BrioButtonComponent],
  host: { class: 'flex min-h-0 min-w-0 flex-1 flex-col' },
  template: `
    <div class="flex h-header shrink-0 items-center justify-end pr-4 max-md:absolute max-md:top-0 max-md:right-10">
      @if (laterClicks.observed) {
        <br-button variant="quiet" label="Finish later" [disabled]="busy()" (onClick)="laterClicks.next()" />
      }
    </div>
    <form
      class="flex min-h-0 flex-1 flex-col border-t border-line bg-raised md:rounded-tl-xl md:border-l"
      (submit)="$event.preventDefault(); busy() || nextClicks.next()"
    >
      <div class="min-h-0 flex-1 overflow-y-auto px-gutter pt-8 pb-10 md:px-12 md:pt-10">
        <div class="mx-auto max-w-3xl">
          <ng-content select="[sheetTop]" />
          <h1 #title tabindex="-1" class="text-2xl font-black text-balance outline-none">{{ heading() }}</h1>
          @if (lead(); as lead) {
            <p class="mt-1 text-ink-soft">{{ lead }}</p>
          }
          <div class="mt-8" [inert]="busy()"><ng-content /></div>
        </div>
      </div>
      @if (backClicks.observed || nextClicks.observed) {
        <div class="shrink-0 border-t border-line px-gutter py-4 md:px-12">
          <div class="mx-auto flex max-w-3xl flex-wrap items-center gap-3">
            <p class="mr-auto text-sm text-ink-soft max-sm:w-full">{{ footerText() }}</p>
            @if (backClicks.observed && !isFirst()) {
              <br-button variant="secondary" label="Back" [disabled]="busy()" (onClick)="backClicks.next()" />
            }
            @if (nextClicks.observed) {
              <br-button
                type="submit"
                class="min-w-32 max-sm:flex-1"
                [label]="nextLabel()"
                [busy]="busy()"
                [disabled]="isNextDisabled()"
              />
            }
          </div>
        </div>
      }
    </form>
  `,
})
export class OnboardingSheetComponent {
  readonly heading = input.required<string>();
  readonly lead = input('');
  /**
   * Replaces the standard footer text. An empty string counts as a note and leaves the footer
   * blank, as only a missing value falls back.
   */
  readonly note = input<string>();
  readonly nextLabel = input('Continue');
  /** Whether there's nothing to go back to. */
  readonly isFirst = input(false, { transform: booleanAttribute });
  /**
   * Disables the next button alone. Unlike `busy`, it leaves the fields, the other buttons and the
   * submit handler as they are.
   */
  readonly isNextDisabled = input(false, { transform: booleanAttribute });
  readonly busy = input(false, { transform: booleanAttribute });

  private readonly status = inject(Store).selectSignal(getOnboardingStatus);
  protected readonly footerText = computed(() => {
    // The `!` only satisfies the type. A status that hasn't arrived isn't in the list, so the
    // footer adds that the client can continue tomorrow. With APPROVED it ends after "Everything
    // is saved."
    const isSubmitted = [EOnboardingStatusV4.USER_COMPLETED, EOnboardingStatusV4.APPROVED].includes(this.status()!);
    return this.note() ?? `Everything is saved.${isSubmitted ? '' : ' You can continue tomorrow.'}`;
  });
  /**
   * Subjects are used because they expose `observed`, which a plain `output()` doesn't offer to
   * the template.
   */
  protected readonly laterClicks = new Subject<void>();
  protected readonly backClicks = new Subject<void>();
  protected readonly nextClicks = new Subject<void>();
  /**
   * `outputFromObservable` subscribes to the subject when a parent listens to the output. Without
   * a listener `observed` stays false and the button is left out.
   */
  readonly later = outputFromObservable(this.laterClicks);
  readonly back = outputFromObservable(this.backClicks);
  readonly next = outputFromObservable(this.nextClicks);

  /**
   * Reading this before the view exists throws, which is one more reason to read it inside the
   * timeout below.
   */
  private readonly title = viewChild.required<ElementRef<HTMLElement>>('title');

  constructor() {
    effect(() => {
      // Read only to make the effect depend on it. A new heading moves the focus, while setting
      // the same text again doesn't. The `h1` has a tabindex of -1, so a script can focus it
      // although the Tab key skips it.
      this.heading();
      // Runs after the list of steps, which would otherwise move the focus to something beside the screen.
      setTimeout(() => this.title().nativeElement.focus());
    });
  }
}
