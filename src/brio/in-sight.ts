/** Scrolls a strip sideways if the chosen item is outside its visible part. The page itself doesn't scroll. */
export function scrollToItem(strip: HTMLElement, chosen: Element | null | undefined): void {
  if (!chosen) return;
  const [outer, inner] = [strip.getBoundingClientRect(), chosen.getBoundingClientRect()];
  if (inner.left < outer.left) strip.scrollLeft -= outer.left - inner.left + PART;
  else if (inner.right > outer.right) strip.scrollLeft += inner.right - outer.right + PART;
}

/** In pixels: part of the neighbouring item stays visible, to show that the strip goes on. */
const PART = 24;
