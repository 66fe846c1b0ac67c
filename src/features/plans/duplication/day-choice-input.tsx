import { formatDay } from '@lib/dates/format-in-zone';
import { Badge } from '@ui/badges/badge';
import { MultiDayCalendar } from '@ui/dates/multi-day-calendar';
import { Checkbox } from '@ui/inputs/checkbox';
import { observer } from 'mobx-react-lite';
import type { DayChoice } from './day-choice';

export const DayChoiceInput = observer(function DayChoiceInput({ choice }: { choice: DayChoice }) {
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
            <Badge key={day}>{formatDay(day, 'ddd, MMM D')}</Badge>
          ))}
        </div>
      </div>
    </div>
  );
});
