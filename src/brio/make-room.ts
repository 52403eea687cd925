/** In pixels, as the variant `low:` of the styles. */
const LOW = 480;

/** A low window, as at 400 % zoom, has no room for a list beside its field before that moves to the edge. */
export function makeRoom(field: Element): void {
  if (innerHeight < LOW) field.scrollIntoView({ block: 'start' });
}
