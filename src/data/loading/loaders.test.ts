// What a view sees of a load, whichever kind it is.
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
  /** For a load that does not begin when a view reads it. */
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

/** A load, of which the tries that are named fail, and what its views show in turn. */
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

  /** Returns how to close the view. */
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
  test('shows what it has while it loads again, and after a failure', async () => {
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

  test('never shows a failed first load as an empty one', async () => {
    const { seen, reload, reportGap, open } = setUp(create, readAll, 1);
    const close = open();

    await arrive();
    reload();
    await arrive();
    close();

    expect(seen).toEqual(['loading,nothing', 'at rest,nothing,Busy', 'loading,nothing', 'at rest,load 2']);
    expect(reportGap).not.toHaveBeenCalled();
  });

  test('keeps a failure on show while a poll looks again', async () => {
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

  test('begins anew for the next view when the last one took it along', async () => {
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

  test('is on its way as soon as it is read, or once it has been started', () => {
    const { load, start } = create(new Owner(new App()), function* () {
      return [];
    });

    expect(load.isLoading).toBe(start === undefined);
  });

  test('tells once of a gap where no view shows the failure, unless its own screen does', async () => {
    const { reload, reportGap, open } = setUp(create, ({ value }) => String(value), 1, 2);
    const close = open();

    await arrive();
    asPollPass(reload);
    await arrive();
    close();

    expect(reportGap).toHaveBeenCalledTimes(name === "a route's load" ? 0 : 1);
  });
});
