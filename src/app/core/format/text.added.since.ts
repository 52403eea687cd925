/** What stays in a field after its text was sent: whatever was added since. A text changed in the middle stays whole. */
export function textAddedSince(sent: string, current: string): string {
  if (current.startsWith(sent)) return current.slice(sent.length).trimStart();
  // In markup, new text comes before the last closing tags: "<p>Hello</p>", then "<p>Hello Mara</p>".
  const closingTags = /(<\/\w+>)*$/.exec(sent)![0];
  const textStart = sent.slice(0, sent.length - closingTags.length);
  if (!closingTags || !current.startsWith(textStart)) return current;
  const openingTags = closingTags.split(/(?=<)/).reverse().join('').replaceAll('</', '<');
  return openingTags + current.slice(textStart.length).trimStart();
}
