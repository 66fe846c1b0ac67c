import type { Flow } from '@core/tasks/run';
import type { QueryAll } from '@data/loading/query-all';
import { asShown, recheck, type Seen } from '@data/persistence/recheck';
import type { TimeSheet } from '@records/time-sheets/time-sheet';

/**
 * Reads time sheets again, and returns those that can still be deleted. A sheet stays if somebody has submitted it, or has changed its
 * hours since the page was loaded.
 */
export function stillDeletable(queryAll: QueryAll, sheets: readonly Seen<TimeSheet>[]): Flow<TimeSheet[]> {
  return recheck(
    queryAll,
    asShown(sheets, ({ durationMinutes }) => durationMinutes),
    {
      noun: 'time sheet',
      load: (ids) => queryAll.byIds('time-sheet', ids),
      whyNot({ isEditable, status, durationMinutes }, minutes) {
        return isEditable ? durationMinutes !== minutes && 'changed' : status;
      },
    },
  );
}
