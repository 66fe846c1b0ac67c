import { platformApp, settled } from '@testing/platform-app';
import { expect, test } from 'vitest';
import { FlashMessages } from '../flash/flash-messages';
import { SimulatedShell } from '../shell/simulated/simulated-shell';
import { NavigationApps } from './navigation-apps';

const STOPS = ['1,2', '3,4', '5,6'];
const ROUTE = 'https://www.google.com/maps/dir/?api=1&destination=5,6&travelmode=driving&waypoints=1,2%7C3,4';

test('a browser opens every map in one window', () => {
  const { app, page } = platformApp();
  const apps = app.use(NavigationApps);

  apps.openInMap('41.50', -87);
  for (const stops of [STOPS, ['5,6'], []]) apps.openMultipleInMap(stops);

  expect(page.opened).toEqual(
    [
      'https://maps.google.com/?q=41.5,-87',
      ROUTE,
      'https://www.google.com/maps/dir/?api=1&destination=5,6&travelmode=driving',
    ].map((address) => ({ address, target: '_target' })),
  );
});

test.each([
  ['android', null, ['navigateTo 1,2', `openUrl ${ROUTE}`]],
  ['ios', null, ['navigateTo 1,2', 'navigateTo 5,6']],
  ['ios', 'Apple Maps', ['navigateTo 1,2', 'navigateTo 5,6']],
  ['ios', '', []],
  ['ios', 'Google Maps', ['openUrl comgooglemaps://?daddr=1,2&directionsmode=driving', `openUrl ${ROUTE}`]],
] as const)('%s, choosing %s', async (platform, choice, launches) => {
  const shell = new SimulatedShell(platform);
  if (choice !== null) Object.assign(shell, { installedApps: ['comgooglemaps'], answers: [choice, choice] });
  const apps = platformApp({ shell }).app.use(NavigationApps);

  apps.openInMap('1', '2');
  await settled();
  apps.openMultipleInMap(STOPS);
  await settled();

  const launched = shell.calls.filter(({ name }) => name !== 'choose');
  expect(launched.map(({ name, values }) => `${name} ${values.join(',')}`)).toEqual(launches);
  expect(shell.callsTo('choose')).toHaveLength(choice === null ? 0 : 2);
});

test('a phone on which no maps app opens says so', async () => {
  const shell = new SimulatedShell('android');
  shell.failures = { navigateTo: new Error('No activity found') };
  const { app } = platformApp({ shell });

  app.use(NavigationApps).openInMap(1, 2);
  await settled();

  expect(app.use(FlashMessages).queue.map(({ message }) => message)).toEqual([
    expect.stringContaining('The maps app did not open'),
  ]);
});
