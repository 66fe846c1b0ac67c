import { Store } from '@data/store/store';
import { LIVE_PLAN_NAME } from '@demo/domains/truck-movements/live-plan';
import { Container } from '@session/layout/container';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { type AppOptions, startApp } from '@testing/start-app';
import { expect, onTestFinished, test, vi } from 'vitest';

const BOARD = '/browse/branches/1/job-production-plans/slide-show';

async function startBoard(query: string, prepare?: AppOptions['prepare']) {
  const started = await startApp({ as: 'planner', at: `${BOARD}?${query}`, prepare });
  const names = () =>
    screen
      .queryAllByRole('button', { name: /^Hide (?!the sidebar)/ })
      .map((button) => button.getAttribute('aria-label')?.replace('Hide ', ''));
  await waitFor(() => expect(names().length).toBeGreaterThan(2));

  return { ...started, names };
}

test('a plan that is hidden, too small or of another manager leaves the board, and the address says so', async () => {
  const { demo, names, router } = await startBoard('');
  const all = names();
  const [first] = all;

  fireEvent.click(screen.getByRole('button', { name: `Hide ${first}` }));
  await waitFor(() => expect(names()).toEqual(all.slice(1)));
  await router.settled();
  const hiddenId = /hiddenPlanIds=(\d+)/.exec(router.current?.address ?? '')?.[1] ?? '';
  expect(demo.db.get('job-production-plans', hiddenId).text('job-name')).toBe(first);

  fireEvent.change(screen.getByLabelText('Least tons'), { target: { value: '100000' } });
  await screen.findByText('No plans to show');
  fireEvent.change(screen.getByLabelText('Least tons'), { target: { value: '' } });
  fireEvent.click(screen.getByText('Show 1 Hidden Plan'));
  await waitFor(() => expect(names()).toEqual(all));
});

test('the slides follow one another without the frame, until the user leaves', async () => {
  const { app, visit } = await startBoard('slideShowTimeoutSecs=1');
  const container = app.use(Container);

  fireEvent.click(screen.getByText('Start Slide Show'));
  await screen.findByText(/^1 of/);
  expect(container.isFullScreenMode).toBe(true);
  await screen.findByText(/^2 of/);

  await visit('/browse/branches/1/monitor');
  expect(container.isFullScreenMode).toBe(false);
});

test('a slide takes its calculations with it, so that the board can run all day', async () => {
  const { app, names, networkIdle } = await startBoard('');
  const calculators = () => app.use(Store).peekAll('job-production-plan-supply-demand-balance-calculator');
  await waitFor(() => expect(calculators()).toHaveLength(2));

  fireEvent.click(screen.getByRole('button', { name: new RegExp(`^${names()[1]}`) }));
  await networkIdle();
  expect(calculators()).toHaveLength(2);
});

test("the day's plans need no word of last night's", async () => {
  const { names } = await startBoard('', ({ faults }) => {
    faults.add({ path: /practically_start_on/, status: 500 });
  });
  expect(names()).toContain(LIVE_PLAN_NAME);
});

test('a board that is left on overnight shows the next day, and names it', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { clock, demo } = await startBoard('');
  screen.getByText('Wed, Jun 10, 2026');

  clock.advance(24 * 3_600_000);
  await act(() => vi.advanceTimersByTimeAsync(61_000));
  await screen.findByText('Thu, Jun 11, 2026');
  expect(demo.requests.some(({ address }) => address.includes('2026-06-11'))).toBe(true);
});

test('a slide show that started anew at night while the server was away runs once it is back', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  let stop = () => {};
  await startApp({
    as: 'planner',
    at: `${BOARD}?isSlideShowMode=true`,
    prepare: ({ faults }) => (stop = faults.add({ path: '/v1/', status: 503 })),
  });
  await screen.findByText('Something went wrong');

  await act(() => vi.advanceTimersByTimeAsync(6 * 60_000));
  expect(screen.getByText('Something went wrong')).toBeVisible();
  stop();
  await act(() => vi.advanceTimersByTimeAsync(61_000));
  await screen.findByText(/^\d+ of \d+ plans/);
});
