const KB = 1024;
const MB = KB * KB;
/** Extensions that mean the same to a user, and their common name. */
const commonNames: Record<string, string> = { JPEG: 'JPG', XLS: 'Excel', XLSX: 'Excel', DOC: 'Word', DOCX: 'Word' };

/** Returns why a file can't be accepted, or an empty text. `accept` is written as for a file input: ".pdf, image/*". */
export function fileError({ name, type, size }: File, accept: string, maxMegabytes: number): string {
  const kinds = split(accept);
  const matches = (kind: string) =>
    kind.startsWith('.')
      ? name.toLowerCase().endsWith(kind)
      : kind.endsWith('/*')
        ? type.startsWith(kind.slice(0, -1))
        : type === kind;
  if (kinds.length && !kinds.some(matches)) return 'This type is not accepted';
  return size > maxMegabytes * MB ? `This file is over ${maxMegabytes} MB` : '';
}

/** Describes the accepted files: "PDF, JPG or PNG, up to 10 MB". */
export function rulesInWords(accept: string, maxMegabytes: number): string {
  const labels = split(accept).map((kind) =>
    kind.endsWith('/*') ? `any ${kind.slice(0, -2)}` : kind.replace(/^.*[./]/, '').toUpperCase(),
  );
  const kinds = new Set(labels.map((label) => commonNames[label] ?? label));
  const list = new Intl.ListFormat('en-GB', { type: 'disjunction' }).format(kinds);
  return `${list}${list && ', '}up to ${maxMegabytes} MB`;
}

/** The size of a file, optionally with how much of it was sent: "3 of 5 MB". */
export function sizeInWords(bytes: number, percentSent?: number | null): string {
  const [unit, name, digits] = bytes < MB ? [KB, 'KB', 0] : [MB, 'MB', 1];
  const format = (amount: number) => Number((amount / unit).toFixed(digits));
  const size = `${format(bytes) || 1} ${name}`;
  return percentSent == null ? size : `${format((bytes * percentSent) / 100)} of ${size}`;
}

function split(accept: string): string[] {
  return accept
    .toLowerCase()
    .split(',')
    .map((kind) => kind.trim())
    .filter(Boolean);
}
