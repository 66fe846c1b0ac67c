import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import { range } from '@lib/lists/range';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { TicketCounts } from './ticket-counts';

test('only the shifts whose tickets have come are asked for their changes alone', async () => {
  const { app, demo } = await startSession({ as: 'planner' });
  const counts = new TicketCounts({ app }, { shiftsPerRequest: 50 });

  async function refresh(ids: number[]) {
    const from = demo.requests.length;
    await spawn(app.use(Store), (): Flow => counts.refresh(ids.map(String)));

    return demo.requests
      .slice(from)
      .map(({ address }) => new URLSearchParams(address.split('?')[1]))
      .filter((query) => !Number(query.get('page[offset]')))
      .map((query) =>
        [
          query.get('filter[tender-job-schedule-shift]')?.split(',').length,
          query.has('filter[updated-at-min]') ? 'changes' : 'all',
        ].join(' '),
      );
  }

  expect(await refresh(range(9001, 9120))).toEqual(['50 all', '50 all', '20 all']);
  expect(await refresh([9001, 9002, 9500])).toEqual(['2 changes', '1 all']);

  demo.faults.add({ status: 422, times: 1 });
  await expect(refresh([9001, 9003])).rejects.toBeDefined();
  expect(await refresh([9001, 9002, 9003])).toEqual(['2 changes', '1 all']);

  demo.faults.add({ status: 422, delay: 300, after: 1, times: 1 });
  await expect(refresh(range(9601, 9700))).rejects.toBeDefined();
  expect(await refresh(range(9601, 9700))).toEqual(['50 changes', '50 all']);
});
