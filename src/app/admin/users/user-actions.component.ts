import { Component, DestroyRef, computed, inject, input, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { RegistrationMessages } from '@app/core/forms/registration.messages';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { NewTab } from '@app/core/pages/new.tab';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/coded.requests';
import { messageOf } from '@app/core/requests/failure';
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
import { verdict } from '../clients/details/kyc-documents/document.status';
import { confirmationPrompt, reverifyQuestion } from '../clients/details/question';
import {
  FinalRiskPanelComponent,
  type RiskAnswers,
  noAnswers,
} from '../clients/details/risk-matrix/final-risk-panel.component';
import { AddShareholderPanelComponent } from '../clients/details/shareholders/add-shareholder-panel.component';
import { type Approval, approvalSaves, clientRights, companyDetails, isOn, userDetails } from './user.approvals';

interface Action extends BrioMenuEntry {
  isOpen: boolean;
}

/** A client's progress on the older page, with the next step and all other actions for operators. */
@Component({
  selector: 'app-admin-user-actions',
  imports: [BrioButtonComponent, BrioButtonDirective, BrioIconComponent, BrioMenuComponent, BrioStepperComponent],
  host: { class: 'flex flex-wrap items-center gap-x-8 gap-y-3' },
  template: `
    <br-stepper class="min-w-0 flex-1 basis-80" [steps]="steps()" />
    <span class="flex gap-3">
      @if (next(); as step) {
        <br-button [label]="step.title" [busy]="isBusy()" (onClick)="step.action()" />
      }
      <button type="button" brButton variant="secondary" [brMenu]="more()">
        More<br-icon class="-mr-2" name="arrow_drop_down" />
      </button>
    </span>
  `,
})
export class AdminUserActionsComponent {
  readonly user = input.required<UserRecord>();
  readonly changed = output<UserRecord>();

  private readonly may = clientRights();
  private readonly saves = approvalSaves();
  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  private readonly panels = inject(PanelService);
  private readonly people = inject(AdminUserModalService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly tabs = inject(NewTab);
  private readonly page = inject(DestroyRef);
  private readonly isSure = confirmationPrompt();
  private readonly verifying = oneAtATime();
  private readonly reporting = oneAtATime();
  private readonly answers = signal<RiskAnswers>(noAnswers);
  protected readonly isBusy = computed(() => !!this.saves.saving() || this.verifying.busy());

  private readonly verification: Action = {
    title: 'Run automatic verification',
    icon: 'verified_user',
    isOpen: this.may.changeCompany,
    action: () => void this.triggerAutoVerification(),
  };
  private readonly verificationLink: Action = {
    title: 'Send email verification link',
    icon: 'mail',
    isOpen: this.may.changePeople,
    action: () => this.confirmAndResendVerificationEmail(),
  };

  /** The steps in order, each with the action that completes it. */
  private readonly way = computed(() => {
    const user = this.user();
    return [
      { title: 'Email', isDone: !!user.profile?.isEmailVerified, taking: this.verificationLink },
      {
        title: 'User details',
        isDone: isOn(user, userDetails),
        taking: this.approving('Approve user details', userDetails),
      },
      {
        title: 'Company details',
        isDone: isOn(user, companyDetails),
        taking: this.approving('Approve company details', companyDetails),
      },
      { title: 'KYC', isDone: !!user.company?.isKYBDone, taking: this.verification },
    ];
  });
  private readonly open = computed(() => this.way().find(({ isDone }) => !isDone));
  protected readonly steps = computed(() =>
    this.way().map((step): BrioStep => ({
      id: step.title,
      title: step.title,
      completed: step.isDone,
      active: step === this.open(),
    })),
  );
  protected readonly next = computed(() => {
    const taking = this.open()?.taking;
    return taking?.isOpen ? taking : undefined;
  });
  protected readonly more = computed((): BrioMenuEntry[] => {
    const { changeCompany, changePeople } = this.may;
    const actions: Action[] = [
      this.verification,
      {
        title: 'Final risk questions',
        icon: 'fact_check',
        isOpen: changeCompany,
        action: () => this.showFinalRisk(),
      },
      { title: 'Add shareholder', icon: 'groups', isOpen: changeCompany, action: () => this.addShareholder() },
      { title: 'Contego report', icon: 'description', isOpen: true, action: () => void this.getContegoReport() },
      this.verificationLink,
      {
        title: 'Send password reset email',
        icon: 'send',
        isOpen: changePeople,
        action: () => this.confirmAndSendResetPasswordEmail(),
      },
      { title: 'Set a password', icon: 'lock', isOpen: changePeople, action: () => this.onChangePassword() },
    ];
    return actions.filter((action) => action.isOpen && action !== this.next());
  });

  protected async triggerAutoVerification(): Promise<void> {
    const client = this.user();
    if (client.company?.isKYBDone && !(await this.isSure(reverifyQuestion(client)))) return;
    await this.verifying.run(async () => {
      try {
        const { user } = await firstValueFrom(this.admin.triggerAutoVerification({ userRecordId: client.id }));
        this.take(user);
        const isKYBDone = !!user.company?.isKYBDone;
        const [isCompany, isUser] = [isOn(user, companyDetails), isOn(user, userDetails)];
        if (isKYBDone && isCompany && isUser)
          return this.toaster.success('KYC, Company Details and User Details are moved to Approved Status!');
        this.toaster.success(verdict(isKYBDone));
        this.toaster.success(isCompany ? companyDetails.on : companyDetails.off);
        this.toaster.success(isUser ? userDetails.on : userDetails.off);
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
        calculate: async (answers) => {
          const asked = { ...answers, recalculate: false };
          try {
            this.take((await firstValueFrom(this.admin.calculateFinalRiskScore(this.user().id, asked))).user);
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

  protected confirmAndSendResetPasswordEmail(): void {
    const { profile, company } = this.user();
    this.ask('send password reset email', RegistrationMessages.USER_RESET_PASSWORD, (code) =>
      this.admin.forgotPassword(profile?.email || company?.email || '', code),
    );
  }

  protected confirmAndResendVerificationEmail(): void {
    this.ask('send email verification link', 'Email Verification link has been sent', (code) =>
      this.admin.sendEmailVerificationLink(this.user(), code),
    );
  }

  protected onChangePassword(): void {
    const { id, email } = this.user().profile ?? {};
    if (id && email) this.people.resetPasswordModal(id, email);
  }

  private approving(title: string, approval: Approval): Action {
    const action = async () => {
      const saved = await this.saves.save(this.user, approval, true);
      if (saved && !this.page.destroyed) this.changed.emit(saved);
    };
    return { title, isOpen: this.saves.may(approval), action: () => void action() };
  }

  private take(user: UserRecord): void {
    this.store.dispatch(UpdateUser(user));
    if (!this.page.destroyed) this.changed.emit(user);
  }

  private ask(
    text: string,
    done: string,
    send: (code: ConfirmationCode) => ReturnType<AdminService['forgotPassword']>,
  ): void {
    const callback = async (code: ConfirmationCode) => {
      await firstValueFrom(send(code));
      this.toaster.success(done);
    };
    const { profile, company } = this.user();
    this.confirmation.showWithCode({ text, about: `To ${profile?.email || company?.email}`, callback });
  }
}
