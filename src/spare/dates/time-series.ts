import { addMinutes, startOfMinute, type Instant } from '@lib/dates/instant';
import { readKey, type Key } from '@lib/lists/key';

/** Fills the gaps between dates, given in time order, with a date every `stepMinutes`. */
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
 * One slot for each time, holding the last record of that minute. Both lists are in time order,
 * and a record whose minute is not among the times ends the walk.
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
