/** What stays in a field after its text was sent: whatever was added since. A text changed in the middle stays whole. */
export function writtenSince(sent: string, now: string): string {
  if (now.startsWith(sent)) return now.slice(sent.length).trimStart();
  // In markup, new text comes before the last closing tags: "<p>Hello</p>", then "<p>Hello Mara</p>".
  const ends = /(<\/\w+>)*$/.exec(sent)![0];
  const start = sent.slice(0, sent.length - ends.length);
  if (!ends || !now.startsWith(start)) return now;
  const opened = ends.split(/(?=<)/).reverse().join('').replaceAll('</', '<');
  return opened + now.slice(start.length).trimStart();
}
