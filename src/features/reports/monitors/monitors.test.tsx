import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a monitor lists the reports that other areas declare, under their headings, and no other page', async () => {
  await startApp({ as: 'planner', at: '/browse/branches/1/monitor' });

  await screen.findByRole('heading', { name: 'Trucking Reports' });
  const directory = within(screen.getByRole('navigation', { name: 'Page directory' }));

  expect(directory.getByRole('link', { name: 'Trucker Certifications' })).toBeDefined();
  expect(directory.queryByRole('link', { name: 'Customers' })).toBeNull();
});

test.each([
  ['admin', true],
  ['planner', false],
] as const)('the monitor of all branches admits the %s: %s', async (as, isAdmitted) => {
  const { router, networkIdle } = await startApp({ as, at: '/monitor/admin' });
  await networkIdle();

  expect(router.isActive('monitor')).toBe(isAdmitted);
});

test('the way up from a report in a section leads to the list of reports', async () => {
  const monitor = '/browse/branches/1/customers/1/monitor';
  const { user, router } = await startApp({ as: 'customer', at: `${monitor}/volume/trucking-volume` });

  await user.click(await screen.findByRole('link', { name: 'Back to Volume' }));
  await waitFor(() => expect(router.current?.path).toBe(monitor));
});
