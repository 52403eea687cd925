/*
 * Searches for businesses by name and reports the user who is to receive the money. The back end
 * returns people, so the results are grouped by company for the first list, and the people of the
 * chosen company fill the second, which only appears if there are several. Every selection passes
 * through `selectUser`, which informs the host.
 */
import { Component, computed, inject, output, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { BusinessUser } from '@app/domain/wallets/wallet.payments';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { onSearch } from '@app/core/lists/on.search';
import { BrioSelectComponent } from '@brio/select.component';

/** Finds another business on the platform that can receive money, and the person there whose wallet receives it. */
@Component({
  selector: 'v-to-lumra-customer',
  imports: [BrioSelectComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    <br-select
      remote
      required
      label="Business"
      [error]="{ required: 'Choose the business that gets the money.' }"
      placeholder="Search by name"
      [loading]="isTyping() || companyLoading()"
      [searchFailed]="hasFailed()"
      [options]="options()"
      [compareWith]="isSameBusiness"
      [value]="selectedCompany()"
      (searched)="companyInput.set($event)"
      (valueChange)="selectCompany($event)"
    />
    @if (profiles().length > 1) {
      <br-select
        required
        label="Person"
        [error]="{ required: 'Choose who receives it.' }"
        placeholder="Select who receives it"
        [options]="people()"
        [value]="selectedUser()"
        (valueChange)="selectUser($event)"
      />
    }
  `,
})
export class ToLumraCustomerComponent {
  /** `undefined` while a business is selected, but not yet a person. */
  readonly onRecipientSelected = output<BusinessUser | undefined>();

  private readonly wallets = inject(WalletService);
  protected readonly companyInput = signal('');
  protected readonly isTyping = onSearch(this.companyInput, (text) => void this.loadCompanies(text));
  private latestSearch = '';
  protected readonly companyLoading = signal(false);
  protected readonly hasFailed = signal(false);
  protected readonly users = signal<BusinessUser[]>([]);
  protected readonly selectedCompany = signal<BusinessUser | null>(null);
  protected readonly profiles = signal<BusinessUser[]>([]);
  protected readonly selectedUser = signal<BusinessUser | undefined>(undefined);
  /**
   * One option per business. The map keeps the last person found for each key, at the place of the
   * first: two people of company 7 and one of company 9 give two options.
   */
  protected readonly options = computed(() =>
    [...new Map(this.users().map((user) => [companyIdOf(user), user])).values()].map((value) => ({
      name: value.companyName,
      detail: value.reference,
      value,
    })),
  );
  protected readonly people = computed(() =>
    this.profiles().map((value) => ({ name: `${value.firstName} ${value.lastName}`, value })),
  );
  protected readonly isSameBusiness = (a?: BusinessUser, b?: BusinessUser) => companyIdOf(a) === companyIdOf(b);

  /**
   * The people are taken from the current search results and kept in `profiles`, so a later search
   * doesn't change them. A single person is selected at once; with several, the host gets
   * `undefined` until one is chosen, which also withdraws an earlier recipient.
   */
  protected selectCompany(company: BusinessUser): void {
    const profiles = this.users().filter((user) => this.isSameBusiness(user, company));
    this.selectedCompany.set(company);
    this.profiles.set(profiles);
    this.selectUser(profiles.length > 1 ? undefined : company);
  }

  protected selectUser(user?: BusinessUser): void {
    this.selectedUser.set(user);
    this.onRecipientSelected.emit(user);
  }

  private async loadCompanies(text: string): Promise<void> {
    this.latestSearch = text;
    this.companyLoading.set(true);
    // A failure becomes `undefined`, which sets `hasFailed` and empties the list, while a search
    // without matches only empties it.
    const response = await firstValueFrom(this.wallets.listUsersForWalletTransfer(text)).catch(() => undefined);
    // Answers can arrive out of order. If the one for “Ab” comes after “Abc” was searched, it is
    // dropped, and loading ends only with the answer for “Abc”.
    if (text !== this.latestSearch) return;
    this.companyLoading.set(false);
    this.hasFailed.set(!response);
    this.users.set(response?.users ?? []);
  }
}

/**
 * A user without a company ID counts as a business of their own, under the user's ID. The result
 * is text, so 7 and “7” are the same key.
 */
function companyIdOf(user?: BusinessUser): string {
  return `${user?.companyId ?? user?.id}`;
}
