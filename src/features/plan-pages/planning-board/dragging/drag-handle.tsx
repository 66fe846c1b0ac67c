import type { Day } from '@lib/dates/day';
import { lookUp } from '@lib/values/objects';
import { Icon } from '@ui/icons/icon';
import { type KeyboardEvent, useEffect, useRef } from 'react';
import { useBoard } from '../board-context';
import { isMovable } from '../moves/plan-moves';
import type { Cargo } from './board-drag';

const WEEK = 7;

interface Props {
  label: string;
  day: Day;
  planId?: string;
  cargoOf: () => Cargo;
}

/** Dragging by keyboard: a press picks up, the arrows choose a day, and another press drops. */
export function DragHandle({ label, day, planId, cargoOf }: Props) {
  const { drag } = useBoard();
  const button = useRef<HTMLButtonElement>(null);

  useEffect(() => {
    if (planId !== drag.planIdToFocus || document.activeElement !== document.body) return;
    button.current?.focus();
  }, [drag, planId]);

  function press() {
    const { cargo, target } = drag;
    if (!drag.isByKeyboard || !target) return drag.pickUp(cargoOf(), day);

    const isOnlyCopied = cargo?.kind === 'plan' && !isMovable(cargo.plan) && target.day !== day;
    drag.drop(isOnlyCopied ? { ...target, zone: 'copy' } : target);
  }

  function steer(event: KeyboardEvent) {
    const { isByKeyboard, target } = drag;
    if (!isByKeyboard || !target) return;

    // On a narrow screen the days stand one below the other.
    const days = event.currentTarget.closest('[data-days]');
    const rowLength = days && getComputedStyle(days).display === 'grid' ? WEEK : 1;
    const step = lookUp(
      { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -rowLength, ArrowDown: rowLength },
      event.key,
    );

    if (step) drag.step(step);
    else if (event.key === 'Escape') drag.cancel();
    else if (event.key.toLowerCase() === 'c') drag.drop({ ...target, zone: 'copy' });
    else return;

    event.preventDefault();
  }

  return (
    <button
      ref={button}
      type="button"
      aria-label={`Pick up ${label}`}
      className="flex size-6 shrink-0 cursor-grab items-center justify-center rounded-control text-ink-subtle hover:bg-hover touch:hidden"
      onClick={press}
      onKeyDown={steer}
      onBlur={() => drag.isByKeyboard && drag.cancel()}
    >
      <Icon name="grip" size="sm" />
    </button>
  );
}
