import { Router } from '@core/router/router';
import { platformApp } from '@testing/platform-app';
import { expect, test } from 'vitest';
import { SimulatedShell } from '../shell/simulated/simulated-shell';
import { PullToRefresh } from './pull-to-refresh';

function setUp({ routeName = 'now.index', isOnPhone = true } = {}) {
  const { app, page } = platformApp({ shell: isOnPhone ? new SimulatedShell() : undefined });
  app.provide(Router, () => ({ current: { name: routeName } }) as Router);

  const main = document.createElement('main');
  const inner = main.appendChild(document.createElement('div'));
  const service = app.use(PullToRefresh);
  service.bindMainContainer(main);
  return { page, service, main, inner };
}

function pull(element: Element, { down = 200, across = 0, ending = 'touchend' } = {}) {
  const touch = (type: string, clientX: number, clientY: number) =>
    element.dispatchEvent(
      Object.assign(new Event(type, { bubbles: true }), { touches: [{ clientX, clientY }] }),
    );

  touch('touchstart', 0, 0);
  touch('touchmove', across, down);
  touch(ending, across, down);
}

test.each([
  { reloads: 1 },
  { reloads: 0, gesture: { down: 100 } },
  { reloads: 0, gesture: { across: 300 } },
  { reloads: 0, gesture: { ending: 'touchcancel' } },
  { reloads: 0, isOnPhone: false },
  { reloads: 0, routeName: 'browse.branches.show.customers.show.board.index' },
  { reloads: 0, routeName: 'browse.branches.show.job-production-plans.schedule' },
  { reloads: 0, routeName: 'browse.job-production-plan-monitoring' },
])('%j', ({ reloads, gesture, ...situation }) => {
  const { page, service, inner } = setUp(situation);

  pull(inner, gesture);

  expect([page.reloadCount, service.progress]).toEqual([reloads, reloads]);
});

test('scrolling a list back up, or dragging a map, reloads nothing', () => {
  const { page, inner } = setUp();

  inner.scrollTop = 40;
  pull(inner);
  inner.scrollTop = 0;
  inner.toggleAttribute('data-keeps-drags');
  pull(inner);

  expect(page.reloadCount).toBe(0);
});

test('a scrolling element holds the gesture until it gives it back', () => {
  const { page, service, main, inner } = setUp();
  const giveBack = service.bindScroller(inner);

  pull(main);
  expect(page.reloadCount).toBe(0);
  pull(inner);
  expect(page.reloadCount).toBe(1);

  giveBack();
  pull(main);
  expect(page.reloadCount).toBe(2);
});
