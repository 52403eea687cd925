/*
 * Lists the actions of one kind that operators took on a client, and marks each as in force or
 * lifted. The client and the kind of action form one key, and the list loads its rows by that key.
 * For freezes, the account names are fetched alongside and filled in when they arrive. Lifting an
 * action opens one of two panels, depending on whether it is a freeze, and the list reloads once
 * that panel closes.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { isSameId } from '@app/core/lists/by.id';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { rowsOf } from '@app/core/lists/rows.page';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { UserRecord } from '@app/core/session/user.record';
import { EAdminActionEntity, EFreezeLevel, EUserAction } from '@app/domain/people/admin.action.request';
import { AdminService } from '@app/domain/people/admin.service';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import type { AdminAction, FreezableAccount } from '@app/domain/people/operator.records';
import { BrioButtonComponent } from '@brio/button.component';
import type { PanelHandle } from '@brio/panel.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { type UserActionName, actionDetailsFor } from './action.details';

const { ARCHIVE, FREEZE, INACTIVE } = EUserAction;
const { VIRTUAL_ACCOUNT, WALLET } = EAdminActionEntity;
/**
 * Actions without an entry here, apart from freezes, are never shown as in force and so can't be
 * lifted from this list.
 */
const actionNames: Partial<Record<EUserAction, UserActionName>> = { [ARCHIVE]: 'archive', [INACTIVE]: 'revoke' };

/**
 * The kind is kept with each account because wallets and virtual accounts come from separate
 * lists, and an ID alone doesn't say which list it belongs to.
 */
type AccountWithKind = FreezableAccount & { kind: EAdminActionEntity };

/** Lists operators' actions of one kind on a client. Those in force can be lifted by operators with permission. */
@Component({
  selector: 'app-admin-actions-list',
  imports: [
    BrioButtonComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    EnumFormatterPipe,
    FormatTimePipe,
    ListPagesComponent,
  ],
  host: { class: 'block' },
  template: `
    @if (list.failure(); as text) {
      <br-state kind="failed" heading="The actions did not load" [text]="text" (action)="refresh()" />
    } @else {
      <ul class="divide-y divide-line">
        @for (adminAction of list.rows(); track adminAction.id; let index = $index) {
          <li class="flex flex-wrap items-center gap-x-4 gap-y-2 py-3">
            <div class="min-w-0 flex-1">
              <p class="wrap-anywhere">{{ adminAction.reason || (adminAction.actionLabel | enumFormatter) }}</p>
              @let accountName = accountNameOf(adminAction);
              @if (accountName) {
                <p class="wrap-anywhere">{{ accountName }}</p>
              }
              <p class="text-sm text-ink-soft">
                {{ adminAction.actionLabel | enumFormatter }} · {{ adminAction.createdAt | formatTime: 'day' }}
                @if (adminAction.operator) {
                  · {{ adminAction.operator }}
                }
              </p>
            </div>
            @if (canLift(adminAction, index)) {
              <br-button size="sm" variant="secondary" label="Lift" (onClick)="selectedAction(adminAction, index)">
                <span class="sr-only">{{ adminAction.reason }} {{ accountName }}</span>
              </br-button>
            } @else if (isInForce(adminAction, index)) {
              <span class="text-sm">In force</span>
            } @else {
              <span class="text-sm text-ink-soft">Lifted</span>
            }
          </li>
        } @empty {
          @if (list.rows()) {
            <li>
              <br-state
                icon="fact_check"
                heading="Nothing here"
                text="Actions that colleagues take on this client appear here."
              />
            </li>
          } @else {
            <li><br-skeleton rows="3" /></li>
          }
        }
      </ul>
      <app-list-pages class="mt-4" label="actions" [minPageSize]="5" [list]="list" />
    }
  `,
})
export class AdminActionsListComponent {
  readonly user = input.required<UserRecord>();
  readonly action = input.required<EUserAction | undefined>();
  readonly actionLabel = input<string>();
  readonly entity = input<string>();

  private readonly admin = inject(AdminService);
  private readonly panels = inject(OperationsModalService);
  /**
   * Read once, when the component is created.
   */
  protected readonly writeAdminAction = inject(AppDataService).checkIfPermissionExist(CorePermission.adminActionsWrite);
  /** The list is reset when the client or the kind of action changes. */
  private readonly subject = computed(() => (this.action() ? `${this.user().id}/${this.action()}` : undefined));
  protected readonly list = rowsOf<string, AdminAction>(this.subject, (subject, query) => {
    // Takes the key apart again, so neither part may contain a slash: from "a/b/c" only "a" and
    // "b" would be used. Account names that arrive after the key has changed are dropped, or they
    // would replace those of the client now shown.
    const [id, action] = subject.split('/');
    // The list of freezes doesn't wait for the names of the frozen accounts.
    if (action === FREEZE)
      void this.loadAccounts(id).then((accounts) => subject === this.subject() && this.accounts.set(accounts));
    return firstValueFrom(this.admin.listAdminActions(id, action as EUserAction, query));
  });
  /**
   * Empty until the names arrive. Until then, a freeze of account 12 reads "Account 12"; setting
   * the signal updates the rows without another request for the actions.
   */
  private readonly accounts = signal<readonly AccountWithKind[]>([]);
  /** Names the frozen account, as several may be frozen for the same reason. */
  protected readonly accountNameOf = (adminAction: AdminAction) => accountNameOf(adminAction, this.accounts());

  refresh(): void {
    void this.list.load();
  }

  /** Apart from freezes, only the first row (the latest action) can be in force, while the client's status matches it. */
  protected isInForce({ action, state }: AdminAction, index: number): boolean {
    // A freeze is judged by its own state alone, so several can be in force at once. For other
    // actions a true state isn't enough, because the client's status may have changed since.
    if (!state || action === FREEZE) return state;
    const name = actionNames[action];
    // For example, an archive action in the first row is in force only while the company's status
    // still counts as archived.
    return index === 0 && !!name && actionDetailsFor(name, this.user().company?.status).inForce;
  }

  protected canLift(adminAction: AdminAction, index: number): boolean {
    return this.writeAdminAction && this.isInForce(adminAction, index);
  }

  /** Opens the panel that lifts an action, and reloads the list when it closes. */
  selectedAction(adminAction: AdminAction, index: number): void {
    // Checks again what the template checked for the button. The reload follows however the panel
    // was closed, even if nothing was lifted.
    if (this.canLift(adminAction, index)) this.openLiftPanel(adminAction).closed.subscribe(() => this.refresh());
  }

  private openLiftPanel(adminAction: AdminAction): PanelHandle {
    // Revoked access and archiving are undone in the panel that also applies them, with the action
    // already selected.
    if (adminAction.action !== FREEZE)
      return this.panels.showArchiveSidepanel({
        user: this.user(),
        entity: 'Profile',
        userAction: actionNames[adminAction.action],
      });
    const { entity: entityType, entityReference, withdrawalReference, actionLabel } = adminAction;
    // The label tells a freeze of the whole wallet from a freeze of an amount in it, as both have
    // the wallet as their entity.
    const walletDisable = actionLabel === EFreezeLevel.WALLET_FREEZE;
    const isAmount = entityType === EAdminActionEntity.WALLET && !walletDisable;
    // A freeze of an amount is identified by its withdrawal reference, and the wallet's own
    // reference moves to walletId as a number. With entityReference "15" and withdrawalReference
    // "W1", the panel gets "W1" and walletId 15. For a whole wallet or a virtual account,
    // entityReference is passed on as it is.
    return this.panels.showFreezingSidepanel({
      user: this.user(),
      entityType,
      withdrawalReference,
      unfreeze: true,
      walletDisable,
      // Without the freeze's own reference, every frozen amount in the wallet would be lifted.
      ...(isAmount && withdrawalReference
        ? { entityReference: withdrawalReference, walletId: Number(entityReference) }
        : { entityReference }),
    });
  }

  /** If a list doesn't load, the rows show the account's reference instead of its name. */
  private async loadAccounts(clientId: string): Promise<AccountWithKind[]> {
    // Both requests start at once. Each catches its own failure and then counts as an empty list,
    // so one failed request doesn't cost the names from the other.
    const lists = [WALLET, VIRTUAL_ACCOUNT].map(async (kind) => {
      const response = await firstValueFrom(this.admin.getAccounts(kind, clientId)).catch(() => undefined);
      return (response?.result ?? []).map((account) => ({ ...account, kind }));
    });
    return (await Promise.all(lists)).flat();
  }
}

/**
 * Returns an empty string if the action isn't a freeze or has no reference, and the template then
 * leaves out the line. An account "Main" in "EUR" gives "Main, EUR"; without a currency it gives
 * just "Main".
 */
function accountNameOf({ action, entity, entityReference }: AdminAction, accounts: readonly AccountWithKind[]): string {
  if (action !== FREEZE || !entityReference) return '';
  const account = accounts.find(({ id, kind }) => kind === entity && isSameId(id, entityReference));
  return account ? [account.name, account.currency].filter(Boolean).join(', ') : `Account ${entityReference}`;
}
