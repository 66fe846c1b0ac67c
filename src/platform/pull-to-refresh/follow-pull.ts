interface PullHandlers {
  mayStart(): boolean;
  /** How many pixels the finger has moved down. 0 if the user no longer pulls down. */
  onPull(distance: number): void;
  onRelease(): void;
}

/** Reports when the user pulls an element down with one finger. The returned function ends this. */
export function followPull(element: HTMLElement, handlers: PullHandlers): () => void {
  const stop = new AbortController();
  const options = { passive: true, signal: stop.signal };
  let start: Touch | undefined;

  function begin({ touches, target }: TouchEvent): void {
    cancel();
    if (touches.length === 1 && !keepsItsOwnDrags(target, element) && handlers.mayStart()) start = touches[0];
  }

  function move({ touches }: TouchEvent): void {
    const finger = touches[0];
    if (!start || !finger) return;

    const down = finger.clientY - start.clientY;
    const isSideways = Math.abs(finger.clientX - start.clientX) > down;
    handlers.onPull(isSideways ? 0 : down);
  }

  function end(): void {
    if (start) handlers.onRelease();
    start = undefined;
  }

  function cancel(): void {
    if (start) handlers.onPull(0);
    start = undefined;
  }

  element.addEventListener('touchstart', begin, options);
  element.addEventListener('touchmove', move, options);
  element.addEventListener('touchend', end, options);
  element.addEventListener('touchcancel', cancel, options);

  return () => {
    cancel();
    stop.abort();
  };
}

/**
 * Whether the element uses drags itself, such as a map or a list that was scrolled down. These drags must not reload the page.
 */
function keepsItsOwnDrags(target: EventTarget | null, container: Element): boolean {
  if (!(target instanceof Element) || target === container) return false;

  return (
    target.scrollTop > 0 ||
    target.hasAttribute('data-keeps-drags') ||
    keepsItsOwnDrags(target.parentElement, container)
  );
}
