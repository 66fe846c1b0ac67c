import { freezeTime, platformApp } from '@testing/platform-app';
import { expect, test, vi } from 'vitest';
import { SimulatedShell } from '../shell/simulated/simulated-shell';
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
