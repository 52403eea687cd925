/*
 * Shows the top-ups of the list it is given and offers export, details and deletion. Rows come
 * straight from that list object, so they follow both a switch to another list and changes within
 * it. Adding and editing are left to the parent through outputs. Deletion is handled here: after a
 * confirmation, the top-up is checked again, deleted as a money request, and the list is reloaded.
 */
import { Component, computed, inject, input, output } from '@angular/core';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { lazy } from '@brio/lazy';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { today } from '@brio/now';
import { moneyText } from '@app/core/format/amount';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import type { Seen } from '@app/core/requests/seen';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { CSVUtils } from '@app/domain/exports/csv.utils';
import { moneyActions } from '@app/domain/wallets/money.action';
import { LiquidityService, type LiquidityTopUpRecord } from '@app/admin/treasury/liquidity.service';
import type { TopUpList } from './top-up.list';

/** Top-ups of one type. */
@Component({
  selector: 'app-liquidity-topup',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioColumnDirective,
    BrioDateFilterComponent,
    BrioIconButtonComponent,
    BrioPaginationComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    FormatDatePipe,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  templateUrl: './liquidity-topup.component.html',
})
export class LiquidityTopupComponent {
  readonly list = input.required<TopUpList>();
  readonly onEditTopUp = output<LiquidityTopUpRecord>();
  readonly addProviderModalEmitter = output<true>();
  readonly topupModalEmitter = output<true>();

  private readonly liquidity = inject(LiquidityService);
  private readonly panels = inject(PanelService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly toaster = inject(ToasterService);
  protected readonly liquidityWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.liquidityMgmtWrite);
  protected readonly money = moneyActions();
  protected readonly rows = computed(() => this.list().topUps());
  protected readonly today = today;
  protected readonly moneyText = moneyText;
  protected readonly rateFigure = rateFigure;

  protected exportAsCSV(): void {
    // The dates in the name come from the list's own range. toDateString leaves out the time, and
    // with it the colons that some file systems refuse.
    const { from, to } = this.list().dateRange();
    const name = `Liquidity Management ${from.toDateString()} to ${to.toDateString()}.csv`;
    // Exports the rows held by the list, as a copy, so the export can't reorder what is on screen.
    // Before the first load there are no rows, and an empty array is passed.
    CSVUtils.dowloadLiquidityTopUps([...(this.rows() ?? [])], name);
  }

  protected selectLP(topUp: LiquidityTopUpRecord): void {
    const load = () => lazy(import('./liquidity-side-panel.component')).then((m) => m.LiquiditySidePanelComponent);
    this.panels.open(load, { inputs: { topUp } });
  }

  protected showTopupDeleteDialog(topUp: LiquidityTopUpRecord): void {
    this.confirmation.show('delete the top-up', () => this.deleteTopup(topUp));
  }

  private async deleteTopup(topUp: LiquidityTopUpRecord): Promise<void> {
    // Kept from before the first wait, because the parent swaps the input when the user changes
    // type. Reading it again later could check or reload the wrong list.
    const list = this.list();
    try {
      // The check yields the id as a Seen value, and only that value reaches deleteTopUp. This
      // ties the deletion to a top-up that was just compared with the one on screen.
      await this.money.run<unknown, Seen<number>>({
        record: ['top-up', topUp.id],
        check: () => list.recheck(topUp),
        send: (id, sendMoneyRequest) => sendMoneyRequest(this.liquidity.deleteTopUp(id)),
        // The deletion counts as done when the top-up can't be found any more. A missing one gives
        // an empty object as the result, and one that still exists gives undefined, meaning not
        // done.
        resultIfDoneByAnyone: async () => ((await this.liquidity.getTopUp(topUp, list.type)) ? undefined : {}),
        message: 'The top-up was deleted',
      });
      await list.load();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }
}
