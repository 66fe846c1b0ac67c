import type { RecordOf } from '@core/store/record-types';

/** The fields that an incident shares with the incidents that were split from it. Some types lack some of them. */
const SHARED_FIELDS = [
  'startAt',
  'endAt',
  'kind',
  'description',
  'createdByBot',
  'natures',
  'severity',
  'didStopWork',
];

/** Returns the values for a new incident that is split from this one. */
export function sharedValuesOf(incident: RecordOf<'incident'>): object {
  const names = SHARED_FIELDS.filter((name) => incident.recordSchema.fields.has(name));

  return Object.fromEntries(names.map((name) => [name, incident.getValue(name)]));
}

/** Returns the unsaved changes that also make sense for incidents that were split from this one. */
export function sharedEditsOf(incident: RecordOf<'incident'>): object {
  const edits = Object.entries(incident.changedAttributes());

  return Object.fromEntries(
    edits.filter(([name]) => SHARED_FIELDS.includes(name)).map(([name, [, edited]]) => [name, edited]),
  );
}
