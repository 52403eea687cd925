/*
 * Holds the inputs, layout classes and lazily loaded parts that a concrete frame inherits. Two
 * inputs decide whether the screen is full-page, which in turn sets the height of the host and the
 * classes of the page. A subclass needs an element marked `#page` in its template, because the
 * scroll memory reads it.
 */
import { Directive, ElementRef, computed, inject, input, viewChild } from '@angular/core';

import { ToggleOfferChatStatus } from '@app/domain/marketplace/chat.action';
import { PanelService } from '@brio/panel.service';
import { lazy } from '@brio/lazy';
import { panelWhile } from './panel.while';
import { rememberScroll } from './remember.scroll';
import { isOfferChatOpen } from '@app/domain/marketplace/chat.state';

/** What the frames of both interface generations have in common. */
@Directive({ host: { class: 'flex', '[class]': "isFullPage() ? 'min-h-dvh' : 'h-dvh overflow-hidden bg-surface'" } })
export abstract class MainFrame {
  readonly showLayoutComponents = input(true);
  readonly showMFA = input(false);
  readonly unauthenticatedPageLayout = input(false);

  /** Full-page screens have no header or menu. */
  protected readonly isFullPage = computed(() => this.unauthenticatedPageLayout() || !this.showLayoutComponents());
  /**
   * Outside full-page screens the host is as high as the viewport and hides its overflow, so the
   * page has to scroll by itself.
   */
  protected readonly pageClass = computed(() =>
    this.isFullPage()
      ? ''
      : 'relative min-h-0 overflow-auto border-t max-md:not-low:scroll-pb-20 border-line md:rounded-tl-xl md:border-l',
  );

  private readonly page = viewChild.required<ElementRef<HTMLElement>>('page');

  /**
   * A function, so that the import starts when it is called and not when the frame is created.
   */
  protected readonly banner = () =>
    lazy(import('./onboarding-banner.component')).then((m) => m.OnboardingBannerComponent);
  protected readonly mfaTracker = () =>
    lazy(import('./mfa-tracker/mfa-tracker.component')).then((m) => m.MfaTrackerComponent);

  constructor() {
    // Passed as a function because the view query has no result yet in the constructor, where
    // reading a required one would throw.
    rememberScroll(() => this.page().nativeElement);
    const panels = inject(PanelService);
    panelWhile(isOfferChatOpen, ToggleOfferChatStatus(), () =>
      panels.open(() => lazy(import('./chat-sidebar/chat-sidebar.component')).then((m) => m.ChatSidebarComponent), {
        size: 'xs',
      }),
    );
  }
}
