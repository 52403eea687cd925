type Value = string | number | boolean | null | undefined;

/** What stands in a column. `quoted` puts it between quotes whatever it holds. */
export type Cell = Value | { quoted: Value };

/**
 * Texts that a spreadsheet would run as a formula, full-width signs too. Telephone numbers and negative amounts are none.
 */
const formula = /^(?:[=@＝＠\t\r]|[+\-＋－][\d .()+-]*[^\d .()+-])/;

/** The header line and one line per row, as RFC 4180 has it. */
export function csv(headers: readonly string[], rows: readonly (readonly Cell[])[]): string {
  return [headers, ...rows].map((cells) => cells.map(write).join(',')).join('\r\n');
}

function write(cell: Cell): string {
  const isQuoted = cell instanceof Object;
  const text = plain(isQuoted ? cell.quoted : cell);
  return isQuoted || /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}

function plain(value: Value): string {
  if (typeof value === 'string') return formula.test(value) ? `'${value}` : value;
  if (typeof value === 'number' && !Number.isFinite(value)) return '';
  return String(value ?? '');
}
