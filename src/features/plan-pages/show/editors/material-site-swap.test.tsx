import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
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

test('whoever swaps a site reads which truckers have to be told, and that trucks have releases for the former site', async () => {
  const { app, store, show, user, demo } = await startPiece({ as: 'planner' });
  const row = livePlanOf(demo.db);
  const plan = await store.find('job-production-plan', row.id, { include: 'customer.broker' });
  const oldMaterialSite = await store.find('material-site', row.one('start-site')?.id ?? '');
  show(<MaterialSiteSwap {...{ plan, oldMaterialSite }} onClose={() => {}} />);
  await user.click(await screen.findByRole('combobox', { name: /New site/ }));
  await user.keyboard('Elgin');
  await user.click(await screen.findByRole('option', { name: /Elgin/ }));
  await user.click(screen.getByRole('button', { name: 'Swap' }));

  await waitFor(() =>
    expect(flashTexts(app)).toContainEqual(
      expect.stringMatching(/Tell them where their trucks start now\. Already on these shifts: 1 release\./),
    ),
  );
});
