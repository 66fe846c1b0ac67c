import { RecordCatalog } from '@core/store/record-catalog';
import type { RelationshipField } from '@core/store/relationship-field';
import { BaseModel } from '@data/records/base-model';
import { RecordTypeLoader } from '@data/store/record-type-loader';
import { Store } from '@data/store/store';
import { platformApp } from '@testing/platform-app';
import { expect, test } from 'vitest';
import { ALL_RECORD_TYPES } from './all-record-types';
import { provideRecordTypes } from './provide-record-types';
import { SESSION_RECORD_TYPES } from './session-record-types';

const catalog = new RecordCatalog(ALL_RECORD_TYPES);

function faultsOf(field: RelationshipField): string[] {
  const { inverse } = field.declared;

  return field.targets.flatMap((target) => {
    if (!catalog.has(target)) return `points at "${target}", which does not exist`;
    // The inverse of a copied field exists only if the other record type is copied too.
    if (!inverse || field.owner.isCopy || field.owner.isAbstract) return [];

    const family = catalog.schemas.filter(({ kinds }) => kinds.includes(target));
    if (family.some((schema) => field.inverseOn(schema))) return [];
    return `names the inverse ${target}.${inverse}, which is missing or does not point back`;
  });
}

test('every target and every inverse exists', () => {
  const fields = catalog.schemas.flatMap((schema) => schema.relationships);
  const faults = fields.flatMap((field) =>
    faultsOf(field).map((fault) => `${field.owner.name}.${field.name} ${fault}`),
  );

  expect(faults).toEqual([]);
});

test('no field hides a member of the base record', () => {
  const hiding = catalog.schemas.flatMap(({ name, fields }) =>
    [...fields.keys()].filter((field) => field in BaseModel.prototype).map((field) => `${name}.${field}`),
  );

  expect(hiding).toEqual([]);
});

test('the session types are whole without the others', () => {
  for (const schema of new RecordCatalog(SESSION_RECORD_TYPES).schemas) {
    const whole = catalog.schema(schema.name);
    const missing = whole.kinds.filter((kind) => catalog.has(kind) && !schema.kinds.includes(kind));

    expect([schema.name, ...missing, ...schema.fields.keys()]).toEqual([whole.name, ...whole.fields.keys()]);
  }
});

test('an application starts with the session types and loads the others when asked', async () => {
  const { app } = platformApp();
  provideRecordTypes(app);
  expect(app.use(Store).catalog.schemas).toHaveLength(SESSION_RECORD_TYPES.length);

  await app.use(RecordTypeLoader).loadAll();
  expect(app.use(Store).catalog.schemas).toHaveLength(catalog.schemas.length);
});
