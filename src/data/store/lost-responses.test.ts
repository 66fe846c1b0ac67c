import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { holdsAll } from '../persistence/known-again';
import { saveValues } from '../persistence/save-values';

test.each([
  ['an attribute', { name: 'Elm Street' }],
  ['a relationship', { customerId: '2' }],
])(
  'an update of %s succeeds if the server has saved it, although the response was lost',
  async (_, values) => {
    const { store, demo } = await startServices({ as: 'planner' });
    const site = await store.find('job-site', '1');
    demo.faults.add({ method: 'PATCH', drop: 'response', times: 1 });

    await saveValues(site, values);
    expect(site).toMatchObject(values);
    expect(site.hasDirtyAttributesOrRelationships).toBe(false);
  },
);

test('a save without values, after which the server works out totals, is sent again if it may not have arrived', async () => {
  const { store, demo } = await startServices({ as: 'planner' });
  const card = await store.find('time-card', '1');
  demo.faults.add({ method: 'PATCH', drop: true, times: 1 });

  await card.save();
  const saves = demo.requests.filter(({ method }) => method === 'PATCH');
  expect(saves.map(({ status }) => status)).toEqual([undefined, 200]);
});

test('a deletion succeeds although the response was lost', async () => {
  const { store, demo } = await startServices({ as: 'planner' });
  const { id } = demo.db.add('job-sites', { customer: 1, name: 'Elm Street' });
  const site = await store.find('job-site', id);
  demo.faults.add({ method: 'DELETE', drop: 'response', times: 1 });

  await site.destroyRecord();
  expect(site.isDeleted).toBe(true);
  expect(demo.db.find('job-sites', id)).toBeUndefined();
});

test('a value that the server leaves out does not count as saved, even if it was cleared', () => {
  const sent = { type: 'job-sites', attributes: { address: null }, relationships: {} };

  expect(holdsAll({ type: 'job-sites', id: '1', attributes: {} }, sent)).toBe(false);
  expect(holdsAll({ type: 'job-sites', id: '1', attributes: { address: null } }, sent)).toBe(true);
});
