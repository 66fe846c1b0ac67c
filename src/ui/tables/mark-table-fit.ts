/** A difference of fewer pixels is only the margin of the content. */
const MIN_HIDDEN_PX = 12;

/**
 * A ref for the box around a table. The box has the attribute `data-more` while there is more on its right. If the whole table
 * fits, it has `data-whole`. Then the box need not scroll, and the table's header stays in view while the page scrolls.
 */
export function markTableFit(box: HTMLElement | null): (() => void) | undefined {
  if (!box) return undefined;

  // In a table within a row, the header must not stay in view. It would cover the header of the outer table.
  const isNested = box.closest('td') !== null;

  const mark = () => {
    const { scrollLeft, clientWidth, scrollWidth } = box;
    box.toggleAttribute('data-more', scrollLeft + clientWidth < scrollWidth - MIN_HIDDEN_PX);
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
