import { ServerError } from '@core/errors/server-error';
import { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { sleep } from '@core/tasks/waits';
import { range } from '@lib/lists/range';
import { afterEach, expect, test, vi } from 'vitest';
import { BulkRun } from './bulk-run';

afterEach(() => vi.useRealTimers());

test.each([
  [{ isOneByOne: true }, 300],
  [{}, 100],
])(
  'with %o the refused one is kept with its reason until it succeeds, whatever else is changed meanwhile',
  async (options, ms) => {
    vi.useFakeTimers();
    const owner = new Owner(new App());
    const run = new BulkRun<string>(owner);
    const refused = new Set(['second']);

    function* change(name: string): Flow {
      yield* sleep(100);
      if (refused.has(name)) throw new ServerError([{ detail: `Not ${name}` }]);
    }

    const first = spawn(owner, () => run.change(['first', 'second', 'third'], change, options));
    await vi.advanceTimersByTimeAsync(ms);
    expect([first.value, [...run.refusals]]).toEqual([
      ['first', 'third'],
      [['second', [{ detail: 'Not second' }]]],
    ]);

    const other = spawn(owner, () => run.change(['fourth'], change, options));
    await vi.advanceTimersByTimeAsync(100);
    expect([other.value, [...run.refusals.keys()]]).toEqual([['fourth'], ['second']]);

    refused.clear();
    const again = spawn(owner, () => run.change([...run.refusals.keys()], change, options));
    await vi.advanceTimersByTimeAsync(100);
    expect([again.value, run.refusals.size]).toEqual([['second'], 0]);
  },
);

test('names together what was refused for the same reason, and counts the rest', async () => {
  const owner = new Owner(new App());
  const run = new BulkRun<number>(owner);
  const refuse = (item: number): Flow => {
    throw new ServerError([{ detail: item === 1 ? 'Too late' : 'Locked' }]);
  };

  await spawn(owner, () => run.change(range(1, 13), refuse));
  const details = () => {
    try {
      run.throwRefusals((item) => `#${item}`);
    } catch (error) {
      return (error as ServerError).errors.map(({ detail }) => detail);
    }
  };
  expect(details()).toEqual([
    expect.stringMatching(/^#1: too late/i),
    expect.stringMatching(/^#2, #3, .*, #11 and 2 more: locked/i),
  ]);
});
