/** Returns the page numbers to offer: the first, the last and those around the current one. 0 stands for a gap. */
export function pagesAround(page: number, count: number): number[] {
  const first = Math.max(1, Math.min(page - 1, count - 2));
  const near = [first, first + 1, first + 2].filter((number) => number <= count);
  const pages = [...new Set([1, ...near, count])];
  return pages.flatMap((number, index) => {
    const skipped = index ? number - pages[index - 1] - 1 : 0;
    if (!skipped) return [number];
    return [skipped === 1 ? number - 1 : 0, number];
  });
}
