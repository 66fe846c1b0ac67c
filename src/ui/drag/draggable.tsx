import { lookUp } from '@lib/values/objects';
import { observer } from 'mobx-react-lite';
import {
  createContext,
  type HTMLAttributes,
  type KeyboardEvent,
  type MouseEvent,
  type PointerEvent,
  use,
  useEffect,
  useRef,
} from 'react';
import { Icon } from '../icons/icon';
import { cn } from '../theme/cn';
import type { Drag, Source } from './drag';
import type { TargetStep } from './next-target';

/** A press on one of these elements does not start a drag, because it places the caret or opens a menu. */
const KEEPS_ITS_PRESS = 'input:not([type=checkbox]), textarea, select, [aria-haspopup]';

const ARROWS: Record<string, TargetStep> = {
  ArrowLeft: 'left',
  ArrowRight: 'right',
  ArrowUp: 'up',
  ArrowDown: 'down',
};

/** The parts of a draggable item that its handle uses. */
interface Item {
  id: string;
  drag: Pick<Drag<unknown>, 'isByKeys' | 'isCarrying' | 'owesFocusTo' | 'drops' | 'step' | 'drop' | 'cancel'>;
  pickUp: (handle: Element) => void;
}

const ItemContext = createContext<Item | null>(null);

interface DraggableProps<Cargo> extends HTMLAttributes<HTMLElement> {
  drag: Drag<Cargo>;
  /** Identifies the item on its board, such as "plan-12". It must stay the same when the item moves. */
  dragId: string;
  /** Returns the dragged object. Called when the user picks the item up. */
  cargo: () => Cargo;
  as?: 'div' | 'li';
}

/** An item that the user can drag with a mouse, or after holding a finger on it. For the keyboard, put a `DragHandle` in it. */
export const Draggable = observer(function Draggable<Cargo>(props: DraggableProps<Cargo>) {
  const { drag, dragId: id, cargo, as: Tag = 'div', className, ...attributes } = props;
  const source: Source<Cargo> = { id, cargo };

  function press({ nativeEvent, target, currentTarget, button }: PointerEvent) {
    if (button !== 0 || !(target instanceof Element) || target.closest(KEEPS_ITS_PRESS)) return;

    // Ignore a press on an item within this one, or in a dialog that this one has opened.
    if (target.closest('[data-draggable]') === currentTarget) drag.press(source, nativeEvent);
  }

  return (
    <ItemContext value={{ id, drag, pickUp: (handle) => drag.pickUpByKeys(source, handle) }}>
      <Tag
        {...attributes}
        data-draggable
        data-keeps-drags
        className={cn(
          'cursor-grab select-none [-webkit-touch-callout:none]',
          drag.isCarrying(id) && 'opacity-50',
          className,
        )}
        onPointerDownCapture={press}
        // Otherwise, the browser would drag links and pictures itself.
        onDragStart={(event) => event.preventDefault()}
      />
    </ItemContext>
  );
});

/** Lets the user drag by keyboard. A press picks the item up, the arrows or Tab choose a target, and another press drops it. */
export function DragHandle({ label }: { label: string }) {
  const item = use(ItemContext);
  if (!item) throw new Error('A DragHandle belongs in a Draggable');

  const { id, drag, pickUp } = item;
  const button = useRef<HTMLButtonElement>(null);
  const isHolding = () => drag.isByKeys && drag.isCarrying(id);

  useEffect(() => {
    if (drag.owesFocusTo(id) && document.activeElement === document.body) button.current?.focus();

    return () => {
      if (drag.isByKeys && drag.isCarrying(id)) drag.cancel();
    };
  }, [drag, id]);

  function press({ currentTarget }: MouseEvent<HTMLElement>) {
    if (isHolding()) return drag.drop();

    // Safari does not focus a button that is clicked.
    currentTarget.focus();
    pickUp(currentTarget);
  }

  function steer(event: KeyboardEvent) {
    const { key, shiftKey, currentTarget } = event;
    if (!isHolding() || event.ctrlKey || event.metaKey || event.altKey) return;

    const tabStep = shiftKey ? 'previous' : 'next';
    const step = key === 'Tab' ? tabStep : lookUp(ARROWS, key);
    const shortcutDrop = drag.drops.find(({ shortcut }) => shortcut?.key === key.toLowerCase());

    if (step) drag.step(step, currentTarget);
    else if (shortcutDrop) drag.drop(shortcutDrop);
    else if (key === 'Escape') drag.cancel();
    else return;

    event.preventDefault();
    event.stopPropagation();
  }

  return (
    <button
      ref={button}
      type="button"
      aria-label={`Pick up ${label}`}
      className="flex size-6 shrink-0 cursor-grab items-center justify-center rounded-control text-ink-subtle hover:bg-hover touch:hidden print:hidden"
      onClick={press}
      onKeyDown={steer}
      onBlur={() => isHolding() && drag.cancel()}
    >
      <Icon name="grip" size="sm" />
    </button>
  );
}
