import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const TRUCKER = '/browse/branches/1/truckers/901';
const THEIRS = {
  trucker: 901,
  'company-name': 'Great Lakes Mutual',
  'contact-name': 'Ada',
  'phone-number': '+13125550100',
};

const startUninsured = (at: string) =>
  startApp({
    at,
    prepare: ({ db }) =>
      db.add('truckers', { id: 901, 'company-name': 'Zinnia Hauling', broker: 1, 'is-active': true }),
  });

test('a trucker has one insurance: that which a colleague has added meanwhile is shown, not asked for again', async () => {
  const { user, demo, visit } = await startUninsured(`${TRUCKER}/insurance`);
  await screen.findByText('No insurance on file');
  await visit(TRUCKER);

  demo.db.add('trucker-insurances', THEIRS);
  await visit(`${TRUCKER}/insurance`);
  await user.click(await screen.findByRole('link', { name: 'Edit' }));

  const company = await screen.findByRole('textbox', { name: 'Company name' });
  expect(company).toHaveValue('Great Lakes Mutual');
  await user.clear(company);
  await user.type(company, 'Prairie Mutual{Enter}');

  await screen.findByText('Prairie Mutual');
  expect(demo.db.where('trucker-insurances', { trucker: 901 })).toHaveLength(1);
});

test('an insurance that a colleague adds while another is being typed keeps its place', async () => {
  const { user, demo } = await startUninsured(`${TRUCKER}/insurance/edit`);

  await user.type(await screen.findByRole('textbox', { name: 'Company name' }), 'Prairie Mutual');
  await user.type(screen.getByRole('textbox', { name: 'Contact name' }), 'Ben');
  await user.type(screen.getByRole('textbox', { name: 'Phone number' }), '3125550101');
  demo.db.add('trucker-insurances', THEIRS);
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await screen.findByText(/^Trucker insurance: Somebody else has changed this/);
  expect(screen.getByRole('textbox', { name: 'Company name' })).toHaveValue('Prairie Mutual');
  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  await screen.findByText('Great Lakes Mutual');
  expect(demo.db.where('trucker-insurances', { trucker: 901 })).toHaveLength(1);
});

test('whoever saves again after a lost response has added the insurance, and not somebody else', async () => {
  const { user, demo, router } = await startUninsured(`${TRUCKER}/insurance/edit`);

  await user.type(await screen.findByRole('textbox', { name: 'Company name' }), 'Prairie Mutual');
  await user.type(screen.getByRole('textbox', { name: 'Contact name' }), 'Ben');
  await user.type(screen.getByRole('textbox', { name: 'Phone number' }), '3125550101');
  demo.faults.add({ method: 'POST', path: '/v1/trucker-insurances', drop: 'response', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await screen.findByRole('alert');
  await user.click(screen.getByRole('button', { name: /^Save/ }));

  await waitFor(() => expect(router.current?.path).toBe(`${TRUCKER}/insurance`));
  expect(demo.db.where('trucker-insurances', { trucker: 901 })).toHaveLength(1);
});
