import { Component, computed, inject, input, linkedSignal, output, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, firstValueFrom, of } from 'rxjs';

import { moneyText } from '@app/core/format/amount';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import { RegistrationService } from '@app/domain/people/registration.service';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTableComponent } from '@brio/table.component';
import { BrioTabsComponent } from '@brio/tabs.component';
import { AuditLogsComponent } from '../audit/audit-logs.component';
import { AdminUserKycComponent } from '../clients/details/kyc-documents/admin-user-kyc.component';
import type { ProfilePermission, ProfilePermissions } from '../clients/details/profile.permissions';
import { InformationCardComponent } from '../clients/information-card/information-card.component';
import { MessageBoxComponent } from '../messages/message-box.component';
import { AdminNotesComponent } from '../notes/admin-notes.component';
import { AdminUserAccountsComponent } from './user-accounts.component';
import { AdminUserActionsComponent } from './user-actions.component';
import { AdminUsersQuestionsComponent } from './user-questions.component';
import { getRiskScore, sectionsOf } from './user.sections';
import { VirtualAccountsComponent } from './virtual-accounts.component';

/** One client on the earlier page: the whole record, what belongs to it, and what operators do about it. */
@Component({
  selector: 'app-admin-user-detail',
  imports: [
    AdminNotesComponent,
    AdminUserAccountsComponent,
    AdminUserActionsComponent,
    AdminUserKycComponent,
    AdminUsersQuestionsComponent,
    AuditLogsComponent,
    BrioAmountComponent,
    BrioButtonComponent,
    BrioColumnDirective,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioTabDirective,
    BrioTableComponent,
    BrioTabsComponent,
    InformationCardComponent,
    MessageBoxComponent,
    VirtualAccountsComponent,
  ],
  host: { class: 'block text-control' },
  templateUrl: './user-detail.component.html',
})
export class AdminUserDetailComponent {
  readonly user = input.required<UserRecord>();
  readonly permissions = input.required<ProfilePermissions>();
  readonly onReload = output<boolean>();
  readonly onUpdateUser = output<UserRecord>();

  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  protected readonly reporting = oneAtATime();
  protected readonly moneyText = moneyText;
  protected readonly getRiskScore = getRiskScore;

  /** With what has been done to it here. */
  protected readonly client = linkedSignal(() => this.user());
  protected readonly sections = computed(() => sectionsOf(this.client()));
  protected readonly countryCodes = toSignal(
    inject(RegistrationService)
      .getCountryCodes()
      .pipe(catchError(() => of([]))),
    { initialValue: [] },
  );

  private readonly policies = resource({
    params: () => this.client().id,
    loader: ({ params }) => firstValueFrom(this.admin.getPolicies(params)).catch(() => undefined),
  });
  protected readonly policy = computed(() => {
    const answer = this.policies.value();
    return answer && [{ key: 'Block B2B Transfer', value: !!answer.policy?.blockB2BTransfer }];
  });

  protected readonly wallets = this.part('SHOW_EWALLETS_TAB', async (id) => {
    return (await firstValueFrom(this.admin.getUserWallets(id, { page: 1, isLiveRate: 0 }))).wallets;
  });
  protected readonly walletRows = computed(() => (this.wallets.hasValue() ? this.wallets.value() : null));
  protected readonly recipients = this.part('SHOW_RECIPIENTS_TAB', async (id) => {
    return (await firstValueFrom(this.admin.getUserAccountDetails(id, { page: 1, isLiveRate: 0 }))).accounts;
  });
  protected readonly virtualAccounts = this.part('SHOW_BANK_ACCOUNTS_TAB', async (id) => {
    return (await firstValueFrom(this.admin.getUserDetails(id, { virtualAccounts: true }))).virtualAccounts ?? [];
  });
  protected readonly questions = this.part('SHOW_EDD_TAB', async (id) => {
    return (await firstValueFrom(this.admin.getAnswers(id, { listAll: true }))).items;
  });

  protected allowAction(name: ProfilePermission): boolean {
    return !!this.permissions()[name];
  }

  protected getContegoReport(): Promise<void> {
    return this.reporting.run(async () => {
      try {
        const { reportLink } = await firstValueFrom(this.admin.getContegoReport(`${this.client().id}`));
        window.open(reportLink, '_blank', 'noopener');
      } catch (failure) {
        this.toaster.warning(messageOf(failure));
      }
    });
  }

  /** Only what its tab may show is asked for. */
  private part<T>(tab: ProfilePermission, load: (id: number) => Promise<T>) {
    return resource({
      params: () => (this.permissions()[tab] ? this.client().id : undefined),
      loader: ({ params }) => load(params),
    });
  }
}
