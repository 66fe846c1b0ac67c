import { addMember } from '@demo/domains/people/members';
import { screen } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('where a new branch has nothing to choose yet, its forms say where that is added', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: '/browse' });
  const { db } = demo;
  const broker = db.add('brokers', { 'company-name': 'Front Range Materials' });
  const customer = db.add('customers', { 'company-name': 'Clear Creek Paving', broker });
  const trucker = db.add('truckers', { 'company-name': 'Bighorn Hauling', broker });
  addMember(broker, db.get('users', 2), { kind: 'manager' });

  for (const [page, field, text] of [
    ['equipment-rentals/new', /^Equipment/, /added under Equipment\.$/],
    ['equipment-rentals/new', /^Supplier/, /added under Equipment Suppliers\.$/],
    [
      `truckers/${trucker.id}/certifications/new`,
      /^Certification type/,
      /adds them under Certification Types\.$/,
    ],
    ['certification-requirements/new', /^Certification type/, /keeps them under Certification Types\.$/],
  ] as const) {
    await visit(`/browse/branches/${broker.id}/${page}`);
    await user.click(await screen.findByRole('combobox', { name: field }));
    expect(await screen.findByText(text)).toBeVisible();
    await user.keyboard('{Escape}');
  }

  const supplier = db.add('material-suppliers', { name: 'Golden Quarry', broker });
  db.add('material-sites', { name: 'Golden Pit', 'material-supplier': supplier });
  await visit(`/browse/branches/${broker.id}/customers/${customer.id}/job-production-plans/new`);
  await user.click(await screen.findByRole('button', { name: 'Add Material' }));
  await pickOption(user, /^Material site/, /^Golden Pit/);
  await user.click(screen.getByRole('combobox', { name: /^Material$/ }));
  await screen.findByText(/^This site has no materials yet/);
});
