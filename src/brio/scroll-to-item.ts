/** Scrolls a strip sideways if the item is outside its visible part. The page itself doesn't scroll. */
export function scrollToItem(strip: HTMLElement, item: Element | null | undefined): void {
  if (!item) return;
  const [outer, inner] = [strip.getBoundingClientRect(), item.getBoundingClientRect()];
  if (inner.left < outer.left) strip.scrollLeft -= outer.left - inner.left + VISIBLE_PART;
  else if (inner.right > outer.right) strip.scrollLeft += inner.right - outer.right + VISIBLE_PART;
}

/** In pixels: part of the neighbouring item stays visible, to show that the strip goes on. */
const VISIBLE_PART = 24;
