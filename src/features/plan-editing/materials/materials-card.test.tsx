import { screen } from '@testing-library/react';
import { startWithPlan } from '@testing/start-with-plan';
import { assert, expect, test } from 'vitest';
import { MaterialsCard } from './materials-card';
import { materialName } from './plan-material';

test('before the last material of the start site is removed, the user reads what goes with it', async () => {
  const { show, user, plan, materials, row } = await startWithPlan();
  const [material, ...others] = materials;
  assert(material);
  for (const segment of row.many('job-production-plan-segments')) segment.remove();
  await plan.reloadRelationship('jobProductionPlanSegments');
  for (const other of others) await other.destroyRecord();
  expect(plan.startSite).toBe(material.materialSite);

  show(<MaterialsCard plan={plan} />);
  await user.click(await screen.findByRole('button', { name: /^More actions for/ }));
  await user.click(await screen.findByRole('menuitem', { name: 'Remove' }));
  expect(
    await screen.findByRole('alertdialog', { name: `Remove ${materialName(material)}?` }),
  ).toHaveTextContent('The plan will start at its job site');
});
