import { formatDay } from '@lib/dates/format-in-zone';
import { sortBy } from '@lib/lists/sort-by';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';

/** Finds a plan, and scrolls the board to it. */
export const PlanFinder = observer(function PlanFinder() {
  const { plans, highlight } = useCrewBoard();

  return (
    <Select<string>
      label="Find a plan"
      isLabelHidden
      className="w-44"
      blankLabel="Find a plan"
      options={sortBy([...plans.filtered], 'label', 'startOn').map(({ id, label, startOn }) => ({
        value: id,
        label,
        description: formatDay(startOn, 'ddd, MMM D'),
      }))}
      value={null}
      onChange={highlight.scrollToAndHighlightPlan.start}
    />
  );
});
