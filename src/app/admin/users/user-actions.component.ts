import { Component, inject, input, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { RegistrationMessages } from '@app/core/forms/registration.messages';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { UserFlag, UserRecord } from '@app/core/session/user.record';
import { UpdateUser } from '@app/domain/people/admin.action';
import { AdminService } from '@app/domain/people/admin.service';
import { AdminUserModalService } from '@app/domain/people/admin.user.modal.service';
import { BrioButtonComponent } from '@brio/button.component';
import { PanelService } from '@brio/panel.service';
import { BrioSwitchComponent } from '@brio/switch.component';
import { verdict } from '../clients/details/kyc-documents/document.status';
import {
  FinalRiskPanelComponent,
  type RiskAnswers,
  noAnswers,
} from '../clients/details/risk-matrix/final-risk-panel.component';
import { AddShareholderPanelComponent } from '../clients/details/shareholders/add-shareholder-panel.component';

interface Approval {
  field: UserFlag;
  /** Where the record holds it. */
  part: 'profile' | 'company' | 'onboardingData' | 'companySettings';
  label: string;
  on: string;
  off: string;
  /** It moves the client between the lists. */
  reloads?: boolean;
}

const moved = (what: string) => ({ on: `${what} moved to Approved status`, off: `${what} moved to Pending status` });

const approvals: Approval[] = [
  { field: 'isUserDetailsApproved', part: 'profile', label: 'User details approved', ...moved('User Details') },
  {
    field: 'isCompanyDetailsApproved',
    part: 'company',
    label: 'Company details approved',
    ...moved('Company Details'),
  },
  {
    field: 'showNewOnboarding',
    part: 'onboardingData',
    label: 'New onboarding',
    on: 'User switched to access the new onboarding flow',
    off: 'User switched to use the old onboarding flow',
    reloads: true,
  },
  {
    field: 'isDemoConducted',
    part: 'company',
    label: 'Demo held',
    on: 'Demo successfully conducted',
    off: 'demo pending',
  },
  {
    field: 'triggerEDDQuestions',
    part: 'companySettings',
    label: 'Ask the due diligence questions',
    on: 'User will be asked EDD questionnaire',
    off: 'User wont be asked EDD questionnaire',
  },
  {
    field: 'triggerChasers',
    part: 'companySettings',
    label: 'Reminder emails',
    on: 'Automated Emails are turned on for the user',
    off: 'Automated Emails are turned off for the user',
    reloads: true,
  },
];

type Flags = Record<string, boolean | undefined> | undefined;

/** What operators do about a client on the earlier page. */
@Component({
  selector: 'app-admin-user-actions',
  imports: [BrioButtonComponent, BrioSwitchComponent],
  host: { class: 'block' },
  template: `
    <div class="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
      @for (approval of approvals; track approval.field) {
        <br-switch
          [label]="approval.label"
          [checked]="isOn(approval)"
          [busy]="saving() === approval.field"
          [disabled]="!mayChange(approval.part)"
          (checkedChange)="toggle(approval, $event)"
        />
      }
    </div>
    <div class="mt-5 flex flex-wrap gap-3 empty:hidden">
      @if (may.changeCompany) {
        <br-button
          size="sm"
          variant="secondary"
          label="Run automatic verification"
          [busy]="verifying.busy()"
          (onClick)="triggerAutoVerification()"
        />
        <br-button size="sm" variant="secondary" label="Final risk questions" (onClick)="showFinalRisk()" />
        <br-button size="sm" variant="secondary" label="Add shareholder" (onClick)="addShareholder()" />
      }
      @if (may.changePeople) {
        <br-button
          size="sm"
          variant="secondary"
          label="Send password reset email"
          (onClick)="confirmAndSendResetPasswordEmail()"
        />
        <br-button
          size="sm"
          variant="secondary"
          label="Send email verification link"
          (onClick)="confirmAndResendVerificationEmail()"
        />
        <br-button size="sm" variant="secondary" label="Set a password" (onClick)="onChangePassword()" />
      }
    </div>
  `,
})
export class AdminUserActionsComponent {
  readonly user = input.required<UserRecord>();
  readonly changed = output<UserRecord>();
  readonly onReload = output<boolean>();

  private readonly rights = inject(AppDataService);
  protected readonly may = {
    changePeople: this.rights.checkIfPermissionExist(CorePermission.userDetailsWrite),
    changeCompany: this.rights.checkIfPermissionExist(CorePermission.companyDetailsWrite),
  };
  private readonly admin = inject(AdminService);
  private readonly session = inject(AuthenticatorService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  private readonly panels = inject(PanelService);
  private readonly people = inject(AdminUserModalService);
  private readonly confirmation = inject(ConfirmationModalService);
  protected readonly verifying = oneAtATime();
  protected readonly saving = signal('');
  protected readonly approvals = approvals;
  private readonly answers = signal<RiskAnswers>(noAnswers);

  protected mayChange(part: Approval['part']): boolean {
    return part === 'profile' ? this.may.changePeople : this.may.changeCompany;
  }

  protected isOn({ part, field }: Approval): boolean {
    return !!(this.user()[part] as Flags)?.[field];
  }

  protected async toggle(approval: Approval, isOn: boolean): Promise<void> {
    const { part, field, on, off, reloads } = approval;
    if (this.saving()) return;
    this.saving.set(field);
    try {
      await firstValueFrom(this.session.updateUserDetails({ id: this.user().id, [field]: isOn }));
      const user = this.user();
      this.take({ ...user, [part]: { ...user[part], [field]: isOn } });
      if (reloads) this.onReload.emit(true);
      this.toaster.success(isOn ? on : off);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.saving.set('');
    }
  }

  protected triggerAutoVerification(): Promise<void> {
    return this.verifying.run(async () => {
      try {
        const { user } = await firstValueFrom(this.admin.triggerAutoVerification({ userRecordId: this.user().id }));
        this.take(user);
        const isKYBDone = !!user.company?.isKYBDone;
        const [isCompany, isUser] = [approvals[1], approvals[0]].map((one) => this.flagOf(user, one));
        if (isKYBDone && isCompany && isUser)
          return this.toaster.success('KYC, Company Details and User Details are moved to Approved Status!');
        this.toaster.success(verdict(isKYBDone));
        this.toaster.success(isCompany ? approvals[1].on : approvals[1].off);
        this.toaster.success(isUser ? approvals[0].on : approvals[0].off);
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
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
    this.ask('send password reset email', RegistrationMessages.USER_RESET_PASSWORD, () =>
      this.admin.forgotPassword(profile?.email || company?.email || ''),
    );
  }

  protected confirmAndResendVerificationEmail(): void {
    this.ask('send email verification link', 'Email Verification link has been sent', () =>
      this.admin.sendEmailVerificationLink(this.user()),
    );
  }

  protected onChangePassword(): void {
    const { id, email } = this.user().profile ?? {};
    if (id && email) this.people.resetPasswordModal(id, email);
  }

  private flagOf(user: UserRecord, { part, field }: Approval): boolean {
    return !!(user[part] as Flags)?.[field];
  }

  private take(user: UserRecord): void {
    this.store.dispatch(UpdateUser(user));
    this.changed.emit(user);
  }

  private ask(text: string, done: string, send: () => ReturnType<AdminService['forgotPassword']>): void {
    const callback = async () => {
      await firstValueFrom(send());
      this.toaster.success(done);
    };
    const { profile, company } = this.user();
    this.confirmation.ask({ text, about: `To ${profile?.email || company?.email}`, callback });
  }
}
