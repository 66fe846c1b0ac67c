import type { Row, Values } from '@demo/database/row';
import type { Context } from '@demo/engine/context';
import { type Resource, resource } from '@demo/engine/resource';
import { underscore } from '@lib/text/casing';

const VERSIONED = [
  'job-production-plans',
  'job-schedule-shifts',
  'job-production-plan-segments',
  'job-production-plan-material-types',
];

/** The history of edits that a plan's activity feed shows. */
export const versions = VERSIONED.map(versioned);

/** Keeps the edits of a type, and sends them as `version_changes`. */
export function versioned(type: string): Resource {
  return resource(type, {
    meta: { version_changes: versionsOf },
    onCreate: (row, context) => addVersion(row, context, 'create', {}),
    onUpdate: recordUpdate,
  });
}

/** Changes a row and adds the change to its history. Use it where a rule edits a plan for a user, because `set` leaves no history. */
export function setWithVersion(row: Row, values: Values, context: Context): void {
  const previous = Object.fromEntries(Object.keys(values).map((key) => [key, row.get(key)]));

  row.set(values);
  recordUpdate(row, context, previous);
}

function recordUpdate(row: Row, context: Context, previous: Values): void {
  const changes = changesOf(row, previous);
  if (Object.keys(changes).length > 0) addVersion(row, context, 'update', changes);
}

function versionsOf(row: Row): unknown[] {
  const stored = row.get('_versions');
  return Array.isArray(stored) ? stored : [];
}

function addVersion(row: Row, { user, calendar }: Context, event: string, changes: object): void {
  const earlier = versionsOf(row);
  const id = `${row.handle}/${earlier.length + 1}`;

  row.set({
    _versions: [...earlier, { id, event, at: calendar.now, user: { name: user.text('name') }, changes }],
  });
}

/** Returns the changed attributes. A blank value that is sent as false or "" counts as unchanged. */
function changesOf(row: Row, previous: Values): Record<string, unknown[]> {
  return Object.fromEntries(
    Object.entries(previous)
      .filter(([key]) => key !== 'updated-at' && row.schema.attributes.has(key))
      .map(([key, before]) => [underscore(key), [before ?? null, row.get(key)]] as const)
      .filter(([, pair]) => pair.some(Boolean) && pair[0] !== pair[1])
      .map(([key, pair]) => [key, [...pair]]),
  );
}

/** The first version of a seeded row, which no request has created. */
export const createdBy = (user: Row, at: string) => ({
  id: `${user.handle}/${at}`,
  event: 'create',
  at,
  user: { name: user.text('name') },
  changes: {},
});
