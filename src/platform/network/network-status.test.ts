import { freezeTime, platformApp, settled } from '@testing/platform-app';
import { expect, test, vi } from 'vitest';
import { SimulatedShell } from '../shell/simulated/simulated-shell';
import { BrowserInternet } from './browser-internet';
import { Internet } from './internet';
import { NetworkStatus } from './network-status';

test('work runs at once when online, else once at the first reconnection', () => {
  const { app, internet } = platformApp();
  const network = app.use(NetworkStatus);
  const work = vi.fn();

  network.runOnNetworkReconnect(work);
  expect(work).toHaveBeenCalledTimes(1);
  expect(internet.reconnectCount).toBe(0);

  internet.changes.emit('OFFLINE');
  network.runOnNetworkReconnect(work);
  internet.changes.emit('RECONNECTING');
  expect(work).toHaveBeenCalledTimes(1);
  expect(internet.reconnectCount).toBe(1);
  expect(network.isOffline).toBe(true);

  for (const state of ['ONLINE', 'OFFLINE', 'ONLINE'] as const) internet.changes.emit(state);
  expect(work).toHaveBeenCalledTimes(2);
  expect(network.isOffline).toBe(false);
});

test('a phone that starts without a connection is known to be offline', async () => {
  const shell = new SimulatedShell();
  shell.setConnected(false);
  const network = platformApp({ shell }).app.use(NetworkStatus);

  await settled();
  expect(network.state).toBe('LIMITED');

  shell.setConnected(true);
  expect(network.state).toBe('ONLINE');
});

test('a browser is back online only when its host responds, and keeps trying', async () => {
  freezeTime();
  const { app } = platformApp();
  const internet = new BrowserInternet(app);
  vi.spyOn(internet, 'fetch')
    .mockRejectedValueOnce(new TypeError('No route'))
    .mockResolvedValue(new Response());
  const states: string[] = [];
  app
    .provide(Internet, () => internet)
    .use(NetworkStatus)
    .onNetworkChange((state) => states.push(state));

  window.dispatchEvent(new Event('offline'));
  window.dispatchEvent(new Event('online'));
  await vi.advanceTimersByTimeAsync(60_000);

  expect(states).toEqual(['OFFLINE', 'RECONNECTING', 'LIMITED', 'RECONNECTING', 'ONLINE']);
});
