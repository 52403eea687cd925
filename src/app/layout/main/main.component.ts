/*
 * Adds two panels to what the shared frame sets up, one for notifications and one for currency
 * trends. Each is described by a selector for its open state, an action and a function that opens
 * it.
 */
import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';

import { SharedPanels } from '@app/shared/services/shared.panels';
import { ToggleCurrencyTrendPanel, ToggleNotifications } from '@app/store/common/common.action';
import { PanelService } from '@brio/panel.service';
import { OnboardingBannerComponent } from '../banners/onboarding-banner/onboarding-banner.component';
import { HeaderComponent } from '../header/header.component';
import { MfaTrackerComponent } from '../mfa-tracker/mfa-tracker.component';
import { panelWhile } from '../panel.while';
import { SidebarComponent } from '../sidebar/sidebar.component';
import { MainFrame } from './main.frame';

/** The classic frame: one menu with groups, header and page. */
@Component({
  selector: 'app-main',
  imports: [HeaderComponent, MfaTrackerComponent, OnboardingBannerComponent, RouterOutlet, SidebarComponent],
  templateUrl: './main.component.html',
})
export class MainComponent extends MainFrame {
  constructor() {
    // Sets up the scroll memory and the offer chat panel first. The injection context lasts
    // through the whole constructor chain, so `inject` still works below.
    super();
    const panels = inject(PanelService);
    const shared = inject(SharedPanels);
    panelWhile(
      ({ common }) => common.isNotificationsOpen,
      ToggleNotifications(),
      () =>
        panels.open(() => import('../right-sidebar/right-sidebar.component').then((m) => m.RightSidebarComponent), {
          size: 'xs',
        }),
    );
    // Names the component as a string and leaves the opening to the shared service, so the frame
    // needs no import of it.
    panelWhile(
      ({ common }) => common.showCurrencyTrends,
      ToggleCurrencyTrendPanel(),
      () => shared.open('CurrencyTrendPanelComponent'),
    );
  }
}
