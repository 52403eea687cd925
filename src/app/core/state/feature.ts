import { EnvironmentInjector, EnvironmentProviders, createEnvironmentInjector, inject } from '@angular/core';

/** Selects a state slice that an area registers when it opens. `undefined` until then. */
export function openedFeature<State>(key: string) {
  return (state: object) => (state as Record<string, State | undefined>)[key];
}

/** Registers slices and effects for a panel, since it has no route of its own. They remain after the panel has closed. */
export function openSlices(...providers: EnvironmentProviders[]): void {
  createEnvironmentInjector(providers, inject(EnvironmentInjector));
}
