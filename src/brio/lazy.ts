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
    const [isMissing, address] = /dynamically imported module: (\S+)|module script failed/.exec(`${failure}`) ?? [];
    if (!isMissing) throw failure;
    try {
      if (address) return await once(loaded, address, async () => import(/* @vite-ignore */ await copyOf(address)));
      // Safari doesn't say which file it was. The page's own script is replaced together with the others, so it is checked.
      await codeAt(document.querySelector<HTMLScriptElement>('script[type=module]')!.src, 'no-cache');
      throw failure;
    } catch (reason) {
      const isReplaced = reason instanceof MissingCode && reason.isReplaced;
      if (isReplaced) codeReplaced.next();
      throw new MissingCode(`${failure}`, isReplaced);
    }
  });
}

/** If the file is gone, or a page is sent in its place, there is a new release. Any other failure may be temporary. */
async function codeAt(address: string, cache?: RequestCache): Promise<string> {
  const answer = await fetch(address, { cache });
  const isCode = answer.ok && /javascript/.test(answer.headers.get('content-type') ?? '');
  if (!isCode) throw new MissingCode(`Failed to load ${address}`, answer.ok || answer.status === 404);
  return answer.text();
}

/** Returns a URL that loads a file together with everything it imports. `above` are the files that import it. */
function copyOf(address: string, above: string[] = []): Promise<string> {
  // Files that import each other can't be copied.
  if (above.includes(address)) throw new Error(`Failed to load ${address}`);
  return once(copies, address, async () => {
    const code = await codeAt(address);
    const hrefOf = (name: string) => new URL(name, address).href;
    const needed = [...code.matchAll(/\b(?:from|import)\s*"(\.\/[^"]+)"/g)].map(async ([, name]) => {
      const href = hrefOf(name);
      const copy = () => copyOf(href, [...above, address]);
      return [name, await import(/* @vite-ignore */ href).then(() => href, copy)] as const;
    });
    const places = new Map(await Promise.all(needed));
    // Dynamic imports may use other quotes.
    const moved = code.replace(/(["`])(\.\/[^"`]+\.js)\1/g, (_, _quote, name) =>
      JSON.stringify(places.get(name) ?? hrefOf(name)),
    );
    return URL.createObjectURL(new Blob([moved], { type: 'text/javascript' }));
  });
}

/** Caches the promise by its key. A failed one is removed, so that the next call tries again. */
function once<T>(held: Map<string, Promise<T>>, key: string, make: () => Promise<T>): Promise<T> {
  const made = held.get(key) ?? make();
  held.set(key, made);
  made.catch(() => held.delete(key));
  return made;
}
