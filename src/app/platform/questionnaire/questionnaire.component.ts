/*
 * Shows the questionnaire as a full page with a side column, a header and the questions. Whether
 * the questions or a locked notice appear depends on `canAnswer`, a signal from the store, so the
 * page switches if the role changes. The header's button just navigates away; saving is left to
 * the route's `saveBeforeLeaving` guard, which calls `saveTypedInput()` on the page. The header
 * and the page report to analytics through the same helper.
 */
import { Component, inject, viewChild } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { LogoComponent } from '@app/core/pages/logo.component';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { getCompanyName, isClientSuperOrSubAdmin } from '@app/core/session/session.selector';
import { ShowLayout } from '@app/core/state/common.action';
import { QuestionnaireScreenShownAfterLogin } from '@app/domain/onboarding/questionnaire.action';
import { QuestionnaireContentComponent } from '@app/domain/onboarding/questionnaire/questionnaire-content.component';
import { QuestionnaireProgressBarComponent } from '@app/domain/onboarding/questionnaire/questionnaire-progress-bar.component';
import type { SavesTypedInput } from '@app/platform/save.before.leaving';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioStateComponent } from '@brio/state.component';

/**
 * Injects its services at once, so it has to be called in a field initializer or a constructor.
 * The function it returns needs no injection context and can be called later, as `close()` does.
 */
function trackQuestionnaire() {
  const analytics = inject(GoogleAnalytics);
  const session = inject(AuthenticatorService);
  // `firstTimeLogin` is read for each event, not when the tracker is made, so the label follows
  // the session.
  return (category: string, action: string) =>
    analytics.trackEvent(category, action, session.firstTimeLogin ? GA_LABEL.NEW_USER : GA_LABEL.EXISTING_USER);
}

/** Explains why the client is asked these questions. */
@Component({
  selector: 'app-questionnaire-sidenav',
  imports: [LogoComponent],
  host: { class: 'flex shrink-0 flex-col px-gutter md:w-80' },
  template: `
    <div class="flex h-header shrink-0 items-center gap-2 text-lg font-black">
      <app-logo class="-ml-1.5 size-7" />Lumra
    </div>
    <div class="mt-8 text-ink-soft max-md:hidden">
      <p class="font-bold text-ink">{{ company() }}</p>
      <p class="mt-2">We need to know how our clients’ money moves. These questions are only about your company.</p>
      <p class="mt-2">Each answer is saved as you go.</p>
    </div>
  `,
})
export class QuestionnaireSidenavComponent {
  protected readonly company = inject(Store).selectSignal(getCompanyName);
}

/** The client's progress, and a button to leave. */
@Component({
  selector: 'app-questionnaire-header',
  imports: [BrioButtonComponent, QuestionnaireProgressBarComponent],
  host: {
    class: 'sticky top-0 flex items-center border-b border-line bg-raised px-gutter py-3 md:rounded-tl-xl md:px-12',
  },
  template: `
    <app-questionnaire-progress-bar class="mr-auto" />
    <br-button variant="quiet" label="Finish later" (onClick)="close()" />
  `,
})
export class QuestionnaireHeaderComponent {
  private readonly router = inject(Router);
  private readonly trackGA = trackQuestionnaire();

  protected close(): void {
    this.trackGA(GA_CATEGORY.QUESTIONNAIRE_CLOSED, GA_EVENTS.CLICK);
    // Leaving runs the route's `canDeactivate` guard, so typed answers are saved before the page
    // goes. If that fails and the client chooses to keep editing, the navigation is cancelled and
    // the page stays, though the click has already been tracked.
    void this.router.navigateByUrl('/');
  }
}

/** Operators' questions to a company whose business needs a closer look. */
@Component({
  selector: 'app-questionnaire',
  imports: [
    BrioButtonDirective,
    BrioStateComponent,
    QuestionnaireContentComponent,
    QuestionnaireHeaderComponent,
    QuestionnaireSidenavComponent,
    RouterLink,
  ],
  host: { class: 'flex h-dvh overflow-hidden bg-surface max-md:flex-col' },
  template: `
    <app-questionnaire-sidenav />
    <div
      class="min-h-0 min-w-0 flex-1 overflow-y-auto border-line bg-raised max-md:border-t md:mt-header md:rounded-tl-xl md:border-t md:border-l"
    >
      @if (canAnswer()) {
        <app-questionnaire-header />
        <app-questionnaire-content class="mx-auto max-w-3xl px-gutter py-10" />
      } @else {
        <br-state
          isPage
          class="h-full"
          icon="lock"
          heading="You can’t answer these questions"
          text="The owner and the admins of your team answer for the company."
        >
          <a brButton routerLink="/">Go to the dashboard</a>
        </br-state>
      }
    </div>
  `,
})
export class QuestionnaireComponent implements SavesTypedInput {
  private readonly store = inject(Store);
  /**
   * Undefined until the view has rendered, and for as long as the locked notice takes the place of
   * the questions.
   */
  private readonly content = viewChild(QuestionnaireContentComponent);
  protected readonly canAnswer = this.store.selectSignal(isClientSuperOrSubAdmin);

  constructor() {
    this.store.dispatch(ShowLayout(false));
    this.store.dispatch(QuestionnaireScreenShownAfterLogin(true));
    // The first call injects the services and the second sends the event. Like the two dispatches
    // above, it runs once for each page created, whatever `canAnswer` says.
    trackQuestionnaire()(GA_CATEGORY.QUESTIONNAIRE_STARTED, GA_EVENTS.START);
  }

  async saveTypedInput(): Promise<boolean> {
    // Without the questions there is nothing to save, so the answer is true and the guard lets the
    // client go. `??` replaces just a missing result: a false from `saveTypedAnswers()` is passed
    // on and leads to the question whether to leave.
    return this.content()?.saveTypedAnswers() ?? true;
  }
}
