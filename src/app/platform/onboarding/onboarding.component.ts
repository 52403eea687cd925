/*
 * Holds the frame of the onboarding and decides which screen is open. `activeState` picks the
 * screen, `activeStep` and `activeSubStep` the step inside it, and `screenVersion` forces a
 * rebuild when the same screen must start afresh. A company id in the store triggers loading of
 * its record, from which the company, the status and the access stop are read. Leaving a step by
 * changing company or signing out goes through `leaveStep`, which saves typed input first, except
 * where a company search is about to be replaced.
 */
import { Component, computed, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { EMPTY, catchError, filter, finalize, firstValueFrom, switchMap, tap } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { LogoComponent } from '@app/core/pages/logo.component';
import { TitleService } from '@app/core/pages/title.service';
import { onlyChanges } from '@app/core/helpers/changes';
import { connectionErrorOr } from '@app/core/requests/failure';
import { SetProfile } from '@app/core/session/auth.action';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { getCompanyId, isClientSuperOrSubAdmin } from '@app/core/session/session.selector';
import { ShowLayout } from '@app/core/state/common.action';
import type { CompanyBasics } from '@app/domain/onboarding/company.basics';
import { companySaves } from '@app/domain/onboarding/company.saves';
import { OnboardingModalService } from '@app/domain/onboarding/onboarding.modal.service';
import { EOnboardingState, EOnboardingStatusV4 } from '@app/domain/onboarding/onboarding.record';
import { loadLocalisedOnboardingDocuments, loadOnboardingData } from '@app/domain/onboarding/onboarding.v4.action';
import {
  EOffboardReason,
  getAccessStop,
  getOnboardingCompany,
  getOnboardingLoading,
  getOnboardingStatus,
  markForOffboarding,
} from '@app/domain/onboarding/onboarding.v4.selector';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { type BrioMenuEntry, BrioMenuComponent } from '@brio/menu.component';
import type { PanelHandle } from '@brio/panel.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { type BrioStep, BrioStepperComponent } from '@brio/stepper.component';
import { Unsaved } from '@brio/unsaved';
import { type SavesTypedInput, saveOrAskToLeave } from '../save.before.leaving';
import { OnboardingBusinessInformationComponent } from './business/business-information.component';
import { LocalisedCompanyDocumentsComponent } from './documents/localised-company-documents.component';
import { OffboardedComponent } from './offboarded.component';
import { OnboardingDashboardComponent } from './onboarding-dashboard.component';
import { OnboardingMenuComponent } from './onboarding-menu.component';
import { OnboardingPricingComponent } from './onboarding-pricing.component';
import { OnboardingSheetComponent } from './onboarding-sheet.component';
import { EOnboardingScreenFlow, keyOf, screenOf } from './onboarding.screens';
import { OnboardingShareholderInformationComponent } from './owners/shareholder-information.component';
import { ShareholdersVerificationComponent } from './owners/shareholders-verification.component';
import { RiskAssessmentComponent } from './risk-assessment.component';
import { OpenStep, type SectionChange } from './section.step';
import { OnboardingSignupVerificationComponent } from './signup/signup-verification.component';

const { SIGNUP_VERIFICATION, PRODUCT_SELECTION, COMPANY_SELECTION, DASHBOARD, PRICING } = EOnboardingScreenFlow;
const { APPROVED, REJECTED } = EOnboardingStatusV4;

/**
 * Kept in ascending order of the screen numbers, as `signupSteps` takes lower numbers for
 * completed steps.
 */
const signupScreens: [EOnboardingScreenFlow, string][] = [
  [SIGNUP_VERIFICATION, 'What you need'],
  [PRODUCT_SELECTION, 'Products'],
  [COMPANY_SELECTION, 'Your company'],
];

/** Guides a new client from the first sign-in to a complete application, and keeps track of the current screen. */
@Component({
  selector: 'v-onboarding',
  imports: [
    BrioButtonDirective,
    BrioIconComponent,
    BrioMenuComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioStepperComponent,
    LocalisedCompanyDocumentsComponent,
    LogoComponent,
    OffboardedComponent,
    OnboardingBusinessInformationComponent,
    OnboardingDashboardComponent,
    OnboardingMenuComponent,
    OnboardingPricingComponent,
    OnboardingShareholderInformationComponent,
    OnboardingSheetComponent,
    OnboardingSignupVerificationComponent,
    RiskAssessmentComponent,
    ShareholdersVerificationComponent,
  ],
  providers: [OpenStep],
  host: { class: 'relative flex h-dvh overflow-hidden bg-surface max-md:flex-col' },
  templateUrl: './onboarding.component.html',
})
export class OnboardingComponent implements SavesTypedInput {
  /**
   * The last screen, number 8, at which `goToNextState` stops.
   */
  readonly totalStates = PRICING;

  private readonly session = inject(AuthenticatorService);
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly panels = inject(OnboardingModalService);
  private readonly unsaved = inject(Unsaved);
  private readonly saves = companySaves();
  /**
   * Provided by this component, so the sections rendered inside it can inject the same instance
   * and `saveTypedInput` reaches the step that is open.
   */
  private readonly openStep = inject(OpenStep);
  /**
   * Undefined while the sign-up screen isn't rendered, which `leaveForNewCompany` has to allow
   * for.
   */
  private readonly signup = viewChild(OnboardingSignupVerificationComponent);
  /**
   * Kept so that opening the panel again closes the earlier one first.
   */
  private changeCompanyPanel?: PanelHandle;

  protected readonly screens = EOnboardingScreenFlow;
  /** Whether the user is the owner or an admin of the team. Other members stay on the overview. */
  protected readonly canEdit = this.store.selectSignal(isClientSuperOrSubAdmin);
  /**
   * Evaluated once, at creation, and must stay below `session` and `canEdit`, as fields are
   * initialised in order. A first login without edit rights starts on the dashboard too.
   */
  readonly activeState = signal(this.session.firstTimeLogin && this.canEdit() ? SIGNUP_VERIFICATION : DASHBOARD);
  /** The step of the sign-up verification. */
  readonly activeStep = signal(3);
  /** The step of the open section. */
  readonly activeSubStep = signal(1);
  /**
   * Holds 1, 1.1 or 1.2. These fractions stay out of `activeState`, where `goToNextState` counts
   * on whole numbers.
   */
  readonly activeSignupSubStep = signal<EOnboardingScreenFlow>(SIGNUP_VERIFICATION);
  /** Key of the section that the menu highlights. */
  readonly selectedState = signal('');
  /**
   * Empty until the store has an id. It's kept as text, so 502 becomes '502'.
   */
  readonly companyId = signal('');
  /** Changes to rebuild the open screen with the company's current details. */
  protected readonly screenVersion = signal(0);
  /**
   * Set by `showSignup` on each call, so a search requested once doesn't carry over to the next
   * visit.
   */
  protected readonly searchAgain = signal(false);

  protected readonly company = this.store.selectSignal(getOnboardingCompany);
  protected readonly loading = this.store.selectSignal(getOnboardingLoading);
  protected readonly checkOffboarding = this.store.selectSignal(markForOffboarding);
  private readonly accessStop = this.store.selectSignal(getAccessStop);
  /** Whether the user's own record, which grants access to the platform, may be older than the decision on the application. */
  protected readonly isProfileOutdated = signal(false);

  /**
   * Missing parts are dropped before joining. A country without an identification number gives the
   * country alone, with no comma after it.
   */
  protected readonly companySummary = computed(() => {
    const { country, identificationNumber } = this.company() ?? {};
    return [country, identificationNumber].filter(Boolean).join(', ');
  });
  /**
   * Compares screen numbers. With 1.1 active, screen 1 is completed, 1.1 is active and 1.2 is
   * neither.
   */
  protected readonly signupSteps = computed((): BrioStep[] => {
    const activeScreen = this.activeSignupSubStep();
    return signupScreens.map(([id, title]) => ({
      id,
      title,
      active: id === activeScreen,
      completed: id < activeScreen,
    }));
  });
  /**
   * Counts from 1 for display: the company selection has index 2 and becomes position 3.
   */
  protected readonly signupPosition = computed(() => this.signupSteps().findIndex(({ active }) => active) + 1);
  /**
   * The entries depend on the user: changing the company needs edit rights, and the dashboard is
   * left out while access is stopped.
   */
  protected readonly actions = computed((): BrioMenuEntry[] => [
    ...(this.canEdit()
      ? [{ title: 'Change company', action: () => void this.leaveForNewCompany(() => this.changeCompany()) }]
      : []),
    ...(this.accessStop() ? [] : [{ title: 'Your dashboard', action: () => void this.goToDashboard() }]),
    { title: 'Sign out', action: () => void this.leaveStep(() => this.logout()) },
  ]);

  constructor() {
    // Hides the platform's layout around this page. `goToDashboard` turns it on again after a
    // successful navigation.
    this.store.dispatch(ShowLayout(false));
    const titles = inject(TitleService);
    titles.set('Onboarding');
    titles.setDashboardHeader('Onboarding');
    this.store
      .select(getCompanyId)
      .pipe(filter(Boolean), takeUntilDestroyed())
      .subscribe((id) => {
        // Must be set before loading, as `loadOnboardingData` reads the id from this signal. A
        // different company id runs both lines again.
        this.companyId.set(`${id}`);
        this.loadOnboardingData();
      });
    this.store
      .select(getOnboardingStatus)
      .pipe(
        filter((status) => (this.accessStop() ? status === APPROVED : status === REJECTED)),
        tap(() => this.isProfileOutdated.set(true)),
        switchMap(() =>
          this.session.getProfile().pipe(
            catchError(() => EMPTY),
            finalize(() => this.isProfileOutdated.set(false)),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe(({ user }) => this.store.dispatch(SetProfile(user)));
  }

  protected loadOnboardingData(): void {
    const companyId = this.companyId();
    this.store.dispatch(loadOnboardingData({ companyId }));
    this.store.dispatch(loadLocalisedOnboardingDocuments({ companyId }));
  }

  saveTypedInput(): Promise<boolean> {
    // `saveOrAskToLeave` receives this component and can save through this method without knowing
    // which section is open.
    return this.openStep.saveTypedInput();
  }

  /** Saves what was typed before something else opens, or asks if that fails. */
  protected async leaveStep(leave: () => unknown): Promise<void> {
    // `leave` runs only if the save succeeded or the user agreed to go. It's awaited, so a caller
    // can wait for the whole move.
    if (await saveOrAskToLeave(this, this.unsaved)) await leave();
  }

  /** Like `leaveStep`, but doesn't save a company just selected from the register, as another is about to replace it. */
  private async leaveForNewCompany(leave: () => unknown): Promise<void> {
    const signup = this.signup();
    // On the last sign-up step `leave` runs without saving. On an earlier step, or with another
    // screen open, the usual save or question comes first.
    if (signup && signup.step() === signup.totalSteps) await leave();
    else await this.leaveStep(leave);
  }

  goToNextState(): void {
    // From the dashboard, screen 2, this opens screen 3. On screen 8 it does nothing.
    if (this.activeState() < this.totalStates) this.showScreen(this.activeState() + 1);
  }

  onMenuSelect({ item, subItem }: SectionChange): void {
    // A missing or zero `subItem` opens the first step, as steps count from 1.
    this.activeSubStep.set(subItem || 1);
    // Highlights the section being left. `routeToState` replaces this when it opens a section
    // after the dashboard, so the value stays if the target is the sign-up or unknown.
    this.selectedState.set(keyOf(this.activeState()));
    // Sections arrive in lower case: 'shareholder_verification' becomes
    // 'SHAREHOLDER_VERIFICATION'. The cast isn't checked here, which is why `routeToState` allows
    // for a failed lookup.
    this.routeToState(item.toUpperCase() as EOnboardingState);
  }

  /** Opens a section at its first step. */
  protected openSection(section: EOnboardingState): void {
    this.activeSubStep.set(1);
    this.routeToState(section);
  }

  routeToState(section: EOnboardingState): void {
    const screen = screenOf[section];
    if (!screen) return;
    // The sign-up needs its step and version set as well, which `showScreen` doesn't do. Step 3 is
    // the first of its screens.
    if (screen === SIGNUP_VERIFICATION) return this.showSignup(3);
    this.showScreen(screen);
  }

  /** Reloads the record, as owners may have verified their identity in the meantime. */
  routeToDashboard(): void {
    // Leaves `selectedState` alone, so the section opened last stays highlighted.
    this.activeState.set(DASHBOARD);
    this.store.dispatch(loadOnboardingData({ companyId: this.companyId() }));
  }

  updateActiveSubStep(step: number): void {
    // Step 4 gives 1.1 and step 5 gives 1.2. Any other step, such as 3, falls back to the first
    // sign-up screen.
    const screenOfStep: Record<number, EOnboardingScreenFlow> = { 4: PRODUCT_SELECTION, 5: COMPANY_SELECTION };
    this.activeSignupSubStep.set(screenOfStep[step] ?? SIGNUP_VERIFICATION);
  }

  protected async goToDashboard(): Promise<void> {
    // The router resolves to false when a navigation is cancelled. The layout then stays hidden,
    // as the user is still on this page.
    if (await this.router.navigateByUrl('/platform/dashboard')) this.store.dispatch(ShowLayout(true));
  }

  protected changeCompany(): void {
    // These values are fixed when the panel opens. They fill the form and later serve as the base
    // for finding edits, so a reload of the record in between doesn't change what counts as
    // edited.
    const { name, country, category, subCategory } = this.company() ?? {};
    this.changeCompanyPanel?.close();
    this.changeCompanyPanel = this.panels.showChangeCompanyModal(
      { name, country, category, subCategory },
      (company) => void this.updateCompany(company, { name, country, category, subCategory }),
    );
  }

  /** Opens the form with the detail that ruled the company out. */
  protected correctDetail(reason: EOffboardReason): void {
    // The owners' country is corrected in their own section. The other reasons concern details
    // that the company form holds.
    if (reason === EOffboardReason.SHAREHOLDER_COUNTRY) this.openSection(EOnboardingState.SHAREHOLDER_INFORMATION);
    else this.changeCompany();
  }

  protected async logout(): Promise<void> {
    this.loader.setBusy();
    try {
      // `firstValueFrom` also rejects if the stream completes without a value, in which case the
      // error notice appears and no navigation takes place.
      await firstValueFrom(this.session.logout());
      await this.router.navigateByUrl('/auth/logout');
    } catch (failure) {
      this.toaster.error(connectionErrorOr(failure, 'Some error occurred, we are looking into it'));
    } finally {
      // Runs after success and failure alike, so the loader can't stay busy.
      this.loader.unsetBusy();
    }
  }

  /** A company with a new name or country is looked up in the register again. */
  private async updateCompany(company: CompanyBasics, saved: Partial<CompanyBasics>) {
    // Compares the form with the values it was opened with, so the request carries the edits and
    // not the whole form.
    const edits = onlyChanges(saved, company);
    // A subcategory is saved together with its category.
    const industry = 'subCategory' in edits ? { category: company.category } : {};
    // A new name alone leads to a new search but keeps the register details. A new country leads
    // to a search and also sends null for the number and the date.
    const hasCountryChanged = company.country !== saved.country;
    const needsNewSearch = hasCountryChanged || company.name !== saved.name;
    // Register data from one country doesn't apply in another.
    const clearedDetails = hasCountryChanged ? { identificationNumber: null, incorporationDate: null } : {};
    // When the save reports no success, the open screen stays as it is. `clearedDetails` is spread
    // last, so its nulls win over any edit of the same fields.
    if (!(await this.saves.save({ company: { ...edits, ...industry, ...clearedDetails } }, { refresh: true }))) return;
    // The open step may have been edited in the meantime.
    if (needsNewSearch) await this.leaveForNewCompany(() => this.showSignup(5, true));
    else await this.leaveStep(() => this.screenVersion.update((version) => version + 1));
  }

  private showSignup(step: number, searchAgain = false): void {
    this.activeStep.set(step);
    this.updateActiveSubStep(step);
    this.searchAgain.set(searchAgain);
    // Forces a rebuild even if the sign-up is already open, where setting `activeState` to the
    // same value would change nothing.
    this.screenVersion.update((version) => version + 1);
    this.activeState.set(SIGNUP_VERIFICATION);
  }

  private showScreen(screen: EOnboardingScreenFlow): void {
    this.activeState.set(screen);
    // The sign-up and the dashboard, 1 and 2, leave the highlight as it was.
    if (screen > DASHBOARD) this.selectedState.set(keyOf(screen));
  }
}
