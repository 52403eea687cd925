import { pushedEvents } from './app.events';
import { panelLoaders } from './app.panels';
import { provideRootStore } from './app.store';
import { PANEL_LOADERS } from './core/panels/shared.panels';
import { PUSHED_EVENTS } from './core/session/socket.service';

/** Root providers for every unit test, so that tests needn't list them. */
export default [
  provideRootStore(),
  { provide: PANEL_LOADERS, useValue: panelLoaders },
  { provide: PUSHED_EVENTS, useValue: pushedEvents },
];
