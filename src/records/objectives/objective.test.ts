import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test('an objective moves between an objective and a key result as its parent', async () => {
  const { store, demo } = await startServices();
  const top = await store.create('objective', { name: 'Pave on time' }).save();
  const keyResult = await store.create('key-result', { title: 'No late trucks', objective: top }).save();

  const child = await store.create('objective', { name: 'Confirm drivers', parent: top }).save();
  expect(top.children).toEqual([child]);

  child.parent = keyResult;
  await child.save();
  expect(top.children).toEqual([]);
  expect(demo.db.get('objectives', child.id).one('parent')?.handle).toBe(`key-results/${keyResult.id}`);
});
