/*
 * Supplies the classic frame with its menu and header, and ties two side panels to flags in the
 * store. The components are imported on demand, so their code is requested only when the frame or
 * a panel calls for it.
 */
import { Component, inject } from '@angular/core';
import { RouterOutlet } from '@angular/router';

import { SharedPanels } from '@app/core/panels/shared.panels';
import { ToggleCurrencyTrendPanel } from '@app/core/state/common.action';
import { ToggleNotifications } from '@app/domain/messages/notifications.action';
import { PanelService } from '@brio/panel.service';
import { lazy } from '@brio/lazy';
import { panelWhile } from '@app/layout/panel.while';
import { ArrivingComponent } from '@app/core/pages/arriving.component';
import { MainFrame } from '@app/layout/main.frame';
import { isNotificationsOpen } from '@app/domain/messages/notifications.state';
import { showCurrencyTrends } from '@app/core/state/interface.selector';

/** The classic frame: one menu with groups, header and page. */
@Component({
  selector: 'app-main',
  imports: [ArrivingComponent, RouterOutlet],
  templateUrl: './main.component.html',
})
export class MainComponent extends MainFrame {
  protected readonly sidebar = () => lazy(import('./sidebar/sidebar.component')).then((m) => m.SidebarComponent);
  protected readonly header = () => lazy(import('./header.component')).then((m) => m.HeaderComponent);

  constructor() {
    super();
    // `inject` works only in an injection context such as this constructor, so both services are
    // fetched here and kept for the callbacks, which run later.
    const panels = inject(PanelService);
    const shared = inject(SharedPanels);
    panelWhile(isNotificationsOpen, ToggleNotifications(), () =>
      panels.open(() => lazy(import('./right-sidebar.component')).then((m) => m.RightSidebarComponent), {
        size: 'xs',
      }),
    );
    // Pairs the flag with the action that toggles it, as for the notifications above.
    panelWhile(showCurrencyTrends, ToggleCurrencyTrendPanel(), () => shared.open('CurrencyTrendPanelComponent'));
  }
}
