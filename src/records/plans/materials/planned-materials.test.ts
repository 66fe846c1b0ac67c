import { expect, test } from 'vitest';
import { plannedMaterials } from './planned-materials';

const TON = { name: 'Ton', abbreviation: 'ton' };
const LOAD = { name: 'Load', abbreviation: 'load' };

const usage = (id: string, quantity: number | null, startSiteType?: string) => ({
  materialType: { id, startSiteType },
  materialSite: { id: '1' },
  materialSiteId: '1',
  quantity,
});
const segment = (id: string, quantity: number | null, startSiteKind: string | null = 'material_site') => ({
  ...usage(id, quantity),
  startSiteKind,
});
const material = (
  id: string,
  quantity: number,
  unitOfMeasure: typeof TON | null = TON,
  startSiteType?: string,
) => ({
  ...usage(id, quantity, startSiteType),
  unitOfMeasure,
});

test('a material counts only where no segment has tons of its type, and neither loads nor what has no unit are tons', () => {
  const planned = plannedMaterials({
    jobProductionPlanSegments: [segment('12', 100), segment('12', 50), segment('7', null)],
    jobProductionPlanMaterialTypes: [
      material('12', 900),
      material('7', 20),
      material('3', 40, LOAD),
      material('4', 15, null),
    ],
  });

  expect(
    planned.map(({ materialType, quantity, unit, tons }) => [materialType.id, quantity, unit, tons]),
  ).toEqual([
    ['12', 100, 'ton', 100],
    ['12', 50, 'ton', 50],
    ['7', 20, 'ton', 20],
    ['3', 40, 'load', 0],
    ['4', 15, '', 0],
  ]);
});

test.each([
  ['from a second plant counts, too', '1', {}, ['1', '2']],
  ['does not count if a segment without a site may take it from there', null, {}, [null]],
  ['from a second plant does not count if segments count by type', '1', { isByType: true }, ['1']],
])('a material %s', (_name, materialSiteId, options, siteIds) => {
  const plan = {
    jobProductionPlanSegments: [{ ...segment('12', 600), materialSiteId }],
    jobProductionPlanMaterialTypes: [material('12', 600), { ...material('12', 200), materialSiteId: '2' }],
  };
  const planned = plannedMaterials(plan, options);

  expect(planned.map((each) => each.materialSiteId)).toEqual(siteIds);
});

test.each([
  ['asphalt of a plan whose trucks start at the job', 'MaterialSite', false, 'outbound', -900],
  ['millings of a plan whose trucks start at the plant', 'JobSite', true, 'inbound', 900],
  ['a type that does not say, with trucks from the plant', undefined, true, 'outbound', -900],
  ['a type that does not say, with trucks from the job', undefined, false, 'unknown', 0],
])('%s', (_name, startSiteType, isMaterialSite, direction, signedTons) => {
  const [planned] = plannedMaterials({
    startSite: { isMaterialSite },
    jobProductionPlanSegments: [],
    jobProductionPlanMaterialTypes: [material('3', 900, TON, startSiteType)],
  });

  expect(planned).toMatchObject({ direction, signedTons });
});
