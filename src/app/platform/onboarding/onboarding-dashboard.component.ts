/*
 * Derives a single stage from the store and shows the sheet that belongs to it. What bars the
 * whole team is considered first, then whether the user may edit, and only then how far the
 * application has come. The list of sections is one shared template, used by every stage except
 * 'noAccess' and 'rejected'. The component doesn't navigate: buttons and sections emit outputs,
 * and the parent opens the section or leaves the onboarding.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { environment } from '@env';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { getUserProfileData, isClientSuperOrSubAdmin } from '@app/core/session/session.selector';
import type { UserRecord } from '@app/core/session/user.record';
import { type AccessStop, unfinishedSections } from '@app/domain/onboarding/client.access';
import {
  ClientOnboardingProgressComponent,
  sectionTitle,
} from '@app/domain/onboarding/onboarding-progress/client-onboarding-progress.component';
import { EOnboardingState, EOnboardingStatusV4 } from '@app/domain/onboarding/onboarding.record';
import {
  getAccessStop,
  getOnboardingCompany,
  getOnboardingData,
  getOnboardingProgress,
  getPartiesWithRejectedDocuments,
  isCompanyTypeSoleTrader,
} from '@app/domain/onboarding/onboarding.v4.selector';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { OnboardingSheetComponent } from './onboarding-sheet.component';
import { screenOf } from './onboarding.screens';

/**
 * Each stage needs a case in the template. The never in its default branch makes the compiler
 * report a stage that was forgotten there.
 */
type Stage =
  | 'noAccess'
  | 'rejected'
  | 'verificationWithdrawn'
  | 'viewOnly'
  | 'inProgress'
  | 'documentsRejected'
  | 'incomplete'
  | 'inReview'
  | 'verified';

/** The stage for each access stop that applies to the client's whole team. */
const stageOfStop = {
  deleted: 'noAccess',
  archived: 'noAccess',
  revoked: 'noAccess',
  rejected: 'rejected',
  unverified: 'verificationWithdrawn',
  unfinished: undefined,
  unchecked: undefined,
} satisfies Record<AccessStop, Stage | undefined>;

/** The overview: the progress of each section, and links to them. */
@Component({
  selector: 'v-onboarding-dashboard',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    ClientOnboardingProgressComponent,
    NgTemplateOutlet,
    OnboardingSheetComponent,
  ],
  host: { class: 'contents' },
  template: `
    @let name = company()?.name ?? 'your company';
    @let currentStage = stage();
    @switch (currentStage) {
      @case ('noAccess') {
        <v-onboarding-sheet
          [heading]="name + ' has no access at the moment'"
          lead="No one on your team can use the platform. Please write to us."
        >
          <a class="br-link" [href]="'mailto:' + mailbox">{{ mailbox }}</a>
        </v-onboarding-sheet>
      }
      @case ('rejected') {
        <v-onboarding-sheet
          [heading]="'We cannot open an account for ' + name"
          lead="If you think that we misunderstood something, please write to us."
        >
          @if (rejectReason(); as reason) {
            <p class="mb-6">
              <span class="block text-ink-soft">The reason</span><b>{{ reason }}</b>
            </p>
          }
          <a class="br-link" [href]="'mailto:' + mailbox">{{ mailbox }}</a>
        </v-onboarding-sheet>
      }
      @case ('verificationWithdrawn') {
        <v-onboarding-sheet
          [heading]="name + ' is no longer verified'"
          lead="We have withdrawn the verification. You can’t use your account until your company is verified again."
        >
          <p class="mb-8">
            To ask us why, write to <a class="br-link" [href]="'mailto:' + mailbox">{{ mailbox }}</a>
          </p>
          <ng-container [ngTemplateOutlet]="sections" />
        </v-onboarding-sheet>
      }
      @case ('viewOnly') {
        <v-onboarding-sheet
          [heading]="'Application for ' + name"
          lead="The owner and the admins of your team complete the application. You can follow their progress here."
        >
          <ng-container [ngTemplateOutlet]="sections" />
          @if (!accessStop()) {
            <br-button class="mt-8 block" label="Go to your dashboard" (onClick)="onLeave.emit()" />
          }
        </v-onboarding-sheet>
      }
      @case ('inProgress') {
        <v-onboarding-sheet [heading]="greeting()" [lead]="lead()" (next)="continueApplication()">
          <ng-container [ngTemplateOutlet]="sections" />
        </v-onboarding-sheet>
      }
      @case ('documentsRejected') {
        <v-onboarding-sheet
          nextLabel="Replace documents"
          [heading]="'We need another document from ' + name"
          lead="We couldn’t accept every document. Please replace those we rejected, so that we can continue."
          (next)="routeToState.emit(rejectedSection()!)"
        >
          <ng-container [ngTemplateOutlet]="sections" />
        </v-onboarding-sheet>
      }
      @case ('incomplete') {
        <v-onboarding-sheet
          nextLabel="Complete application"
          [heading]="'We need more from ' + name"
          [lead]="'Still missing: ' + missingSections() + '. We can continue once that is complete.'"
          (next)="continueApplication()"
        >
          <ng-container [ngTemplateOutlet]="sections" />
        </v-onboarding-sheet>
      }
      @case ('inReview') {
        <v-onboarding-sheet
          [heading]="'We are checking ' + name"
          [lead]="'Thank you, ' + getUserName(user()) + '. We have everything we need from you.'"
        >
          <br-banner
            class="mb-8"
            kind="info"
            text="We’ll contact you as soon as your account is open, or if a question comes up. Until then you can still correct your details."
          />
          <ng-container [ngTemplateOutlet]="sections" />
        </v-onboarding-sheet>
      }
      @case ('verified') {
        <v-onboarding-sheet
          nextLabel="Go to your dashboard"
          [heading]="name + ' is verified'"
          lead="Your account is open. Your details stay here, in case anything changes."
          (next)="onLeave.emit()"
        >
          <ng-container [ngTemplateOutlet]="sections" />
        </v-onboarding-sheet>
      }
      @default never;
    }
    <ng-template #sections>
      <v-client-onboarding-progress
        [isSoleTrader]="isSoleTrader()"
        [onboardingProgress]="progress()"
        [isOpen]="canEdit"
        (routeToState)="routeToState.emit($event)"
      />
    </ng-template>
  `,
})
export class OnboardingDashboardComponent {
  /**
   * Emitted by continueApplication when no unfinished section with a screen is left to open.
   */
  readonly onContinue = output<void>();
  readonly routeToState = output<EOnboardingState>();
  /** Emitted when the user continues to the platform. */
  readonly onLeave = output<void>();

  private readonly store = inject(Store);
  private readonly firstTimeLogin = inject(AuthenticatorService).firstTimeLogin;
  private readonly record = this.store.selectSignal(getOnboardingData);
  private readonly rejected = this.store.selectSignal(getPartiesWithRejectedDocuments);
  protected readonly canEdit = this.store.selectSignal(isClientSuperOrSubAdmin);
  protected readonly mailbox = environment.mailboxes.compliance;
  /**
   * Matters beyond the stage it may map to: any stop hides the dashboard button from users who can
   * only view, and keeps a completed application in review.
   */
  protected readonly accessStop = this.store.selectSignal(getAccessStop);
  /**
   * The first match wins, so the order is the rule. A team whose access was revoked sees
   * 'noAccess' whatever its progress, and a user without edit rights sees 'viewOnly' even if
   * documents were rejected.
   */
  protected readonly stage = computed((): Stage => {
    const accessStop = this.accessStop();
    const { status } = this.record();
    // The stops 'unfinished' and 'unchecked' map to undefined and so fall through to the checks
    // below, which tell these cases apart in more detail.
    if (accessStop && stageOfStop[accessStop]) return stageOfStop[accessStop];
    // From here on the user may edit, so the remaining stages can offer buttons that change the
    // application.
    if (!this.canEdit()) return 'viewOnly';
    // Completed by the user doesn't mean that nothing is left to do. Rejected documents come
    // before missing sections, as replacing them is the more specific request.
    if (status === EOnboardingStatusV4.USER_COMPLETED) {
      if (this.rejectedSection()) return 'documentsRejected';
      // This is the joined list of names, so an empty string means that nothing is missing.
      if (this.missingSections()) return 'incomplete';
      // With nothing rejected or missing, a stop such as 'unchecked' gives 'inReview', and no stop
      // at all gives 'verified'.
      return accessStop ? 'inReview' : 'verified';
    }
    // Clients who were verified the earlier way may still have questions to answer.
    return status === EOnboardingStatusV4.APPROVED || status === EOnboardingStatusV4.REJECTED
      ? 'verified'
      : 'inProgress';
  });
  /** The section whose documents were rejected. */
  protected readonly rejectedSection = computed(() => {
    // Names one section at a time, the company's before the owners'. If both have rejected
    // documents, the owners' section follows once the company's are no longer rejected. The
    // template reads this with a non-null assertion, which holds because the stage is
    // 'documentsRejected' only if there is a section.
    const { includesCompany, owners } = this.rejected();
    if (includesCompany) return EOnboardingState.COMPANY_DOCUMENTS;
    return owners.length ? EOnboardingState.SHAREHOLDER_VERIFICATION : undefined;
  });
  /**
   * May be empty, in which case the sheet leaves out the paragraph with the reason.
   */
  protected readonly rejectReason = computed(() => this.record().rejectReason);
  protected readonly company = this.store.selectSignal(getOnboardingCompany);
  protected readonly progress = this.store.selectSignal(getOnboardingProgress);
  /**
   * Changes how sections are named, both in the list and in missingSections.
   */
  protected readonly isSoleTrader = this.store.selectSignal(isCompanyTypeSoleTrader);
  /** Names of the incomplete sections. */
  protected readonly missingSections = computed(() =>
    unfinishedSections(this.record())
      .map(({ state }) => sectionTitle(state, this.isSoleTrader()))
      .join(', '),
  );
  protected readonly user = this.store.selectSignal(getUserProfileData);
  protected readonly greeting = computed(
    () => `${this.firstTimeLogin ? 'Welcome' : 'Welcome back'}, ${this.getUserName(this.user())}`,
  );
  /**
   * One section above 0 is enough for the text about continuing: 0, 0 and 25 percent count as
   * started. If all are at 0, or the list is still empty, the introduction is shown.
   */
  protected readonly lead = computed(() =>
    this.progress().some(({ percentageCompleted }) => percentageCompleted > 0)
      ? 'Continue where you left off, or open any section.'
      : 'Opening your account takes a few steps. You can stop at any of them and continue tomorrow.',
  );

  /**
   * Accepts null, as the profile may not be there yet.
   */
  getUserName(user: UserRecord | null): string {
    const { fullName, firstName, lastName } = user?.profile ?? {};
    // Tries the full name, then the first and last names, then a fixed name. Trimming turns a name
    // of mere spaces into an empty string, so that the next choice is used, and removes the gap
    // left by a missing first or last name.
    return fullName?.trim() || `${firstName ?? ''} ${lastName ?? ''}`.trim() || 'Lumra User';
  }

  /** Opens the first incomplete section. */
  protected continueApplication(): void {
    // First means first in the order of the screens, not of the list: with unfinished sections on
    // screens 5 and 2, the one on 2 is opened. Sections without a screen can't be opened and are
    // dropped before sorting. As filter returns a new array, sorting doesn't reorder the list it
    // came from.
    const unfinished = unfinishedSections(this.record())
      .filter(({ state }) => screenOf[state])
      .sort((a, b) => screenOf[a.state] - screenOf[b.state]);
    if (unfinished.length) this.routeToState.emit(unfinished[0].state);
    else this.onContinue.emit();
  }
}
