import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { defaultDensity } from './default-density';
import { sortedJobProductionPlanMaterialTypes } from './sorted-job-production-plan-material-types';

test('materials follow the segments, with unused ones last and ties left as they were', () => {
  const segments = [
    { materialTypeId: 'a', sequenceIndex: 2 },
    { materialTypeId: 'b', sequenceIndex: 0 },
    { materialTypeId: null, sequenceIndex: 1 },
  ];
  const materials = ['x', 'a', null, 'b', 'a'].map((materialTypeId, index) => ({ materialTypeId, index }));

  expect(sortedJobProductionPlanMaterialTypes(segments, materials).map(({ index }) => index)).toEqual([
    3, 1, 4, 0, 2,
  ]);
});

test.each([
  [{ default_lbs_per_cubic_ft: '150.0' }, [110], 150],
  [{}, [110, null, 95], 95],
  [{}, [null], 145],
])('the density with meta %j and materials of %j is %d', (meta, densities, expected) => {
  const materials = densities.map((lbsPerCubicFoot) => ({ materialType: { lbsPerCubicFoot } }));

  expect(
    defaultDensity({ meta, jobProductionPlanSegments: [], jobProductionPlanMaterialTypes: materials }),
  ).toBe(expected);
});

test("a new plan site takes the site's own ticket maker unless one is chosen", async () => {
  const { store } = await startServices();
  const values = { jobProductionPlanId: '1', materialSite: await store.find('material-site', '3') };

  const usual = await store.create('job-production-plan-material-site', values).save();
  const chosen = await store
    .create('job-production-plan-material-site', { ...values, defaultTicketMaker: 'user' })
    .save();

  expect([usual.defaultTicketMaker, chosen.defaultTicketMaker]).toEqual(['material_site', 'user']);
});

test('drivers write the tickets of a material that its site lists', async () => {
  const { store } = await startServices();
  const plan = await store.find('job-production-plan', '1', {
    include: 'job-production-plan-material-types,job-production-plan-material-sites',
  });
  const [listed, other] = plan.jobProductionPlanMaterialTypes;

  for (const site of plan.jobProductionPlanMaterialSites)
    site.userTicketMakerMaterialTypeIds = [listed?.materialTypeId ?? ''];

  expect([listed?.isUserTicketMaker, other?.isUserTicketMaker]).toEqual([true, false]);
});

test.each(['lineup-view-only', 'job-production-plan.schedule'] as const)(
  'a material of %s that is loaded again has the plant that a colleague has chosen since',
  async (folder) => {
    const { store, demo } = await startServices();
    const row = demo.db.get('job-production-plan-material-types', 1);
    const material = await store.find(`${folder}.job-production-plan-material-type`, row.id);
    const plant = demo.db.add('material-sites', { name: 'East Plant' });

    row.set({ 'material-site': plant });
    await material.reloadTask.perform();
    expect(store.peek(`${folder}.material-site`, plant.id)?.name).toBe('East Plant');
    expect(material.materialSiteId).toBe(plant.id);
  },
);
