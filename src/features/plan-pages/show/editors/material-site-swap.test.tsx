import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { test } from 'vitest';
import { MaterialSiteSwap } from './material-site-swap';

test('whoever swaps a site for one that the plan has already reads what a swap back would take along', async () => {
  const { store, show, user, demo } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const row = db.get('job-production-plans', 1);
  const own = row.one('job-production-plan-material-types.material-site');
  const other = db.all('material-sites').find((site) => site !== own && site.flag('is-productive'));
  db.add('job-production-plan-material-sites', { 'job-production-plan': row, 'material-site': other });

  const plan = await store.find('job-production-plan', row.id, {
    include: 'customer.broker,job-production-plan-material-sites',
  });
  const oldMaterialSite = await store.find('material-site', own?.id ?? '');

  show(<MaterialSiteSwap {...{ plan, oldMaterialSite }} onClose={() => {}} />);
  await user.click(await screen.findByRole('combobox', { name: /New site/ }));
  await user.keyboard(other?.text('name') ?? '');
  await user.click(await screen.findByRole('option', { name: new RegExp(other?.text('name') ?? '-') }));
  await screen.findByText(/^This site is on the plan already\./);
});
