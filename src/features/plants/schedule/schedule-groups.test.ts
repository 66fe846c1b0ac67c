import { expect, test } from 'vitest';
import {
  materialLines,
  materialTypeTotals,
  plansByDemand,
  quantitiesOf,
  type ScheduledPlan,
  uniqueMaterials,
} from './schedule-groups';

const TON = { name: 'Ton', abbreviation: 'ton' };

const line = (materialTypeId: string, quantity: number, unitOfMeasure = TON) => ({
  materialType: { id: materialTypeId },
  materialSite: { id: '1' },
  materialSiteId: '1',
  quantity,
  unitOfMeasure,
  startSiteKind: 'material_site',
  jobProductionPlanMaterialTypeQualityControlRequirements: [],
});

const plan = (id: string, values: Partial<ScheduledPlan>): ScheduledPlan => ({
  id,
  status: 'approved',
  isOnHold: null,
  jobName: id,
  jobNumber: null,
  customer: null,
  startSite: { isMaterialSite: true },
  jobProductionPlanSegments: [],
  jobProductionPlanMaterialTypes: [],
  ...values,
});

test('a day’s materials are listed in their own units, and only their tons are added up', () => {
  const quantities = quantitiesOf(
    plan('a', {
      jobProductionPlanSegments: [line('12', 100), line('12', 50)],
      jobProductionPlanMaterialTypes: [
        line('12', 150),
        line('3', 40, { name: 'Load', abbreviation: 'load' }),
        line('3', 25),
      ],
    }),
  );

  expect(uniqueMaterials(quantities)).toEqual([
    { materialType: { id: '3' }, quantity: 40, unit: 'load' },
    { materialType: { id: '3' }, quantity: 25, unit: 'ton' },
    { materialType: { id: '12' }, quantity: 150, unit: 'ton' },
  ]);
  expect(materialTypeTotals(materialLines(quantities)).map(({ tons }) => tons)).toEqual([-150, -25]);
});

test('a material of a plan without a start site counts for its site, but in no direction', () => {
  const lines = materialLines(
    quantitiesOf(plan('a', { startSite: null, jobProductionPlanMaterialTypes: [line('3', 40)] })),
  );

  expect(lines.map(({ quantity, signedTons }) => [quantity, signedTons])).toEqual([[40, 0]]);
  expect(materialTypeTotals(lines)).toEqual([]);
});

test('the plan that moves the most comes first, and equals keep their order', () => {
  const quantities = [
    ['a', 10],
    ['b', 30],
    ['c', 10],
  ].flatMap(([id, tons]) =>
    quantitiesOf(plan(String(id), { jobProductionPlanSegments: [line('3', Number(tons))] })),
  );

  expect(plansByDemand(quantities).map((each) => each.plan.id)).toEqual(['b', 'a', 'c']);
});
