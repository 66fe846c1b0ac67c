import { ServerError } from '@core/errors/server-error';
import { sleep } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { observer } from 'mobx-react-lite';
import { test } from 'vitest';
import { useRefreshWhileShown } from './use-refresh-while-shown';

test('a panel goes on refreshing after a refusal, which only it tells of', async () => {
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

test('a panel also loads where that takes longer than the pause between two refreshes', async () => {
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
