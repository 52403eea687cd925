/*
 * Rotates through the quotes, showing each for five seconds. All of them are rendered in the same
 * grid cell, and two indexes pick the classes: one for the quote that fades in, one for the quote
 * that fades out. A timeout updates both and then schedules the next one, until the component is
 * destroyed.
 */
import { BreakpointObserver } from '@angular/cdk/layout';
import { Component, DestroyRef, inject, signal } from '@angular/core';

import { LogoComponent } from '@app/core/pages/logo.component';
import { testimonials } from './testimonials';

/** The brand half of a signed-out page: quotes from clients, one at a time. */
@Component({
  selector: 'v-testimonial',
  imports: [LogoComponent],
  host: {
    class: 'sticky top-0 hidden h-dvh w-1/2 flex-col justify-end overflow-hidden bg-rail p-16 text-rail-ink lg:flex',
    role: 'group',
    'aria-label': 'What clients say',
  },
  styles: `
    figure {
      z-index: -1;
      opacity: 0;
      translate: 10px;
    }

    .active {
      z-index: 1;
      opacity: 1;
      translate: 0;
      transition: 2000ms cubic-bezier(0.2, 0, 0.2, 1);
    }

    .leaving {
      animation: leave 1000ms cubic-bezier(0.35, 0, 0.25, 1);
    }

    @keyframes leave {
      from {
        opacity: 1;
        translate: 0;
      }
      50% {
        opacity: 0;
        translate: -10px;
      }
    }
  `,
  template: `
    <app-logo class="absolute -top-20 -left-20 size-176 text-rail-active" />
    <div class="relative isolate grid max-w-lg items-end">
      @for (quote of testimonials; track quote) {
        <figure
          class="col-start-1 row-start-1"
          [class.active]="$index === currentTestimonialIndex()"
          [class.leaving]="$index === leavingIndex()"
          [attr.aria-hidden]="$index !== currentTestimonialIndex()"
        >
          <blockquote class="text-2xl font-bold text-balance">{{ shortenReview(quote.review) }}</blockquote>
          <figcaption class="mt-5 text-rail-ink-soft">
            <span class="block font-bold text-rail-ink">{{ quote.author }}</span>
            {{ quote.title }}
          </figcaption>
        </figure>
      }
    </div>
    <div class="relative mt-10 flex gap-1.5" aria-hidden="true">
      @for (quote of testimonials; track quote) {
        <span
          class="h-1 w-6 rounded-full transition-colors duration-slow"
          [class]="$index === currentTestimonialIndex() ? 'bg-rail-ink' : 'bg-rail-active'"
        ></span>
      }
    </div>
  `,
})
export class TestimonialComponent {
  protected readonly testimonials = testimonials;
  protected readonly currentTestimonialIndex = signal(0);
  /**
   * Undefined until the first change, so that no quote plays the leaving animation at the start.
   */
  protected readonly leavingIndex = signal<number | undefined>(undefined);
  /**
   * Holding the latest timeout is enough, since each one is set when the one before has fired.
   */
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    // Users who prefer reduced motion only see the first quote.
    if (!inject(BreakpointObserver).isMatched('(prefers-reduced-motion: reduce)')) this.autoRotateTestimonial();
    // Without this, the timeouts would go on renewing each other after the page is left.
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
  }

  /**
   * Counts the characters of the raw text: 200 are kept whole, while 230 become 200 and three
   * dots, 203 in all.
   */
  protected shortenReview(review: string): string {
    return review.length > 200 ? `${review.slice(0, 200)}...` : review;
  }

  private autoRotateTestimonial(): void {
    this.timer = setTimeout(() => {
      // Has to be read before the next line moves the current index on. After the last of nine
      // quotes, (8 + 1) % 9 leads back to 0.
      this.leavingIndex.set(this.currentTestimonialIndex());
      this.currentTestimonialIndex.update((index) => (index + 1) % testimonials.length);
      this.autoRotateTestimonial();
    }, 5000);
  }
}
