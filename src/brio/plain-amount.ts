/** The first number in a text, with its spaces and separators. */
export const numberText = (text: string) => /(?<![a-z])([.,]?\d[\d.,\s'’]*|[.,]$)/i.exec(text)?.[0] ?? '';

/** Whether there is a minus before the first digit, or the amount is in brackets, as in accounting. */
export const isNegative = (text: string) => /^\D*[-−–]|\([^)\d]*\d[^)]*\)/.test(text);

/**
 * Converts a typed amount to `1234.56`, whichever separators its country uses: "1,234.56", "1.234,56", "1 234,56", "1,23,456".
 * Returns `undefined` if it can't be read. Signs and symbols are dropped.
 */
export function plainAmount(typed: string): string | undefined {
  const number = numberText(typed).replace(/[\s'’]/g, '');
  const groups = number.split(/[.,]/);
  const separators = number.replace(/\d/g, '');
  const hasCents = endsInCents(separators, groups);
  const cents = hasCents ? `.${groups.pop()}` : '';
  const [first, ...others] = groups;
  const sizes = others.map(({ length }) => length).join('');
  const isGrouped = !others.length || (first.length < 4 && /^(3+|2+3)$/.test(sizes));
  const hasOneSeparator = new Set(hasCents ? separators.slice(0, -1) : separators).size < 2;
  return number && isGrouped && hasOneSeparator ? groups.join('') + cents : undefined;
}

/** Three digits after the last separator are thousands, unless a point or the separators before it indicate otherwise. */
function endsInCents(separators: string, groups: string[]): boolean {
  const [others, last] = [separators.slice(0, -1), separators.slice(-1)];
  if (!last || groups.at(-1)!.length !== 3) return !!last;
  return others ? !others.includes(last) : last === '.' || !/^[1-9]\d{0,2}$/.test(groups[0]);
}
