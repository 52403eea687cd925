/*
 * Defines one small route component per screen that exists in two versions. Each gives its
 * VersionBridge base class a pair of loaders, current and classic, and holds no screen logic of
 * its own. The base class supplies the title service, and the shared template string has the
 * outlet for the chosen screen. Some bridges also set the dashboard header when created, before
 * their screen's code is loaded.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component } from '@angular/core';

import { lazy } from '@brio/lazy';
import { VersionBridge, bridgeTemplate } from '@app/core/pages/version.bridge';

/**
 * Component metadata isn't inherited from a base class, so every bridge repeats the shared
 * template and the outlet import that it needs.
 */
@Component({ selector: 'v-approval-queue-bridge', imports: [NgComponentOutlet], template: bridgeTemplate })
export class ApprovalQueueBridgeComponent extends VersionBridge {
  constructor() {
    // Has to come first: titleService belongs to the base class, and this can't be used before
    // super returns.
    super();
    this.titleService.setDashboardHeader('Approval Queue');
  }

  protected override screens() {
    // Loaders rather than promises: an import starts only when its function is called, so the
    // version not chosen is never downloaded.
    return {
      // Both versions export a class of the same name, so only the path tells them apart. The path
      // must stay a literal for the bundler to split it into its own chunk.
      current: () => lazy(import('./approval-queue/v4/approval-queue.component')).then((m) => m.ApprovalQueueComponent),
      classic: () =>
        lazy(import('./approval-queue/classic/approval-queue.component')).then((m) => m.ApprovalQueueComponent),
    };
  }
}

@Component({ selector: 'beneficiaries-bridge', imports: [NgComponentOutlet], template: bridgeTemplate })
export class BeneficiariesHistoryBridgeComponent extends VersionBridge {
  constructor() {
    super();
    this.titleService.setDashboardHeader('Beneficiaries');
  }

  protected override screens() {
    return {
      // The import yields a whole module, while the outlet needs a component class, hence the step
      // that picks the export. Renaming the class means changing it here too.
      current: () => lazy(import('./beneficiaries/v4/beneficiaries.component')).then((m) => m.BeneficiariesComponent),
      classic: () =>
        lazy(import('./beneficiaries/classic/beneficiaries.component')).then((m) => m.BeneficiariesComponent),
    };
  }
}

/**
 * Has no constructor, so opening the cards leaves the dashboard header alone unless the base class
 * or the loaded screen sets it.
 */
@Component({ selector: 'cards-bridge', imports: [NgComponentOutlet], template: bridgeTemplate })
export class CardsBridgeComponent extends VersionBridge {
  protected override screens() {
    return {
      current: () =>
        lazy(import('@app/domain/company-cards/v4/corporate-card.component')).then((m) => m.CorporateCardComponent),
      // The two versions have different class names here, and both live in the domain folder
      // rather than beside this one.
      classic: () => lazy(import('@app/domain/company-cards/classic/cards.component')).then((m) => m.CardsComponent),
    };
  }
}

@Component({ selector: 'v-marketplace-bridge', imports: [NgComponentOutlet], template: bridgeTemplate })
export class MarketplaceBridgeComponent extends VersionBridge {
  constructor() {
    super();
    this.titleService.setDashboardHeader('Marketplace');
  }

  protected override screens() {
    return {
      // The header set above is the same for both versions, as it doesn't depend on which loader
      // runs.
      current: () => lazy(import('./marketplace/v4/marketplace.component')).then((m) => m.MarketplaceComponent),
      classic: () => lazy(import('./marketplace/classic/marketplace.component')).then((m) => m.MarketplaceComponent),
    };
  }
}

@Component({ selector: 'v-payment-link-bridge', imports: [NgComponentOutlet], template: bridgeTemplate })
export class PaymentLinkBridgeComponent extends VersionBridge {
  /**
   * The only member this bridge adds; the header isn't touched here, as with cards.
   */
  protected override screens() {
    return {
      current: () => lazy(import('./payment-links/v4/payment-link.component')).then((m) => m.PaymentLinkComponent),
      classic: () => lazy(import('./payment-links/classic/payment-link.component')).then((m) => m.PaymentLinkComponent),
    };
  }
}

@Component({ selector: 'v-ticket-bridge', imports: [NgComponentOutlet], template: bridgeTemplate })
export class TicketsBridgeComponent extends VersionBridge {
  /**
   * Again the loaders alone, with no header set at this level.
   */
  protected override screens() {
    return {
      current: () => lazy(import('./tickets/v4/tickets.component')).then((m) => m.TicketsComponent),
      classic: () => lazy(import('./tickets/classic/tickets.component')).then((m) => m.TicketsComponent),
    };
  }
}

@Component({ selector: 'transaction-history-bridge', imports: [NgComponentOutlet], template: bridgeTemplate })
export class TransactionHistoryBridgeComponent extends VersionBridge {
  constructor() {
    super();
    this.titleService.setDashboardHeader('Transactions');
  }

  protected override screens() {
    return {
      // The keys current and classic are the contract with the base class, so a new bridge must
      // offer both.
      current: () =>
        lazy(import('./transactions/v4/transaction-history.component')).then((m) => m.TransactionHistoryComponent),
      classic: () =>
        lazy(import('./transactions/classic/transaction-history.component')).then((m) => m.TransactionHistoryComponent),
    };
  }
}

@Component({ selector: 'accounts-bridge', imports: [NgComponentOutlet], template: bridgeTemplate })
export class UserAccountsBridgeComponent extends VersionBridge {
  constructor() {
    super();
    this.titleService.setDashboardHeader('');
  }

  protected override screens() {
    return {
      current: () => lazy(import('./e-wallets/v4/user-accounts.component')).then((m) => m.UserAccountsComponent),
      // The classic counterpart isn't a namesake: it is the tabs component of the e-wallets
      // folder.
      classic: () => lazy(import('./e-wallets/classic/e-wallets-tabs.component')).then((m) => m.EWalletsTabsComponent),
    };
  }
}

@Component({ selector: 'dashboard-bridge', imports: [NgComponentOutlet], template: bridgeTemplate })
export class UserDashboardBridgeComponent extends VersionBridge {
  constructor() {
    super();
    this.titleService.setDashboardHeader('');
  }

  protected override screens() {
    return {
      current: () => lazy(import('./dashboard/v4/user-dashboard.component')).then((m) => m.UserDashboardComponent),
      // Versions are separated by folder, v4 and classic, so removing one means dropping its
      // folder and its loader together.
      classic: () => lazy(import('./dashboard/classic/user-dashboard.component')).then((m) => m.UserDashboardComponent),
    };
  }
}
