import type { RecordOf } from '@core/store/record-types';
import type { Store } from '@data/store/store';
import { splitCommaList, without } from '@lib/lists/membership';
import type { Maybe } from '@lib/values/presence';

type ActionItem = RecordOf<'action-item'>;

export const ALL_STATUSES = 'all';

/** The action items in the store that a list may show: saved, and not deleted. */
export function heldActionItems(store: Store): ActionItem[] {
  return store.peekAll('action-item').filter((item) => !item.isNew && !item.isActionItemDeleted);
}

export function isIncidentRelated(item: ActionItem): boolean {
  return item.isIncidentSource || Boolean(item.incidentId ?? item.rootCauseId);
}

/** Whether a value is among those chosen, which are joined by commas. With none chosen, any will do. */
export function isChosen(chosen: string, value: Maybe<string>): boolean {
  const values = splitCommaList(chosen);

  return values.length === 0 || values.includes(ALL_STATUSES) || values.includes(value ?? '');
}

/** Like `isChosen`, but complete items show only when they are asked for. */
export function hasChosenStatus(chosen: string, { status }: Pick<ActionItem, 'status'>): boolean {
  return chosen ? isChosen(chosen, status) : status !== 'complete';
}

/** "All" replaces the other statuses, and any other status replaces "All". */
export function nextStatuses(before: readonly string[], picked: readonly string[]): string[] {
  return picked.includes(ALL_STATUSES) && !before.includes(ALL_STATUSES)
    ? [ALL_STATUSES]
    : without(picked, ALL_STATUSES);
}
