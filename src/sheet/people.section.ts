/*
 * Shows widgets for people, roles and onboarding on one page, fed partly by services and partly by
 * fixed data. The row of buttons is built from a list of labelled configurations, and a click
 * builds its configuration and hands it to the user panel together with the loaded roles. The
 * signed-in profile is the base for the users being edited. Choices made in several widgets end up
 * in one shared signal, which the page prints as a line of text.
 */
import { Component, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';

import { ActionButtonComponent } from '@app/domain/awaiting-a-page/action-button.component';
import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { EOnboardingState, type OnboardingProgress } from '@app/domain/onboarding/onboarding.record';
import { ClientOnboardingProgressComponent } from '@app/domain/onboarding/onboarding-progress/client-onboarding-progress.component';
import { DoughnutChartComponent } from '@app/domain/onboarding/onboarding-progress/doughnut-chart.component';
import { PurposeOfPaymentComponent } from '@app/domain/payments/purpose-of-payment.component';
import { RolesPermissionsComponent } from '@app/domain/people/roles-permissions/roles-permissions.component';
import { AdminService } from '@app/domain/people/admin.service';
import { AdminUserModalService, UserPanelConfig } from '@app/domain/people/admin.user.modal.service';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { OnboardingModalService } from '@app/domain/onboarding/onboarding.modal.service';
import { UserRolesUtils } from '@app/core/permissions/user.roles.utils';
import { BrioButtonComponent } from '@brio/button.component';

/** The widgets about people and companies. Their panels need a signed-in user. */
@Component({
  selector: 'sheet-people',
  imports: [
    ActionButtonComponent,
    BrioButtonComponent,
    ClientOnboardingProgressComponent,
    CountrySelectorComponent,
    DoughnutChartComponent,
    PurposeOfPaymentComponent,
    RolesPermissionsComponent,
  ],
  template: `
    <div class="flex min-h-dvh flex-col gap-8 bg-raised px-gutter py-8">
      <h1 class="text-xl font-black">People and companies</h1>
      <div class="flex flex-wrap gap-3">
        @for (panel of panels; track panel.label) {
          <br-button variant="secondary" [label]="panel.label" (onClick)="open(panel.config())" />
        }
        <br-button variant="secondary" label="Change company" (onClick)="changeCompany()" />
        <app-action-button
          label="Watch account"
          icon="/favicon.svg"
          [isActive]="isWatched()"
          (onClick)="isWatched.set(!isWatched())"
        />
      </div>
      <v-client-onboarding-progress [onboardingProgress]="progress" (routeToState)="lastChoice.set($event)" />
      <p class="text-sm text-ink-soft" aria-live="polite">Chosen: {{ lastChoice() || 'none' }}</p>
      <div class="grid gap-8 lg:grid-cols-2">
        <div>
          <h2 class="mb-3 text-lg font-bold">A role to edit</h2>
          @if (roles(); as roles) {
            <app-roles-permissions isEdit [role]="roles.at(-1)" [availablePermissions]="roles[0].permissions" />
          }
        </div>
        <div class="flex flex-col gap-5">
          <v-country-selector label="Country" (onCountrySelected)="lastChoice.set($event)" />
          <app-purpose-of-payment />
          <app-doughnut-chart chartType="share" [data]="[40, 35, 25]" [colors]="['#00756d', '#c47809', '#31429c']" />
        </div>
      </div>
    </div>
  `,
})
export class PeopleSectionComponent {
  private readonly userPanels = inject(AdminUserModalService);
  private readonly onboardingPanels = inject(OnboardingModalService);
  private readonly session = inject(AuthenticatorService);

  /**
   * The onboarding progress, the country selector and the change-company panel all write here, so
   * the line on the page shows whichever reported last.
   */
  protected readonly lastChoice = signal('');
  protected readonly isWatched = signal(false);
  /**
   * `toSignal` subscribes right away and ends the subscription with the component, so this has to
   * stay in a field initialiser, where an injection context exists. Each role is copied with its
   * permissions rearranged, and its other fields stay as they came. Until the first response the
   * signal holds an empty array.
   */
  protected readonly roles = toSignal(
    inject(AdminService)
      .getAvailableAdminRoles('', false)
      .pipe(
        map(({ items }) =>
          items.map((role) => ({ ...role, permissions: UserRolesUtils.reArrangePermissions(role.permissions) })),
        ),
      ),
    { initialValue: [] },
  );

  /**
   * A function rather than a value, so the profile is read at the time of the click and not when
   * the section is created. The `!` is for the compiler only; a profile has to be present by then.
   */
  private readonly owner = () => this.session.profile!;
  /**
   * Derives a second user from the owner: fields not listed here, apart from the id, role and
   * names, stay the owner's. The nested `profile` gets its own spread, because a plain assignment
   * into it would change the names on the session's object too.
   */
  private readonly member = () => ({
    ...this.owner(),
    id: 102,
    roleId: 12,
    roleName: 'CLIENT_READER',
    profile: { ...this.owner().profile, firstName: 'Jonas', lastName: 'Reid', userType: undefined },
  });
  /**
   * The template tracks the buttons by label, so labels have to stay unique. `config` is a
   * function so that `owner()` and `member()` run only on a click. The paired edit entries take
   * the same user and differ only in `isAdmin: false`, which the "as operator" ones leave out.
   */
  protected readonly panels: { label: string; config: () => UserPanelConfig }[] = [
    { label: 'Add operator', config: () => ({ isAdmin: true, isAdminAccount: true }) },
    { label: 'Edit operator', config: () => ({ inEditMode: true, isAdminAccount: true, user: this.owner() }) },
    { label: 'Add member', config: () => ({ isAdmin: false, overrideCompanyId: 501 }) },
    { label: 'Edit member', config: () => ({ inEditMode: true, isAdmin: false, user: this.member() }) },
    { label: 'Edit member as operator', config: () => ({ inEditMode: true, user: this.member() }) },
    { label: 'Edit owner', config: () => ({ inEditMode: true, isAdmin: false, user: this.owner() }) },
    { label: 'Edit owner as operator', config: () => ({ inEditMode: true, user: this.owner() }) },
  ];

  /**
   * Fixed values that cover finished steps (100), partly done ones (40 and 5) and untouched ones
   * (0).
   */
  protected readonly progress: OnboardingProgress[] = [
    { state: EOnboardingState.SIGNUP_VERIFICATION, percentageCompleted: 100 },
    { state: EOnboardingState.BUSINESS_INFORMATION, percentageCompleted: 100 },
    { state: EOnboardingState.SHAREHOLDER_INFORMATION, percentageCompleted: 40 },
    { state: EOnboardingState.COMPANY_DOCUMENTS, percentageCompleted: 5 },
    { state: EOnboardingState.SHAREHOLDER_VERIFICATION, percentageCompleted: 0 },
    { state: EOnboardingState.BUSINESS_QUESTIONNAIRE, percentageCompleted: 0 },
  ];

  protected open(config: UserPanelConfig): void {
    // Passes the signal itself, not its current array, so a panel opened before the roles have
    // arrived can still pick them up later. Coming after the spread, it would replace an
    // `availableRoles` from the configuration.
    this.userPanels.show({ ...config, availableRoles: this.roles });
  }

  protected changeCompany(): void {
    const company = { name: 'Northgate Trading', country: 'United Kingdom', subCategory: 'Food and drink' };
    // The panel gets a callback instead of returning a result; the arrow function keeps `this`
    // bound to the section, and only the name of the chosen company is used.
    this.onboardingPanels.showChangeCompanyModal(company, ({ name }) => this.lastChoice.set(name));
  }
}
