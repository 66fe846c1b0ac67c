import { Router } from '@core/router/router';
import type { Transition } from '@core/router/transition';
import { FlashMessages } from '@platform/flash/flash-messages';
import { BrowserGeolocation, PositionRefused } from '@platform/geolocation/browser-geolocation';
import { SimulatedShell } from '@platform/shell/simulated/simulated-shell';
import { freezeTime, platformApp } from '@testing/platform-app';
import { expect, onTestFinished, test, vi } from 'vitest';
import { CurrentPosition, PositionBlocked } from './current-position';

test.each([
  { isAvailable: false, reason: 'Unable to get location', isBlocked: false },
  { isSecure: false, reason: 'Browser location only works on secure protocol i.e. https', isBlocked: false },
  { permission: 'denied', reason: 'Geo-location access denied.', isBlocked: true },
  { permission: 'prompt', reason: 'Refused', isBlocked: true },
  { permission: 'prompt', failure: new Error('Timeout'), reason: 'Unable to get location', isBlocked: false },
  { permission: 'granted', reason: 'Unable to get location', isBlocked: false },
] as const)('a browser without a position fails: %j', async (row) => {
  const { isAvailable, isSecure, permission, failure } = {
    isAvailable: true,
    isSecure: true,
    permission: null,
    failure: new PositionRefused('Refused'),
    ...row,
  };
  const { app } = platformApp();
  const browser = app.use(BrowserGeolocation);

  vi.spyOn(browser, 'isAvailable', 'get').mockReturnValue(isAvailable);
  vi.spyOn(browser, 'isSecure', 'get').mockReturnValue(isSecure);
  vi.spyOn(browser, 'permissionState').mockResolvedValue(permission);
  vi.spyOn(browser, 'getCurrent').mockRejectedValue(failure);

  await expect(app.use(CurrentPosition).locate()).rejects.toThrow(row.reason);
  expect(app.use(FlashMessages).queue.map(({ options }) => options.route)).toEqual(
    row.isBlocked ? ['about.enable-location-tracking'] : [],
  );
});

test('an automatic search takes a late answer, rather than have the browser ask again', async () => {
  freezeTime();
  const { app } = platformApp();
  const browser = app.use(BrowserGeolocation);
  const place = { latitude: 41.5, longitude: -87.3 };
  const getCurrentPosition = vi.fn<Geolocation['getCurrentPosition']>();

  onTestFinished(() => void vi.unstubAllGlobals());
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition } });
  vi.spyOn(browser, 'isSecure', 'get').mockReturnValue(true);
  vi.spyOn(browser, 'permissionState').mockResolvedValue('prompt');
  const position = app.use(CurrentPosition).locate({ isAutomatic: true });

  await vi.advanceTimersByTimeAsync(60_000);
  getCurrentPosition.mock.calls[0]?.[0]({ coords: place } as GeolocationPosition);

  await expect(position).resolves.toEqual(place);
});

test.each([
  { intent: 'navigation', replace: false },
  { intent: 'history', replace: true },
] as const)(
  'the notice of a blocked position leaves with its page, not with a redirect from it: %j',
  async (leaving) => {
    const { app } = platformApp();
    const browser = app.use(BrowserGeolocation);
    const isShown = () => app.use(FlashMessages).queue.length > 0;

    vi.spyOn(browser, 'isAvailable', 'get').mockReturnValue(true);
    vi.spyOn(browser, 'isSecure', 'get').mockReturnValue(true);
    vi.spyOn(browser, 'permissionState').mockResolvedValue('denied');
    const onArrival = vi.spyOn(app.use(Router), 'onDidTransition');

    await expect(app.use(CurrentPosition).locate()).rejects.toThrow('denied');
    const arrive = (how: Partial<Transition>) => onArrival.mock.calls[0]?.[0](how as Transition);

    arrive({ isQueryOnly: true });
    arrive({ intent: 'navigation', replace: true });
    expect(isShown()).toBe(true);
    arrive(leaving);
    expect(isShown()).toBe(false);
  },
);

test('a planner who chose "Don\'t Ask Again" is asked again with the next wish for a position, but not without one', async () => {
  const shell = new SimulatedShell();
  shell.answers = ['Not Now', "Don't Ask Again", 'Turn On'];
  const { app } = platformApp({ shell });
  const locateUnasked = () => app.use(CurrentPosition).locate({ isAutomatic: true });

  await expect(locateUnasked()).rejects.toThrow('Permission Rationale not accepted');
  await expect(locateUnasked()).rejects.toThrow(PositionBlocked);
  expect(await app.use(CurrentPosition).locate()).toMatchObject({ latitude: 41.8781 });
});
