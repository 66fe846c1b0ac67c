import { FlowRun } from '@core/tasks/flow-run';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { expect, test } from 'vitest';
import { fewAtOnce } from './few-at-once';

test('three batches load at a time, and a slow one delays no other', async () => {
  const ended: number[] = [];
  let [underWay, most] = [0, 0];

  function* load(pause: number): Flow<number> {
    most = Math.max(most, ++underWay);
    yield* sleep(pause);
    underWay -= 1;
    ended.push(pause);
    return pause;
  }

  const run = new FlowRun(() => fewAtOnce([200, 1, 2, 3, 4].map((pause) => () => load(pause))));
  run.begin();

  expect(await run).toEqual([200, 1, 2, 3, 4]);
  expect(ended.at(-1)).toBe(200);
  expect(most).toBe(3);
});
