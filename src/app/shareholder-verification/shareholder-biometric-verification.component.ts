/*
 * Loads the owner's record with the token and decides which part of the verification is shown. The
 * record goes through the onboarding service: the fetch publishes it there, and this component
 * reads it back from the service's stream, so updates made by child steps arrive the same way. The
 * screen is a separate signal that children change through events. An invalid link wins over
 * everything else in the template; otherwise nothing but a placeholder or a failure is shown until
 * there is a record.
 */
import { Component, OnInit, inject, input, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';

import { focusHeadingOf } from '@app/core/helpers/focus.heading';
import { SignedOutPageComponent } from '@app/core/pages/signed-out-page.component';
import { messageOf } from '@app/core/requests/failure';
import { isMobileDevice } from '@app/core/session/device';
import { EShareholderKYCStatus } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { ContinueVerificationComponent } from './continue-verification.component';
import { GetLinkOnMobileComponent } from './get-link-on-mobile.component';
import { GetVerificationLinkOrContinueComponent } from './get-verification-link-or-continue.component';
import { InvalidPageComponent } from './invalid-page.component';
import { EBiometricVerificationScreens } from './verification.screens';

const { GET_LINK_OR_CONTINUE, CONTINUE_VERIFICATION, INVALID_LINK } = EBiometricVerificationScreens;

/** Where an owner of a company proves their identity. The token in the link gives access without signing in. */
@Component({
  selector: 'v-shareholder-biometric-verification',
  imports: [
    BrioSkeletonComponent,
    BrioStateComponent,
    ContinueVerificationComponent,
    GetLinkOnMobileComponent,
    GetVerificationLinkOrContinueComponent,
    InvalidPageComponent,
    SignedOutPageComponent,
  ],
  template: `
    @if (screen() === screens.INVALID_LINK) {
      <app-invalid-page />
    } @else if (shareholderData(); as data) {
      @switch (screen()) {
        @case (screens.GET_LINK_OR_CONTINUE) {
          <v-get-verification-link-or-continue [shareholderData]="data" (onChangeScreen)="changeActiveScreen($event)" />
        }
        @case (screens.GET_LINK_ON_MOBILE) {
          <v-get-link-on-mobile
            [shareholderData]="data"
            [token]="token()"
            (onChangeScreen)="changeActiveScreen($event)"
          />
        }
        @default {
          <v-continue-verification [shareholderData]="data" [token]="token()" />
        }
      }
    } @else {
      <app-signed-out-page heading="Identity check">
        @if (problem(); as problem) {
          <br-state
            kind="failed"
            heading="Your link did not open"
            [text]="problem"
            (action)="fetchShareholderDetailsByToken()"
          />
        } @else {
          <br-skeleton [rows]="4" />
        }
      </app-signed-out-page>
    }
  `,
})
export class ShareholderBiometricVerificationComponent implements OnInit {
  readonly token = input.required<string>();

  private readonly onboarding = inject(OnboardingService);
  /**
   * `undefined` until the stream has emitted a record. The template then shows the skeleton, or
   * the failure with its retry.
   */
  protected readonly shareholderData = toSignal(this.onboarding.shareholderData$);
  protected readonly screens = EBiometricVerificationScreens;
  /**
   * Someone already on a phone skips the suggestion to move to one, and starts with the
   * verification.
   */
  protected readonly screen = signal(isMobileDevice() ? CONTINUE_VERIFICATION : GET_LINK_OR_CONTINUE);
  protected readonly problem = signal('');

  constructor() {
    focusHeadingOf(this.screen);
  }

  /**
   * Required inputs can't be read in the constructor, as they aren't set yet, so the token is
   * first used here.
   */
  ngOnInit(): void {
    void this.fetchShareholderDetailsByToken();
  }

  /**
   * The children emit the screen they want; the record and the token stay as they are.
   */
  changeActiveScreen(screen: EBiometricVerificationScreens): void {
    this.screen.set(screen);
  }

  /**
   * Also runs as the retry of the failed state. It catches its own failures, which is why
   * `ngOnInit` can start it without waiting.
   */
  protected async fetchShareholderDetailsByToken(): Promise<void> {
    // Clears the last failure, so that a retry shows the skeleton again while it waits.
    this.problem.set('');
    try {
      const { shareholderData } = await firstValueFrom(this.onboarding.getCurrentShareholder(this.token()));
      this.onboarding.updateShareholderDataSubject(shareholderData);
      // An approved owner has nothing left to do. The record is already published at this point,
      // but the template tests for INVALID_LINK first, and nothing is rendered between the two
      // statements.
      if (shareholderData.shareholder.kycStatus === EShareholderKYCStatus.APPROVED) this.screen.set(INVALID_LINK);
    } catch (failure) {
      // Reads the code from the body of the error, not the HTTP status. A failure without such a
      // body gives `undefined`, which counts as not missing.
      const isMissing = (failure as { error?: { code?: number } }).error?.code === 404;
      const problem = messageOf(failure);
      // An expired token is recognised by the exact text of its message, so a change of that text
      // would turn it into an ordinary failure with a retry. A retry can't help with an expired or
      // unknown link, so those two get the final page instead.
      if (isMissing || problem === 'JWT token expired') this.screen.set(INVALID_LINK);
      else this.problem.set(problem);
    }
  }
}
