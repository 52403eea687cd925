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
import { type UserActionName, standingFor } from './standing';

const { ARCHIVE, FREEZE, INACTIVE } = EUserAction;
const { VIRTUAL_ACCOUNT, WALLET } = EAdminActionEntity;
const standings: Partial<Record<EUserAction, UserActionName>> = { [ARCHIVE]: 'archive', [INACTIVE]: 'revoke' };

type NamedAccount = FreezableAccount & { kind: EAdminActionEntity };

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
        @for (one of list.rows(); track one.id; let index = $index) {
          <li class="flex flex-wrap items-center gap-x-4 gap-y-2 py-3">
            <div class="min-w-0 flex-1">
              <p class="wrap-anywhere">{{ one.reason || (one.actionLabel | enumFormatter) }}</p>
              @let account = accountOf(one);
              @if (account) {
                <p class="wrap-anywhere">{{ account }}</p>
              }
              <p class="text-sm text-ink-soft">
                {{ one.actionLabel | enumFormatter }} · {{ one.createdAt | formatTime: 'day' }}
                @if (one.operator) {
                  · {{ one.operator }}
                }
              </p>
            </div>
            @if (isOpen(one, index)) {
              <br-button size="sm" variant="secondary" label="Lift" (onClick)="selectedAction(one, index)">
                <span class="sr-only">{{ one.reason }} {{ account }}</span>
              </br-button>
            } @else if (isInForce(one, index)) {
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
      <app-list-pages class="mt-4" label="actions" [smallest]="5" [list]="list" />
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
  protected readonly writeAdminAction = inject(AppDataService).checkIfPermissionExist(CorePermission.adminActionsWrite);
  /** The list is reset when the client or the kind of action changes. */
  private readonly subject = computed(() => (this.action() ? `${this.user().id}/${this.action()}` : undefined));
  protected readonly list = rowsOf<string, AdminAction>(this.subject, (subject, query) => {
    const [id, action] = subject.split('/');
    // The list of freezes doesn't wait for the names of the frozen accounts.
    if (action === FREEZE)
      void this.accountsOf(id).then((found) => subject === this.subject() && this.accounts.set(found));
    return firstValueFrom(this.admin.listAdminActions(id, action as EUserAction, query));
  });
  private readonly accounts = signal<readonly NamedAccount[]>([]);
  /** Names the frozen account, as several may be frozen for the same reason. */
  protected readonly accountOf = (one: AdminAction) => accountOf(one, this.accounts());

  refresh(): void {
    void this.list.load();
  }

  /** Apart from freezes, only the first row (the latest action) can be in force, while the client's status matches it. */
  protected isInForce({ action, state }: AdminAction, index: number): boolean {
    if (!state || action === FREEZE) return state;
    const name = standings[action];
    return index === 0 && !!name && standingFor(name, this.user().company?.status).inForce;
  }

  protected isOpen(one: AdminAction, index: number): boolean {
    return this.writeAdminAction && this.isInForce(one, index);
  }

  /** Opens the panel that lifts an action, and reloads the list when it closes. */
  selectedAction(one: AdminAction, index: number): void {
    if (this.isOpen(one, index)) this.panelFor(one).closed.subscribe(() => this.refresh());
  }

  private panelFor(one: AdminAction): PanelHandle {
    if (one.action !== FREEZE)
      return this.panels.showArchiveSidepanel({
        user: this.user(),
        entity: 'Profile',
        userAction: standings[one.action],
      });
    const { entity: entityType, entityReference, withdrawalReference, actionLabel } = one;
    const walletDisable = actionLabel === EFreezeLevel.WALLET_FREEZE;
    const isAmount = entityType === EAdminActionEntity.WALLET && !walletDisable;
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
  private async accountsOf(client: string): Promise<NamedAccount[]> {
    const lists = [WALLET, VIRTUAL_ACCOUNT].map(async (kind) => {
      const answer = await firstValueFrom(this.admin.getAccounts(kind, client)).catch(() => undefined);
      return (answer?.result ?? []).map((one) => ({ ...one, kind }));
    });
    return (await Promise.all(lists)).flat();
  }
}

function accountOf({ action, entity, entityReference }: AdminAction, accounts: readonly NamedAccount[]): string {
  if (action !== FREEZE || !entityReference) return '';
  const found = accounts.find(({ id, kind }) => kind === entity && isSameId(id, entityReference));
  return found ? [found.name, found.currency].filter(Boolean).join(', ') : `Account ${entityReference}`;
}
