/** Less than this, in pixels, is only the margin of the content. */
const LEAST_HIDDEN = 12;

/** A ref for a box that scrolls sideways. It has the attribute `data-more` while there is more to its right. */
export function markMoreToTheRight(box: HTMLElement | null): (() => void) | undefined {
  if (!box) return undefined;

  const mark = () =>
    box.toggleAttribute('data-more', box.scrollLeft + box.clientWidth < box.scrollWidth - LEAST_HIDDEN);

  const observer = new ResizeObserver(mark);
  for (const element of [box, ...box.children]) observer.observe(element);
  box.addEventListener('scroll', mark, { passive: true });

  return () => {
    observer.disconnect();
    box.removeEventListener('scroll', mark);
  };
}
