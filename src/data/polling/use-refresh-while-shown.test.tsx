import { ServerError } from '@core/errors/server-error';
import { sleep } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { observer } from 'mobx-react-lite';
import { Fragment } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { useRefreshWhileShown } from './use-refresh-while-shown';

test('a panel shows a refusal itself, and goes on refreshing', async () => {
  let isRefused = false;
  const Panel = observer(function Panel() {
    const load = useComputedTask(null, function* () {
      if (isRefused) throw new ServerError([{ status: '403', detail: 'Not now' }]);
      return 'Up to date';
    });
    useRefreshWhileShown(load, { every: 50 });

    return <p>{load.errors[0]?.detail ?? load.value}</p>;
  });
  renderKit(<Panel />);

  await screen.findByText('Up to date');
  isRefused = true;
  await screen.findByText('Not now');
  isRefused = false;
  await screen.findByText('Up to date');
});

test('after several refusals, a panel loads again when the user tries, and after ten minutes', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  let asked = 0;
  const Panel = observer(function Panel() {
    const refused = useComputedTask(null, function* () {
      asked += 1;
      yield* sleep(1);
      throw new ServerError([{ status: '403', detail: 'Not yours' }]);
    });
    useRefreshWhileShown(refused, { every: 1000, isGated: false });

    return refused.errors.length > 0 && <button onClick={refused.retry}>Try again</button>;
  });
  const { user } = renderKit(<Panel />);
  const countAfter = async (minutes: number) => {
    await act(() => vi.advanceTimersByTimeAsync(minutes * 60_000));
    return asked;
  };

  const tryAgain = await screen.findByText('Try again');
  const first = await countAfter(1);
  expect(await countAfter(1)).toBe(first);

  await user.click(tryAgain);
  const second = await countAfter(1);
  expect(second).toBeGreaterThan(first + 1);
  expect(await countAfter(10)).toBeGreaterThan(second);
});

test('panels refresh together, but not one that has just appeared', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const loads: string[] = [];
  const Panel = observer(function Panel({ name, seconds }: { name: string; seconds: number }) {
    const load = useComputedTask(null, function* () {
      loads.push(name);
      yield* sleep(seconds * 1000);
      return name;
    });
    useRefreshWhileShown(load);

    return <p>{load.value}</p>;
  });
  const loadsWithin = async (seconds: number) => {
    await act(() => vi.advanceTimersByTimeAsync(seconds * 1000));
    return loads.splice(0).join(' ');
  };

  const page = (name: string) => (
    <Fragment key={name}>
      <Panel name={`quick ${name}`} seconds={1} />
      <Panel name={`slow ${name}`} seconds={9} />
    </Fragment>
  );
  const { rerender } = renderKit(page('A'));
  expect(await loadsWithin(55)).toBe('quick A slow A');
  rerender(page('B'));
  expect(await loadsWithin(55)).toBe('quick B slow B');
  expect(await loadsWithin(10)).toBe('quick B slow B');
  expect(await loadsWithin(58)).toBe('quick B slow B');
});

test('a panel that was seen for ten seconds is up to date as soon as its user returns', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  let loads = 0;
  const Panel = observer(function Panel() {
    const load = useComputedTask(null, function* () {
      loads += 1;
      return `Load ${loads}`;
    });
    useRefreshWhileShown(load, { every: 5 * 60_000 });

    return <p>{load.value}</p>;
  });
  const { app } = renderKit(<Panel />);
  await screen.findByText('Load 1');
  await act(() => vi.advanceTimersByTimeAsync(10_000));

  // The phone has slept, and its timers with it.
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByText('Load 2');
});

test('a panel loads even if that takes longer than the pause between two refreshes', async () => {
  let loads = 0;
  const Panel = observer(function Panel() {
    const load = useComputedTask(null, function* () {
      loads += 1;
      yield* sleep(150);
      return `Load ${loads}`;
    });
    useRefreshWhileShown(load, { every: 50 });

    return <p>{load.value}</p>;
  });
  renderKit(<Panel />);

  await screen.findByText('Load 1');
});
