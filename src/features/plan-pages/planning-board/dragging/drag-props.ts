import type { DragEvent } from 'react';
import { type BoardDrag, type Cargo, type DropTarget, idsIn } from './board-drag';

/** Makes an element something to pick up. */
export function dragProps(drag: BoardDrag, cargoOf: () => Cargo) {
  return {
    draggable: true,
    onDragStart(event: DragEvent) {
      const cargo = cargoOf();

      event.dataTransfer.setData('text', idsIn(cargo).join(','));
      event.dataTransfer.effectAllowed = 'copyMove';
      drag.pickUp(cargo);
    },
    onDragEnd: drag.cancel,
  };
}

/** Makes an element a place to drop. What the innermost one does not accept goes to the one around it. */
export function dropProps(
  drag: BoardDrag,
  target: DropTarget,
  accepts: (cargo: Cargo) => boolean = () => true,
) {
  const handler = (act: (event: DragEvent, cargo: Cargo) => void) => (event: DragEvent) => {
    const { cargo } = drag;
    if (!cargo || event.isDefaultPrevented() || !accepts(cargo)) return;

    event.preventDefault();
    act(event, cargo);
  };

  const hover = handler(() => drag.hover(target));

  return { onDragEnter: hover, onDragOver: hover, onDrop: handler(() => drag.drop(target)) };
}
