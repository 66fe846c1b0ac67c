import { Owner } from '@core/services/owner';
import { freezeTime, platformApp, settled } from '@testing/platform-app';
import { expect, test, vi } from 'vitest';
import { BrowserStorage } from './browser-storage';
import { localStorageProperty } from './local-storage-property';
import { UiStorage } from './ui-storage';

const HOUR = 3_600_000;

class Board extends Owner {
  id: string | null = '7';

  @localStorageProperty('board.filters.day', { defaultValue: 'today', expiry: true })
  accessor day!: string | null;

  @localStorageProperty((board: Board) => board.id !== null && `board.${board.id}.zoom`, {
    defaultValue: () => 1,
  })
  accessor zoom!: number;
}

test('a value lasts twelve hours and then leaves both entries; one without an expiry stays', async () => {
  freezeTime();
  const { app } = platformApp();
  Object.assign(new Board(app), { day: 'monday', zoom: 3 });

  vi.advanceTimersByTime(12 * HOUR - 60_000);
  expect(new Board(app).day).toBe('monday');

  vi.advanceTimersByTime(120_000);
  expect(new Board(app).day).toBe('today');
  await settled();
  expect(app.use(UiStorage).get('board')).toEqual({ filters: {}, 7: { zoom: 3 } });
  expect(app.use(BrowserStorage).getItem('storage:expiry')).toBe('{}');
});

test('stores at most every two seconds, and never loses the last value', () => {
  freezeTime();
  const { app } = platformApp();
  const board = new Board(app);
  const stored = () => app.use(UiStorage).get('board.7.zoom');

  for (const zoom of [2, 3, 4]) board.zoom = zoom;
  expect([stored(), new Board(app).zoom]).toEqual([2, 4]);

  vi.advanceTimersByTime(2000);
  board.zoom = 5;
  expect(stored()).toBe(4);

  window.dispatchEvent(new Event('pagehide'));
  expect(stored()).toBe(5);
});

test('null leaves the stored value, and a path of false stores nothing', () => {
  const { app } = platformApp();
  const board = new Board(app);
  Object.assign(board, { id: null, day: 'monday', zoom: 9 });
  board.day = null;

  expect(board.day).toBe('monday');
  expect(board.zoom).toBe(9);
  expect(app.use(UiStorage).get('board')).toEqual({ filters: { day: 'monday' } });
});
