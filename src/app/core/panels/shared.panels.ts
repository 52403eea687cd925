import { InjectionToken, Service, Type, inject } from '@angular/core';

import { PanelHandle, PanelInputs, PanelOptions, PanelService } from '@brio/panel.service';

/** The side panels and dialogs that several areas open, by name. The root, which knows them all, adds their types. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface PanelTypes {}

export type SharedPanel = keyof PanelTypes;
export type PanelLoaders = { [Name in SharedPanel]: () => Promise<Type<PanelTypes[Name]>> };

/** The root knows where the panels live. */
export const PANEL_LOADERS = new InjectionToken<PanelLoaders>('panel loaders');

/**
 * Panels with the record that an operator works on, one of each kind at a time: opening the next closes the one before, with
 * all that was opened from it.
 */
const ofRecordInHand: readonly SharedPanel[] = [
  'DetailsContainerComponent',
  'TransactionSidePanelComponent',
  'TransferActionSidepanelComponent',
];

interface SharedPanelOptions<C, Inputs> extends PanelOptions<C> {
  /** The type refuses names that the panel does not have, which would be ignored without a word. */
  inputs?: Inputs & Record<Exclude<keyof Inputs, keyof PanelInputs<C>>, never>;
  /** A centred dialog in place of a side panel. */
  dialog?: boolean;
}

@Service()
export class SharedPanels {
  private readonly loaders = inject(PANEL_LOADERS);
  private readonly panelService = inject(PanelService);
  private readonly inHand = new Map<SharedPanel, PanelHandle>();

  /** Opens a panel above those that are open. */
  open<Name extends SharedPanel, Inputs extends PanelInputs<PanelTypes[Name]>>(
    name: Name,
    { dialog, size, ...options }: SharedPanelOptions<PanelTypes[Name], Inputs> = {},
  ): PanelHandle<unknown, PanelTypes[Name]> {
    const load = this.loaders[name];
    const last = this.inHand.get(name);
    if (last) this.panelService.closeFrom(last);
    const panel = dialog
      ? this.panelService.openDialog(load, options)
      : this.panelService.open(load, { ...options, size });
    if (ofRecordInHand.includes(name)) this.inHand.set(name, panel);
    return panel;
  }

  /** Has its code loaded, so that it opens at once later. */
  preload(name: SharedPanel): void {
    this.loaders[name]().catch(() => undefined);
  }
}

/** Calls back if the panel's first event of that name is true. Later ones are ignored. */
export function onceTrue(event: string, callback?: () => void): Record<string, (value: boolean) => void> {
  if (!callback) return {};
  let isOver = false;
  return {
    [event]: (value) => {
      if (value && !isOver) callback();
      isOver = true;
    },
  };
}
