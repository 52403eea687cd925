/*
 * Lets an operator change a client company's access in a form that adapts to the chosen action and
 * the company's current status. Opening the panel loads statistics and, if an action was passed
 * in, selects it. Selecting an action loads what its form needs before the fields appear.
 * Submitting checks that the client's status is unchanged, sends the request, updates the client
 * record and closes the panel. Separately, the client's bank accounts can be unlinked after
 * confirmation with a code, which leaves the panel open.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { firstValueFrom } from 'rxjs';

import { add, amountText } from '@app/core/format/amount';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { ConflictError, messageOf } from '@app/core/requests/failure';
import { inTurn } from '@app/core/requests/in.turn';
import { onceOnly } from '@app/core/requests/once.only';
import { Company } from '@app/core/session/company';
import type { UserRecord } from '@app/core/session/user.record';
import { EAdminActionEntity, EArchiveLevel, EUserAction } from '@app/domain/people/admin.action.request';
import { AdminService } from '@app/domain/people/admin.service';
import type { TransactionStatistics } from '@app/domain/people/operator.records';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { clientUpdater } from './details/client.updater';
import { staleClientCheck } from './details/stale.client.check';
import { type ActionDetails, type UserActionName, actionDetailsFor } from './action.details';

/** Revokes a client company's access, archives or deletes the company, or undoes the first two. */
@Component({
  selector: 'app-archive-sidepanel',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    BrioTextareaComponent,
    FormatTimePipe,
    FormsModule,
  ],
  template: `
    <form #form="ngForm" (ngSubmit)="saving.run(() => submit(form))">
      <br-panel inSteps [heading]="actionDetails()?.title ?? 'Change access'" [busy]="saving.busy()" [done]="isDone()">
        <p class="flex flex-wrap gap-x-2">
          <b>{{ user().company?.companyName }}</b>
          <span class="text-ink-soft">{{ user().company?.reference }}</span>
        </p>
        @if (statsData(); as stats) {
          <dl class="grid grid-cols-2 gap-x-4 gap-y-2 border-y border-line py-4">
            <dt class="text-ink-soft">Transactions</dt>
            <dd class="text-right">{{ stats.totalTransactions ?? '-' }}</dd>
            <dt class="text-ink-soft">Last transaction</dt>
            <dd class="text-right">{{ stats.lastTransactionAt | formatTime: 'day' }}</dd>
            <dt class="text-ink-soft">Active bank accounts</dt>
            <dd class="text-right">{{ stats.activeVirtualBankAccounts ?? 0 }}</dd>
          </dl>
        }
        @if (statsData()?.activeVirtualBankAccounts && !isUnlinked()) {
          <br-banner
            kind="warning"
            text="This client can still be paid through its bank accounts."
            action="Unlink all IBANs"
            (onAction)="confirmUnlinking()"
          />
        }
        @if (selectedAction() === 'delete' && balances().length) {
          <br-banner kind="warning" [text]="'This client still has money with us: ' + balances().join(', ') + '.'" />
        }
        <br-select
          required
          name="action"
          label="What to do"
          [error]="{ required: 'Choose what to do.' }"
          [options]="actions()"
          [ngModel]="selectedAction()"
          (ngModelChange)="setAction($event)"
        />
        @if (actionDetails(); as details) {
          <p>{{ details.consequence }}</p>
          @if (details.levels.length) {
            <br-select
              required
              name="level"
              label="Level"
              [options]="details.levels"
              [error]="{ required: 'Choose a level.' }"
              [(ngModel)]="level"
            />
          }
          <div>
            <br-textarea
              required
              name="reason"
              label="Reason"
              [error]="{ required: 'Say why.' }"
              [(ngModel)]="reason"
            />
            <div class="mt-3 flex flex-wrap gap-2 empty:hidden">
              @for (text of details.suggestions; track text) {
                <br-button size="sm" variant="gray" [label]="text" (onClick)="reason.set(text)" />
              }
            </div>
          </div>
        }
        <ng-container panelFooter>
          <br-button variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="close()" />
          <br-button
            type="submit"
            [variant]="actionDetails()?.isRestrictive ? 'danger' : 'primary'"
            [label]="actionDetails()?.title ?? 'Continue'"
            [busy]="saving.busy()"
          />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class ArchiveSidepanelComponent implements OnInit {
  readonly user = input.required<UserRecord>();
  /** What the panel acts on, such as "Profile". Unused. */
  readonly entity = input('Account');
  /** The action that is selected when the panel opens. */
  readonly userAction = input<UserActionName>();

  private readonly admin = inject(AdminService);
  private readonly wallets = inject(WalletService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly updateClient = clientUpdater();
  private readonly recheck = staleClientCheck();
  private readonly panel = inject(DialogRef);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly inTurn = inTurn();
  private readonly changing = onceOnly();
  protected readonly saving = oneAtATime();
  /**
   * Separate from saving, whose busy state drives the form's buttons, so unlinking doesn't set
   * them to busy.
   */
  protected readonly unlinking = oneAtATime();

  /**
   * Stays undefined if the statistics don't load. The figures and the warning about bank accounts
   * are then left out, while the form still works.
   */
  protected readonly statsData = signal<TransactionStatistics | undefined>(undefined);
  /** Total balance of the client's wallets in each currency, without zeros. */
  protected readonly balances = signal<readonly string[]>([]);
  /**
   * Hides the warning after unlinking, because the statistics aren't loaded again and still hold
   * the old number of accounts.
   */
  protected readonly isUnlinked = signal(false);
  /**
   * Tells the panel component that the form is finished; closeWithoutAsking sets it before it
   * closes the panel.
   */
  protected readonly isDone = signal(false);
  protected readonly selectedAction = signal<UserActionName | undefined>(undefined);
  /** Details of the selected action, once everything its form needs has loaded. */
  protected readonly actionDetails = signal<ActionDetails | undefined>(undefined);
  /**
   * Null as long as no level is chosen, which keeps submit from sending anything.
   */
  protected readonly level = signal<string | null>(null);
  protected readonly reason = signal('');
  /**
   * The names follow the client's status: for a blocked client, the first choice reads "Restore
   * access" instead of "Revoke access".
   */
  protected readonly actions = computed(() =>
    (['revoke', 'archive', 'delete'] as const).map((value) => ({
      name: actionDetailsFor(value, this.user().company?.status).title,
      value,
    })),
  );

  /**
   * The inputs are read here and not in the constructor, as Angular hasn't set them by then and
   * reading a required one would throw.
   */
  ngOnInit(): void {
    void this.loadStatistics();
    if (this.userAction()) void this.setAction(this.userAction()!);
  }

  /** Selects an action. If another one is selected while this one loads, the latest wins. */
  async setAction(action: UserActionName): Promise<void> {
    this.selectedAction.set(action);
    // Clears the previous action's details and level first, so that its fields disappear and can't
    // be submitted while the new ones load.
    this.actionDetails.set(undefined);
    this.level.set(null);
    // Not awaited, so the form for deleting appears at once and the warning about money follows
    // when the balances arrive.
    if (action === 'delete') void this.loadBalances();
    const details = actionDetailsFor(action, this.user().company?.status);
    const level = action === 'archive' ? await this.loadLevel() : undefined;
    // Only archiving waits above, so only its call can be overtaken. If "delete" is chosen while
    // the archive level loads, this call finds another selection and leaves it alone.
    if (this.selectedAction() !== action) return;
    // Preselects the level only when an archive is being undone: a soft-archived client starts
    // with "Soft Unarchive". If the level is missing or not among the choices, the default of null
    // makes the operator choose.
    const isKnown = details.inForce && details.levels.some(({ value }) => value === level);
    this.level.set(isKnown ? level! : details.defaultLevel);
    this.actionDetails.set(details);
  }

  async submit({ valid }: NgForm): Promise<void> {
    const details = this.actionDetails();
    const actionLabel = this.level() as EArchiveLevel | null;
    const reason = this.reason().trim();
    // Form validation alone isn't enough: a reason of spaces only is empty after trimming, and the
    // details are undefined while an action loads.
    if (!valid || !details || !actionLabel || !reason) return;
    const { id, company } = this.user();
    // The state says whether the action is to apply or be lifted. Revoking an active client's
    // access sends true and restoring it sends false; deleting sends false too, as its details
    // have inForce set to true.
    const request = {
      entity: EAdminActionEntity.USER,
      entityReference: company?.reference ?? '',
      action: details.action,
      actionLabel,
      reason,
      state: !details.inForce,
      isCompany: true,
    };
    this.loader.setBusy();
    try {
      // Both the queue and the guard against repeats are keyed by the client rather than by the
      // action, so different actions on one client share the same key.
      const { user } = await this.inTurn(['client', id], () =>
        this.changing.run({
          record: ['client', id],
          // Only the company's status is compared, since the title, the consequence and the
          // direction of the request all derive from it.
          check: () => this.recheck(this.user(), ({ company }) => [company?.status]),
          send: (seen) => firstValueFrom(this.admin.archiveAdminProfile(seen, request, null)),
          resultIfDone: async () => {
            const response = await firstValueFrom(this.admin.getUserDetails(id));
            // Another status means that the requested change isn't in place, so undefined is
            // returned instead of a result.
            if (response.user.company?.status !== details.resultingStatus) return undefined;
            const hasRequestedLevel =
              details.action !== EUserAction.ARCHIVE || (await this.readLevel()) === actionLabel;
            // Soft and hard archiving lead to the same status, so the status alone can't prove
            // that this request was carried out. If a hard archive was requested but the recorded
            // level is soft, the answer is undefined. Other actions skip this extra read.
            return hasRequestedLevel ? response : undefined;
          },
          message: 'User moved successfully',
        }),
      );
      // Runs only after success, and passes on the user from the response, whether it came from
      // the request itself or from the lookup that found the change already made.
      this.updateClient(this.user(), user);
      this.closeWithoutAsking();
      this.toaster.success('User moved successfully');
    } catch (failure) {
      // After a failure the panel stays open with its level and reason, so the operator can try
      // again; a conflict is the exception.
      this.toaster.warning(messageOf(failure));
      // The form is based on a status that no longer applies.
      if (failure instanceof ConflictError) this.closeWithoutAsking();
    } finally {
      this.loader.unsetBusy();
    }
  }

  protected confirmUnlinking(): void {
    this.confirmation.showWithCode({
      text: 'remove all IBANs',
      heading: 'Unlink all IBANs?',
      summary: `Nobody will be able to pay ${this.user().company?.companyName} through them any more. They cannot be linked again.`,
      confirmLabel: 'Unlink all IBANs',
      cancelLabel: 'Keep them',
      // Hands the promise back, so the confirmation service can tell when unlinking has finished
      // or failed.
      callback: (code) => this.unlinkAllIbans(code),
    });
  }

  unlinkAllIbans(code: ConfirmationCode): Promise<void> {
    // There is no catch here: a failure skips the success notice, leaves the warning in place and
    // goes on to the caller. The loader is released either way.
    return this.unlinking.run(async () => {
      this.loader.setBusy();
      try {
        // Needs a user who belongs to a company; the exclamation mark only quiets the compiler and
        // checks nothing at run time.
        await this.wallets.unlinkAllIbans(this.user().companyId!, code);
        this.isUnlinked.set(true);
        this.toaster.success('Accounts permanently unlinked');
      } finally {
        this.loader.unsetBusy();
      }
    });
  }

  close(): void {
    this.panel.close();
  }

  /**
   * For closing after success or a conflict, when what was entered no longer matters. Cancelling
   * uses close alone and leaves isDone false.
   */
  private closeWithoutAsking(): void {
    this.isDone.set(true);
    this.close();
  }

  /**
   * Handles its own failure with a notice, so ngOnInit can start it without waiting for it.
   */
  private async loadStatistics(): Promise<void> {
    this.loader.setBusy();
    try {
      const { result } = await firstValueFrom(this.admin.transactionStatsRequest(this.user().id));
      this.statsData.set(result);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** If the balances don't load, no warning is shown: the back end refuses to delete clients with money in any case. */
  private async loadBalances(): Promise<void> {
    const request = firstValueFrom(this.admin.getUserDetails(this.user().id, { wallets: true }));
    const { wallets = [] } = (await request.catch(() => undefined)) ?? {};
    // Adds up the wallets by currency. Wallets with 100 EUR, 50 EUR and 0 USD give totals of 150
    // and 0, and only the EUR total is listed. After a failed request there are no wallets, so the
    // list ends up empty.
    const totals = new Map<string, number>();
    for (const { balance, currency } of wallets)
      totals.set(currency.currencyName, add(totals.get(currency.currencyName) ?? 0, balance));
    this.balances.set([...totals].flatMap(([code, total]) => (total ? amountText(total, code) : [])));
  }

  /** Returns the client's current archive level, or `undefined` if the client isn't archived or the level didn't load. */
  private async loadLevel(): Promise<string | undefined> {
    // Without an archive in force there is no level to preselect, so no request is made.
    if (!Company.isArchive(this.user().company?.status)) return undefined;
    this.loader.setBusy();
    try {
      // The await matters: if the promise were returned directly, a failure would bypass the
      // catch, and the loader would be released before the answer arrived.
      return await this.readLevel();
    } catch {
      this.toaster.warning('Error occurred while fetching admin actions');
      return undefined;
    } finally {
      this.loader.unsetBusy();
    }
  }

  /**
   * Leaves failures to its callers. loadLevel turns them into a warning, while submit must not
   * mistake a failed read for a different level. If no archive action is found, the result is
   * undefined.
   */
  private async readLevel(): Promise<string | undefined> {
    const request = this.admin.fetchAdminActions(`${this.user().id}`, EAdminActionEntity.USER, EUserAction.ARCHIVE);
    return (await firstValueFrom(request)).item?.actionLabel;
  }
}
