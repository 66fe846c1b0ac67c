/*
 * Sends the seeded rows on a round trip: a row becomes a wire resource, the store loads it as a
 * record, and the record is saved. The PATCH body that the demo server logged is then compared
 * with the row. Differences collect in a set of sentences, so one run reports each kind of loss
 * once instead of stopping at the first.
 */
import { ALL_RECORD_TYPES } from '@app/record-types/all-record-types';
import { RecordCatalog } from '@core/store/record-catalog';
import type { RecordSchema } from '@core/store/record-schema';
import type { OutgoingResource, WireResource } from '@data/server/document';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import type { Row } from './database/row';

const fullTypes = new RecordCatalog(ALL_RECORD_TYPES).schemas.filter(
  (schema) => !schema.isCopy && !schema.isAbstract,
);

function resourceOf(row: Row): WireResource {
  const attributes = [...row.schema.attributes.keys()].map((key) => [key, row.get(key)] as const);
  const relationships = [...row.schema.relationships.values()]
    .filter(({ isMany }) => !isMany)
    .map(({ key }) => {
      const related = row.one(key);
      return [key, { data: related ? { type: related.type, id: related.id } : null }] as const;
    });

  const resource = {
    type: row.type,
    id: row.id,
    attributes: Object.fromEntries(attributes),
    relationships: Object.fromEntries(relationships),
  };
  // Detaches object values from the row, so a record that edits them cannot alter what it is
  // compared with.
  return structuredClone(resource);
}

/** The server takes a decimal or an id as text or as a number, and an instant in any zone. */
function comparable(value: unknown): string {
  // The replacer also reaches nested values. "12.50" and 12.5 both become 12.5, and 16:00Z and
  // 12:00-04:00 on one day become the same number of milliseconds.
  return JSON.stringify(value, (_key, item: unknown) => {
    if (typeof item !== 'string') return item;
    if (/^-?\d+(\.\d+)?$/.test(item)) return Number(item);
    return /^\d{4}-\d\d-\d\dT/.test(item) ? Date.parse(item) : item;
  });
}

/** Returns the values that a save would change. A save may leave a value out, but must not send a different one. */
function lossesOf(row: Row, schema: RecordSchema, loaded: object, sent: Partial<OutgoingResource>): string[] {
  // Only values that are really stored count. A field that is null in the row has nothing to lose.
  const seeded = schema.attributes.filter(
    ({ wireKey, declared }) => !declared.clientOnly && row.stored[wireKey] != null,
  );

  // Finds fields that the record dropped on loading. A save could simply leave them out, and the
  // next check would accept that.
  const unread = seeded.filter(({ name }) => Reflect.get(loaded, name) == null && name !== 'fcmPushToken');
  const changed = seeded.filter(({ wireKey }) => {
    const value = sent.attributes?.[wireKey];
    return value !== undefined && comparable(value) !== comparable(row.get(wireKey));
  });
  const relinked = Object.entries(sent.relationships ?? {}).filter(([key, entry]) => {
    // Turns a single link, a list or null into a list of ids. Null gives no ids, which matches a
    // row without a link. The order of a list counts.
    const ids = [entry?.data ?? []].flat().map(({ id }) => id);
    return (
      ids.join() !==
      row
        .many(key)
        .map(({ id }) => id)
        .join()
    );
  });

  return [
    ...unread.map(({ wireKey }) => `${row.type} do not load their ${wireKey}`),
    ...changed.map(({ wireKey }) => `${row.type} save another ${wireKey}`),
    ...relinked.map(([key]) => `${row.type} save another ${key}`),
  ];
}

test('every seeded resource loads into its record and saves back without loss', async () => {
  const { store, demo } = await startServices();
  // Only what is sent counts here, so the server does not apply the saves.
  demo.faults.add({ method: 'PATCH', status: 204 });

  const losses = new Set<string>();
  const checked = new Set<string>();

  for (const schema of fullTypes) {
    // Keeps a row of another type from being judged by this schema's attributes.
    for (const row of demo.db.all(schema.wireType).filter(({ type }) => type === schema.wireType)) {
      for (const record of store.push({ data: resourceOf(row) })) {
        await record.save();

        // The save has been awaited, so the newest PATCH is its own. If it sent none, reading
        // `data.id` below throws and the test fails.
        const save = demo.requests.findLast(({ method }) => method === 'PATCH');
        const { data } = (save?.body ?? {}) as {
          data: OutgoingResource;
        };
        expect(data.id).toBe(row.id);
        for (const loss of lossesOf(row, schema, record, data)) losses.add(loss);
        checked.add(row.type);
      }
    }
  }

  expect([...losses]).toEqual([]);
  // Without any rows there would be no losses either, so this makes sure that rows were checked.
  expect([...checked]).toEqual(expect.arrayContaining(['users', 'brokers', 'trucker-memberships']));
});
