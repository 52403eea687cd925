import { Subject } from 'rxjs';

/** Code that could not be loaded. With `isReplaced`, a new release has replaced it, and only reloading the page helps. */
export class MissingCode extends Error {
  constructor(
    message: string,
    readonly isReplaced = false,
  ) {
    super(message);
  }
}

/** Emits each time a page needs code that a new release has replaced. */
export const codeReplaced = new Subject<void>();

const loaded = new Map<string, Promise<any>>();
const copies = new Map<string, Promise<string>>();

/**
 * Loads code on demand: `lazy(import('./panel'))`. Browsers remember a failed import for good, also for the files that depend on
 * it, so each retry loads copies from other URLs.
 */
export function lazy<T>(module: Promise<T>): Promise<T> {
  return module.catch(async (failure) => {
    const [loadError, address] = /dynamically imported module: (\S+)|module script failed/.exec(`${failure}`) ?? [];
    if (!loadError) throw failure;
    try {
      if (address) return await once(loaded, address, async () => import(/* @vite-ignore */ await copyOf(address)));
      // Safari doesn't say which file it was. The page's own script is replaced together with the others, so it is checked.
      await fetchCode(document.querySelector<HTMLScriptElement>('script[type=module]')!.src, 'no-cache');
      throw failure;
    } catch (reason) {
      const isReplaced = reason instanceof MissingCode && reason.isReplaced;
      if (isReplaced) codeReplaced.next();
      throw new MissingCode(`${failure}`, isReplaced);
    }
  });
}

/** If the file is gone, or a page is sent in its place, there is a new release. Any other failure may be temporary. */
async function fetchCode(address: string, cache?: RequestCache): Promise<string> {
  const response = await fetch(address, { cache });
  const isCode = response.ok && /javascript/.test(response.headers.get('content-type') ?? '');
  if (!isCode) throw new MissingCode(`Failed to load ${address}`, response.ok || response.status === 404);
  return response.text();
}

/** Returns a URL that loads a file together with everything it imports. `importers` are the files that import it. */
function copyOf(address: string, importers: string[] = []): Promise<string> {
  // Files that import each other can't be copied.
  if (importers.includes(address)) throw new Error(`Failed to load ${address}`);
  return once(copies, address, async () => {
    const code = await fetchCode(address);
    const hrefOf = (name: string) => new URL(name, address).href;
    const imports = [...code.matchAll(/\b(?:from|import)\s*"(\.\/[^"]+)"/g)].map(async ([, name]) => {
      const href = hrefOf(name);
      const copy = () => copyOf(href, [...importers, address]);
      return [name, await import(/* @vite-ignore */ href).then(() => href, copy)] as const;
    });
    const hrefs = new Map(await Promise.all(imports));
    // Dynamic imports may use other quotes.
    const rewritten = code.replace(/(["`])(\.\/[^"`]+\.js)\1/g, (_, _quote, name) =>
      JSON.stringify(hrefs.get(name) ?? hrefOf(name)),
    );
    return URL.createObjectURL(new Blob([rewritten], { type: 'text/javascript' }));
  });
}

/** Caches the promise by its key. A failed one is removed, so that the next call tries again. */
function once<T>(cache: Map<string, Promise<T>>, key: string, make: () => Promise<T>): Promise<T> {
  const promise = cache.get(key) ?? make();
  cache.set(key, promise);
  promise.catch(() => cache.delete(key));
  return promise;
}
