import { PLATFORM_ZONE } from '@lib/dates/zone';
import { DateRangeInput } from '@spare/dates/date-range-input';
import { TimeRangeInput } from '@spare/dates/time-range-input';
import { CalendarMonth } from '@ui/calendar/calendar-month';
import { Specimen } from '@ui/gallery/specimen';
import { useValue } from '@ui/gallery/use-value';
import { DateInput } from './date-input';
import { DateRangeFilter } from './date-range-filter';
import { DateStepper } from './date-stepper';
import { DateTimeInput } from './date-time-input';
import type { OpenDayRange } from './day-range';
import { MultiDayCalendar } from './multi-day-calendar';
import { StartOfDayInput } from './start-of-day-input';
import { TimeInput } from './time-input';
import { TimeOfDayInput } from './time-of-day-input';

const ZONE = PLATFORM_ZONE;
const EVENING = new Date('2024-05-15T03:00:00Z');
const NEXT_MORNING = new Date('2024-05-15T10:30:00Z');

const PRESETS = [
  { label: 'Last 7 Days', startOn: '2024-05-07', endOn: '2024-05-14' },
  { label: 'Last 30 Days', startOn: '2024-04-14', endOn: '2024-05-14' },
  { label: '2024', startOn: '2024-01-01', endOn: '2024-12-31' },
];

export function Days() {
  const week = { startOn: '2024-05-06', endOn: '2024-05-10' };

  return (
    <Specimen title="Days" layout="stack" className="items-end md:grid-cols-2">
      <DateInput label="Start on" isClearable {...useValue<string | null>('2024-05-14')} />
      <DateRangeInput label="Shift dates" {...useValue<OpenDayRange>(week)} />
      <DateRangeFilter label="Period" dateRangeOptions={PRESETS} {...useValue<OpenDayRange>(week)} />
      <DateRangeFilter
        label="One day or more"
        offersSingleDay
        {...useValue<OpenDayRange>({ startOn: '2024-05-14', endOn: '2024-05-14' })}
      />
      <StartOfDayInput label="Expires" timeZoneId={ZONE} {...useValue<Date | null>(EVENING)} />
      <DateStepper {...useValue('2024-05-14')} />
      <MultiDayCalendar label="Days to copy to" {...useValue(['2024-05-15', '2024-05-16', '2024-05-20'])} />
    </Specimen>
  );
}

export function Times() {
  return (
    <Specimen title="Times" layout="stack" className="items-start md:grid-cols-2">
      <DateTimeInput label="First load" timeZoneId={ZONE} {...useValue(EVENING)} />
      <TimeRangeInput
        label="Lane closure"
        timeZoneId={ZONE}
        {...useValue({ startAt: EVENING, endAt: NEXT_MORNING })}
      />
      <TimeInput label="Check-in" timeZoneId={ZONE} {...useValue<Date | null>(null)} />
      <TimeOfDayInput label="Plant opens" {...useValue('05:30')} />
    </Specimen>
  );
}

export function Month() {
  return (
    <Specimen title="Wall calendar" layout="bare">
      <CalendarMonth
        label="Paving days"
        startOn="2024-05-22"
        endOn="2024-06-06"
        activeOnDays={[1, 2, 3, 4, 5]}
      >
        {(day) =>
          day.isInRange &&
          day.isActiveOn && <span className="px-1 text-ink-muted">{day.dayOfWeek * 180} t</span>
        }
      </CalendarMonth>
    </Specimen>
  );
}
