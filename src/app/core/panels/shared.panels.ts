import { InjectionToken, Service, Type, inject } from '@angular/core';

import { PanelHandle, PanelInputs, PanelOptions, PanelService } from '@brio/panel.service';

/** The side panels and dialogs that several areas open, by name. The root knows them all and adds their types. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PanelTypes {}

export type SharedPanel = keyof PanelTypes;
export type PanelLoaders = { [Name in SharedPanel]: () => Promise<Type<PanelTypes[Name]>> };

/** Provided at the root, which knows where the panels are. */
export const PANEL_LOADERS = new InjectionToken<PanelLoaders>('panel loaders');

/**
 * Panels with the record that an operator is working on, one of each kind at a time: opening the next one closes the previous one
 * and everything opened after it.
 */
const recordPanels: readonly SharedPanel[] = [
  'DetailsContainerComponent',
  'TransactionSidePanelComponent',
  'TransferActionSidepanelComponent',
];

interface SharedPanelOptions<C, Inputs> extends PanelOptions<C> {
  /** The type rejects names that the panel doesn't have, which would be ignored silently. */
  inputs?: Inputs & Record<Exclude<keyof Inputs, keyof PanelInputs<C>>, never>;
  /** Opens a centred dialog instead of a side panel. */
  dialog?: boolean;
}

@Service()
export class SharedPanels {
  private readonly loaders = inject(PANEL_LOADERS);
  private readonly panelService = inject(PanelService);
  private readonly openRecordPanels = new Map<SharedPanel, PanelHandle>();

  /** Opens a panel on top of those already open. */
  open<Name extends SharedPanel, Inputs extends PanelInputs<PanelTypes[Name]>>(
    name: Name,
    { dialog, size, ...options }: SharedPanelOptions<PanelTypes[Name], Inputs> = {},
  ): PanelHandle<unknown, PanelTypes[Name]> {
    const load = this.loaders[name];
    const previous = this.openRecordPanels.get(name);
    if (previous) this.panelService.closeFrom(previous);
    const panel = dialog
      ? this.panelService.openDialog(load, options)
      : this.panelService.open(load, { ...options, size });
    if (recordPanels.includes(name)) this.openRecordPanels.set(name, panel);
    return panel;
  }

  /** Loads the panel's code in advance, so that it opens immediately later. */
  preload(name: SharedPanel): void {
    this.loaders[name]().catch(() => undefined);
  }
}

/** Calls back if the panel's first event of this name is true. Later events are ignored. */
export function onceTrue(event: string, callback?: () => void): Record<string, (value: boolean) => void> {
  if (!callback) return {};
  let hasFired = false;
  return {
    [event]: (value) => {
      if (value && !hasFired) callback();
      hasFired = true;
    },
  };
}
