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

/** Returns true if the value is one of the chosen ones, which are separated by commas. If none is chosen, every value passes. */
export function isChosen(chosen: string, value: Maybe<string>): boolean {
  const values = splitCommaList(chosen);

  return values.length === 0 || values.includes(ALL_STATUSES) || values.includes(value ?? '');
}

/** Returns true if the status is one of the chosen ones. If none is chosen, all but complete items pass. */
export function hasChosenStatus(chosen: string, { status }: Pick<ActionItem, 'status'>): boolean {
  return chosen ? isChosen(chosen, status) : status !== 'complete';
}

/** Returns the chosen statuses after a click. "All" clears the others, and another status clears "All". */
export function nextStatuses(before: readonly string[], picked: readonly string[]): string[] {
  return picked.includes(ALL_STATUSES) && !before.includes(ALL_STATUSES)
    ? [ALL_STATUSES]
    : without(picked, ALL_STATUSES);
}
