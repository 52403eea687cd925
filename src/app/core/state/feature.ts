/** Reads a slice that an area registers when it opens; absent until then. */
export function openedFeature<State>(key: string) {
  return (state: object) => (state as Record<string, State | undefined>)[key];
}
