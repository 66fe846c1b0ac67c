import type { RecordOf } from '@core/store/record-types';
import { spawn } from '@core/tasks/spawn';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { materialLineage } from './material-lineage';

const lineageOf = (type: RecordOf<'material-type'>) => spawn(type, () => materialLineage(type));

test('a material type follows the types above it, and a type in its own line ends it', async () => {
  const { store } = await startServices();
  const base = store.create('material-type', { name: 'Asphalt' });
  const surface = store.create('material-type', { name: 'Surface', parentMaterialType: base });
  const fine = store.create('material-type', { name: 'Surface N50', parentMaterialType: surface });

  expect(await lineageOf(fine)).toEqual([base, surface, fine]);
  expect(await lineageOf(base)).toEqual([base]);

  base.parentMaterialType = fine;
  expect(await lineageOf(fine)).toEqual([base, surface, fine]);
});
