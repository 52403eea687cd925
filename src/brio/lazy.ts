const loaded = new Map<string, Promise<any>>();
const copies = new Map<string, Promise<string>>();

/**
 * Loads code for later: `lazy(import('./panel'))`. The browser remembers for ever that a file has not arrived, also for
 * the files that need it, so each new try loads copies under other addresses.
 */
export function lazy<T>(module: Promise<T>): Promise<T> {
  return module.catch((failure) => {
    const address = /dynamically imported module: (\S+)/.exec(`${failure}`)?.[1];
    if (!address) throw failure;
    const load = async () => import(/* @vite-ignore */ await copyOf(address));
    return once(loaded, address, load).catch(() => {
      throw failure;
    });
  });
}

/** Where a file can be loaded from, together with all that it needs. `above` are those that need it themselves. */
function copyOf(address: string, above: string[] = []): Promise<string> {
  // Two that need each other cannot be copied.
  if (above.includes(address)) throw new Error(`Not arrived: ${address}`);
  return once(copies, address, async () => {
    const answer = await fetch(address);
    if (!answer.ok) throw new Error(`Not arrived: ${address}`);
    const code = await answer.text();
    const hrefOf = (name: string) => new URL(name, address).href;
    const needed = [...code.matchAll(/\b(?:from|import)\s*"(\.\/[^"]+)"/g)].map(async ([, name]) => {
      const href = hrefOf(name);
      const copy = () => copyOf(href, [...above, address]);
      return [name, await import(/* @vite-ignore */ href).then(() => href, copy)] as const;
    });
    const places = new Map(await Promise.all(needed));
    // What the code loads later stands in other quotes.
    const moved = code.replace(/(["`])(\.\/[^"`]+\.js)\1/g, (_, _quote, name) =>
      JSON.stringify(places.get(name) ?? hrefOf(name)),
    );
    return URL.createObjectURL(new Blob([moved], { type: 'text/javascript' }));
  });
}

/** What has failed is tried again the next time. */
function once<T>(held: Map<string, Promise<T>>, key: string, make: () => Promise<T>): Promise<T> {
  const made = held.get(key) ?? make();
  held.set(key, made);
  made.catch(() => held.delete(key));
  return made;
}
