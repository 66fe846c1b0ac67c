import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { waitFor } from '@testing-library/react';
import { startServices } from '@testing/start-services';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { zoneOf } from './zone-of';

test('what names no zone has its site’s, its owner’s or its branch’s, whichever zone the device is in', async () => {
  const { app, store, demo } = await startServices();
  const { db } = demo;
  db.get('brokers', 1).set({ 'default-time-zone-id': 'America/Denver' });
  db.get('job-sites', 1).set({ 'address-time-zone-id': 'America/Phoenix' });
  db.get('customers', 1).set({ 'default-time-zone-id': 'America/New_York' });
  const machine = db.add('equipments', { organization: db.get('customers', 1) });

  app.use(NavHierarchy).branch = await store.find('broker', '1');
  const site = await store.find('job-site', '1');
  const resource = await store.find('equipment', machine.id, { include: 'organization' });

  const zones = [
    store.create('job-production-plan', { jobSiteId: site.id }),
    store.create('resource-unavailability', { resource }),
    store.create('resource-unavailability'),
    store.create('lineup'),
    store.create('equipment-movement-requirement'),
    store.create('certification'),
  ].map(zoneOf);

  const branch = 'America/Denver';
  expect(zones).toEqual(['America/Phoenix', 'America/New_York', branch, branch, branch, branch]);
});

test('on pages that belong to nobody, the user’s own branch gives the zone, not the platform', async () => {
  const { app, store } = await startSession({
    as: 'planner',
    prepare: ({ db }) => db.get('brokers', 1).set({ 'default-time-zone-id': 'America/New_York' }),
  });

  await waitFor(() => expect(zoneOf(store.create('lineup'))).toBe('America/New_York'));
  expect(app.use(NavHierarchy).branch).toBeNull();
});
