import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { createPortal } from 'react-dom';
import type { Drag } from './drag';
import type { Drop } from './drop';

interface Props<Cargo> {
  drag: Drag<Cargo>;
}

/** Shows the dragged item, and what a drop would do. Every board needs one. */
export function DragLayer<Cargo>({ drag }: Props<Cargo>) {
  useEffect(() => {
    // A browser lets a listener stop a touch from scrolling only if the listener was there before the touch began.
    const holdPageStill = (event: TouchEvent) => drag.point && event.cancelable && event.preventDefault();
    window.addEventListener('touchmove', holdPageStill, { passive: false });

    return () => {
      window.removeEventListener('touchmove', holdPageStill);
      drag.cancel();
    };
  }, [drag]);

  return createPortal(
    <>
      <CargoTag drag={drag} />
      <KeysHint drag={drag} />
    </>,
    document.body,
  );
}

/** Shows the item's name beside the mouse, or above the finger. It always stays inside the window. */
const CargoTag = observer(function CargoTag<Cargo>({ drag }: Props<Cargo>) {
  const { cargo, point, chosenDrop } = drag;
  if (cargo === null || !point) return null;

  const [x, y] = point.isFinger ? ['- 50%', '- 100% - 40px'] : ['+ 14px', '+ 18px'];
  const left = `clamp(4px, ${point.clientX}px ${x}, 100vw - 100% - 4px)`;
  const top = `clamp(4px, ${point.clientY}px ${y}, 100dvh - 100% - 4px)`;

  return (
    <div
      data-drag-cargo
      style={{ translate: `${left} ${top}` }}
      className="pointer-events-none fixed top-0 left-0 z-50 max-w-64 rounded-control bg-ink px-2.5 py-1.5 text-xs text-surface shadow-overlay"
    >
      <p className="truncate text-sm font-medium">{drag.nameOf(cargo)}</p>
      <p className={chosenDrop?.perform ? undefined : 'italic opacity-75'}>{chosenDrop?.label}</p>
    </div>
  );
});

const KeysHint = observer(function KeysHint<Cargo>({ drag }: Props<Cargo>) {
  return (
    <div
      data-drag-hint
      aria-live="assertive"
      aria-atomic
      className="pointer-events-none fixed inset-x-4 bottom-6 z-50 mx-auto w-fit rounded-card bg-ink px-4 py-2 text-center text-surface shadow-overlay empty:sr-only"
    >
      {drag.cargo !== null && drag.isByKeys && (
        <>
          <p className="font-medium">
            {drag.drops.map(withItsKey).join(' ') || `${drag.nameOf(drag.cargo)} is picked up.`}
          </p>
          <p className="text-xs">Arrows or Tab choose a place. Escape cancels.</p>
        </>
      )}
    </div>
  );
});

function withItsKey({ label, perform, shortcut }: Drop): string {
  return perform ? `${shortcut?.key.toUpperCase() ?? 'Enter'}: ${label}.` : `${label}.`;
}
