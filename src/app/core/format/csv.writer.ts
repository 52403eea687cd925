type Value = string | number | boolean | null | undefined;

/** The content of a cell. `quoted` puts it in quotes, whatever it contains. */
export type Cell = Value | { quoted: Value };

/**
 * Texts that a spreadsheet would run as a formula, also with full-width signs. Phone numbers and negative numbers don't match.
 */
const formula = /^(?:[=@＝＠\t\r]|[+\-＋－][\d .()+-]*[^\d .()+-])/;

/** The header line and one line per row, as defined by RFC 4180. */
export function csv(headers: readonly string[], rows: readonly (readonly Cell[])[]): string {
  return [headers, ...rows].map((cells) => cells.map(writeCell).join(',')).join('\r\n');
}

function writeCell(cell: Cell): string {
  const isQuoted = cell instanceof Object;
  const text = safeText(isQuoted ? cell.quoted : cell);
  return isQuoted || /[",\r\n]/.test(text) ? `"${text.replaceAll('"', '""')}"` : text;
}

function safeText(value: Value): string {
  if (typeof value === 'string') return formula.test(value) ? `'${value}` : value;
  if (typeof value === 'number' && !Number.isFinite(value)) return '';
  return String(value ?? '');
}
