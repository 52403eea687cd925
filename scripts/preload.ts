import { globSync, readFileSync, writeFileSync } from 'node:fs';

/**
 * Has the built application ask at once for all files that a page needs. By itself the browser finds them one after the
 * other, each in the last, and every such round costs a slow line its delay.
 * `modulepreload` would also have it remember for ever what has not arrived, and so does any preload in Safari.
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
      // The file itself comes first: the import asks for it, so that nobody else has to.
      const others = [...gather(file)].filter((one) => one !== file && !held.has(one));
      // A page that an earlier release has opened knows no such function.
      return `(globalThis.preload?.("${[file, ...others].join(' ')}"),${load})`;
    });
    writeFileSync(`${folder}/${name}`, (name === main ? PRELOAD : '') + told);
  }
}
