/** Less than this, in pixels, is only the margin of the content. */
const LEAST_HIDDEN = 12;

/**
 * A ref for a table's box. It has the attribute `data-more` while there is more to its right, and `data-whole` while the
 * table fits: then the box need not scroll, and the table's header stays in view as the page does.
 */
export function markTableFit(box: HTMLElement | null): (() => void) | undefined {
  if (!box) return undefined;

  // The header of a table within a row would cover that of the table around it.
  const isNested = box.closest('td') !== null;

  const mark = () => {
    const { scrollLeft, clientWidth, scrollWidth } = box;
    box.toggleAttribute('data-more', scrollLeft + clientWidth < scrollWidth - LEAST_HIDDEN);
    box.toggleAttribute('data-whole', scrollWidth <= clientWidth && !isNested);
  };

  const observer = new ResizeObserver(mark);
  for (const element of [box, ...box.children]) observer.observe(element);
  box.addEventListener('scroll', mark, { passive: true });

  return () => {
    observer.disconnect();
    box.removeEventListener('scroll', mark);
  };
}
