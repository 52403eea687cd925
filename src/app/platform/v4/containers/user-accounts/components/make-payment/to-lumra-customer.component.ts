/*
 * Searches for businesses by name on the server and emits the one that is picked. The select
 * reports the typed text to companyInput, onSearch hands it to loadCompanies, and the answer
 * becomes users, from which the options are computed.
 */
import { Component, computed, inject, output, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { AnyRecord } from '@app/shared/models/money';
import { WalletService } from '@app/shared/services/wallet.service';
import { onSearch } from '@app/shared/utilities/paged.list';
import { BrioSelectComponent } from '@brio/select.component';

/** Finds another business on the platform that can receive money. */
@Component({
  selector: 'v-to-lumra-customer',
  imports: [BrioSelectComponent],
  host: { class: 'block' },
  template: `
    <br-select
      remote
      label="Business"
      placeholder="Search by name"
      [loading]="companyLoading()"
      [options]="options()"
      [same]="sameBusiness"
      [value]="selectedCompany()"
      (searched)="companyInput.set($event)"
      (valueChange)="selectCompany($event)"
    />
  `,
})
export class ToLumraCustomerComponent {
  readonly onRecipientSelected = output<AnyRecord>();

  private readonly wallets = inject(WalletService);
  protected readonly companyInput = signal('');
  protected readonly companyLoading = signal(false);
  protected readonly users = signal<AnyRecord[]>([]);
  protected readonly selectedCompany = signal<AnyRecord | null>(null);
  protected readonly options = computed(() =>
    this.users().map((value) => ({ name: value['companyName'], detail: value['reference'], value })),
  );
  /**
   * Compares by id because each search brings new objects, so a choice made earlier is still
   * recognised in a later list.
   */
  protected readonly sameBusiness = (one?: AnyRecord, other?: AnyRecord) => one?.id === other?.id;

  constructor() {
    onSearch(this.companyInput, (text) => void this.loadCompanies(text));
  }

  protected selectCompany(company: AnyRecord): void {
    this.selectedCompany.set(company);
    this.onRecipientSelected.emit(company);
  }

  private async loadCompanies(text: string): Promise<void> {
    this.companyLoading.set(true);
    // A failed search counts as one without results: undefined turns into an empty list below.
    const answer = await firstValueFrom(this.wallets.listUsersForWalletTransfer(text)).catch(() => undefined);
    // Drops an answer that is out of date. If "ab" is answered after the text became "abc", the
    // loading state stays on until the search for "abc" ends it.
    if (text !== this.companyInput()) return;
    this.companyLoading.set(false);
    this.users.set(answer?.users ?? []);
  }
}
