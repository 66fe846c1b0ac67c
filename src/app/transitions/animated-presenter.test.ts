import type { Transition } from '@core/router/transition';
import { platformApp, settled } from '@testing/platform-app';
import { expect, onTestFinished, test, vi } from 'vitest';
import { AnimatedPresenter } from './animated-presenter';

test('a browser that takes no picture in time holds back one page, but not the next', async () => {
  const { app } = platformApp();
  const timeOut = Promise.reject(new DOMException('Too late', 'TimeoutError'));
  const startViewTransition = vi.fn(() => ({ ready: timeOut, finished: Promise.resolve() }));
  vi.stubGlobal('matchMedia', () => ({ matches: false }));
  Object.assign(document, { startViewTransition });
  onTestFinished(() => {
    Reflect.deleteProperty(document, 'startViewTransition');
    vi.unstubAllGlobals();
  });

  const presenter = app.use(AnimatedPresenter);
  const transition = { from: { name: 'now' }, to: { name: 'browse' }, isQueryOnly: false } as Transition;
  presenter.present(transition, vi.fn());
  await settled();

  const swap = vi.fn();
  presenter.present(transition, swap);
  expect(swap).toHaveBeenCalled();
  expect(startViewTransition).toHaveBeenCalledOnce();
});
