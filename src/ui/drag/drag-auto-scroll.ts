/**
 * Scrolls one step per call, so a caller repeats it to keep the scroll going. The page is tried
 * first. The nearest scrollable element around the target then moves vertically only if the page
 * stood still, but sideways in either case.
 */
interface Pointer {
  clientX: number;
  clientY: number;
  /** The element under the pointer. */
  target: Element | null;
}

/** Scrolls the window, or the list under the pointer, if a drag is near its edge. Returns whether it is. */
export function dragAutoScroll(
  { clientX, clientY, target }: Pointer,
  { thresholdPercentage = 20, scrollSpeed = 5 } = {},
): boolean {
  const threshold = (window.innerHeight * thresholdPercentage) / 100;

  function stepAt(position: number, start: number, end: number): number {
    // The end is tested first, so it wins in a box too small to keep both edge zones apart.
    if (end - position < threshold) return scrollSpeed;

    return position - start < threshold ? -scrollSpeed : 0;
  }

  const pageStep = stepAt(clientY, 0, window.innerHeight);
  const { scrollY } = window;
  if (pageStep) window.scrollBy(0, pageStep);

  const list = scrollerAround(target);
  if (!list) return pageStep !== 0;

  const { top, right, bottom, left } = list.getBoundingClientRect();
  // At the page's end scrollBy changes nothing, so scrollY stays equal and the list gets its turn.
  const down = window.scrollY === scrollY ? stepAt(clientY, top, bottom) : 0;
  const across = stepAt(clientX, left, right);

  list.scrollTop += down;
  list.scrollLeft += across;

  return [pageStep, down, across].some(Boolean);
}

function scrollerAround(element: Element | null): Element | null {
  if (!element || element === document.body) return null;

  const overflows = element.scrollHeight > element.clientHeight || element.scrollWidth > element.clientWidth;

  return overflows && /auto|scroll/.test(getComputedStyle(element).overflow)
    ? element
    : scrollerAround(element.parentElement);
}
