/** Hands content to the browser as a download. */
export function downloadFile(content: BlobPart | Blob, fileName: string): void {
  const url = URL.createObjectURL(content instanceof Blob ? content : new Blob([content]));
  const link = document.createElement('a');
  link.href = url;
  link.download = fileName;
  link.click();
  // The browser reads the address after the press has ended.
  setTimeout(() => URL.revokeObjectURL(url));
}
