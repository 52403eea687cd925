import { EnvironmentInjector, EnvironmentProviders, createEnvironmentInjector, inject } from '@angular/core';

/** Reads a slice that an area registers when it opens; absent until then. */
export function openedFeature<State>(key: string) {
  return (state: object) => (state as Record<string, State | undefined>)[key];
}

/** Registers slices and effects with the panel that needs them, since it has no route of its own. They stay when it closes. */
export function openSlices(...providers: EnvironmentProviders[]): void {
  createEnvironmentInjector(providers, inject(EnvironmentInjector));
}
