/*
 * Lists a client's bank accounts with their currency and status, and opens panels for the details
 * and for a new account. The list belongs to the parent: an added account is passed out through
 * `onAdd`, and appears here once the parent puts it into `accounts`. Details are requested on each
 * click and are not kept in the component.
 */
import { Component, DestroyRef, booleanAttribute, inject, input, output } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { accountNumberText } from '@app/core/format/bank.text';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { connectionErrorOr } from '@app/core/requests/failure';
import { AdminService } from '@app/domain/people/admin.service';
import type { BankAccountStatus } from '@app/domain/wallets/account.status';
import type { BankAccount } from '@app/domain/wallets/wallet';
import { BrioButtonComponent } from '@brio/button.component';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { AccountDetailsPanelComponent } from './account-details-panel.component';
import { AddVirtualAccountComponent } from './add-virtual-account.component';

/**
 * `satisfies` makes the compiler demand a class for each status of `BankAccountStatus`, so a
 * status added to that type cannot be forgotten here.
 */
const statusClasses = {
  ACTIVE: 'text-success',
  CLOSED: 'text-error',
  TERMINATED: 'text-error',
} satisfies Record<BankAccountStatus, string>;

/** The bank accounts that a client has through the platform. */
@Component({
  selector: 'app-virtual-accounts',
  imports: [BrioButtonComponent, BrioStateComponent, EnumFormatterPipe],
  host: { class: 'block text-control' },
  template: `
    @if (allowEdit()) {
      <div class="mb-3 flex justify-end"><br-button size="sm" icon="add" label="Add account" (onClick)="add()" /></div>
    }
    @for (account of accounts(); track account.id) {
      <div class="flex min-h-row items-center gap-x-4 border-b border-line py-1">
        <span class="mr-auto flex min-w-0 flex-wrap gap-x-4">
          <b class="max-md:basis-full">{{
            numberText(account.accountNumber || account.iban || account.accountReference)
          }}</b>
          <span class="text-ink-soft">{{ account.currency?.currencyName }}</span>
          <span [class]="statusClass(account)">{{ account.status | enumFormatter }}</span>
        </span>
        <br-button size="sm" variant="quiet" label="Details" (onClick)="showCompleteDetails(account)">
          <span class="sr-only">{{ account.accountNumber || account.iban }}</span>
        </br-button>
      </div>
    } @empty {
      <br-state
        heading="No bank accounts yet"
        [filtered]="false"
        text="Accounts that are opened for this client appear here."
      />
    }
  `,
})
export class VirtualAccountsComponent {
  readonly userId = input.required<number>();
  readonly accounts = input.required<readonly BankAccount[]>();
  readonly companyName = input('');
  readonly allowEdit = input(false, { transform: booleanAttribute });
  readonly onAdd = output<BankAccount>();

  /**
   * A template reaches the members of its class, not the imports, so the function needs this
   * field.
   */
  protected readonly numberText = accountNumberText;
  private readonly admin = inject(AdminService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly panels = inject(PanelService);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * Looks the status up in capitals, so `active` also gives `text-success`. A missing status
   * becomes the text `UNDEFINED`, which has no entry, and gets the soft colour like other unknown
   * values.
   */
  protected statusClass({ status }: BankAccount): string {
    return statusClasses[`${status}`.toUpperCase() as BankAccountStatus] ?? 'text-ink-soft';
  }

  /**
   * The dialog gets the values that the inputs have at the click.
   */
  protected add(): void {
    this.panels.openDialog(async () => AddVirtualAccountComponent, {
      inputs: { userId: this.userId(), companyName: this.companyName() },
      outputs: { added: (account) => this.onAdd.emit(account) },
    });
  }

  protected async showCompleteDetails({ id }: BankAccount): Promise<void> {
    this.loader.setBusy();
    try {
      const { account } = await firstValueFrom(this.admin.virtualAccountDetails(id!));
      // The component may have been destroyed during the request. A panel opened then would cover
      // whatever the user has moved on to.
      if (!this.destroyRef.destroyed)
        this.panels.open(async () => AccountDetailsPanelComponent, { inputs: { account } });
    } catch (failure) {
      this.toaster.warning(connectionErrorOr(failure, 'Cannot load virtual account details'));
    } finally {
      // Runs after a success, a failure and a destroyed component alike, so each `setBusy` is
      // followed by its `unsetBusy`.
      this.loader.unsetBusy();
    }
  }
}
