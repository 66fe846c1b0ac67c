import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useBoard } from '../board-context';
import { BoardDay } from './board-day';

const WEEK = 7;

/**
 * Shows a week in each row, so that each weekday has its column. If there is no room, the days follow one below the other.
 * Touch screens need more room for a week, because their buttons are larger.
 */
export const BoardDays = observer(function BoardDays() {
  const { screen, plans } = useBoard();
  const { days, filteredPlans, getPlansTask } = plans;
  const { today, isFiltered } = screen;

  return (
    <div className="@container flex min-w-0 grow flex-col gap-3">
      {filteredPlans.length === 0 && getPlansTask.isLoaded && (
        <EmptyState
          isCompact
          title={isFiltered ? 'No plans match these filters' : 'No plans on these days'}
          description={
            !isFiltered &&
            plans.isShowingTemplates && (
              <p className="max-lg:hidden touch:hidden">Drag a template onto one to begin.</p>
            )
          }
        />
      )}

      <div
        style={{ gridTemplateColumns: `repeat(${Math.min(days.length, WEEK)}, minmax(0, 1fr))` }}
        className="flex flex-col gap-px overflow-clip rounded-card border bg-canvas @4xl:grid touch:@max-7xl:flex"
      >
        {days.map((day) => (
          <BoardDay key={day} day={day} isToday={day === today} />
        ))}
      </div>
    </div>
  );
});
