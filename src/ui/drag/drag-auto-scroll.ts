type DragOver = Pick<DragEvent, 'clientY' | 'target' | 'preventDefault'>;

/** An `onDragOver` handler: scrolls the window, or the list under the pointer, while a drag is near its edge. */
export function dragAutoScroll(event: DragOver, { thresholdPercentage = 20, scrollSpeed = 5 } = {}): void {
  const threshold = (window.innerHeight * thresholdPercentage) / 100;
  const nearness = ({ top, bottom }: { top: number; bottom: number }) => ({
    top: event.clientY - top < threshold,
    bottom: bottom - event.clientY < threshold,
  });

  const nearWindow = nearness({ top: 0, bottom: window.innerHeight });
  if (nearWindow.bottom) window.scrollBy(0, scrollSpeed);
  else if (nearWindow.top) window.scrollBy(0, -scrollSpeed);

  const { target } = event;
  if (target instanceof Element && target.scrollHeight > target.clientHeight) {
    const nearTarget = nearness(target.getBoundingClientRect());
    if (nearTarget.bottom && !nearWindow.bottom) target.scrollTop += scrollSpeed;
    else if (nearTarget.top && !nearWindow.top) target.scrollTop -= scrollSpeed;
  }

  // Without this the browser allows no drop.
  event.preventDefault();
}
