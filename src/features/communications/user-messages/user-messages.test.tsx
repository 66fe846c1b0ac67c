import { DEMO_USERS } from '@demo/demo-users';
import { formatInZone } from '@lib/dates/format-in-zone';
import { PLATFORM_ZONE } from '@lib/dates/zone';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a user’s messages are searched from four characters on, and an e-mail runs none of its scripts', async () => {
  const { user, demo } = await startApp({
    as: 'trucker',
    at: '/browse/users/me/communications?message-type=Email',
    prepare: ({ db }) => {
      const { calendar } = db;

      db.get('users', 4).set({ 'time-zone-id': 'Asia/Tokyo' });
      db.add('communications', {
        user: 4,
        'message-type': 'Email',
        'message-sent-at': calendar.now,
        'created-at': calendar.now,
        details: {
          mail_text: 'Gate code changed',
          mail_html: JSON.stringify(
            '<p>The code is 7</p><img src="x" onerror="alert(1)"><a href="javascript:alert(2)">Open</a>',
          ),
        },
      });
    },
  });
  await screen.findByRole('link', { name: 'Gate code changed' });
  expect(
    demo.requests.some(({ address }) => decodeURIComponent(address).includes('filter[message-type]=Email')),
  ).toBe(true);

  const shown = () =>
    screen.getAllByRole('listitem').filter((each) => each.querySelector('a[href*="communications/"]'));
  const all = shown().length;
  const search = screen.getByRole('searchbox', { name: 'Search the loaded messages' });
  await user.type(search, 'gat');
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(shown()).toHaveLength(all);
  await user.type(search, 'e');
  await waitFor(() => expect(shown()).toHaveLength(1));

  await user.click(screen.getByRole('link', { name: 'Gate code changed' }));
  await screen.findByText('The code is 7');
  // The time in the company's zone, not in the reader's.
  const sentAt = formatInZone(demo.db.calendar.now, 'lll', PLATFORM_ZONE);
  expect(screen.getByText(new RegExp(`^${sentAt}`))).toBeVisible();
  expect(document.querySelector('[onerror], [href^="javascript"]')).toBeNull();
});

test('a notification of the feed opens with who made it and what it says', async () => {
  const { user } = await startApp({ as: 'planner', at: '/browse/users/me/notification-feeds' });

  await user.click(await screen.findByRole('link', { name: /Elm Street now starts/ }));
  await screen.findByText('Shift start change');
});

test('a notification that comes in joins the open feed', async () => {
  const { app, demo } = await startApp({ as: 'driver', at: '/browse/users/me/notification-feeds' });
  await screen.findByRole('heading', { name: 'Notifications' });

  const post = demo.db.add('posts', { 'short-text-content': 'Elm Court now starts at 5:13 AM' });
  demo.db.add('user-post-feed-posts', { user: DEMO_USERS.driver.id, post });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByText('Elm Court now starts at 5:13 AM');
});
