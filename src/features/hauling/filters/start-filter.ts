import { addDays, isValidIsoDate } from '@lib/dates/day';

interface StartParams {
  startDate: string;
  endDate: string;
  relativeStartTime: string;
}

/** The server leaves out the day that a bound names, so a range is widened by a day. "past" and "future" replace one bound. */
export function startFilter(
  { startDate, endDate, relativeStartTime }: StartParams,
  now: Date,
): Record<string, string> {
  const filter: Record<string, string> = {};

  if (isValidIsoDate(startDate) && isValidIsoDate(endDate)) {
    filter['shift-starts-before'] = addDays(endDate, 1);
    filter['shift-starts-after'] = addDays(startDate, -1);
  } else if (isValidIsoDate(startDate)) {
    filter['start-date'] = startDate;
  }

  if (relativeStartTime === 'past') filter['shift-starts-before'] = now.toISOString();
  if (relativeStartTime === 'future') filter['shift-starts-after'] = now.toISOString();

  return filter;
}
