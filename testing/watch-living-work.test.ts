import { spawn } from '@core/tasks/spawn';
import { sleep } from '@core/tasks/waits';
import { autorun } from 'mobx';
import { expect, it } from 'vitest';
import { watchLivingWork } from './watch-living-work';

it('lists each kind of work until it ends', () => {
  const livingWork = watchLivingWork();
  const listener = () => {};

  const run = spawn({}, function* () {
    yield* sleep(60_000);
  });
  const interval = setInterval(listener, 100);
  const stopReaction = autorun(listener, { name: 'title' });
  const observer = new ResizeObserver(listener);
  observer.observe(document.body);
  window.addEventListener('resize', listener);

  expect(
    livingWork()
      .map((work) => work.trim())
      .toSorted(),
  ).toEqual(['ResizeObserver', 'interval', 'reaction title', 'resize listener', 'task', 'timer']);

  run.cancel();
  clearInterval(interval);
  stopReaction();
  observer.disconnect();
  window.removeEventListener('resize', listener);

  expect(livingWork()).toEqual([]);
});
