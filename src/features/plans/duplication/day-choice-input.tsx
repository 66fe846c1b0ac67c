import { formatDay } from '@lib/dates/format-in-zone';
import type { Maybe } from '@lib/values/presence';
import { Badge } from '@ui/badges/badge';
import { MultiDayCalendar } from '@ui/dates/multi-day-calendar';
import { Checkbox } from '@ui/inputs/checkbox';
import { observer } from 'mobx-react-lite';
import type { DayChoice } from './day-choice';
import { type Job, usePlannedDays } from './use-planned-days';

interface Props {
  choice: DayChoice;
  /** The copied plan. If its job has a plan on a chosen day already, the day says so. */
  job?: Maybe<Job>;
}

export const DayChoiceInput = observer(function DayChoiceInput({ choice, job }: Props) {
  const plannedDays = usePlannedDays(job, choice.effectiveSelectedDays);

  return (
    <div className="flex flex-wrap gap-x-6 gap-y-3">
      <MultiDayCalendar label="Days" value={choice.selectedDays} onChange={choice.setSelectedDays} />

      <div className="flex min-w-40 flex-1 flex-col gap-3 sm:pt-1.5">
        <p className="text-ink-muted">
          Pick one day or several. <span className="touch:hidden">Hold Shift to pick a run of days.</span>
        </p>

        {choice.showSkipOptions && (
          <>
            <Checkbox
              label="Skip Saturdays"
              value={choice.skipSaturdays}
              onChange={(isOn) => (choice.skipSaturdays = isOn)}
            />
            <Checkbox
              label="Skip Sundays"
              value={choice.skipSundays}
              onChange={(isOn) => (choice.skipSundays = isOn)}
            />
          </>
        )}

        <div className="flex flex-wrap gap-1">
          {choice.effectiveSelectedDays.map((day) => (
            <Badge key={day} tone={plannedDays.has(day) ? 'orange' : undefined}>
              {formatDay(day, 'ddd, MMM D')}
              {plannedDays.has(day) && ' (a second plan)'}
            </Badge>
          ))}
        </div>
      </div>
    </div>
  );
});
