import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';
import { isTruckerShown } from './trucker-filters';

const TRUCKERS = '/browse/branches/1/truckers';

test.each([
  ['', 'false', true, true],
  ['', 'false', false, false],
  ['all', 'true', false, true],
  ['#ef4444', '', false, true],
  ['#16a34a', 'true', true, false],
  ['', 'maybe', true, false],
])(
  'color "%s" and showUnmanaged "%s", for a red trucker that is managed: %s',
  (colorHex, showUnmanaged, isManaged, isShown) => {
    expect(isTruckerShown({ colorHex: '#ef4444', isManaged }, { colorHex, showUnmanaged })).toBe(isShown);
  },
);

test("the search screen narrows the branch's list", async () => {
  const { user } = await startApp({
    as: 'operations',
    at: `${TRUCKERS}/search`,
    prepare: ({ db }) =>
      db.add('truckers', {
        'company-name': 'Zinnia Hauling',
        broker: 1,
        'is-active': true,
        'is-managed': true,
      }),
  });

  await user.type(await screen.findByRole('textbox', { name: 'Company name' }), 'ZINNIA{Enter}');

  await waitFor(() =>
    expect(screen.getByRole('list', { name: 'Truckers' }).textContent).toBe('Zinnia Hauling'),
  );
});

test('a new trucker warns of a vendor id in use, and resumes at the step that was refused', async () => {
  const { user, demo, router } = await startApp({ as: 'operations', at: `${TRUCKERS}/new` });
  const refuse = (path: string, detail: string) =>
    demo.faults.add({ method: 'POST', path, status: 422, detail, times: 1 });
  refuse('/v1/trucker-application-approvals', 'Not approved');
  refuse('/v1/broker-vendors', 'The books are closed');

  demo.db.add('broker-vendors', {
    organization: 'Broker|1',
    partner: demo.db.add('truckers', { 'company-name': 'First Holder', broker: 1, 'is-active': true }),
    'external-accounting-broker-vendor-id': 'V-1',
  });

  const name = await screen.findByRole('textbox', { name: 'Company name' });
  await user.type(name, 'Zinnia');
  await user.type(screen.getByRole('combobox', { name: 'Address' }), '1200 Quarry Road');
  await user.type(screen.getByRole('textbox', { name: 'Vendor ID' }), 'V-1{Enter}');
  await screen.findByText('Not approved');
  await screen.findByText('This vendor id is already assigned to First Holder.');

  await user.type(name, ' Hauling{Enter}');
  await screen.findByText('The books are closed');

  await user.type(screen.getByRole('textbox', { name: 'Vendor ID' }), '7{Enter}');
  await waitFor(() => expect(router.current?.params.trucker_id).toBeDefined());

  const named = (type: string) =>
    demo.db.all(type).filter((row) => row.text('company-name').startsWith('Zinnia'));
  expect(named('trucker-applications')).toHaveLength(1);
  expect(
    named('truckers').map((trucker) => [
      trucker.text('company-name'),
      trucker.one('broker-trucker-vendor')?.text('external-accounting-broker-vendor-id'),
    ]),
  ).toEqual([['Zinnia Hauling', 'V-17']]);
});
