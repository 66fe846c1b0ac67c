import type { RecordOf } from '@core/store/record-types';
import { startServices } from '@testing/start-services';
import { expect, it } from 'vitest';

type Copy = 'material-load-out-rate.material-type';

it.each([
  [{}, []],
  [{ url: 'https://stone.example.com', phoneNumber: '(630) 555-0100' }, []],
  [{ url: 'stone.example.com' }, ['must include http:// or https://']],
  [{ phoneNumber: '555' }, ['This field must be a valid phone number']],
])('validates a supplier with %o', async (values, messages) => {
  const { store } = await startServices();

  expect(store.create('material-supplier', { name: 'Stone Co', ...values }).validations.messages).toEqual(
    messages,
  );
});

it("shows a supplier's own logo before the server's, even a cleared one", async () => {
  const { store } = await startServices();
  const supplier = store.create('material-supplier');
  expect(supplier.logoSvgValue).toBeUndefined();

  supplier.mergeMeta({ logo_svg: '<svg/>' });
  expect(supplier.logoSvgValue).toBe('<svg/>');

  supplier.logoSvgValue = null;
  expect(supplier.logoSvgValue).toBeNull();
});

it('refuses a material name that the supplier already has beneath that parent', async () => {
  const { store } = await startServices();
  const [existing] = await store.query('material-type', {
    filter: { name: 'N50 Surface 9.5 mm' },
    include: 'parent-material-type',
  });
  const { name, parentMaterialType } = existing ?? {};
  expect(existing).toMatchObject({
    fullyQualifiedName: 'Asphalt Mixture:Surface:N50 Surface 9.5 mm',
    category: 'Asphalt Mixture',
  });

  const twin = store.create('material-type', { name, parentMaterialType, materialSupplierId: '1' });
  await twin.validations.validate();

  expect(twin.validations.messages).toEqual(['This field must be unique.']);
});

it('gives each component of a mix its share and its material', async () => {
  const { store } = await startServices();
  const design = await store.find('material-mix-design', '1');
  await design.waitForMaterialTypeLoadingCompletionTask.perform();

  expect(design.components.map(({ materialType, percentage }) => [materialType?.name, percentage])).toEqual([
    ['CA-7 Clean Stone', 0.45],
    ['FA-2 Sand', 0.345],
    ['Millings', 0.15],
    ['PG 64-22', 0.055],
  ]);
});

it('sends the sites of a mix design match by their ids', async () => {
  const { store, demo } = await startServices();
  const { id } = await store
    .create('material-mix-design-match', {
      materialTypeId: '3',
      materialSiteIds: ['1', '2'],
      asOf: new Date(0),
    })
    .save();

  expect(
    demo.db
      .get('material-mix-design-matches', id)
      .many('material-sites')
      .map((site) => site.id),
  ).toEqual(['1', '2']);
});

it('loads the light copies for pickers with their supplier and branch', async () => {
  const { store } = await startServices();
  const site = await store.find('material-sites-list.material-site', '1', { include: 'material-supplier' });
  const option = await store.find('material-type-options-service.material-site', '6', {
    include: 'material-supplier,supply-material-types',
  });

  expect([site.nameWithMaterialSupplier, site.brokerId]).toEqual([
    'North Aurora Asphalt Plant: Kestrel Asphalt Products: #11',
    '1',
  ]);
  expect([option.brokerId, option.supplyMaterialTypes.length]).toEqual(['2', 2]);
});

it('lists the types above a material, from the base type down', async () => {
  const { store } = await startServices();
  const type = (displayName: string, parentMaterialType = null as RecordOf<Copy> | null) =>
    store.create('material-load-out-rate.material-type', { displayName, parentMaterialType });
  const fine = type('Fine', type('Surface', type('Asphalt')));

  const tree = await fine.getParentMaterialTypeTreeTask.perform();
  expect(tree.map(({ displayName }) => displayName)).toEqual(['Asphalt', 'Surface', 'Fine']);
});
