/** In pixels, like the `low:` variant of the styles. */
const LOW_WINDOW = 480;

/** A low window, such as at 400 % zoom, has no room for a list beside its field unless the field moves to the edge. */
export function makeRoom(field: Element): void {
  if (innerHeight < LOW_WINDOW) field.scrollIntoView({ block: 'start' });
}
