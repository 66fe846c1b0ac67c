import { ALL_RECORD_TYPES } from '@app/record-types/all-record-types';
import { RecordCatalog } from '@core/store/record-catalog';
import { Masking } from '@data/masking/masking';
import { MODELS_TO_MOCK } from '@data/masking/models-to-mock';
import { LocalSettings } from '@platform/storage/local-settings';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

/** The fields with the private values. The test then looks for these values in all fields. */
const PRIVATE_FIELDS = {
  users: ['name', 'email-address', 'mobile-number'],
  brokers: ['company-name', 'company-address'],
  customers: ['company-name', 'company-address'],
  truckers: ['company-name', 'company-address'],
  developers: ['name'],
  'material-suppliers': ['name'],
  'material-sites': ['name', 'address'],
  'job-sites': ['name', 'address'],
  'job-production-plans': ['job-name'],
  projects: ['name'],
};

test('while private information is hidden, no field of the company holds a real name, contact or address', async () => {
  const { app, demo } = await startServices();
  const { db } = demo;
  app.use(LocalSettings).setSetting(null, 'isHidingPrivateInformation', true);
  const masking = app.use(Masking);
  await masking.prepare();

  const secrets = Object.entries(PRIVATE_FIELDS)
    .flatMap(([type, keys]) => db.all(type).flatMap((row) => keys.map((key) => row.text(key))))
    .filter(Boolean);

  const leaks = new Set<string>();
  for (const row of db.schema.types.flatMap(({ type }) => db.all(type).slice(0, 30))) {
    const real = Object.fromEntries([...row.schema.attributes.keys()].map((key) => [key, row.get(key)]));
    const { attributes = {} } = masking.mask({ type: row.type, id: row.id, attributes: real });

    for (const [key, value] of Object.entries(attributes)) {
      // An invented value may by chance be somebody's real name.
      const text = JSON.stringify(value ?? null, (_key, item: unknown) =>
        typeof item === 'string' && masking.isFake(item) ? '' : item,
      );
      if (secrets.some((secret) => text.includes(secret))) leaks.add(`${row.type}.${key}`);
    }
  }

  // Written texts are not masked. The screens that show these tables mask the values deep within them.
  expect([...leaks].toSorted()).toEqual([
    'job-production-plan-inspectable-summaries.material-transactions',
    'job-production-plan-recaps.markdown',
  ]);
});

test('every key that is masked for one type is an attribute of that type', () => {
  const { schemas } = new RecordCatalog(ALL_RECORD_TYPES);
  const declared = new Set(
    schemas.flatMap(({ wireType, attributes }) => attributes.map(({ wireKey }) => `${wireType}.${wireKey}`)),
  );
  const masked = Object.entries(MODELS_TO_MOCK).flatMap(([type, kinds]) =>
    Object.keys(kinds).map((key) => `${type}.${key}`),
  );

  expect(masked.filter((key) => !declared.has(key))).toEqual([]);
});
