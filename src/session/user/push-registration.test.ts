import { SimulatedShell } from '@platform/shell/simulated/simulated-shell';
import { startSession } from '@testing/start-session';
import { assert, expect, test } from 'vitest';
import { PushRegistration } from './push-registration';

test('a new phone gets push messages, and one that was opted out stays so', async () => {
  const { app, demo } = await startSession({ shell: new SimulatedShell() });
  const { registerTask } = app.use(PushRegistration);

  await registerTask.perform();
  const device = demo.db.all('devices').at(-1);
  assert(device);
  expect(device.text('pushable-status')).toBe('opted_in');

  device.set({ 'pushable-status': 'opted_out' });
  await registerTask.perform();
  expect(device.text('pushable-status')).toBe('opted_out');
});

test.each([
  ['asks for them', true],
  ['has allowed them in its settings', undefined],
])('a phone that refused push messages at first gets them once its user %s', async (_, isAskedFor) => {
  const shell = Object.assign(new SimulatedShell(), { pushToken: null as string | null });
  const { app, demo } = await startSession({ shell });
  const registration = app.use(PushRegistration);
  const { registerTask } = registration;
  const states = () =>
    demo.db
      .where('devices', { identifier: 'simulated-android' })
      .map((device) => [device.text('pushable-status'), device.text('fcm-push-token')]);

  const showPhones = demo.faults.hold({ path: 'has_push_token' });
  await registerTask.perform();
  expect(states()).toEqual([['opted_in', '']]);

  shell.pushToken = 'allowed';
  await registerTask.perform(isAskedFor);
  expect(states()).toEqual([['opted_in', 'allowed']]);

  showPhones();
  await expect
    .poll(() => registration.pushableDevices.map(({ identifier }) => identifier))
    .toContain('simulated-android');
});
