import { DEMO_USERS } from '@demo/demo-users';
import type { DemoServer } from '@demo/server/demo-server';
import { MS_PER_HOUR } from '@lib/dates/instant';
import { AccessToken } from '@platform/access-token/access-token';
import type { Position } from '@platform/geolocation/position-source';
import { SimulatedShell } from '@platform/shell/simulated/simulated-shell';
import { act, cleanup, screen, waitFor } from '@testing-library/react';
import { type AppOptions, startApp } from '@testing/start-app';
import { when } from 'mobx';
import { expect, test, vi } from 'vitest';
import { DriverShiftTracking } from './tracking/driver-shift-tracking';
import { LocationTracking } from './tracking/location-tracking';
import { hasEnteredStationaryMode } from './tracking/tracking-rules';

const DRIVER = DEMO_USERS.driver.id;

function freeDriver({ db }: DemoServer): void {
  for (const shift of db.where('tender-job-schedule-shifts', { 'seller-operations-contact': DRIVER })) {
    shift.set({ 'seller-operations-contact': null });
  }
}

/** In minutes from now. */
function putDriverOnShift(demo: DemoServer, startsIn = -60, endsIn = 120): void {
  const { db } = demo;
  freeDriver(demo);

  db.add('tender-job-schedule-shifts', {
    'seller-operations-contact': DRIVER,
    tender: db.add('broker-tenders', { status: 'accepted' }),
    'job-schedule-shift': db.add('job-schedule-shifts', {
      'start-at': db.calendar.minutesAfter(startsIn),
      'end-at': db.calendar.minutesAfter(endsIn),
    }),
  });
}

const shiftOf = ({ db }: DemoServer) =>
  db.where('tender-job-schedule-shifts', { 'seller-operations-contact': DRIVER })[0];

/** Returns the latitudes that the server has received from the phone. */
function latitudesAt({ requests }: DemoServer): number[] {
  const events = requests.filter(({ address }) => address.startsWith('/v1/device-location-events?'));
  return events.map(({ body }) => (body as Position).latitude);
}

/** From an hour ago until an hour from now. */
function putOutsiderOnCrew({ db }: DemoServer): void {
  db.add('labor-requirements', {
    'job-production-plan': 1,
    resource: db.add('laborers', { user: DEMO_USERS.outsider.id }),
    'start-at': db.calendar.minutesAfter(-60),
    'end-at': db.calendar.minutesAfter(60),
  });
}

async function startPhone(options: AppOptions, shell = new SimulatedShell()) {
  const started = await startApp({ as: 'driver', at: '/now', shell, ...options });
  const decideTask =
    started.app.use(DriverShiftTracking).activateTrackingIfAnyActiveDrivingShiftsOrCrewAssignmentTask;
  await waitFor(() => expect(decideTask.performCount > 0 && decideTask.isIdle).toBe(true));

  const pass = (hours: number) =>
    act(async () => {
      started.clock.advance(hours * MS_PER_HOUR);
      await decideTask.perform();
    });
  const dialogTitles = () =>
    shell.callsTo('confirm').map(([question]) => (question as { title: string }).title);

  return { ...started, shell, pass, dialogTitles };
}

test('a driver on a shift is tracked through a loss of network, until the shift ends', async () => {
  const { shell, demo, pass, dialogTitles, networkIdle } = await startPhone({ prepare: putDriverOnShift });
  const { location } = shell;

  expect(dialogTitles()).toEqual(['Use your location in the background']);

  act(() => shell.setConnected(false));
  await screen.findByText('You are offline');
  location.moveTo(41.7, -87.9);
  await act(networkIdle);
  expect(latitudesAt(demo)).toEqual([]);

  act(() => shell.setConnected(true));
  await waitFor(() => expect(screen.queryByText('You are offline')).toBeNull());
  location.moveTo(41.8, -87.9);
  await waitFor(() => expect(latitudesAt(demo)).toEqual([41.7, 41.8]));

  await pass(1);
  expect(location.watching).not.toBeNull();
  await pass(1.1);
  expect(location.watching).toBeNull();
  await screen.findByText('Off until your next shift');
});

test('where a driver was at the end of a shift without a signal is sent once there is one', async () => {
  const { shell, demo, pass } = await startPhone({ prepare: putDriverOnShift });

  act(() => shell.setConnected(false));
  await screen.findByText('You are offline');
  shell.location.moveTo(41.7, -87.9);
  await pass(2.1);
  expect(shell.location.watching).toBeNull();

  act(() => shell.setConnected(true));
  await waitFor(() => expect(latitudesAt(demo)).toEqual([41.7]));
});

test('a driver who hauls longer than planned is tracked until the time card is handed in', async () => {
  const { shell, demo, pass } = await startPhone({
    prepare(server) {
      putDriverOnShift(server, -9 * 60, 10);
      server.db.add('service-events', {
        kind: 'ready_to_work',
        'tender-job-schedule-shift': shiftOf(server),
        'occurred-at': server.db.calendar.minutesAfter(-9 * 60),
      });
    },
  });

  await pass(1);
  expect(shell.location.watching).not.toBeNull();

  demo.db.add('time-cards', { status: 'submitted', 'tender-job-schedule-shift': shiftOf(demo) });
  await pass(0.1);
  expect(shell.location.watching).toBeNull();
});

test('a crew member is tracked during an assignment', async () => {
  const { shell, pass } = await startPhone({
    as: 'outsider',
    prepare: putOutsiderOnCrew,
  });

  expect(shell.location.watching).not.toBeNull();
  await pass(1.1);
  expect(shell.location.watching).toBeNull();
});

test('a crew member is no longer tracked once the job is called off', async () => {
  const { shell, demo, pass } = await startPhone({ as: 'outsider', prepare: putOutsiderOnCrew });
  expect(shell.location.watching).not.toBeNull();

  demo.db.get('job-production-plans', 1).set({ status: 'cancelled' });
  await pass(0.1);
  expect(shell.location.watching).toBeNull();
});

test('with permission denied nothing is tracked, and the panel leads to the settings', async () => {
  const shell = new SimulatedShell();
  shell.location.permission = 'Denied';
  const { user } = await startPhone({ prepare: putDriverOnShift }, shell);

  expect(shell.location.watching).toBeNull();
  await user.click(await screen.findByRole('button', { name: 'Grant Location Access' }));
  await waitFor(() => expect(shell.callsTo('openAppSettings')).toHaveLength(1));
});

test('"Don\'t Ask Again" holds until the user asks', async () => {
  const shell = new SimulatedShell();
  shell.answers = ['Not Now', "Don't Ask Again"];
  const { user, pass, dialogTitles } = await startPhone({ prepare: putDriverOnShift }, shell);

  await pass(0.1);
  expect([dialogTitles().length, shell.location.watching]).toEqual([2, null]);

  await user.click(await screen.findByRole('button', { name: 'Grant Location Access' }));
  await waitFor(() => expect(shell.location.watching).not.toBeNull());
});

test.each([
  ['locationTrackingAction', 'Turn on Location Tracking', []],
  ['continuousLocationTrackingAction', 'Turn on Continuous Location Tracking Mode', [[true], [false]]],
])(
  'a push with %s asks, starts tracking without a shift, and ends after eight hours',
  async (key, title, awake) => {
    const { shell, pass, dialogTitles, networkIdle } = await startPhone({ prepare: freeDriver });
    expect(shell.location.watching).toBeNull();

    shell.receivePush({ [key]: 'start' });
    await waitFor(() => expect(shell.location.watching).not.toBeNull());
    await act(networkIdle);
    expect(dialogTitles()[0]).toBe(title);

    await pass(7.9);
    expect(shell.location.watching).not.toBeNull();
    await pass(0.2);
    expect(shell.location.watching).toBeNull();
    expect(shell.callsTo('keepAwake')).toEqual(awake);
  },
);

test('tracking that was asked for outlasts a reload of the page', async () => {
  const first = await startPhone({ prepare: freeDriver });
  first.shell.receivePush({ locationTrackingAction: 'start' });
  await waitFor(() => expect(first.shell.storedPreferences.isTracking).toBe('true'));
  await act(first.networkIdle);
  cleanup();
  first.app.destroy();

  const { shell, pass } = await startPhone({ prepare: freeDriver }, first.shell);

  await pass(1);
  expect(shell.location.watching).not.toBeNull();
});

test('closing the app ends tracking, and opening it during the shift resumes it', async () => {
  const { shell, app, networkIdle } = await startPhone({ prepare: putDriverOnShift });
  await act(networkIdle);
  cleanup();
  app.destroy();
  shell.location.closeApp();
  expect(shell.location.watching).toBeNull();

  const { demo } = await startPhone({ prepare: putDriverOnShift }, shell);
  shell.location.moveTo(41.7, -87.9);
  await waitFor(() => expect(latitudesAt(demo)).toEqual([41.7]));
});

test('what an earlier version left reporting ends when the app is opened without a shift', async () => {
  const shell = new SimulatedShell();
  shell.storedPreferences = { isTracking: 'true', permissionRationaleAccepted: 'true' };
  shell.location.questionCount = 1;
  shell.location.watching = { url: 'https://server.test/v1/device-location-events' };

  await startPhone({ prepare: freeDriver }, shell);

  expect(shell.location.watching).toBeNull();
});

test('with another app in front, tracking lasts as long as the shift', async () => {
  const { shell, page, pass } = await startPhone({
    prepare: (demo) => putDriverOnShift(demo, -30, 10 * 60),
  });
  act(() => void (page.isHidden = true));

  await pass(8.1);
  expect(shell.location.watching).not.toBeNull();
  await pass(2);
  expect(shell.location.watching).toBeNull();
});

test.each([
  ['two-hour', 2, 1.9, 0.2],
  ['ten-hour', 10, 8.1, 2],
])('without a response a %s shift is tracked to its end', async (_, hours, within, beyond) => {
  const { shell, demo, pass } = await startPhone({
    prepare: (server) => putDriverOnShift(server, -30, hours * 60),
  });
  demo.faults.add({ path: '/v1/tender-job-schedule-shifts', status: 422 });

  await pass(within);
  expect(shell.location.watching).not.toBeNull();
  await pass(beyond);
  expect(shell.location.watching).toBeNull();
});

test('a shift that begins without location services is tracked once the driver has turned them on', async () => {
  const shell = new SimulatedShell();
  shell.location.isOn = false;
  const { page } = await startPhone({ prepare: putDriverOnShift }, shell);
  await screen.findByText('Location is turned off on this phone');

  act(() => void (page.isHidden = true));
  shell.location.isOn = true;
  act(() => void (page.isHidden = false));

  await waitFor(() => expect(shell.location.watching).not.toBeNull());
});

test('a shift that begins with another app in front is tracked once the driver is back', async () => {
  const { shell, page, pass } = await startPhone({
    prepare: (demo) => putDriverOnShift(demo, 2 * 60, 9 * 60),
  });
  act(() => void (page.isHidden = true));

  await pass(1.5);
  expect([shell.location.watching, shell.storedPreferences.isTracking]).toEqual([null, 'false']);

  act(() => void (page.isHidden = false));
  await waitFor(() => expect(shell.location.watching).not.toBeNull());
});

test('a refused permission is asked for once, and "While using the app" leads once to the settings', async () => {
  const shell = new SimulatedShell();
  shell.location.permission = 'Denied';
  const { page, pass, dialogTitles } = await startPhone({ prepare: putDriverOnShift }, shell);

  async function comeBackLater() {
    act(() => void (page.isHidden = true));
    act(() => void (page.isHidden = false));
    await pass(0.1);
  }
  await comeBackLater();
  expect([shell.location.questionCount, shell.location.watching]).toEqual([1, null]);

  shell.location.permission = 'When in Use';
  await comeBackLater();
  await comeBackLater();
  expect(shell.location.watching).not.toBeNull();
  expect(dialogTitles().slice(1)).toEqual(['Share your location all the time']);
  expect(shell.callsTo('openAppSettings')).toHaveLength(1);
});

test('a request from before a shift does not prolong the tracking after it', async () => {
  const { shell, pass, networkIdle } = await startPhone({
    prepare: (demo) => putDriverOnShift(demo, 7 * 60, 9 * 60),
  });
  shell.receivePush({ locationTrackingAction: 'start' });
  await waitFor(() => expect(shell.location.watching).not.toBeNull());
  await act(networkIdle);

  await pass(8.1);
  expect(shell.location.watching).not.toBeNull();
  await pass(1);
  expect(shell.location.watching).toBeNull();
});

test('continuous tracking that a driver turns on while their shifts are being checked does track them', async () => {
  const { app, demo, shell } = await startPhone({ prepare: freeDriver });
  const tracking = app.use(LocationTracking);

  // A phone needs a moment to store each setting. The check ends in the first such moment.
  vi.spyOn(shell.preferences, 'set').mockImplementation(
    () => new Promise((stored) => setTimeout(stored, 20)),
  );
  const endCheck = demo.faults.hold({ path: '/v1/tender-job-schedule-shifts' });
  when(() => tracking.isTracking, endCheck);

  await act(async () => {
    const check = app
      .use(DriverShiftTracking)
      .activateTrackingIfAnyActiveDrivingShiftsOrCrewAssignmentTask.perform();
    await tracking.turnOnContinuousTrackingModeTask.perform();
    await check;
  });
  expect(tracking.isContinuousTrackingModeOn).toBe(true);
  expect(shell.location.watching).not.toBeNull();
});

test('after a new sign-in over the open page, positions go out with its token', async () => {
  const { app, shell } = await startPhone({ prepare: putDriverOnShift });
  const respond = vi.spyOn(shell, 'respond');

  act(() => void (app.use(AccessToken).value = 'renewed'));
  shell.location.moveTo(41.7, -87.9);

  const headers = expect.objectContaining({ Authorization: 'Bearer renewed' });
  await waitFor(() =>
    expect(respond).toHaveBeenCalledWith(expect.any(String), expect.objectContaining({ headers })),
  );
});

test('a request that the phone refused does not prolong the tracking of a later shift', async () => {
  const shell = new SimulatedShell();
  shell.location.permission = 'Denied';
  const { app, pass } = await startPhone({ prepare: putDriverOnShift }, shell);
  await act(async () => app.use(LocationTracking).turnOnByRequestTask.perform());

  shell.location.permission = 'Always';
  await pass(1);
  expect(shell.location.watching).not.toBeNull();
  await pass(1.1);
  expect(shell.location.watching).toBeNull();
});

test("a masquerade as a driver neither tracks nor registers for push, and ends the phone's own tracking", async () => {
  const shell = new SimulatedShell();
  shell.storedPreferences = { isTracking: 'true', permissionRationaleAccepted: 'true' };
  shell.location.questionCount = 1;
  shell.location.watching = { url: 'https://server.test/left-by-an-earlier-version' };

  const { demo, networkIdle } = await startApp({
    at: '/now',
    shell,
    prepare(server) {
      putDriverOnShift(server);
      server.db.get('users', DEMO_USERS.admin.id).set({ '_acting-as': String(DRIVER) });
    },
  });
  await waitFor(() => expect(shell.storedPreferences.isTracking).toBe('false'));
  await act(networkIdle);

  expect([shell.location.watching, shell.callsTo('register')]).toEqual([null, []]);
  expect(demo.db.where('devices', { identifier: 'simulated-android' })).toEqual([]);
  expect(screen.queryByText('GPS')).toBeNull();
});

test.each([
  [5, 0],
  [6, 6],
])('of %i positions that an earlier run left behind, %i are sent as tracking starts', async (left, sent) => {
  const shell = new SimulatedShell();
  const positions = Array.from({ length: left }, (_, time) => ({ ...shell.location.current, time }));
  shell.storedPreferences = { undeliveredPositions: JSON.stringify({ positions }) };

  const { demo, networkIdle } = await startPhone({ prepare: putDriverOnShift }, shell);
  await act(networkIdle);

  expect(latitudesAt(demo)).toHaveLength(sent);
});

test('the help says when the battery settings will not open, and a cancelled share is no failure', async () => {
  const shell = new SimulatedShell();
  shell.failures = {
    openOptimizationSettings: new Error('No such screen'),
    share: new Error('Share canceled'),
  };
  const { user } = await startPhone({ prepare: freeDriver }, shell);

  await user.click(await screen.findByRole('button', { name: 'Help' }));
  await user.click(screen.getByRole('button', { name: 'Share Logs' }));
  await user.click(screen.getByRole('button', { name: 'Ignore Battery Optimizations' }));

  await screen.findByText(/Please manually disable battery optimization/);
  expect(shell.callsTo('share')).toHaveLength(1);
  expect(shell.callsTo('recordException')).toEqual([[expect.stringContaining("Couldn't open battery")]]);
});

test('when the shifts cannot be checked, the driver may turn tracking on', async () => {
  const { shell, user } = await startPhone({
    prepare: ({ faults }) => faults.add({ path: '/v1/tender-job-schedule-shifts', status: 422 }),
  });

  await user.click(await screen.findByRole('button', { name: 'Turn On Tracking' }));
  await waitFor(() => expect(shell.location.watching).not.toBeNull());
});

test("a phone registers its push token, sends a diagnostic, and follows a notification's link", async () => {
  const { shell, demo } = await startPhone({ prepare: freeDriver });
  const identifier = 'simulated-android';

  await waitFor(() =>
    expect(demo.db.where('device-diagnostics', { 'device-identifier': identifier })).toHaveLength(1),
  );
  const [diagnostic] = demo.db.where('device-diagnostics', { 'device-identifier': identifier });
  expect(diagnostic?.get('payload')).toMatchObject({ isInPowerSaverMode: false });
  expect(demo.db.where('devices', { identifier }).map((row) => row.text('fcm-push-token'))).toEqual([
    shell.pushToken,
  ]);

  act(() =>
    shell.receivePush({ url: 'https://app.test/#/location-tracking-diagnosis' }, { wasTapped: true }),
  );
  await screen.findByText('Location permission');
  expect(screen.getByRole('combobox', { name: 'Device' })).toHaveTextContent('samsung SM-S921U');
});

test('the diagnosis also shows to somebody who may not read driver days', async () => {
  await startApp({
    at: '/location-tracking-diagnosis',
    prepare: ({ faults }) => faults.add({ path: '/v1/trucker-shift-sets', status: 403 }),
  });

  await screen.findByText('This device can be tracked');
  expect(screen.queryByText("Today's driver day")).toBeNull();
});

test("a user submits the phone's position as their own, with the time at which they were there", async () => {
  const { user, demo, clock } = await startPhone({
    at: '/browse/users/me/submit-location',
    prepare: freeDriver,
  });
  const submit = await screen.findByRole('button', { name: 'Submit Location' });

  const locatedBy = clock.now();
  clock.advance(MS_PER_HOUR);
  await user.click(submit);

  await screen.findByText('Your current location was submitted. Thanks!');
  const events = demo.db.where('user-location-events', { provenance: 'gps', 'event-latitude': '41.8781' });
  expect(events.map((event) => new Date(event.text('event-at')) <= locatedBy)).toEqual([true]);
});

test('without a position there is nothing to submit', async () => {
  const shell = new SimulatedShell();
  shell.location.current = null;
  const { router } = await startPhone({ at: '/browse/users/me/submit-location', prepare: freeDriver }, shell);

  await screen.findByText('Not able to obtain your current location: Unable to get location');
  await waitFor(() => expect(router.current?.address).toBe('/browse/users/me'));
});

test.each([
  [false, '15:15:59', false],
  [false, '15:16:00', true],
  [null, '16:00:00', false],
])('a phone (moving: %s) since 15:00 is stationary at %s: %s', (isMoving, time, expected) => {
  const motion = { isMoving, isMovingChangedAt: new Date('2026-06-10T15:00:00Z') };

  expect(hasEnteredStationaryMode(motion, new Date(`2026-06-10T${time}Z`))).toBe(expected);
});

test("the help names the driver's minimum tracking time in hours", async () => {
  const { user } = await startPhone({
    prepare: ({ db }) => db.get('users', DRIVER).set({ 'minimum-driver-tracking-minutes': 90 }),
  });

  await user.click(await screen.findByRole('button', { name: 'Help' }));
  await screen.findByText(/Your minimum tracking time is 1\.5 hours\./);
});
