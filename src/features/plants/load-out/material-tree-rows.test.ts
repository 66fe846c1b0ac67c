import { expect, test } from 'vitest';
import { materialTreeRows } from './material-tree-rows';

const type = (id: string, name: string) => ({
  id,
  baseQualifiedName: name.split(':')[0],
  fullyQualifiedName: name,
  shortNameForPlantView: name.split(':').at(-1) ?? '',
});

const load = (material_type_id: number, quantity: string) => ({
  at: '2031-03-04T08:00Z',
  quantity,
  material_type_id,
  material_site_id: 1,
  start_site_type: 'JobSite' as const,
});

test('a base material adds up its mixes’ whole tons, and stands alone when it is planned itself', () => {
  const rows = materialTreeRows(
    [
      { materialType: type('1', 'Asphalt:Surface'), signedQuantity: -100 },
      { materialType: type('2', 'Asphalt:Binder'), signedQuantity: -50 },
      { materialType: type('1', 'Asphalt:Surface'), signedQuantity: -20 },
      { materialType: type('3', 'Millings'), signedQuantity: 30 },
    ],
    [load(1, '10.6'), load(2, '5.7'), load(3, '7.5')],
  );

  expect(rows.map((row) => [row.materialTypeName, row.signedQuantity, row.acceptedQuantity])).toEqual([
    ['Asphalt', -170, 15],
    ['Surface', -120, 10.6],
    ['Binder', -50, 5.7],
    ['Millings', 30, 7.5],
  ]);
});
