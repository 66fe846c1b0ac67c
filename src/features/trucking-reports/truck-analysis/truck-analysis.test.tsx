import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test.each([
  [[0.25, '0.75'], [25, 75], 1],
  [[0.1, 0.2], [10, 20], 0.3],
  [[], [], 0],
])('the shares %j of a card are %j percent', async (shares, percentages, total) => {
  const { store, demo } = await startServices({ as: 'planner' });
  const codes = demo.db.where('cost-codes', { customer: 1 });
  const [allocation] = demo.db.all('time-card-cost-code-allocations');
  allocation?.set({
    details: shares.map((percentage, index) => ({ cost_code_id: Number(codes[index]?.id), percentage })),
  });

  const split = await store.find(
    'truck-analysis-report.time-card-cost-code-allocation',
    allocation?.id ?? '',
    {
      include: 'cost-codes',
    },
  );

  expect(split.costCodePct).toEqual(
    percentages.map((percentage, index) => ({ code: codes[index]?.text('code'), percentage })),
  );
  expect(split.percentageTotal).toBeCloseTo(total);
  expect(split.hasCostCodes).toBe(shares.length > 0);
});

test('each shift shows what its plan and its dispatcher asked for, beside what was hauled', async () => {
  await startApp({
    as: 'planner',
    at: '/browse/branches/1/monitor/truck-analysis-report',
    prepare({ db }) {
      for (const shift of db.all('job-schedule-shifts')) shift.set({ 'dispatch-instructions': 'Use Gate 3' });
    },
  });

  const table = await screen.findByRole('table', { name: 'Shifts' });
  const headers = within(table)
    .getAllByRole('columnheader')
    .map(({ textContent }) => textContent);
  const cells = within(within(table).getAllByRole('row')[1] ?? table).getAllByRole('cell');
  const textUnder = (header: string) => cells[headers.indexOf(header)]?.textContent;

  expect(textUnder('Instructions')).toBe('Use Gate 3');
  expect(textUnder('Planned Materials')).toMatch(/ \d+ tons$/);
  expect(textUnder('Material Sites')).not.toBe('-');
  expect(textUnder('Worked')).toMatch(/^\d+:\d\d AM to /);
});

test('a generic material finds the shifts that hauled a mix of that kind', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/monitor/truck-analysis-report',
  });
  const rows = async () => within(await screen.findByRole('table', { name: 'Shifts' })).getAllByRole('row');
  const all = (await rows()).length;

  await pickOption(user, 'Material', 'Asphalt Mixture');
  await waitFor(async () => expect((await rows()).length).toBeLessThan(all));
  expect((await rows())[1]).toHaveTextContent('N50 Binder');
});
