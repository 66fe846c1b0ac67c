import { addDays, firstDayOf, lastDayOf } from '@lib/dates/day';
import { Btn } from '@ui/buttons/btn';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { observer } from 'mobx-react-lite';
import type { BoardScreen } from '../plans/board-screen';

export const DaysPicker = observer(function DaysPicker({ screen }: { screen: BoardScreen }) {
  const { today, dateRange, setDateRange } = screen;

  const shift = (days: number) =>
    setDateRange({ startOn: addDays(dateRange.startOn, days), endOn: addDays(dateRange.endOn, days) });

  const presets = [
    { label: 'Next Two Weeks', startOn: today, endOn: addDays(today, 14) },
    { label: 'This Week', startOn: firstDayOf('week', today), endOn: lastDayOf('week', today) },
    { label: 'Next Four Weeks', startOn: today, endOn: addDays(today, 27) },
  ];

  return (
    <div className="flex items-center justify-between gap-1 max-sm:w-full">
      <Btn variant="ghost" icon="chevron-left" aria-label="A week earlier" onClick={() => shift(-7)} />
      <DateRangeFilter
        label="Days"
        isLabelHidden
        dateRangeOptions={presets}
        value={dateRange}
        onChange={setDateRange}
      />
      <Btn variant="ghost" icon="chevron-right" aria-label="A week later" onClick={() => shift(7)} />
    </div>
  );
});
