import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('the list starts at active customers, and its search at all of them', async () => {
  const { user, visit } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers?company-name=ZINNIA',
    prepare({ db }) {
      db.add('customers', { 'company-name': 'Zinnia Paving', broker: 1, 'is-active': true });
      db.add('customers', { 'company-name': 'Zinnia Retired', broker: 1, 'is-active': false });
      db.add('customers', { 'company-name': 'Zinnia Elsewhere', broker: 2, 'is-active': true });
    },
  });
  const listed = () => screen.getByRole('list', { name: 'Customers' }).textContent;
  await waitFor(() => expect(listed()).toBe('Zinnia Paving'));

  await visit('/browse/branches/1/customers/search');
  expect(screen.queryByRole('textbox', { name: 'Accounting number' })).toBeNull();
  await user.type(await screen.findByRole('textbox', { name: 'Company name' }), 'zinnia{Enter}');

  await waitFor(() => expect(listed()).toBe('Zinnia PavingZinnia RetiredInactive'));
});
