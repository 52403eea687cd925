import { globSync, readFileSync, writeFileSync } from 'node:fs';

/**
 * Makes the built application request all files that a page needs at once. By itself, the browser finds them one after
 * another, and each round trip takes time on a slow connection. `modulepreload` would also make it remember failed
 * downloads for good, as any preload does in Safari.
 */
const PRELOAD =
  'if(!navigator.vendor.startsWith("Apple")){' +
  'const asked=new Set;globalThis.preload=n=>{const[own,...all]=n.split(" ");asked.add(own);' +
  'for(const f of all)if(!asked.has(f))asked.add(f),' +
  'document.head.append(Object.assign(document.createElement("link"),{rel:"preload",as:"script",crossOrigin:"",href:f}))}}';

for (const folder of globSync('dist/*/browser')) {
  const files = new Map(
    globSync('*.js', { cwd: folder }).map((name) => [name, readFileSync(`${folder}/${name}`, 'utf8')]),
  );
  const main = [...files.keys()].find((name) => name.startsWith('main'));
  if (!main || files.get(main)!.startsWith(PRELOAD)) continue;

  const needs = new Map(
    [...files].map(([name, code]) => [
      name,
      [...code.matchAll(/\b(?:from|import)\s*"\.\/([^"]+\.js)"/g)].map(([, needed]) => needed),
    ]),
  );
  const gather = (name: string, found = new Set<string>()): Set<string> => {
    for (const needed of needs.get(name) ?? []) if (!found.has(needed)) gather(needed, found.add(needed));
    return found;
  };
  const held = gather(main).add(main);
  for (const [name, code] of files) {
    const told = code.replace(/\bimport\((["`])\.\/([^"`]+\.js)\1\)/g, (load, _quote, file: string) => {
      // The file itself comes first. It needs no preload, as the import requests it.
      const others = [...gather(file)].filter((one) => one !== file && !held.has(one));
      // A page opened by an earlier release may not have this function.
      return `(globalThis.preload?.("${[file, ...others].join(' ')}"),${load})`;
    });
    writeFileSync(`${folder}/${name}`, (name === main ? PRELOAD : '') + told);
  }
}
