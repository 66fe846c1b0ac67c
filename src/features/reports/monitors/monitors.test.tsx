import { screen, within } from '@testing-library/react';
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

test('a section’s address leads to one of its own reports, or else to the index', async () => {
  const monitor = '/browse/branches/1/customers/1/monitor';
  const { router, networkIdle } = await startApp({ as: 'planner', at: `${monitor}/volume` });
  await networkIdle();

  expect(router.current?.path).toMatch(new RegExp(`^${monitor}(/volume/.+)?$`));
});
