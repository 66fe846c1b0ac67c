import { freezeTime, platformApp } from '@testing/platform-app';
import { expect, test, vi } from 'vitest';
import { SimulatedShell } from '../shell/simulated/simulated-shell';
import { SoundPlayer } from '../sounds/sound-player';
import { FlashMessages } from './flash-messages';

test('notices leave in their time, except while held or when sticky', () => {
  freezeTime();
  const flashes = platformApp().app.use(FlashMessages);
  const shown = () => flashes.queue.map(({ message }) => message);

  flashes.success('Saved');
  flashes.error('Refused');
  flashes.add({ message: 'Working', sticky: true, timeout: 1000 });
  const held = flashes.info('Being read');
  held.hold();

  vi.advanceTimersByTime(5000);
  expect(shown()).toEqual(['Refused', 'Working', 'Being read']);

  held.release();
  vi.advanceTimersByTime(5000);
  expect(shown()).toEqual(['Working']);
});

test('of many plans that need the same call, one notice has the list, until it is closed', () => {
  const flashes = platformApp().app.use(FlashMessages);
  const shown = () => flashes.queue.map(({ message }) => message);

  for (const line of ['Elm Court: Dale', 'Oak Lane: Devin']) flashes.warnOfEach('Call them:', line);
  expect(shown()).toEqual(['Call them:\nElm Court: Dale\nOak Lane: Devin']);

  flashes.queue[0]?.close();
  flashes.warnOfEach('Call them:', 'Ridge Road: Simone');
  expect(shown()).toEqual(['Call them:\nRidge Road: Simone']);
});

test('only the user closing a notice calls its onClose', () => {
  const flashes = platformApp().app.use(FlashMessages);
  const onClose = vi.fn();

  flashes.add({ onClose }).exitMessage();
  expect(onClose).not.toHaveBeenCalled();

  flashes.add({ onClose }).close();
  expect(onClose).toHaveBeenCalledOnce();
  expect(flashes.queue).toEqual([]);
});

test('a phone vibrates by the type of notice', () => {
  const shell = new SimulatedShell();
  const flashes = platformApp({ shell }).app.use(FlashMessages);

  for (const type of ['error', 'warning', 'info', 'comment']) flashes.add({ type });

  expect(shell.callsTo('vibrate').flat()).toEqual(['error', 'warning', 'success', 'success']);
});

test('a notice sounds by its type when it asks for it, and a blocked sound is no trouble', async () => {
  const { app } = platformApp();
  const played: string[] = [];
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});

  class BlockedPlayer extends SoundPlayer {
    override play(url: string): Promise<void> {
      played.push(url);
      return Promise.reject(new Error('The user has not touched the page'));
    }
  }
  app.provide(SoundPlayer, () => new BlockedPlayer(app));

  const flashes = app.use(FlashMessages);
  flashes.success('Silent');
  for (const type of ['success', 'error', 'warning', 'driver-day-comment', 'love'])
    flashes.add({ type, sound: true });
  await Promise.resolve();

  expect(played).toEqual(['success', 'error', 'error', 'new-message'].map((name) => `sounds/${name}.mp3`));
  expect(error.mock.calls).toEqual([['Unknown notification type', 'love']]);
  error.mockRestore();
});
