import { platformApp } from '@testing/platform-app';
import { autorun } from 'mobx';
import { expect, onTestFinished, test } from 'vitest';
import { BrowserStorage } from './browser-storage';
import { LocalSettings } from './local-settings';
import { LocalStorage } from './local-storage';
import { UiStorage } from './ui-storage';

test('tells a missing group from a missing key, and keeps the rest of a group', () => {
  const { app } = platformApp();
  const settings = app.use(LocalSettings);
  expect(settings.getSetting('tips', 'a')).toBeNull();
  expect(settings.getSetting(null, 'expandAllByDefault')).toBeUndefined();

  settings.toggleSetting('tips', 'plans.new');
  settings.toggleSetting('tips', 'b');
  settings.toggleSetting('tips', 'b');

  expect(settings.getSetting('tips', 'a')).toBeUndefined();
  expect(JSON.parse(app.use(BrowserStorage).getItem('storage:ui') ?? '')).toMatchObject({
    tips: { 'plans.new': true, b: false },
    branchPinned: [],
  });
});

test('a reader follows its own key only, also when another tab writes it', () => {
  const { app } = platformApp();
  const settings = app.use(LocalSettings);
  const storage = app.use(BrowserStorage);
  const seen: unknown[] = [];
  onTestFinished(autorun(() => seen.push(settings.getSetting(null, 'view'))));

  settings.setSetting(null, 'view', ['map']);
  settings.setSetting(null, 'other', 1);
  storage.setItem('storage:ui', '{"view":["list"]}');
  storage.outsideChanges.emit('storage:ui');

  expect(seen).toEqual([undefined, ['map'], ['list']]);
});

test('a write keeps what another tab has stored meanwhile', () => {
  const { app } = platformApp();
  const ui = app.use(UiStorage);
  app.use(BrowserStorage).setItem('storage:ui', '{"asyncDriverAssignments":[7]}');

  ui.set('isDraftAssigning', true);

  expect(ui.get('asyncDriverAssignments')).toEqual([7]);
});

const refuse = () => {
  throw new Error('Refused');
};

test('a page that comes back out of the browser’s memory reads what was written meanwhile', () => {
  const { app } = platformApp();
  let stored = '{}';
  const open = () => ({ getItem: () => stored, setItem: refuse, removeItem() {} });
  const ui = app.provide(BrowserStorage, () => new LocalStorage(app, open)).use(UiStorage);
  expect(ui.get('view')).toBeUndefined();

  stored = '{"view":"map"}';
  window.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }));

  expect(ui.get('view')).toBe('map');
});

test.each([
  ['blocked', refuse],
  ['full', () => ({ getItem: () => '{"a":1}', setItem: refuse, removeItem() {} })],
  ['corrupt and full', () => ({ getItem: () => '[{oops', setItem: refuse, removeItem() {} })],
])('settings work for the visit when storage is %s', (_state, open) => {
  const { app } = platformApp();
  app.provide(BrowserStorage, () => new LocalStorage(app, open));
  const ui = app.use(UiStorage);

  ui.set('board.zoom', 2);
  ui.set('board.day', 'today');

  expect(ui.get('board')).toEqual({ zoom: 2, day: 'today' });
  expect(ui.get('customerPinned')).toEqual([]);
});
