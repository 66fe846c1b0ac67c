import { MaterialTypeOptions } from '@records/option-lists/material-type-options';
import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startWithPlan } from '@testing/start-with-plan';
import { assert, expect, test, vi } from 'vitest';
import { MaterialDialog } from './editor/material-dialog';
import { MaterialSitesCard } from './material-sites-card';
import { MaterialsCard } from './materials-card';
import { materialName } from './plan-material';
import { RequiresMaterials } from './requires-materials';

test('the last material of the start site can be removed with its site, or without', async () => {
  const { show, user, plan, materials, row } = await startWithPlan();
  const [material, ...others] = materials;
  assert(material);
  for (const segment of row.many('job-production-plan-segments')) segment.remove();
  await plan.reloadRelationship('jobProductionPlanSegments');
  for (const other of others) await other.destroyRecord();
  expect(plan.startSite).toBe(material.materialSite);

  show(
    <>
      <MaterialsCard plan={plan} />
      <MaterialSitesCard plan={plan} />
    </>,
  );
  await user.click(await screen.findByRole('button', { name: /^More actions for/ }));
  await user.click(await screen.findByRole('menuitem', { name: 'Remove' }));
  expect(
    await screen.findByRole('alertdialog', { name: `Remove ${materialName(material)}?` }),
  ).toHaveTextContent('the plan will start at its job site');

  await user.click(screen.getByRole('button', { name: 'Remove and Keep Site' }));
  await screen.findByText('No materials');
  expect(plan.startSite).toBe(material.materialSite);

  await waitFor(() => expect(screen.getByRole('button', { name: 'Remove' })).toBeEnabled());
  await user.click(screen.getByRole('button', { name: 'Remove' }));
  await waitFor(() => expect(plan.startSite).toBe(plan.jobSite));
});

test('before materials are switched off, the user reads that the segments go on counting', async () => {
  const { show, user, plan } = await startWithPlan();
  show(<RequiresMaterials plan={plan} />);

  await user.click(screen.getByRole('switch', { name: 'Requires materials' }));
  expect(await screen.findByRole('alertdialog')).toHaveTextContent('segments stay');
});

test("the project's materials are offered without archived or unavailable ones, and without plants that have closed", async () => {
  const { app, show, user, plan, row, demo } = await startWithPlan();
  const { db } = demo;
  const project = db.add('projects', { name: 'Ring Road', broker: 1 });
  row.set({ project });
  await plan.reload();
  const [open, closed] = [
    db.add('material-sites', { name: 'North Plant' }),
    db.add('material-sites', { name: 'Portable Plant', 'operating-status': 'inactive' }),
  ];
  for (const values of [
    { name: 'Curb Mix' },
    { name: 'Old Mix', 'is-archived': true },
    { name: 'Winter Mix' },
  ])
    db.add('project-material-types', {
      project,
      'material-type': db.add('material-types', { ...values, 'supply-material-sites': [open, closed] }),
    });
  db.add('material-type-unavailabilities', {
    'material-type': db.where('material-types', { name: 'Winter Mix' })[0],
    'start-at': db.calendar.at(-1),
    'end-at': db.calendar.at(2),
  });
  await app.use(MaterialTypeOptions).unavailabilities.load();

  show(<MaterialDialog plan={plan} onClose={vi.fn()} />);
  await user.click(await screen.findByRole('combobox', { name: 'Materials of the project' }));

  const options = await screen.findAllByRole('option');
  expect(options.map((option) => option.textContent)).toEqual(['Curb MixNorth Plant']);
});

test('a plant without materials leads to those of others', async () => {
  const { show, user, plan, demo, store } = await startWithPlan();
  const { id } = demo.db.add('material-sites', { name: 'New Pit', 'material-supplier': 1 });
  await store.find('material-site', id, { include: 'material-supplier' });

  show(<MaterialDialog plan={plan} onClose={vi.fn()} />);
  await pickOption(user, /^Material site/, /^New Pit/);
  await user.click(screen.getByRole('combobox', { name: /^Material type/ }));

  await screen.findByText('The site has no materials to offer. Choose “Any” to see those of others.');
});
