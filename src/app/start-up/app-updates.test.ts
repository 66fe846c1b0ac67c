import { Router } from '@core/router/router';
import { mount, emptyPage } from '@core/router/tree/mount';
import { App } from '@core/services/app';
import type { ConfigurationJson } from '@platform/configuration/configuration';
import { FlashMessages } from '@platform/flash/flash-messages';
import { NewVersion } from '@platform/new-version/new-version';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { provideStandIns } from '@platform/provide-stand-ins';
import { expect, onTestFinished, test, vi } from 'vitest';
import { provideClient } from '../provide-client';
import { AppUpdates } from './app-updates';

/** Only the check of the page succeeds. Every other request fails. */
function headOnly(_: string, init?: RequestInit): Response {
  if (init?.method === 'HEAD') return new Response('');
  throw new TypeError('Offline');
}

function startWithNewerVersion(time: string, { newVersion }: Pick<ConfigurationJson, 'newVersion'> = {}) {
  vi.useFakeTimers({ now: new Date(`2024-06-03T${time}`) });
  const app = new App();
  onTestFinished(() => {
    app.destroy();
    vi.unstubAllGlobals();
  });
  const { page, internet } = provideStandIns(app, {
    configuration: { environment: 'production', newVersion },
  });
  provideClient(app, { address: '/one', mounts: [mount('', { one: emptyPage, two: emptyPage })] });

  internet.respond = headOnly;
  vi.stubGlobal('fetch', () => Promise.resolve(new Response('')));
  app.use(Router).start();
  app.use(AppUpdates).start();
  app.use(NewVersion).latestVersion = 'newer';

  return { app, page, internet };
}

test.each([
  ['06:50', 1],
  ['07:00', 0],
  ['20:50', 0],
  ['21:00', 1],
])(
  'a newer version at %s reloads %i times at once, and again only when the screen changes',
  async (time, atOnce) => {
    const { app, page } = startWithNewerVersion(time);
    await vi.advanceTimersByTimeAsync(59_000);
    expect(page.reloadCount).toBe(0);

    await vi.advanceTimersByTimeAsync(1000);
    app.use(Router).visit('/one?q=a');
    await vi.advanceTimersByTimeAsync(10);
    expect(page.reloadCount).toBe(atOnce);

    app.use(Router).visit('/two');
    await vi.advanceTimersByTimeAsync(10);
    expect(page.reloadCount).toBe(atOnce + 1);
  },
);

test.each([
  ['05:30', 1],
  ['10:00', 0],
])('at %s it waits for unsaved work and for the network', async (time, byItself) => {
  const { app, page, internet } = startWithNewerVersion(time);
  const save = app.use(UnsavedWork).add();

  async function reloadsAfter(address?: string) {
    if (address) app.use(Router).visit(address);
    await vi.advanceTimersByTimeAsync(60_000);
    return page.reloadCount;
  }

  expect([await reloadsAfter(), await reloadsAfter('/two')]).toEqual([0, 0]);

  internet.changes.emit('OFFLINE');
  save();
  expect(await reloadsAfter('/one')).toBe(0);

  internet.changes.emit('ONLINE');
  internet.respond = () => new Response('', { status: 502 });
  expect([await reloadsAfter(), await reloadsAfter('/two')]).toEqual([0, 0]);

  internet.respond = headOnly;
  expect([await reloadsAfter(), await reloadsAfter('/one')]).toEqual([byItself, byItself + 1]);
});

test('the page waits until warnings, errors and messages are closed, except for an error that the reload may mend', async () => {
  const { app, page } = startWithNewerVersion('10:00');
  const flashMessages = app.use(FlashMessages);
  flashMessages.error('Part of this page could not be loaded', { sticky: true, action: vi.fn() });
  const warning = flashMessages.warning('Tell the truckers where to start.', { sticky: true });

  async function reloadsAfter(address: string) {
    app.use(Router).visit(address);
    await vi.advanceTimersByTimeAsync(10);
    return page.reloadCount;
  }

  await vi.advanceTimersByTimeAsync(60_000);
  expect(await reloadsAfter('/two')).toBe(0);

  warning.close();
  const refusal = flashMessages.error('The plan is locked', { label: 'Not saved: Edit Plan' });
  expect(await reloadsAfter('/one')).toBe(0);

  refusal.close();
  const message = flashMessages.add({
    type: 'comment',
    message: 'Turn around',
    sticky: true,
    view: () => null,
  });
  expect(await reloadsAfter('/two')).toBe(0);

  message.close();
  expect(await reloadsAfter('/one')).toBe(1);
});

test('the newer client is fetched before the page reloads, for two minutes at most', async () => {
  const { page, internet } = startWithNewerVersion('05:30', {
    newVersion: { versionFileName: 'VERSION.txt', startFileName: 'START.txt' },
  });
  const list = 'assets/index-1.js\nassets/records-1.js\n<html>';
  internet.respond = (address, init) => {
    if (init?.method === 'HEAD') return new Response('');
    return address.endsWith('.txt') ? new Response(list) : new Promise<Response>(() => {});
  };

  await vi.advanceTimersByTimeAsync(60_000 + 119_000);
  const fetched = internet.requests.map(({ address }) => address.split('/').at(-1));
  expect(fetched.filter((name) => !name?.startsWith('VERSION'))).toEqual(['START.txt', 'index-1.js']);
  expect(page.reloadCount).toBe(0);

  await vi.advanceTimersByTimeAsync(1000);
  expect(page.reloadCount).toBe(1);
});
