/** The size of a file in decimal units: "999 bytes", "1.00 KB", "2.50 MB". */
export function formatFileSize(bytes: number | null | undefined): string {
  if (typeof bytes !== 'number' || Number.isNaN(bytes)) return '...';
  if (bytes === 0) return '-';
  if (bytes < 1e3) return `${bytes} bytes`;
  return bytes < 1e6 ? `${(bytes / 1e3).toFixed(2)} KB` : `${(bytes / 1e6).toFixed(2)} MB`;
}

const uuid = /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}[-_]/i;

/** The name that people know a stored file by: its key without folders and without the prefix that makes it unique. */
export function fileNameOf(key: string): string {
  return key.slice(key.lastIndexOf('/') + 1).replace(uuid, '');
}
