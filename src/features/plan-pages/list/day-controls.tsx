import { useService } from '@core/services/use-service';
import { addDays, type Day } from '@lib/dates/day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { DateStepper } from '@ui/dates/date-stepper';
import { useToday } from '@ui/dates/use-today';
import { observer } from 'mobx-react-lite';
import type { PlanListScope } from './plan-list-scope';

const PRESETS = [
  { label: 'Today and tomorrow', from: 0, to: 1 },
  { label: 'Next 7 days', from: 0, to: 6 },
  { label: 'Next 14 days', from: 0, to: 13 },
  { label: 'Last 7 days', from: -6, to: 0 },
];

interface Props {
  scope: PlanListScope;
  onChange: (days: { startOn: Day; endOn?: Day }) => void;
}

/** Chooses one day or a range of days. A search covers all days until the user chooses a range. */
export const DayControls = observer(function DayControls({ scope, onChange }: Props) {
  const { startOn, endOn, isSearchingAllDays } = scope;
  const { planningTimeZoneId } = useService(NavHierarchy);
  const today = useToday(planningTimeZoneId);
  const isRange = !!endOn && !isSearchingAllDays;

  return (
    <div className="flex min-w-0 gap-2 max-sm:grow">
      {!isRange && !isSearchingAllDays && (
        <DateStepper
          className="max-sm:grow"
          timeZoneId={planningTimeZoneId}
          value={startOn}
          onChange={(day) => onChange({ startOn: day })}
        />
      )}
      <DateRangeFilter
        label="Date range"
        isLabelHidden
        blankLabel={isSearchingAllDays ? 'All days' : 'Range'}
        dateRangeOptions={PRESETS.map(({ label, from, to }) => ({
          label,
          startOn: addDays(today, from),
          endOn: addDays(today, to),
        }))}
        value={isRange ? { startOn, endOn } : null}
        onChange={onChange}
        onClear={() => onChange({ startOn })}
      />
    </div>
  );
});
