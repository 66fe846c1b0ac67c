import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { Store } from '@data/store/store';
import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import { Clock } from '@platform/clock/clock';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import type { TimeSheetLineItemForm } from './line-item-form';

/** Returns the sheet's saved lines that the store has, by their start. */
export function storedLineItems(timeSheet: TimeSheet): RecordOf<'time-sheet-line-item'>[] {
  const held = timeSheet.use(Store).peekAll('time-sheet-line-item');

  return sortBy(
    held.filter((item) => item.timeSheetId === timeSheet.id && !item.isNew && !item.isDeleted),
    'startAt',
  );
}

/** Saves the changed lines one after the other. It chooses an order in which no two lines overlap on the server. */
export function* saveLineItems(timeSheet: TimeSheet, items: readonly TimeSheetLineItemForm[]): Flow {
  const conflicting: TimeSheetLineItemForm[] = [];

  for (const item of items.filter((each) => each.hasDirtyAttributes)) {
    if (storedLineItems(timeSheet).some((stored) => conflicts(item, stored))) conflicting.push(item);
    else yield* item.saveTo(timeSheet.id);
  }

  const now = timeSheet.use(Clock).now();
  const movesLater = conflicting.some(
    ({ startAt, timeSheetLineItem }) => startAt && startAt > (timeSheetLineItem?.startAt ?? now),
  );

  for (const item of movesLater ? sortByDescending(conflicting, 'startAt') : conflicting)
    yield* item.saveTo(timeSheet.id);
}

function conflicts(
  { startAt, endAt, timeSheetLineItem }: TimeSheetLineItemForm,
  stored: RecordOf<'time-sheet-line-item'>,
): boolean {
  const { startAt: from, endAt: until } = stored;

  if (!startAt || !endAt || !from || !until) return false;

  return stored === timeSheetLineItem
    ? startAt < from || endAt > until
    : [startAt, endAt].some((time) => from < time && time < until);
}
