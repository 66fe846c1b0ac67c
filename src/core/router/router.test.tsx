import { App } from '@core/services/app';
import { AppContext } from '@core/services/use-service';
import { FailureReporter } from '@core/tasks/failure-reporter';
import { task } from '@core/tasks/task';
import { fromPromise, sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { act, fireEvent, render, screen as page } from '@testing-library/react';
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import type { Behaviour } from './behaviour';
import { MemoryHistory } from './history/memory-history';
import { RouterHistory } from './history/router-history';
import { Link } from './link';
import { Outlet } from './outlet';
import { Route } from './route';
import type { Params } from './route-name';
import { routeView } from './route-view';
import { Router } from './router';
import { queryParam, Screen } from './screen';
import { mount, type Attachment, type ScreenLoader } from './tree/mount';
import { RouteTree } from './tree/route-tree';
import { useNavigate, useRoute } from './use-route';

class ShiftsScreen extends Screen {
  @queryParam({ refreshModel: true, replace: true }) accessor q = '';
  @queryParam({ as: 'is-active' }) accessor isActive = true;
  @queryParam() accessor page = 1;
  @queryParam() accessor kinds: readonly string[] = [];
}

const SHIFTS = '/browse/users/1/shifts';

function useTransitionTo(): ReturnType<typeof useNavigate> {
  const route = useRoute();
  return (to, options) => route.transitionTo(to, options);
}

/** Starts a router with a few routes that log their hooks. `extras` adds a behaviour to a route, by the last part of its name. */
async function start(
  address: string,
  extras: Record<string, Behaviour> = {},
  overrides: Record<string, ScreenLoader | Attachment> = {},
) {
  const log: string[] = [];
  const failures: unknown[] = [];

  class LoggingRoute extends Route {
    label = this.node.key === 'index' ? (this.node.parent?.key ?? '') : this.node.key;
    override behaviours = [extras[this.label] ?? {}];

    override modelTask = task(this, function* (params: Params) {
      log.push(`load ${this.label} ${params.user_id ?? ''}`.trim());
      yield* sleep(60_000);
    });

    override activate = () => log.push(`activate ${this.label}`);
    override setup = () => log.push(`setup ${this.label}`);
    override deactivate = () => log.push(`deactivate ${this.label}`);
    override willTransition = () => log.push(`will ${this.label}`);
  }

  class ShiftsRoute extends LoggingRoute {
    override screen = this.screenState(ShiftsScreen);
  }

  const logging = () => Promise.resolve({ LoggingRoute });
  const routes = mount('', {
    index: logging,
    now: logging,
    login: logging,
    'not-found': { path: '*path', page: () => Promise.resolve(() => <p>Not found</p>) },
    'browse.users.show': { layout: logging, redirect: '~shifts' },
    'browse.users.show.shifts': () => Promise.resolve(ShiftsRoute),
    'browse.users.show.edit': logging,
    ...overrides,
  });

  const app = new App();
  const history = new MemoryHistory(app, address);
  app
    .provide(RouteTree, () => RouteTree.from({ names: ['browse.users.show.feedback'], mounts: [routes] }))
    .provide(RouterHistory, () => history)
    .provide(FailureReporter, () =>
      Object.assign(new FailureReporter(app), { report: (error: unknown) => failures.push(error) }),
    );
  onTestFinished(() => app.destroy());

  const router = app.use(Router);
  render(
    <AppContext value={app}>
      <Outlet />
    </AppContext>,
  );

  /** Runs an action, waits for the router, and returns the hooks that ran. */
  async function after(action: () => unknown) {
    log.length = 0;
    await act(async () => {
      await action();
      await router.settled();
    });
    return [...log];
  }

  await after(() => router.start());
  const shifts = router.screenFor('browse.users.show.shifts', ShiftsScreen);
  return { router, history, after, shifts, failures };
}

function held() {
  let release = () => {};
  const promise = new Promise<void>((resolve) => (release = resolve));
  return { promise, release };
}

const aTurn = () => new Promise((resolve) => setTimeout(resolve));

describe('hooks', () => {
  test('run parent to child without waiting for loads, and only from the first changed route', async () => {
    const { router, after } = await start('/now');

    expect(await after(() => router.visit(SHIFTS))).toEqual([
      'will now',
      'load show 1',
      'load shifts 1',
      'deactivate now',
      'activate show',
      'setup show',
      'activate shifts',
      'setup shifts',
    ]);

    expect(await after(() => router.transitionTo('~shifts', { params: { user_id: 2 } }))).toEqual([
      'will shifts',
      'will show',
      'load show 2',
      'load shifts 2',
      'setup show',
      'setup shifts',
    ]);

    expect(await after(() => router.transitionTo('~edit'))).not.toContain('load show 2');
    expect(router.current?.address).toBe('/browse/users/2/edit');
    expect(router.routeFor('~shifts')?.modelTask).toMatchObject({ isRunning: false });
    expect(router.routeFor('browse.users.show')?.modelTask).toMatchObject({ isRunning: true });

    const left = await after(() => router.transitionTo('now'));
    expect(left.filter((entry) => entry.startsWith('deactivate'))).toEqual([
      'deactivate edit',
      'deactivate show',
    ]);
  });

  test('a parent loads while the code of its child is on the way', async () => {
    const code = held();
    const { router, after } = await start(
      '/now',
      {},
      { 'browse.users.show.edit': () => code.promise.then(() => () => <p>Form</p>) },
    );

    router.visit('/browse/users/1/edit');
    await aTurn();
    expect(router.routeFor('browse.users.show')?.modelTask).toMatchObject({ isRunning: true });
    expect(router.current?.name).toBe('now');

    await after(code.release);
    expect(page.getByText('Form')).toBeVisible();
  });

  test('a redirect leaves the routes that it passed, and keeps the refused address out of the history', async () => {
    const { router, history, after } = await start('/now', {
      edit: { beforeModel: (route) => route.replaceWith('login') },
    });

    const log = await after(() => router.visit('/browse/users/1/edit'));

    expect(log).toContain('deactivate show');
    expect(log).not.toContain('load edit 1');
    expect(router.routeFor('browse.users.show')?.modelTask).toMatchObject({ isRunning: false });
    expect(history.entries).toEqual(['/now', '/login']);
  });

  test('a redirect after a plain link does not trap Back', async () => {
    const { router, history, after } = await start('/now', {
      edit: { beforeModel: (route) => route.transitionTo('login') },
    });

    await after(() => history.enter('/browse/users/1/edit'));
    expect(history.entries).toEqual(['/now', '/login']);

    await after(() => router.back());
    expect(router.current?.name).toBe('now');
  });

  test('a parent whose hooks run again after a redirect to its child has one live load and is activated once', async () => {
    const { router, after } = await start('/now');

    const log = await after(() => router.visit('/browse/users/1?q=night'));

    expect(router.current?.address).toBe(`${SHIFTS}?q=night`);
    expect(log.filter((entry) => entry === 'activate show')).toHaveLength(1);
    expect(router.routeFor('browse.users.show')?.modelTask).toMatchObject({
      performCount: 2,
      runs: { length: 1 },
    });
  });

  test('an abort turns the routes that stay back to their own ids', async () => {
    const { router, history, after } = await start(SHIFTS, {
      edit: { beforeModel: (_, transition) => transition.abort() },
    });

    const log = await after(() => router.visit('/browse/users/2/edit'));

    expect(log.filter((entry) => entry.startsWith('load'))).toEqual([
      'load show 2',
      'load show 1',
      'load shifts 1',
    ]);
    expect(history.entries).toEqual([SHIFTS]);
  });

  test('Back leads past the form that made a record, but not past other forms', async () => {
    const page: ScreenLoader = () => Promise.resolve(() => null);
    const { router, history, after } = await start(
      '/plans',
      {},
      {
        plans: { page },
        'plans.new': page,
        'plans.show': { path: ':user_id', page },
        'plans.show.edit': page,
      },
    );

    for (const address of ['/plans/new', '/plans/7', '/plans/7/edit', '/plans/7', '/plans/new', '/now'])
      await after(() => router.visit(address));

    expect(history.entries).toEqual([
      '/plans',
      '/plans/7',
      '/plans/7/edit',
      '/plans/7',
      '/plans/new',
      '/now',
    ]);
  });

  test('an aborted Back leaves the history whole', async () => {
    const { router, history, after } = await start('/now', {
      edit: { willTransition: (_, transition) => transition.abort() },
    });
    await after(() => router.visit('/browse/users/1/edit'));

    await after(() => router.back());

    expect(history.entries).toEqual(['/now', '/browse/users/1/edit']);
    expect(history.address).toBe('/browse/users/1/edit');
  });

  test('a slow transition that is overtaken never arrives', async () => {
    const gate = held();
    const { router, after } = await start('/now', { edit: { beforeModel: () => gate.promise } });

    router.visit('/browse/users/1/edit');
    await aTurn();
    // The user is leaving. If a save ended now, it must not lead back here.
    expect(router.current && router.isAt(router.current.node)).toBe(false);
    await after(() => router.transitionTo('login'));

    gate.release();
    expect(await after(aTurn)).toEqual([]);
    expect(router.current?.name).toBe('login');
  });

  test('routes that redirect to each other end in a failure', async () => {
    await start('/now', {
      now: { beforeModel: (route) => route.transitionTo('login') },
      login: { beforeModel: (route) => route.transitionTo('now') },
    });

    expect(page.getByRole('alert')).toHaveTextContent('redirects in a circle');
  });
});

describe('query parameters', () => {
  test('are read by type, and defaults and nonsense leave the address', async () => {
    const { shifts, history } = await start(`${SHIFTS}?is-active=false&page=many&q=&kinds=["day"]&other=1`);

    expect(shifts.query).toEqual({ q: '', 'is-active': false, page: 1, kinds: ['day'] });
    expect(decodeURIComponent(history.address)).toBe(`${SHIFTS}?is-active=false&kinds=["day"]&other=1`);
  });

  test('writes of one turn make one entry, and only a refreshing one loads again', async () => {
    const { router, shifts, history, after } = await start(SHIFTS);

    expect(await after(() => Object.assign(shifts, { page: 2, isActive: false }))).toEqual([]);
    expect(await after(() => (shifts.q = 'night'))).toEqual(['load shifts 1', 'setup shifts']);
    expect(history.entries).toEqual([SHIFTS, `${SHIFTS}?is-active=false&page=2&q=night`]);

    expect(await after(() => router.back())).toContain('load shifts 1');
    expect(shifts).toMatchObject({ q: '', page: 1, isActive: true });
  });

  test('a refresh that is asked for while the hooks run makes them run again', async () => {
    let isRefreshWanted = false;
    const { shifts, after } = await start(SHIFTS, {
      shifts: {
        beforeModel({ router }) {
          if (isRefreshWanted) router.refresh();
          isRefreshWanted = false;
        },
      },
    });

    isRefreshWanted = true;
    const log = await after(() => (shifts.q = 'night'));
    expect(log.filter((line) => line === 'load shifts 1')).toHaveLength(2);
  });

  test('survive leaving the screen, but not a move to another record', async () => {
    const { router, shifts, after } = await start(`${SHIFTS}?q=night`);

    await after(() => router.transitionTo('~edit'));
    await after(() => router.transitionTo('~shifts', { query: { page: 3 } }));
    expect(router.current?.address).toBe(`${SHIFTS}?q=night&page=3`);

    await after(() => router.navigate({ query: { q: null } }));
    expect(router.current?.address).toBe(`${SHIFTS}?page=3`);

    await after(() => router.transitionTo('~shifts', { params: { user_id: 2 } }));
    expect(shifts.page).toBe(1);
  });

  test.each([
    ['arrives', false, '/browse/users/1/edit'],
    ['is aborted', true, `${SHIFTS}?q=night`],
  ])('a write neither cancels a navigation that %s nor is lost to it', async (_, isAborted, address) => {
    const gate = held();
    const { router, shifts, history, after } = await start(SHIFTS, {
      edit: { beforeModel: (_route, transition) => gate.promise.then(() => isAborted && transition.abort()) },
    });

    router.transitionTo('~edit');
    await aTurn();
    shifts.q = 'night';
    await aTurn();
    await after(gate.release);

    expect(history.address).toBe(address);
    expect(shifts.q).toBe('night');
  });

  test('a default written on entry adds no history entry', async () => {
    const { router, shifts, history, after } = await start('/now', {
      shifts: { activate: () => (shifts.page = 5) },
    });

    await after(() => router.visit(SHIFTS));

    expect(history.entries).toEqual(['/now', `${SHIFTS}?page=5`]);
  });
});

describe('views', () => {
  test('links inherit ids, and are plain text without a screen or an id', async () => {
    class EditRoute extends Route {}
    const EditView = routeView(EditRoute, ({ route }) => (
      <>
        <Link to="~edit">User {route.param('user_id')}</Link>
        <Link to="~shifts" query={{ page: 2 }}>
          Shifts
        </Link>
        <Link to="~feedback">Feedback</Link>
        <Link to="~shifts" params={{ user_id: undefined }}>
          Nobody
        </Link>
      </>
    ));
    const { router, after } = await start(
      '/browse/users/7/edit',
      {},
      { 'browse.users.show.edit': () => Promise.resolve({ EditRoute, EditView }) },
    );

    expect(page.getAllByRole('link').map((link) => link.textContent)).toEqual(['User 7', 'Shifts']);
    expect(page.getByRole('link', { current: 'page' })).toHaveTextContent('User 7');

    await after(() => fireEvent.click(page.getByText('Shifts')));
    expect(router.current?.address).toBe('/browse/users/7/shifts?page=2');
  });

  test.each([
    ['a view', useNavigate],
    ['its route', useTransitionTo],
  ])('on the way to another page %s leads on at a press, and not after a late save', async (_, useWay) => {
    const [arrival, save] = [held(), held()];
    const Now = () => {
      const navigate = useWay();
      const toLogin = () => navigate('login');
      const saveTask = useTask(function* () {
        yield* fromPromise(() => save.promise);
        toLogin();
      });

      return (
        <>
          <button onClick={saveTask.start}>Save</button>
          <button onClick={() => navigate('browse.users.show.edit', { params: { user_id: 1 } })}>Edit</button>
          <button onClick={toLogin}>Log in</button>
        </>
      );
    };
    const { router, after } = await start(
      '/now',
      { edit: { beforeModel: () => arrival.promise } },
      { now: () => Promise.resolve(Now) },
    );

    fireEvent.click(page.getByText('Save'));
    fireEvent.click(page.getByText('Edit'));
    save.release();
    await act(aTurn);
    expect(router.pending?.to.name).toBe('browse.users.show.edit');

    await after(() => fireEvent.click(page.getByText('Log in')));
    expect(router.current?.name).toBe('login');
  });

  test.each(['/nowhere/at/all', '/browse/users/1/feedback'])(
    '%s keeps its address and shows the catch-all',
    async (address) => {
      const { history } = await start(address);

      expect(page.getByText('Not found')).toBeVisible();
      expect(history.address).toBe(address);
    },
  );

  test('a failing hook or view shows inside its layout, and can be tried again', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    const beforeModel = vi.fn().mockRejectedValueOnce(new Error('No shifts today'));
    const Broken = () => {
      throw new Error('Cannot draw');
    };
    const { router, after, failures } = await start(
      SHIFTS,
      { shifts: { beforeModel } },
      {
        'browse.users.show': {
          layout: () =>
            Promise.resolve(() => (
              <main>
                <Outlet />
              </main>
            )),
        },
        'browse.users.show.edit': () => Promise.resolve({ Broken }),
      },
    );
    expect(page.getByRole('main')).toHaveTextContent('No shifts today');

    expect(await after(() => router.refresh())).toContain('setup shifts');
    expect(page.queryByRole('alert')).toBeNull();

    await after(() => router.transitionTo('~edit'));
    expect(page.getByRole('main')).toHaveTextContent('Cannot draw');
    expect(failures).toHaveLength(2);
  });

  test('code that fails to arrive is fetched again', async () => {
    const now = vi.fn<ScreenLoader>().mockRejectedValueOnce(new TypeError('Failed to fetch'));
    now.mockResolvedValue(() => <p>Today</p>);

    await start('/now', {}, { now });

    expect(page.getByText('Today')).toBeVisible();
  });
});
