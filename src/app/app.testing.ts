import { pushedEvents } from './app.events';
import { panelLoaders } from './app.panels';
import { provideRootStore } from './app.store';
import { PANEL_LOADERS } from './core/panels/shared.panels';
import { PUSHED_EVENTS } from './core/session/socket.service';

/** What every unit test finds at its root, so that none has to know it. */
export default [
  provideRootStore(),
  { provide: PANEL_LOADERS, useValue: panelLoaders },
  { provide: PUSHED_EVENTS, useValue: pushedEvents },
];
