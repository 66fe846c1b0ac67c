// Every kind of load must look the same to a view.
import { ServerError } from '@core/errors/server-error';
import { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import { computedTask } from '@core/tasks/computed-task';
import { FailureReporter } from '@core/tasks/failure-reporter';
import { type Loadable, mapLoadable } from '@core/tasks/loadable';
import { cancelTasksOf } from '@core/tasks/owned-runs';
import { asPollPass, type Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import { autorun } from 'mobx';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { LiveList } from '../polling/live-list';
import { LoadedOnce } from './loaded-once';
import { modelTask } from './model-task';

type Loads = Loadable<readonly string[]>;

interface Loader {
  load: Loads;
  reload: () => void;
  /** Only for a load that does not start when a view reads it. */
  start?: () => void;
}

const LOADERS: Record<string, (owner: Owner, body: () => Flow<readonly string[]>) => Loader> = {
  'a computed task': (owner, body) => {
    const load = computedTask(owner, () => null, body);
    return { load, reload: load.retry };
  },
  'something loaded once': (owner, body) => {
    const load = new LoadedOnce(owner, body);
    return { load, reload: load.refresh };
  },
  'a live list': (owner, body) => {
    const list = new LiveList(owner, {
      subject: () => 'today',
      *fetch() {
        return (yield* body()).map((id) => ({ id }));
      },
    });
    return { load: mapLoadable(list, (items) => items.map(({ id }) => id)), reload: list.reloadAll };
  },
  "a route's load": (owner, body) => {
    const load = modelTask(owner, body);
    return { load, reload: load.reload, start: () => load.start() };
  },
};

/** Creates a load whose tries number `failing` fail, and records in `seen` what its views show. */
function setUp(create: (typeof LOADERS)[string], read: (load: Loads) => string, ...failing: number[]) {
  const app = new App();
  const reportGap = vi.spyOn(app.use(FailureReporter), 'reportGap').mockReturnValue(() => {});
  const seen: string[] = [];
  let tries = 0;

  const owner = new Owner(app);
  const { load, reload, start } = create(owner, function* () {
    const name = `load ${++tries}`;
    yield* sleep(10);
    if (failing.includes(tries)) throw new ServerError([{ status: '503', detail: 'Busy' }]);
    return [name];
  });

  /** Returns a function that closes the view. */
  function open() {
    start?.();

    return autorun(() => {
      const text = read(load);
      if (text !== seen.at(-1)) seen.push(text);
    });
  }

  return { owner, seen, reload, reportGap, open };
}

const readAll = ({ value, isLoading, errors }: Loads) =>
  [
    isLoading ? 'loading' : 'at rest',
    ...(value ?? ['nothing']),
    ...errors.map(({ detail }) => detail),
  ].join();

const arrive = () => vi.advanceTimersByTimeAsync(10);

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

describe.each(Object.entries(LOADERS))('%s', (name, create) => {
  test('keeps its value during a reload, and after one that failed', async () => {
    const { seen, reload, open } = setUp(create, readAll, 3);
    const close = open();

    await arrive();
    for (let times = 3; times > 0; times--) {
      reload();
      await arrive();
    }
    close();

    expect(seen).toEqual([
      'loading,nothing',
      'at rest,load 1',
      'at rest,load 2',
      'at rest,load 2,Busy',
      'at rest,load 2',
      'at rest,load 4',
    ]);
  });

  test('shows an error, and not an empty list, when the first load fails', async () => {
    const { seen, reload, reportGap, open } = setUp(create, readAll, 1);
    const close = open();

    await arrive();
    reload();
    await arrive();
    close();

    expect(seen).toEqual(['loading,nothing', 'at rest,nothing,Busy', 'loading,nothing', 'at rest,load 2']);
    expect(reportGap).not.toHaveBeenCalled();
  });

  test('keeps showing an error while a poll tries again', async () => {
    const { seen, reload, open } = setUp(create, readAll, 1, 2, 4, 5);
    const close = open();

    await arrive();
    for (let times = 5; times > 0; times--) {
      asPollPass(reload);
      await arrive();
    }
    close();

    expect(seen).toEqual([
      'loading,nothing',
      'at rest,nothing,Busy',
      'at rest,load 3',
      'at rest,load 3,Busy',
      'at rest,load 6',
    ]);
  });

  test('loads again for the next view when the last view was closed during the load', async () => {
    const { owner, seen, open } = setUp(create, readAll);

    const leave = open();
    await vi.advanceTimersByTimeAsync(5);
    leave();
    cancelTasksOf(owner);

    const close = open();
    await arrive();
    close();

    expect(seen).toEqual(['loading,nothing', 'at rest,load 2']);
  });

  test('says that it is loading from the first read on, or from `start()` on', () => {
    const { load, start } = create(new Owner(new App()), function* () {
      return [];
    });

    expect(load.isLoading).toBe(start === undefined);
  });

  test('reports a failure once if no view shows it', async () => {
    const { reload, reportGap, open } = setUp(create, ({ value }) => String(value), 1, 2);
    const close = open();

    await arrive();
    asPollPass(reload);
    await arrive();
    close();

    expect(reportGap).toHaveBeenCalledTimes(name === "a route's load" ? 0 : 1);
  });
});
