import { driversOf, membersOf } from '@demo/domains/people/members';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { BranchOptions } from './branch-options';
import { BusinessUnitOptions } from './business-unit-options';
import { ClassificationOptions } from './classification-options';
import { CustomerOptions } from './customer-options';
import { DeveloperOptions } from './developer-options';
import { DriverOptions } from './driver-options';
import { MaterialSiteOptions } from './material-site-options';
import { MaterialSupplierOptions } from './material-supplier-options';
import { MaterialTypeOptions } from './material-type-options';
import { TruckerOptions } from './trucker-options';
import { UnitOptions } from './unit-options';
import { UserLoader } from './user-loader';

const idsOf = (records: readonly { id: string }[] = []) => records.map(({ id }) => id).toSorted();

test('every list and search is one that the server knows', async () => {
  const { app, demo } = await startServices();
  demo.db.add('user-credential-classifications', { name: 'Flagger', organization: 'Customer|1' });

  const loads = {
    branches: app.use(BranchOptions).active.load(),
    businessUnits: app.use(BusinessUnitOptions).forBranch('1').load(),
    labor: app.use(ClassificationOptions).labor.load(),
    qualityControl: app.use(ClassificationOptions).qualityControlOfBranch('1').load(),
    allQualityControl: app.use(ClassificationOptions).qualityControl.load(),
    credentials: app.use(ClassificationOptions).credentialsOfCustomer('1').load(),
    businessUnitSearch: app.use(BusinessUnitOptions).search({ broker: '1', q: 'a' }),
    customerSearch: app.use(CustomerOptions).search({ broker: '1' }),
    developers: app.use(DeveloperOptions).forBranch('1').load(),
    weighers: app.use(DeveloperOptions).certifiedWeighersOf('1').load(),
    driverSearch: app.use(DriverOptions).search('a', '1'),
    activeSites: app.use(MaterialSiteOptions).activeInBranch('1').load(),
    supplierSites: app.use(MaterialSiteOptions).forSupplier('1').load(),
    siteSearch: app.use(MaterialSiteOptions).search({ broker: '1', operating_status: 'active' }),
    suppliers: app.use(MaterialSupplierOptions).ofActiveBranches.load(),
    genericTypes: app.use(MaterialTypeOptions).generic.load(),
    supplierTypes: app.use(MaterialTypeOptions).forSupplier('1').load(),
    baseTypes: app.use(MaterialTypeOptions).baseTypesOfBranch('1').load(),
    billableUnits: app.use(UnitOptions).billableUnits.load(),
  };

  for (const [name, load] of Object.entries(loads)) expect(await load, name).not.toHaveLength(0);
});

test('a scope loads once, is forgotten when it fails, and never shows another scope’s records', async () => {
  const { app, demo } = await startServices();
  const truckers = app.use(TruckerOptions);
  const requests = () => demo.requests.filter(({ address }) => address.includes('/truckers')).length;

  expect(await truckers.forBranch(null).load()).toEqual([]);
  expect(requests()).toBe(0);

  demo.faults.add({ path: '/v1/truckers', status: 422, times: 1 });
  await expect(truckers.forBranch('1').load()).rejects.toThrow();

  await truckers.controlledByBranch('1').load();
  await truckers.forBranch('2').load();
  const [first] = await Promise.all([truckers.forBranch('1').load(), truckers.forBranch('1').load()]);

  expect(idsOf(first)).toEqual(idsOf(demo.db.get('brokers', 1).many('truckers')));
  expect(requests()).toBe(4);
});

test('customers are refreshed from the moment that the last successful load began', async () => {
  const { app, demo, clock } = await startServices();
  const customers = app.use(CustomerOptions).forBranch('1');
  const startedAt = clock.now().getTime();

  const release = demo.faults.hold({ path: '/v1/customers' });
  const loading = customers.load();
  clock.advance(60_000);
  release();
  const before = await loading;

  const added = demo.db.add('customers', { 'company-name': 'Aardvark Paving', broker: 1 });
  const after = await customers.reload();
  const since = /updated_at_min\]=([^&]+)/.exec(decodeURIComponent(demo.requests.at(-1)?.address ?? ''))?.[1];

  expect(Date.parse(since ?? '') - startedAt).toBeLessThan(30_000);
  expect(idsOf(after)).toEqual(idsOf([...before, added]));
});

test('drivers and members are those of the organization asked for, although ids repeat across kinds', async () => {
  const { app, demo } = await startServices();
  const trucker = demo.db.get('truckers', 1);

  const drivers = await app.use(DriverOptions).forTrucker('1').load();
  await app.use(UserLoader).forOrganization({ type: 'trucker', id: '1' }).load();
  const people = await app.use(UserLoader).forOrganization({ type: 'material-supplier', id: '1' }).load();

  expect(idsOf(drivers)).toEqual(idsOf(membersOf(trucker)));
  expect(idsOf(drivers.filter(({ isDriver }) => isDriver))).toEqual(idsOf(driversOf(trucker)));
  expect(idsOf(people)).toEqual(idsOf(membersOf(demo.db.get('material-suppliers', 1))));
});

test('a list follows the store: saved records join, unsaved and vanished ones do not', async () => {
  const { app, demo, store } = await startServices();
  const options = app.use(MaterialSupplierOptions);
  const suppliers = options.forBranch('1');
  await suppliers.load();

  const supplier = store.create('material-supplier', { name: 'Zinc Gravel', brokerId: '1' });
  expect(suppliers.value).not.toContain(supplier);

  await supplier.save();
  expect(suppliers.value).toContain(supplier);

  demo.db.get('material-suppliers', supplier.id).remove();
  expect(await options.findRecord(supplier.id)).toBeUndefined();
  expect(suppliers.value).not.toContain(supplier);
});

test('the retired trailer is listed but not offered', async () => {
  const { app, demo } = await startServices();
  const { id } = demo.db.add('trailer-classifications', {
    name: 'Old Tandem',
    abbreviation: '4_axle_tandem',
  });
  const options = app.use(ClassificationOptions);

  expect(idsOf(await options.allTrailers.load())).toContain(id);
  expect(idsOf(options.offeredTrailers.value)).not.toContain(id);
});

test('a deactivated weigher is not offered, even when it is held', async () => {
  const { app, demo, store } = await startServices();
  const active = demo.db.where('developer-certified-weighers', { developer: 1 });
  const retired = demo.db.add('developer-certified-weighers', { developer: 1, user: 2, 'is-active': false });
  await store.find('developer-certified-weigher', retired.id);

  expect(idsOf(await app.use(DeveloperOptions).certifiedWeighersOf('1').load())).toEqual(idsOf(active));
});

test('a type of service is found by its name, and asked for only once', async () => {
  const { app, demo } = await startServices();
  const find = (name: string) => app.use(UnitOptions).findServiceType(name);

  const found = await find('Transportation');
  expect(found?.name).toBe('Transportation');
  expect(await find('No such type')).toBeUndefined();

  const requestCount = demo.requests.length;
  expect(await find('Transportation')).toBe(found);
  expect(demo.requests).toHaveLength(requestCount);
});

test('a former member who joins again is listed at once', async () => {
  const { app, demo, store } = await startServices();
  const { id: userId } = demo.db.add('users', { name: 'Ana Again' });
  const former = demo.db.add('customer-memberships', { user: userId, organization: 'Customer|1' });
  await store.find('user', userId, { include: 'memberships.organization' });
  former.remove();

  const list = app.use(UserLoader).forOrganization({ type: 'customer', id: '1' });
  expect(idsOf(await list.load())).not.toContain(userId);

  const organization = await store.find('customer', '1');
  await store.create('customer-membership', { userId, organization }).save();
  expect(idsOf(await list.load())).toContain(userId);
});
