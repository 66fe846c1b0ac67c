export interface Point {
  clientX: number;
  clientY: number;
  isFinger: boolean;
}

interface Handlers {
  onStart: () => void;
  onMove: (point: Point) => void;
  /** Called on every frame of the drag, also while the pointer rests. */
  onFrame: (point: Point) => void;
  onRelease: () => void;
  onCancel: () => void;
}

export const HOLD_MS = 350;

/** Hands are never quite still, so a smaller movement does not start a drag. */
const DRAG_THRESHOLD_PX = 6;

/**
 * Turns a press into a drag. A mouse starts it by moving. A finger starts it by holding still, because a finger that moves at
 * once is scrolling. Returns a function that stops following.
 */
export function followPointer(press: PointerEvent, handlers: Handlers): () => void {
  const listeners = new AbortController();
  const options = { capture: true, signal: listeners.signal };
  const isFinger = press.pointerType !== 'mouse';
  const hold = isFinger ? setTimeout(start, HOLD_MS) : undefined;

  let point: Point = { clientX: press.clientX, clientY: press.clientY, isFinger };
  let isDragging = false;
  let frame = 0;

  function start(): void {
    isDragging = true;
    swallowComingClick();
    handlers.onStart();
    handlers.onMove(point);
    frame = requestAnimationFrame(tick);
  }

  function tick(): void {
    frame = requestAnimationFrame(tick);
    handlers.onFrame(point);
  }

  function move({ pointerId, clientX, clientY }: PointerEvent): void {
    if (pointerId !== press.pointerId) return;

    point = { clientX, clientY, isFinger };
    if (isDragging) return handlers.onMove(point);
    if (Math.hypot(clientX - press.clientX, clientY - press.clientY) <= DRAG_THRESHOLD_PX) return;

    if (isFinger) handlers.onCancel();
    else start();
  }

  function release({ pointerId }: PointerEvent): void {
    if (pointerId !== press.pointerId) return;

    if (isDragging) handlers.onRelease();
    else handlers.onCancel();
  }

  function escape(event: KeyboardEvent): void {
    if (!isDragging || event.key !== 'Escape') return;

    swallow(event);
    handlers.onCancel();
  }

  window.addEventListener('pointermove', move, options);
  window.addEventListener('pointerup', release, options);
  window.addEventListener('pointercancel', handlers.onCancel, options);
  window.addEventListener('keydown', escape, options);
  window.addEventListener('blur', handlers.onCancel, { signal: listeners.signal });
  window.addEventListener('contextmenu', isFinger ? swallow : handlers.onCancel, options);

  return () => {
    listeners.abort();
    clearTimeout(hold);
    cancelAnimationFrame(frame);
  };
}

function swallow(event: Event): void {
  event.preventDefault();
  event.stopPropagation();
}

/** After a drag, the browser also sends a click. It must not follow a link or tick a box at that place. */
function swallowComingClick(): void {
  const listeners = new AbortController();
  const options = { capture: true, signal: listeners.signal };

  // Let clicks from keys and screen readers through. Their `detail` is 0.
  window.addEventListener('click', (event) => event.detail > 0 && swallow(event), options);
  window.addEventListener('pointerdown', () => listeners.abort(), options);
}
