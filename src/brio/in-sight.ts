/** Moves a strip that is longer than its place, so that the chosen one can be seen. The page stays where it is. */
export function showIn(strip: HTMLElement, chosen: Element | null | undefined): void {
  if (!chosen) return;
  const [outer, inner] = [strip.getBoundingClientRect(), chosen.getBoundingClientRect()];
  if (inner.left < outer.left) strip.scrollLeft -= outer.left - inner.left + PART;
  else if (inner.right > outer.right) strip.scrollLeft += inner.right - outer.right + PART;
}

/** In pixels: part of the neighbour stays visible, to show that the strip goes on. */
const PART = 24;
