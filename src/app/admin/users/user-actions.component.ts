/*
 * Shows how far a client's onboarding has come and lets operators move it on. The client's record
 * and the operator's permissions determine the steps: the first unfinished one supplies the main
 * button, and other permitted actions go into the More menu. Actions that return a new record send
 * it out through `changed`, and the steps move on when the parent passes that record back in
 * through `user`, as no copy is kept here. Verification and risk scoring also put the record in
 * the store, while the email actions only report that they were sent.
 */
import { Component, DestroyRef, computed, inject, input, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { RegistrationMessages } from '@app/core/forms/registration.messages';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { NewTab } from '@app/core/pages/new.tab';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { messageOf } from '@app/core/requests/failure';
import { inTurn } from '@app/core/requests/in.turn';
import type { UserRecord } from '@app/core/session/user.record';
import { UpdateUser } from '@app/domain/people/admin.action';
import { AdminService } from '@app/domain/people/admin.service';
import { AdminUserModalService } from '@app/domain/people/admin.user.modal.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioMenuComponent, type BrioMenuEntry } from '@brio/menu.component';
import { PanelService } from '@brio/panel.service';
import { type BrioStep, BrioStepperComponent } from '@brio/stepper.component';
import { verificationMessage } from '../clients/details/kyc-documents/document.status';
import { confirmationPrompt, reverifyQuestion } from '../clients/details/confirmation.prompt';
import {
  FinalRiskPanelComponent,
  type RiskAnswers,
  noAnswers,
} from '../clients/details/risk-matrix/final-risk-panel.component';
import { AddShareholderPanelComponent } from '../clients/details/shareholders/add-shareholder-panel.component';
import {
  type Approval,
  approvalSaver,
  clientEditPermissions,
  companyDetails,
  isOn,
  userDetails,
} from './user.approvals';

interface Action extends BrioMenuEntry {
  isAllowed: boolean;
}

/** A client's progress on the older page, with the next step and all other actions for operators. */
@Component({
  selector: 'app-admin-user-actions',
  imports: [BrioButtonComponent, BrioButtonDirective, BrioIconComponent, BrioMenuComponent, BrioStepperComponent],
  host: { class: 'flex flex-wrap items-center gap-x-8 gap-y-3' },
  template: `
    <br-stepper class="min-w-0 flex-1 basis-80" [steps]="steps()" />
    <span class="flex gap-3">
      @if (nextAction(); as next) {
        <br-button [label]="next.title" [busy]="isBusy()" (onClick)="next.action()" />
      }
      <button type="button" brButton variant="secondary" [brMenu]="moreActions()">
        More<br-icon class="-mr-2" name="arrow_drop_down" />
      </button>
    </span>
  `,
})
export class AdminUserActionsComponent {
  readonly user = input.required<UserRecord>();
  readonly changed = output<UserRecord>();

  /**
   * Must stay above the actions below, because their initialisers read `can` straight away and
   * fields are set in order.
   */
  private readonly can = clientEditPermissions();
  private readonly saver = approvalSaver();
  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  private readonly panels = inject(PanelService);
  private readonly userPanels = inject(AdminUserModalService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly tabs = inject(NewTab);
  private readonly destroyRef = inject(DestroyRef);
  private readonly confirm = confirmationPrompt();
  private readonly inTurn = inTurn();
  private readonly verifying = oneAtATime();
  private readonly reporting = oneAtATime();
  /**
   * Kept here and not in the risk panel, so that the next opening starts from the answers last
   * remembered.
   */
  private readonly answers = signal<RiskAnswers>(noAnswers);
  /**
   * Fetching the report has its own guard and doesn't make the main button busy.
   */
  protected readonly isBusy = computed(() => !!this.saver.saving() || this.verifying.busy());

  private readonly verification: Action = {
    title: 'Run automatic verification',
    icon: 'verified_user',
    isAllowed: this.can.changeCompany,
    action: () => void this.triggerAutoVerification(),
  };
  private readonly verificationLink: Action = {
    title: 'Send email verification link',
    icon: 'mail',
    isAllowed: this.can.changePeople,
    action: () => this.confirmAndResendVerificationEmail(),
  };

  /** The steps in order, each with the action that completes it. */
  private readonly onboardingSteps = computed(() => {
    const user = this.user();
    return [
      { title: 'Email', isDone: !!user.profile?.isEmailVerified, action: this.verificationLink },
      {
        title: 'User details',
        isDone: isOn(user, userDetails),
        action: this.approvalAction('Approve user details', userDetails),
      },
      {
        title: 'Company details',
        isDone: isOn(user, companyDetails),
        action: this.approvalAction('Approve company details', companyDetails),
      },
      { title: 'KYC', isDone: !!user.company?.isKYBDone, action: this.verification },
    ];
  });
  /**
   * The first gap counts, even if later steps are done: with the email verified, user details open
   * and company details approved, this is "User details". It is undefined once all four are done.
   */
  private readonly currentStep = computed(() => this.onboardingSteps().find(({ isDone }) => !isDone));
  /**
   * Finding the active step by reference works because this and `currentStep` read the same
   * memoised array.
   */
  protected readonly steps = computed(() =>
    this.onboardingSteps().map((step): BrioStep => ({
      id: step.title,
      title: step.title,
      completed: step.isDone,
      active: step === this.currentStep(),
    })),
  );
  /**
   * An operator who may not complete the current step gets no main button, rather than the button
   * of a later step.
   */
  protected readonly nextAction = computed(() => {
    const action = this.currentStep()?.action;
    return action?.isAllowed ? action : undefined;
  });
  protected readonly moreActions = computed((): BrioMenuEntry[] => {
    const { changeCompany, changePeople } = this.can;
    const actions: Action[] = [
      this.verification,
      {
        title: 'Final risk questions',
        icon: 'fact_check',
        isAllowed: changeCompany,
        action: () => this.showFinalRisk(),
      },
      { title: 'Add shareholder', icon: 'groups', isAllowed: changeCompany, action: () => this.addShareholder() },
      { title: 'Contego report', icon: 'description', isAllowed: true, action: () => void this.getContegoReport() },
      this.verificationLink,
      {
        title: 'Send password reset email',
        icon: 'send',
        isAllowed: changePeople,
        action: () => this.confirmAndSendResetPasswordEmail(),
      },
      { title: 'Set a password', icon: 'lock', isAllowed: changePeople, action: () => this.onChangePassword() },
    ];
    // Compares by reference, which is why the two verification actions are fields and not built
    // here. If the email link is the next step, an operator with both permissions sees six of the
    // seven entries.
    return actions.filter((action) => action.isAllowed && action !== this.nextAction());
  });

  /**
   * Asks for confirmation only if the check was done before; a first run starts at once. The
   * client is read once at the top, so the question and the request concern the same client even
   * if `user` changes while the question is open.
   */
  protected async triggerAutoVerification(): Promise<void> {
    const client = this.user();
    if (client.company?.isKYBDone && !(await this.confirm(reverifyQuestion(client)))) return;
    await this.verifying.run(async () => {
      try {
        // The risk calculation below passes the same key for a client, so keep the two alike.
        const { user } = await this.inTurn(['client', client.id], () =>
          firstValueFrom(this.admin.triggerAutoVerification({ userRecordId: client.id })),
        );
        this.updateUser(user);
        const isKYBDone = !!user.company?.isKYBDone;
        const [isCompanyApproved, isUserApproved] = [isOn(user, companyDetails), isOn(user, userDetails)];
        // One message covers the case where everything is approved. Otherwise each result gets its
        // own: with KYC and company details done but user details not, three messages appear, the
        // last being `userDetails.offMessage`.
        if (isKYBDone && isCompanyApproved && isUserApproved)
          return this.toaster.success('KYC, Company Details and User Details are moved to Approved Status!');
        this.toaster.success(verificationMessage(isKYBDone));
        this.toaster.success(isCompanyApproved ? companyDetails.onMessage : companyDetails.offMessage);
        this.toaster.success(isUserApproved ? userDetails.onMessage : userDetails.offMessage);
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
  }

  protected getContegoReport(): Promise<void> {
    return this.reporting.run(() =>
      this.tabs.openFile(
        async () => (await firstValueFrom(this.admin.getContegoReport(`${this.user().id}`))).reportLink,
        { missing: 'There is no report yet.' },
      ),
    );
  }

  protected showFinalRisk(): void {
    this.panels.open(async () => FinalRiskPanelComponent, {
      inputs: {
        answers: this.answers(),
        remember: (answers) => this.answers.set(answers),
        // A failure ends here with a warning, so the returned promise resolves either way.
        calculate: async (answers) => {
          const { id } = this.user();
          try {
            const { user } = await this.inTurn(['client', id], () =>
              firstValueFrom(this.admin.calculateFinalRiskScore(id, { ...answers, recalculate: false })),
            );
            this.updateUser(user);
          } catch {
            this.toaster.warning('Error while calculating final risk');
          }
        },
      },
    });
  }

  protected addShareholder(): void {
    this.panels.open(async () => AddShareholderPanelComponent, { inputs: { user: this.user() } });
  }

  /**
   * The profile's address goes before the company's, the same order that `confirmAndSend` uses for
   * its summary, so the operator confirms the address that is used.
   */
  protected confirmAndSendResetPasswordEmail(): void {
    const { profile, company } = this.user();
    this.confirmAndSend('send password reset email', RegistrationMessages.USER_RESET_PASSWORD, (code) =>
      this.admin.forgotPassword(profile?.email || company?.email || '', code),
    );
  }

  protected confirmAndResendVerificationEmail(): void {
    this.confirmAndSend('send email verification link', 'Email Verification link has been sent', (code) =>
      this.admin.sendEmailVerificationLink(this.user(), code),
    );
  }

  /**
   * Does nothing for a client whose profile lacks an id or an email.
   */
  protected onChangePassword(): void {
    const { id, email } = this.user().profile ?? {};
    if (id && email) this.userPanels.resetPasswordModal(id, email);
  }

  private approvalAction(title: string, approval: Approval): Action {
    const action = async () => {
      // Passes the signal itself, not its value, so the saver can read the client at the moment it
      // needs it.
      const saved = await this.saver.save(this.user, approval, true);
      if (saved && !this.destroyRef.destroyed) this.changed.emit(saved);
    };
    return { title, isAllowed: this.saver.canChange(approval), action: () => void action() };
  }

  /**
   * The store is updated even if the operator has left the page, but an output throws once its
   * component is destroyed. In `triggerAutoVerification` that would turn a finished verification
   * into an error message.
   */
  private updateUser(user: UserRecord): void {
    this.store.dispatch(UpdateUser(user));
    if (!this.destroyRef.destroyed) this.changed.emit(user);
  }

  /**
   * Sends nothing by itself: `send` runs only when the confirmation service calls back with a
   * code. The success message waits for the response, and a failed request rejects the callback's
   * promise, which leaves the failure to the service.
   */
  private confirmAndSend(
    text: string,
    message: string,
    send: (code: ConfirmationCode) => ReturnType<AdminService['forgotPassword']>,
  ): void {
    const callback = async (code: ConfirmationCode) => {
      await firstValueFrom(send(code));
      this.toaster.success(message);
    };
    const { profile, company } = this.user();
    this.confirmation.showWithCode({ text, summary: `To ${profile?.email || company?.email}`, callback });
  }
}
