import { Subject } from 'rxjs';

/** Code that could not be loaded. With `isReplaced` a new release has taken its place, and only reloading the page helps. */
export class MissingCode extends Error {
  constructor(
    message: string,
    readonly isReplaced = false,
  ) {
    super(message);
  }
}

/** Tells each time that a page wants code which a new release has replaced. */
export const codeReplaced = new Subject<void>();

const loaded = new Map<string, Promise<any>>();
const copies = new Map<string, Promise<string>>();

/**
 * Loads code for later: `lazy(import('./panel'))`. The browser remembers for ever that a file has not arrived, also for
 * the files that need it, so each new try loads copies under other addresses.
 */
export function lazy<T>(module: Promise<T>): Promise<T> {
  return module.catch(async (failure) => {
    const [isMissing, address] = /dynamically imported module: (\S+)|module script failed/.exec(`${failure}`) ?? [];
    if (!isMissing) throw failure;
    try {
      if (address) return await once(loaded, address, async () => import(/* @vite-ignore */ await copyOf(address)));
      // Safari does not say which file it was. The page's own script is replaced together with the others.
      await codeAt(document.querySelector<HTMLScriptElement>('script[type=module]')!.src, 'no-cache');
      throw failure;
    } catch (reason) {
      const isReplaced = reason instanceof MissingCode && reason.isReplaced;
      if (isReplaced) codeReplaced.next();
      throw new MissingCode(`${failure}`, isReplaced);
    }
  });
}

/** Where a file is gone, or a page is sent in its place, there is a new release; any other failure may pass. */
async function codeAt(address: string, cache?: RequestCache): Promise<string> {
  const answer = await fetch(address, { cache });
  const isCode = answer.ok && /javascript/.test(answer.headers.get('content-type') ?? '');
  if (!isCode) throw new MissingCode(`Not arrived: ${address}`, answer.ok || answer.status === 404);
  return answer.text();
}

/** Where a file can be loaded from, together with all that it needs. `above` are those that need it themselves. */
function copyOf(address: string, above: string[] = []): Promise<string> {
  // Files that import each other cannot be copied.
  if (above.includes(address)) throw new Error(`Not arrived: ${address}`);
  return once(copies, address, async () => {
    const code = await codeAt(address);
    const hrefOf = (name: string) => new URL(name, address).href;
    const needed = [...code.matchAll(/\b(?:from|import)\s*"(\.\/[^"]+)"/g)].map(async ([, name]) => {
      const href = hrefOf(name);
      const copy = () => copyOf(href, [...above, address]);
      return [name, await import(/* @vite-ignore */ href).then(() => href, copy)] as const;
    });
    const places = new Map(await Promise.all(needed));
    // Later imports stand in other quotes.
    const moved = code.replace(/(["`])(\.\/[^"`]+\.js)\1/g, (_, _quote, name) =>
      JSON.stringify(places.get(name) ?? hrefOf(name)),
    );
    return URL.createObjectURL(new Blob([moved], { type: 'text/javascript' }));
  });
}

/** A failed import is tried again the next time. */
function once<T>(held: Map<string, Promise<T>>, key: string, make: () => Promise<T>): Promise<T> {
  const made = held.get(key) ?? make();
  held.set(key, made);
  made.catch(() => held.delete(key));
  return made;
}
