import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const TRUCKER = '/browse/branches/1/truckers/901';

test('a trucker has one insurance: that which a colleague has added meanwhile is shown, not asked for again', async () => {
  const { user, demo, visit } = await startApp({
    at: `${TRUCKER}/insurance`,
    prepare: ({ db }) =>
      db.add('truckers', { id: 901, 'company-name': 'Zinnia Hauling', broker: 1, 'is-active': true }),
  });
  await screen.findByText('No insurance on file');
  await visit(TRUCKER);

  demo.db.add('trucker-insurances', {
    trucker: 901,
    'company-name': 'Great Lakes Mutual',
    'contact-name': 'Ada',
    'phone-number': '+13125550100',
  });
  await visit(`${TRUCKER}/insurance`);
  await user.click(await screen.findByRole('link', { name: 'Edit' }));

  const company = await screen.findByRole('textbox', { name: 'Company name' });
  expect(company).toHaveValue('Great Lakes Mutual');
  await user.clear(company);
  await user.type(company, 'Prairie Mutual{Enter}');

  await screen.findByText('Prairie Mutual');
  expect(demo.db.where('trucker-insurances', { trucker: 901 })).toHaveLength(1);
});
