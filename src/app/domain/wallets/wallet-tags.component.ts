/*
 * Shows a wallet's tags, as `getWalletTags` returns them, as a row of coloured badges.
 */
import { Component, computed, input } from '@angular/core';

import type { Wallet } from '@app/domain/wallets/wallet';
import { getWalletTags } from '@app/domain/wallets/e-wallet.feature';

/**
 * The keys must match the tag texts exactly. A tag without an entry still appears, with the plain
 * `br-badge` style.
 */
const badgeClasses: Record<string, string> = {
  Wallet: 'br-badge-info',
  Default: 'br-badge-light',
  Global: 'br-badge-success',
  Local: 'br-badge-success',
  'FX Balance': 'br-badge-success',
};

/** Badges that show what a wallet can do. */
@Component({
  selector: 'v-wallet-tags',
  host: { class: 'inline-flex gap-1.5' },
  template: `
    @for (tag of tags(); track tag) {
      <span class="br-badge" [class]="badgeClasses[tag]">{{ tag }}</span>
    }
  `,
})
export class WalletTagsComponent {
  readonly wallet = input.required<Wallet>();
  /**
   * Templates reach only members of the class, not constants of the module.
   */
  protected readonly badgeClasses = badgeClasses;
  protected readonly tags = computed(() => getWalletTags(this.wallet()));
}
