import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const RELEASES = '/browse/admin/press-releases';

test("a press release's markup runs nothing", async () => {
  await startApp({
    at: `${RELEASES}/901`,
    prepare: ({ db }) =>
      db.add('press-releases', {
        id: 901,
        headline: 'News',
        'location-name': '<img src=x onerror=alert(1)>',
        body: '<p>Open <a href="javascript:alert(1)">this</a><script>alert(1)</script></p>',
      }),
  });

  const link = await screen.findByText('this');
  expect(link).not.toHaveAttribute('href');
  expect(document.querySelector('main script, main [onerror]')).toBeNull();
});

test('a release is published only when it is complete', async () => {
  const { user, demo } = await startApp({
    at: `${RELEASES}/901/edit`,
    prepare: ({ db }) =>
      db.add('press-releases', { id: 901, headline: 'News', body: 'Text', slug: 'news', subheadline: 'New' }),
  });

  await user.click(await screen.findByRole('checkbox', { name: 'Published' }));
  expect(screen.getByText('Still needed to publish: released at, location name.')).toBeVisible();
  expect(screen.getByRole('textbox', { name: /^Location name/ })).toBeVisible();
  await user.click(screen.getByRole('button', { name: 'Update' }));
  expect(demo.requests.filter(({ method }) => method === 'PATCH')).toEqual([]);
});

test('a release keeps its typed time when another time zone is chosen for it', async () => {
  const { user, demo } = await startApp({
    at: `${RELEASES}/901/edit`,
    prepare: ({ db }) => db.add('press-releases', { id: 901, 'released-at': '2026-01-12T15:00:00Z' }),
  });

  await pickOption(user, 'Time zone', 'America/Cancun');
  expect(screen.getByLabelText('Released at: time')).toHaveValue('09:00');
  await user.click(screen.getByRole('button', { name: 'Update' }));

  const release = demo.db.get('press-releases', 901);
  await waitFor(() => expect(release.text('released-at')).toBe('2026-01-12T14:00:00.000Z'));
});

test('an unsaved release leaves nothing in the list, and an unknown one leads back to it', async () => {
  const { user, visit, router } = await startApp({ at: `${RELEASES}/new` });
  await user.type(await screen.findByRole('textbox', { name: 'Headline' }), 'Half a thought');

  await visit(`${RELEASES}/999`);

  expect(await screen.findByText('A press release with id 999 was not found.')).toBeVisible();
  await waitFor(() => expect(router.current?.path).toBe(RELEASES));
  expect(screen.queryByText('Half a thought')).toBeNull();
});
