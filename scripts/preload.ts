import { globSync, readFileSync, writeFileSync } from 'node:fs';

/**
 * Makes the built application request all files that a page needs at once. By itself, the browser finds them one after
 * another, and each round trip takes time on a slow connection. `modulepreload` would also make it remember failed
 * downloads for good, as any preload does in Safari.
 */
const PRELOAD =
  'if(!navigator.vendor.startsWith("Apple")){' +
  'const requested=new Set;globalThis.preload=n=>{const[own,...all]=n.split(" ");requested.add(own);' +
  'for(const f of all)if(!requested.has(f))requested.add(f),' +
  'document.head.append(Object.assign(document.createElement("link"),{rel:"preload",as:"script",crossOrigin:"",href:f}))}}';

for (const folder of globSync('dist/*/browser')) {
  const files = new Map(
    globSync('*.js', { cwd: folder }).map((name) => [name, readFileSync(`${folder}/${name}`, 'utf8')]),
  );
  const main = [...files.keys()].find((name) => name.startsWith('main'));
  if (!main || files.get(main)!.startsWith(PRELOAD)) continue;

  const imports = new Map(
    [...files].map(([name, code]) => [
      name,
      [...code.matchAll(/\b(?:from|import)\s*"\.\/([^"]+\.js)"/g)].map(([, imported]) => imported),
    ]),
  );
  const collectImports = (name: string, collected = new Set<string>()): Set<string> => {
    for (const imported of imports.get(name) ?? [])
      if (!collected.has(imported)) collectImports(imported, collected.add(imported));
    return collected;
  };
  const loadedWithMain = collectImports(main).add(main);
  for (const [name, code] of files) {
    const codeWithPreloads = code.replace(
      /\bimport\((["`])\.\/([^"`]+\.js)\1\)/g,
      (importCall, _quote, file: string) => {
        // The file itself comes first. It needs no preload, as the import requests it.
        const others = [...collectImports(file)].filter((other) => other !== file && !loadedWithMain.has(other));
        // A page opened by an earlier release may not have this function.
        return `(globalThis.preload?.("${[file, ...others].join(' ')}"),${importCall})`;
      },
    );
    writeFileSync(`${folder}/${name}`, (name === main ? PRELOAD : '') + codeWithPreloads);
  }
}
