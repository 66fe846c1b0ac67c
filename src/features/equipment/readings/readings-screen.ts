import { addDays } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { reportScreen } from '@ui/reports/report-screen';

const today = (day: string): DayRange => ({ startOn: day, endOn: day });

/** The days of a readings report. At first, this is today. */
export class ReadingsScreen extends reportScreen({
  default: today,
  presets: (day) => [
    { label: 'Today', ...today(day) },
    { label: 'Last 7 Days', startOn: addDays(day, -7), endOn: day },
    { label: 'Last 30 Days', startOn: addDays(day, -30), endOn: day },
  ],
  offersSingleDay: true,
  isLoneStartOneDay: true,
}) {}
