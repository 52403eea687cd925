/*
 * Renders audit records as a list with an icon, the event, the amount, the reference and the
 * person behind it. The template calls the small methods below for each record, and they derive
 * their text from the record alone, without shared state. Lookups fall back to an empty string or
 * undefined, which the template uses to leave a part out. Outside inline mode, a click on an event
 * or reference goes through onSelect to the host, which has to apply the filter itself.
 */
import { Component, booleanAttribute, input, output } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { fullNameOf } from '@app/core/helpers/full.name';
import { parseJson } from '@app/core/helpers/parse.json';
import type { PageRows } from '@app/core/requests/responses';
import { type AuditLog, AuditLogSubTypeEnum as Event, AuditLogTypeEnum as Kind } from '@app/domain/audit/audit';
import type { IconName } from '@brio/icon-names';
import { BrioIconComponent } from '@brio/icon.component';

/**
 * Label and icon for each type of record. The label stands directly before the reference, hence
 * "document of"; an empty label shows the reference without a word in front. A type with no entry
 * is allowed: it gets no label, and its icon circle stays empty.
 */
const kinds: Partial<Record<string, { label: string; icon: IconName }>> = {
  [Kind.BANK_ACCOUNTS]: { label: 'bank account', icon: 'account_balance' },
  [Kind.DOCUMENTS]: { label: 'document of', icon: 'description' },
  [Kind.ORDERS]: { label: 'order', icon: 'currency_exchange' },
  [Kind.USERS]: { label: 'user', icon: 'person' },
  [Kind.WALLETS]: { label: 'wallet', icon: 'account_balance_wallet' },
  [Kind.LIQUIDITY_PROVIDERS]: { label: 'liquidity provider', icon: 'account_balance_wallet' },
  [Kind.LIQUIDITY_TOPUPS]: { label: 'liquidity topup', icon: 'account_balance_wallet' },
  [Kind.ONBOARDING]: { label: 'company', icon: 'fact_check' },
  [Kind.PLANS]: { label: 'plan', icon: 'receipt_long' },
  [Kind.PLATFORM]: { label: '', icon: 'settings' },
  [Kind.ROLES]: { label: 'role', icon: 'lock' },
  [Kind.TREASURY]: { label: '', icon: 'account_balance' },
};
/**
 * Wallet events whose reference is labelled as a user instead of a wallet. The element type
 * includes undefined so that includes() accepts a record without a subtype.
 */
const eventsAboutUsers: (string | undefined)[] = [Event.WALLET_CREDIT_REQUEST, Event.WALLET_DEBIT_REQUEST];

/** Records of the audit log. Clicking an event or a reference emits it as a filter for the host. */
@Component({
  selector: 'app-core-audit',
  imports: [BrioIconComponent, FormatTimePipe],
  host: { class: 'block' },
  template: `
    <ul class="divide-y divide-line">
      @for (record of records(); track record.id) {
        <li class="flex items-start gap-3 py-3">
          <span class="mt-0.5 inline-flex size-9 shrink-0 items-center justify-center rounded-full bg-sunken">
            @if (getIcon(record); as icon) {
              <br-icon class="text-ink-soft" [name]="icon" />
            }
          </span>
          <div class="min-w-0 flex-1">
            <p class="flex flex-wrap items-baseline gap-x-2">
              @if (inline()) {
                <b>{{ record.subType }}</b>
              } @else {
                <button type="button" class="br-link min-h-6" (click)="onSelect('subType', record.subType)">
                  {{ record.subType }}
                </button>
              }
              @if (getDocumentName(record); as documentName) {
                <span>{{ documentName }}</span>
              }
              <b class="ml-auto whitespace-nowrap">{{ getAmount(record.payload) }}</b>
            </p>
            <p class="flex flex-wrap items-baseline gap-x-2 text-sm text-ink-soft">
              @if (!inline() && record.reference; as reference) {
                <span class="min-w-0 wrap-anywhere">
                  {{ getType(record) }}
                  <button type="button" class="br-link min-h-6 text-left" (click)="onSelect('reference', reference)">
                    {{ reference }}
                  </button>
                </span>
              }
              @if (getActor(record); as actor) {
                <span>by {{ actor }}</span>
              }
              <time class="ml-auto whitespace-nowrap max-sm:ml-0">{{ record.createdAt | formatTime: 'day' }}</time>
            </p>
          </div>
        </li>
      }
    </ul>
  `,
})
export class CoreAuditComponent {
  readonly records = input<PageRows<AuditLog>>([]);
  /** For lists about a single reference: hides the reference, and nothing can be clicked as a filter. */
  readonly inline = input(false, { transform: booleanAttribute });
  /**
   * Emits an object with a single key, the name of the clicked field, for example { reference:
   * 'A1' }.
   */
  readonly onSelectFilter = output<Record<string, string>>();

  /**
   * The default value covers a record without a subtype, which emits { subType: '' } and not
   * undefined.
   */
  onSelect(field: string, value = ''): void {
    this.onSelectFilter.emit({ [field]: value });
  }

  /**
   * The exception for wallet events is checked before the table. A WALLETS record with
   * WALLET_DEBIT_REQUEST gives "user", one with another subtype gives "wallet", and a type missing
   * from the table gives an empty string.
   */
  getType({ type, subType }: Pick<AuditLog, 'type' | 'subType'>): string {
    return type === Kind.WALLETS && eventsAboutUsers.includes(subType) ? 'user' : (kinds[type]?.label ?? '');
  }

  getIcon({ type }: Pick<AuditLog, 'type'>): IconName | undefined {
    return kinds[type]?.icon;
  }

  /**
   * An empty name makes the template drop the whole "by ..." part.
   */
  getActor({ userRecord }: Pick<AuditLog, 'userRecord'>): string {
    return fullNameOf(userRecord?.profile);
  }

  /** The name of the document, for records about documents. */
  getDocumentName({ type, metadata }: Pick<AuditLog, 'type' | 'metadata'>): string {
    // Metadata counts as a name only if it does not parse as JSON: "passport.pdf" is shown, while
    // '{"id":1}' is structured data and gives an empty string.
    return type === Kind.DOCUMENTS && metadata && !parseJson(metadata) ? metadata : '';
  }

  /** Returns for example "1,150.00 EUR"; a payload that isn't JSON is returned unchanged. */
  getAmount(payload?: string | null): string {
    // A missing or empty payload skips the parsing and ends up as an empty string in the next
    // line.
    const money = payload && parseJson(payload);
    if (!money) return payload ?? '';
    // The comparison is with undefined, so an amount of 0 is still formatted. Without an amount
    // the currency stands alone: {"currency":"EUR"} gives "EUR", and {} gives an empty string.
    return money.amount === undefined ? `${money.currency ?? ''}` : amountText(money.amount, money.currency);
  }
}
