import { RateSummary } from '@features/plants/transaction-rates/rate-summary';
import { addToDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { SiteDay } from '../site-day';

/** Shows how fast the plant sells asphalt. At first, it shows the year before the monitor's day. */
export const RatesTab = observer(function RatesTab({ day }: { day: SiteDay }) {
  const { site, date } = day.props;
  const [days, setDays] = useState<DayRange>({ startOn: addToDay(date, { years: -1 }), endOn: date });

  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex">
        <DateRangeFilter label="Days" isLabelHidden value={days} onChange={setDays} />
      </div>
      <RateSummary
        key={`${days.startOn} ${days.endOn}`}
        site={site}
        startDate={days.startOn}
        endDate={days.endOn}
      />
    </div>
  );
});
