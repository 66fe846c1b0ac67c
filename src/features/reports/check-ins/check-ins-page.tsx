import type { Loadable } from '@core/tasks/loadable';
import { ComparisonFigures } from '@features/reports/report-cards/report-card-table';
import type { DateRangeName, DayRange } from '@lib/dates/day-ranges';
import { instantAt } from '@lib/dates/time-of-day';
import type { Comparison } from '@records/report-cards/comparison';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { describeDayRange } from '@ui/dates/day-range';
import { TimeInput } from '@ui/dates/time-input';
import { ReportPage } from '@ui/reports/report-page';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { CheckInsScreen } from './check-ins-screen';

const RANGE_LABELS: Record<DateRangeName, string> = {
  last_two_weeks: 'Last Two Weeks',
  last_one_week: 'Last Week',
  yesterday: 'Yesterday',
  today: 'Today',
};

interface Props<T> {
  screen: CheckInsScreen;
  from: Loadable<T>;
  /** Returns the comparison that includes all shifts. The figures at the top of the page come from it. */
  whole: (model: T) => Comparison;
  children: (model: T) => ReactNode;
}

export const CheckInsPage = observer(function CheckInsPage<T>({ screen, from, whole, children }: Props<T>) {
  return (
    <ReportPage
      title="Check-Ins"
      subtitle="How many drivers check in, and how many do so in time"
      icon="clipboard-check"
      toolbar={<RangePicker screen={screen} />}
      from={from}
      isEmpty={(model) => whole(model).reportCards.length === 0}
      empty={{ title: 'No shifts to grade', description: 'Nobody was due to check in on these days.' }}
    >
      {(model) => (
        <>
          <ComparisonFigures comparison={whole(model)} />
          {children(model)}
        </>
      )}
    </ReportPage>
  );
});

const RangePicker = observer(function RangePicker({ screen }: { screen: CheckInsScreen }) {
  const { startOn, endOn, namedDateRanges, defaultTimeZoneId } = screen;

  function pick(days: DayRange) {
    const named = namedDateRanges.find(
      (range) => range.startOn === days.startOn && range.endOn === days.endOn,
    );

    screen.selectNamedDateRange(named?.name);
    screen.startOn = days.startOn;
    screen.endOn = days.endOn;
  }

  return (
    <>
      <DateRangeFilter
        label="Dates"
        isLabelHidden
        className="min-w-56 max-sm:w-full"
        value={{ startOn, endOn }}
        dateRangeOptions={namedDateRanges.map((range) => ({ ...range, label: RANGE_LABELS[range.name] }))}
        onChange={pick}
      />

      {screen.selectedNamedDateRange && (
        <span className="text-[0.8125rem] text-ink-muted">{describeDayRange({ startOn, endOn })}</span>
      )}

      {screen.selectedNamedDateRange === 'today' && startOn && (
        <div className="flex items-center gap-2">
          <span aria-hidden className="text-[0.8125rem] font-medium text-ink-muted">
            Shifts starting by
          </span>
          <TimeInput
            label="Shifts starting by"
            isLabelHidden
            timeZoneId={defaultTimeZoneId}
            value={screen.latestStart}
            blankValue={instantAt(startOn, '12:00', defaultTimeZoneId)}
            onChange={screen.setStartAtMax}
            onClear={() => (screen.startAtMax = null)}
          />
        </div>
      )}
    </>
  );
});
