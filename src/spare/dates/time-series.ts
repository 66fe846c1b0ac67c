import { addMinutes, startOfMinute, type Instant } from '@lib/dates/instant';
import { readKey, type Key } from '@lib/lists/key';

/** Fills the gaps between sorted dates with a date every `stepMinutes`. */
export function evenOutDates(dates: readonly Date[], stepMinutes: number): Date[] {
  return dates.flatMap((date, index) => {
    const previous = dates[index - 1];
    if (!previous || stepMinutes <= 0) return [date];

    const filled: Date[] = [];
    for (let next = addMinutes(previous, stepMinutes); next < date; next = addMinutes(next, stepMinutes)) {
      filled.push(next);
    }
    return [...filled, date];
  });
}

/**
 * Returns the last record of each of these minutes. Both lists must be sorted by time. It stops at the first record whose minute
 * is not in `times`.
 */
export function alignToTimes<T>(
  records: readonly T[],
  times: readonly Instant[],
  key: Key<T, Instant>,
): (T | undefined)[] {
  const minutes = records.map((record) => startOfMinute(readKey(record, key)).getTime());
  let cursor = 0;

  return times.map((time) => {
    const minute = startOfMinute(time).getTime();
    let slot: T | undefined;
    while (minutes[cursor] === minute) slot = records[cursor++];
    return slot;
  });
}
