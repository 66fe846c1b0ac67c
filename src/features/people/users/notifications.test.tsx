import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a rule for notifications takes a line of its own, also if the user goes on without the button', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: '/browse/users/me/notifications' });
  const row = demo.db.get('users', 2);

  await user.click(await screen.findByRole('button', { name: 'Enable Alertoo' }));
  const add = async (rule: string, finish: () => Promise<void>) => {
    await user.type(screen.getByRole('textbox', { name: 'New rule' }), rule);
    await finish();
    await waitFor(() => expect(row.text('notification-preferences-explicit')).toContain(rule));
  };
  await add('Late trucks', () => user.click(screen.getByRole('button', { name: 'Add Rule' })));
  await add('Cancelled plans', () => user.keyboard('{Enter}'));
  await add('No e-mail at night', () => user.click(screen.getByRole('link', { name: 'Calendar' })));

  expect(row.text('notification-preferences-explicit')).toBe(
    'Late trucks\nCancelled plans\nNo e-mail at night',
  );
});

test('the field stays while a user replaces all rules by new ones', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/users/me/notifications',
    prepare: ({ db }) =>
      db.get('users', 2).set({ 'notification-preferences-explicit': 'No e-mail at night' }),
  });

  await user.clear(await screen.findByRole('textbox', { name: 'Notification rules' }));
  await user.tab();
  await waitFor(() => expect(demo.db.get('users', 2).text('notification-preferences-explicit')).toBe(''));
  expect(screen.getByRole('textbox', { name: 'Notification rules' })).toBeVisible();
});

test("a dispatcher reads a driver's rules for notifications, and is not offered to change them", async () => {
  await startApp({
    as: 'operations',
    at: '/browse/users/5/notifications',
    prepare: ({ db }) =>
      db.get('users', 5).set({ 'notification-preferences-explicit': 'No e-mail at night' }),
  });

  await screen.findByText('No e-mail at night');
  expect(screen.queryByRole('switch')).toBeNull();
  expect(screen.queryByRole('textbox')).toBeNull();
});
