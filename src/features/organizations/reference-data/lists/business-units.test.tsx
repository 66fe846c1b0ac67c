import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a business unit is created once although its first save is refused, then edited and deleted', async () => {
  const { user, demo, store } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/business-units/new',
  });
  const stored = () => demo.db.where('business-units', { 'company-name': 'Bridges' });

  demo.faults.add({ method: 'POST', path: '/v1/business-units', status: 422, detail: 'Not today', times: 1 });
  await user.type(await screen.findByRole('textbox', { name: 'Company name' }), 'Bridges');
  await user.type(screen.getByRole('textbox', { name: 'External ID' }), 'B-7{Enter}');
  await screen.findByText(/Not today/);

  await user.click(screen.getByRole('button', { name: 'Save' }));
  await user.click(await screen.findByRole('link', { name: 'Bridges' }));
  expect(store.peekAll('business-unit').filter(({ companyName }) => companyName === 'Bridges')).toHaveLength(
    1,
  );

  await user.clear(await screen.findByRole('textbox', { name: 'External ID' }));
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await user.click(await screen.findByRole('link', { name: 'Bridges' }));
  expect(stored().map((unit) => unit.text('external-id'))).toEqual(['']);

  await screen.findByRole('textbox', { name: 'External ID' });
  await user.click(screen.getByRole('button', { name: /More actions/ }));
  await user.click(await screen.findByRole('menuitem', { name: 'Delete' }));
  await user.click(await screen.findByRole('button', { name: 'Delete' }));
  await screen.findByRole('table', { name: 'Business Units' });
  expect(stored()).toEqual([]);
});
