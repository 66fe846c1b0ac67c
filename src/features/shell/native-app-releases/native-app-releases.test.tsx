import { SimulatedShell } from '@platform/shell/simulated/simulated-shell';
import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('an edited release keeps an entry only for the store that it was submitted to', async () => {
  const { user, demo } = await startApp({ at: '/browse/native-app-releases' });

  await user.click(await screen.findByRole('button', { name: /Build 413/ }));
  await pickOption(user, 'Status', 'Released');
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(
    demo.db.where('native-app-releases', { 'build-number': '413' })[0]?.get('release-channel-details'),
  ).toMatchObject([{ channel: 'google-play-store', status: 'released' }]);
});

test('an entry whose time cannot be read survives an edit', async () => {
  const details = [{ channel: 'apple-app-store', last_submitted_at: 'soon', status: 'released' }];
  const { user, demo } = await startApp({
    at: '/browse/native-app-releases',
    prepare: ({ db }) =>
      db.add('native-app-releases', { id: 900, 'build-number': '500', 'release-channel-details': details }),
  });

  await user.click(await screen.findByRole('button', { name: /Build 500/ }));
  await user.type(screen.getByRole('textbox', { name: 'Git SHA' }), 'abc');
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(demo.db.get('native-app-releases', 900).get('release-channel-details')).toEqual(details);
});

test('a change for one store keeps what a colleague has changed for the other', async () => {
  const submitted = { last_submitted_at: '2026-06-01T10:00:00Z', status: 'submitted' };
  const android = { channel: 'google-play-store', ...submitted };
  const ios = { channel: 'apple-app-store', ...submitted };
  const { user, demo } = await startApp({
    at: '/browse/native-app-releases',
    prepare: ({ db }) =>
      db.add('native-app-releases', {
        id: 900,
        'build-number': '500',
        'release-channel-details': [android, ios],
      }),
  });
  const row = demo.db.get('native-app-releases', 900);

  await user.click(await screen.findByRole('button', { name: /Build 500/ }));
  await user.click(screen.getAllByRole('combobox', { name: 'Status' })[0] as HTMLElement);
  await user.click(await screen.findByRole('option', { name: 'Released' }));
  row.set({ 'release-channel-details': [android, { ...ios, status: 'rejected' }] });
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(row.get('release-channel-details')).toMatchObject([{ status: 'released' }, { status: 'rejected' }]);
});

test('a phone is told of a newer build in its own store', async () => {
  await startApp({
    shell: new SimulatedShell('ios'),
    prepare: ({ db }) =>
      db.add('native-app-releases', {
        'build-number': '500',
        'release-channel-details': [{ channel: 'apple-app-store', status: 'released' }],
      }),
  });

  await screen.findByText(/Please update it in the App Store/);
});
