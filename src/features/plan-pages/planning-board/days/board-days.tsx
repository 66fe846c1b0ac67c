import { dragAutoScroll } from '@ui/drag/drag-auto-scroll';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import type { DragEvent } from 'react';
import { useBoard } from '../board-context';
import { BoardDay } from './board-day';

const WEEK = 7;

/** A week to a row where there is room, so that each weekday has its column; otherwise one day below the other. */
export const BoardDays = observer(function BoardDays() {
  const { plans, drag } = useBoard();
  const { days, filteredPlans, getPlansTask } = plans;
  const { today, isFiltered } = plans.props.screen;

  function scrollAlong(event: DragEvent) {
    if (drag.cargo) dragAutoScroll(event, { thresholdPercentage: 12, scrollSpeed: 14 });
  }

  function leave({ currentTarget, relatedTarget }: DragEvent) {
    if (relatedTarget instanceof Node && !currentTarget.contains(relatedTarget)) drag.hover(null);
  }

  return (
    <div className="@container flex min-w-0 grow flex-col gap-3">
      {filteredPlans.length === 0 && getPlansTask.isLoaded && (
        <EmptyState
          isCompact
          title={
            isFiltered
              ? 'No plans match these filters'
              : 'No plans on these days. Drag a template onto one to begin.'
          }
        />
      )}

      <div
        data-days
        style={{ gridTemplateColumns: `repeat(${Math.min(days.length, WEEK)}, minmax(0, 1fr))` }}
        className="flex flex-col gap-px overflow-clip rounded-card border bg-canvas @4xl:grid"
        onDragOver={scrollAlong}
        onDragLeave={leave}
      >
        {days.map((day) => (
          <BoardDay key={day} day={day} isToday={day === today} />
        ))}
      </div>

      <DropHint />
    </div>
  );
});

const DropHint = observer(function DropHint() {
  const { announcement } = useBoard().drag;

  return (
    <p
      aria-live="assertive"
      className="pointer-events-none fixed bottom-6 left-1/2 z-30 -translate-x-1/2 rounded-full bg-ink px-4 py-2 text-surface shadow-overlay empty:sr-only"
    >
      {announcement}
    </p>
  );
});
