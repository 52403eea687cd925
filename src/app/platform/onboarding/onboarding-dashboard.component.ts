import { Component, computed, inject, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { environment } from '@env';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { getUserProfileData, isClientSuperOrSubAdmin, isCompanyKYBApproved } from '@app/core/session/session.selector';
import type { UserRecord } from '@app/core/session/user.record';
import { ClientOnboardingProgressComponent } from '@app/domain/onboarding/onboarding-progress/client-onboarding-progress.component';
import { EOnboardingState, EOnboardingStatusV4 } from '@app/domain/onboarding/onboarding.record';
import {
  getOnboardingCompany,
  getOnboardingData,
  getOnboardingProgress,
  getOnboardingStatus,
  getRejectedPapers,
  isCompanyTypeSoleTrader,
} from '@app/domain/onboarding/onboarding.v4.selector';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { OnboardingSheetComponent } from './onboarding-sheet.component';
import { screenOf } from './onboarding.screens';

/** The overview: how far each section has come, and the way to it. */
@Component({
  selector: 'v-onboarding-dashboard',
  imports: [BrioBannerComponent, BrioButtonComponent, ClientOnboardingProgressComponent, OnboardingSheetComponent],
  host: { class: 'contents' },
  template: `
    @let name = company()?.name ?? 'your company';
    @if (!mayEdit() && status() !== statuses.REJECTED) {
      <v-onboarding-sheet
        [heading]="'The application of ' + name"
        lead="The owner and the admins of your team answer for the company. Here you see how far they are."
      >
        <v-client-onboarding-progress
          [isSoleTrader]="isSoleTrader()"
          [onboardingProgress]="progress()"
          [isOpen]="isClosed"
        />
        @if (isKYBDone()) {
          <br-button class="mt-8 block" label="Go to your dashboard" (onClick)="onLeave.emit()" />
        }
      </v-onboarding-sheet>
    } @else {
      @let stage = known();
      @switch (stage) {
        @case (statuses.USER_COMPLETED) {
          @if (toReplaceIn(); as section) {
            <v-onboarding-sheet
              verb="Replace papers"
              [heading]="'We need another paper from ' + name"
              lead="We could not take every paper. Please replace those we rejected, so that we can go on."
              (next)="routeToState.emit(section)"
            >
              <v-client-onboarding-progress
                [isSoleTrader]="isSoleTrader()"
                [onboardingProgress]="progress()"
                (routeToState)="routeToState.emit($event)"
              />
            </v-onboarding-sheet>
          } @else {
            <v-onboarding-sheet
              [heading]="'We are checking ' + name"
              [lead]="'Thank you, ' + getUserName(user()) + '. You have told us all that we need.'"
            >
              <br-banner
                class="mb-8"
                kind="info"
                text="You hear from us as soon as your account is open, or if a question comes up. Until then you can still correct what you told us."
              />
              <v-client-onboarding-progress
                [isSoleTrader]="isSoleTrader()"
                [onboardingProgress]="progress()"
                (routeToState)="routeToState.emit($event)"
              />
            </v-onboarding-sheet>
          }
        }
        @case (statuses.REJECTED) {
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
        @case (statuses.APPROVED) {
          <v-onboarding-sheet
            verb="Go to your dashboard"
            [heading]="name + ' is verified'"
            lead="Your account is open. What you told us stays here, should anything change."
            [isNextDisabled]="!isKYBDone()"
            (next)="onLeave.emit()"
          >
            <v-client-onboarding-progress
              [isSoleTrader]="isSoleTrader()"
              [onboardingProgress]="progress()"
              (routeToState)="routeToState.emit($event)"
            />
          </v-onboarding-sheet>
        }
        @case (statuses.IN_PROGRESS) {
          <v-onboarding-sheet [heading]="greeting()" [lead]="lead()" (next)="goOn()">
            <v-client-onboarding-progress
              [isSoleTrader]="isSoleTrader()"
              [onboardingProgress]="progress()"
              (routeToState)="routeToState.emit($event)"
            />
          </v-onboarding-sheet>
        }
        @default never;
      }
    }
  `,
})
export class OnboardingDashboardComponent {
  readonly onContinue = output<void>();
  readonly routeToState = output<EOnboardingState>();
  /** To the platform, which is open now. */
  readonly onLeave = output<void>();

  private readonly store = inject(Store);
  private readonly firstTimeLogin = inject(AuthenticatorService).firstTimeLogin;
  private readonly record = this.store.selectSignal(getOnboardingData);
  private readonly rejected = this.store.selectSignal(getRejectedPapers);
  protected readonly mayEdit = this.store.selectSignal(isClientSuperOrSubAdmin);
  protected readonly isClosed = () => false;
  protected readonly statuses = EOnboardingStatusV4;
  protected readonly mailbox = environment.mailboxes.compliance;
  protected readonly status = this.store.selectSignal(getOnboardingStatus);
  /** Until a status is told that has a name here, the questions go on. */
  protected readonly known = computed(
    () => Object.values(EOnboardingStatusV4).find((one) => one === this.status()) ?? EOnboardingStatusV4.IN_PROGRESS,
  );
  /** The section whose papers we could not take. */
  protected readonly toReplaceIn = computed(() => {
    const { isOfCompany, owners } = this.rejected();
    if (isOfCompany) return EOnboardingState.COMPANY_DOCUMENTS;
    return owners.length ? EOnboardingState.SHAREHOLDER_VERIFICATION : undefined;
  });
  protected readonly rejectReason = computed(() => this.record().rejectReason);
  protected readonly isKYBDone = this.store.selectSignal(isCompanyKYBApproved);
  protected readonly company = this.store.selectSignal(getOnboardingCompany);
  protected readonly progress = this.store.selectSignal(getOnboardingProgress);
  protected readonly isSoleTrader = this.store.selectSignal(isCompanyTypeSoleTrader);
  protected readonly user = this.store.selectSignal(getUserProfileData);
  protected readonly greeting = computed(
    () => `${this.firstTimeLogin ? 'Welcome' : 'Welcome back'}, ${this.getUserName(this.user())}`,
  );
  protected readonly lead = computed(() =>
    this.progress().some(({ percentageCompleted }) => percentageCompleted > 0)
      ? 'Go on where you left off, or open any section.'
      : 'A few steps open your account. You can stop at any of them and go on tomorrow.',
  );

  getUserName(user: UserRecord | null): string {
    const { fullName, firstName, lastName } = user?.profile ?? {};
    return fullName?.trim() || `${firstName ?? ''} ${lastName ?? ''}`.trim() || 'Lumra User';
  }

  /** To the first section that is not finished. */
  protected goOn(): void {
    const open = this.progress()
      .filter(({ state, percentageCompleted }) => percentageCompleted < 100 && screenOf[state])
      .sort((one, other) => screenOf[one.state] - screenOf[other.state]);
    if (open.length) this.routeToState.emit(open[0].state);
    else this.onContinue.emit();
  }
}
