import { ALL_RECORD_TYPES } from '@app/record-types/all-record-types';
import { RecordCatalog } from '@core/store/record-catalog';
import { expect, test } from 'vitest';
import { declaredTypes } from '../generate/record-types';

test('a build registers the record types that the glob finds', () => {
  const { schemas } = new RecordCatalog(ALL_RECORD_TYPES);

  expect([...declaredTypes().keys()].toSorted()).toEqual(schemas.map(({ name }) => name).toSorted());
});
