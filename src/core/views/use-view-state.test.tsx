import { cached } from '@core/reactive/cached';
import { App } from '@core/services/app';
import { AppContext } from '@core/services/use-service';
import type { Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { act, render, screen } from '@testing-library/react';
import { observer } from 'mobx-react-lite';
import { lazy, type ReactNode, StrictMode, Suspense } from 'react';
import { expect, test, vi } from 'vitest';
import { useComputedTask } from './use-computed-task';
import { useTask } from './use-task';
import { useViewState } from './use-view-state';
import { ViewState } from './view-state';

function renderStrictly(view: ReactNode) {
  const app = new App();

  return render(view, {
    wrapper: ({ children }) => (
      <StrictMode>
        <AppContext value={app}>{children}</AppContext>
      </StrictMode>
    ),
  });
}

interface PlateProps {
  ids: string[];
  format: (id: string) => string;
  onLoad: (run: Run<void>) => void;
}

class PlateState extends ViewState<PlateProps> {
  loadTask = task(this, { policy: 'restartable' }, function* () {
    const run = sleep(60_000);
    this.props.onLoad(run);
    yield* run;
  });

  @cached get text() {
    return this.props.ids.map(this.props.format).join();
  }

  override setUp() {
    this.watch(
      () => this.props.ids,
      () => this.loadTask.start(),
    );
  }
}

const Plate = observer(({ id, onLoad }: { id: string; onLoad: PlateProps['onLoad'] }) => {
  const state = useViewState(PlateState, { ids: [id], format: (each) => `#${each}`, onLoad });

  return <p>{`${state.text} ${state.loadTask.isRunning ? 'loading' : 'idle'}`}</p>;
});

test('a view state is set up once, follows its props, and ends with its view', async () => {
  const loads: Run<void>[] = [];
  const plate = (id: string) => <Plate id={id} onLoad={(run) => loads.push(run)} />;

  const { rerender, unmount } = renderStrictly(plate('1'));
  await act(async () => rerender(plate('1')));
  expect(screen.getByText('#1 loading')).toBeVisible();
  expect(loads.map((run) => run.state)).toEqual(['running']);

  await act(async () => rerender(plate('2')));
  expect(screen.getByText('#2 loading')).toBeVisible();

  await act(async () => unmount());
  expect(loads.map((run) => run.state)).toEqual(['cancelled', 'cancelled']);
});

test('the task hooks use the newest render', async () => {
  const Tons = observer(({ loads }: { loads: number }) => {
    const total = useComputedTask([loads], function* ([count]) {
      yield* sleep(1);
      return count * 20;
    });
    const weigh = useTask({ policy: 'drop' }, function* () {
      return `weighed ${loads}`;
    });

    return <button onClick={() => weigh.start()}>{weigh.lastValue ?? total.value ?? 'loading'}</button>;
  });

  const { rerender } = renderStrictly(<Tons loads={1} />);
  await screen.findByText('20');

  rerender(<Tons loads={2} />);
  const button = await screen.findByText('40');

  act(() => button.click());
  expect(button).toHaveTextContent('weighed 2');
});

test('a view that React draws and throws away loads nothing', async () => {
  const load = vi.fn<() => void>();
  const Tons = observer(() => {
    const total = useComputedTask([], function* () {
      load();
      return '20 tons';
    });

    return <p>{total.value ?? 'loading'}</p>;
  });
  const Map = lazy(async () => {
    await sleep(5);
    return { default: () => <p>A map</p> };
  });

  renderStrictly(
    <Suspense>
      <Tons />
      <Map />
    </Suspense>,
  );

  await screen.findByText('A map');
  await screen.findByText('20 tons');
  expect(load).toHaveBeenCalledTimes(1);
});
