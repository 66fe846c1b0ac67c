import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test('a cost item knows the root of its resource class only once the way up is loaded', async () => {
  const { store, demo } = await startServices();
  const root = demo.db.add('project-resource-classifications', { name: 'Equipment' });
  const leaf = demo.db.add('project-resource-classifications', { name: 'Pavers', parent: root });
  demo.db.get('project-phase-cost-items', 1).set({ 'project-resource-classification': leaf });

  const item = await store.find('project-phase-cost-item', '1', {
    include: 'project-resource-classification',
  });
  expect(item.ultimateResourceClassification).toBeUndefined();
  expect(item.resourceClassificationIds).toEqual([leaf.id, root.id]);

  await store.find('project-resource-classification', root.id);
  expect(item.ultimateResourceClassification?.fullClassificationName).toBe('Equipment');
});
