/*
 * Shows one bank account as a row that can be chosen and, if wanted, edited. The parent owns the
 * selection: it passes in the account and whether it's active, and a click only emits an event.
 * The edit button sits beside the choice button and not inside it, so editing doesn't also select
 * the row. Title and details are derived from the account and follow it when it changes.
 */
import { Component, booleanAttribute, computed, input, output } from '@angular/core';

import { BrioChoiceDirective } from '@brio/choice.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { accountNumberText } from '@app/core/format/bank.text';
import type { Recipient } from '@app/domain/wallets/recipient';
import { AccountUtils } from './account.utils';

/** A bank account in a list to choose from. */
@Component({
  selector: 'app-account-row',
  imports: [BrioChoiceDirective, BrioIconButtonComponent],
  host: {
    class: 'relative flex items-center rounded-md pr-1 transition-colors duration-quick',
    '[class]': "active() ? 'bg-brand-soft' : 'hover:bg-sunken'",
  },
  template: `
    <button
      class="flex min-h-14 min-w-0 flex-1 items-center gap-3 rounded-md py-2 pl-3 text-left"
      [brChoice]="active()"
      (click)="selected.emit()"
    >
      <span
        class="inline-flex size-4.5 shrink-0 items-center justify-center rounded-full border bg-raised"
        [class]="active() ? 'border-brand' : 'border-line-strong'"
      >
        @if (active()) {
          <span class="size-2.5 rounded-full bg-brand"></span>
        }
      </span>
      <span class="min-w-0 flex-1">
        <span dir="auto" class="block truncate text-left font-bold">{{ title() }}</span>
        <span class="block text-sm wrap-break-word text-ink-soft">{{ details() }}</span>
      </span>
      @if (note(); as note) {
        <span class="br-badge br-badge-warning">{{ note }}</span>
      }
      @if (showCountry()) {
        <span class="truncate text-sm text-ink-soft max-sm:hidden">{{ account().country }}</span>
      }
    </button>
    @if (showEdit()) {
      <br-icon-button icon="edit" size="sm" [label]="'Edit ' + title()" (onClick)="edited.emit()" />
    } @else {
      <span class="w-2"></span>
    }
  `,
})
export class AccountRowComponent {
  readonly account = input.required<Recipient>();
  readonly active = input(false, { transform: booleanAttribute });
  /**
   * On by default, so leaving the attribute out shows the country, and hiding it takes an explicit
   * false.
   */
  readonly showCountry = input(true, { transform: booleanAttribute });
  readonly showEdit = input(false, { transform: booleanAttribute });
  /** Why the account can't be chosen at the moment. */
  readonly note = input('');
  /**
   * Carries no account, since the parent knows which one it bound to this row.
   */
  readonly selected = output<void>();
  readonly edited = output<void>();

  /**
   * Also used in the edit button's label, which tells the edit buttons of several rows apart for
   * screen readers.
   */
  protected readonly title = computed(() => AccountUtils.getTitle(this.account()));
  /**
   * Empty parts are dropped before joining, so an account without a bank name shows just its
   * number, with no stray comma.
   */
  protected readonly details = computed(() => {
    const { bankName, accountNumber } = this.account();
    return [bankName, accountNumberText(accountNumber)].filter(Boolean).join(', ');
  });
}
