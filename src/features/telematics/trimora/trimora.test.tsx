import { act, screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const TRIMORA = '/browse/branches/1/trimora';
const TYPE = 'sandrel-actual-statistics';

test('the first visit builds a statistic of the last whole year, and the address names what is on show', async () => {
  const { user, demo, router } = await startApp({ as: 'planner', at: TRIMORA });
  const lastYear = String(Number(demo.db.calendar.today.slice(0, 4)) - 1);
  const idsOnShow = () => router.current?.query.ids;

  await screen.findByRole('button', { name: `Remove A: ${lastYear}` });
  expect(idsOnShow()).toBe('1');

  demo.faults.add({ method: 'POST', status: 422, detail: 'No weather there', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Add Trimora' }));
  await screen.findByText(/No weather there/);
  expect(idsOnShow()).toBe('1');

  await user.click(screen.getByRole('button', { name: 'Add Trimora' }));
  await screen.findByRole('button', { name: `Remove B: ${lastYear}` });
  expect(idsOnShow()).toBe('2,1');

  for (const letter of ['B', 'A'])
    await user.click(screen.getByRole('button', { name: `Remove ${letter}: ${lastYear}` }));
  await screen.findByText('No Trimoras on show');
  expect(idsOnShow()).toBeFalsy();
  expect(demo.db.all(TYPE)).toHaveLength(2);
});

test('a share of workable hours with decimals stays as it is typed', async () => {
  const { user } = await startApp({ as: 'planner', at: TRIMORA });
  const share = await screen.findByRole('textbox', { name: 'Share of workable hours (%)' });

  await user.clear(share);
  await user.type(share, '7.25');
  expect(share).toHaveValue('7.25');
});

test('"6/1" to "9/30" that are typed in January are days of the last summer', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: TRIMORA,
    now: new Date('2027-01-20T16:00:00Z'),
  });
  await user.click(await screen.findByRole('button', { name: 'Other Dates' }));
  for (const [label, day] of Object.entries({ 'First day': '6/1', 'Last day': '9/30' })) {
    await user.clear(screen.getByLabelText(label));
    await user.type(screen.getByLabelText(label), day);
  }
  await user.click(screen.getByRole('button', { name: 'Add Trimora' }));

  await waitFor(() =>
    expect(demo.db.where(TYPE, { 'date-min': '2026-06-01', 'date-max': '2026-09-30' })).toHaveLength(1),
  );
});

test('an address with statistics loads them and builds none, also when it replaces another', async () => {
  const { demo, visit } = await startApp({
    as: 'planner',
    at: `${TRIMORA}?ids=1`,
    prepare({ db }) {
      for (const year of [2022, 2023])
        db.add(TYPE, {
          latitude: 40,
          longitude: -89,
          'date-min': `${year}-01-01`,
          'date-max': `${year}-12-31`,
          results: [{ period: `${year}-07`, window_count: 21, workable_window_count: year - 2010 }],
        });
    },
  });

  await screen.findByRole('table', { name: 'By Period' });
  await visit(`${TRIMORA}?ids=2,1`);
  await waitFor(() => expect(screen.getByRole('row', { name: /Jul/ }).textContent).toBe('Jul1312'));
  expect(demo.db.all(TYPE)).toHaveLength(2);
});

test('a statistic that is added while the first is still being built leaves both on show', async () => {
  const { user, demo, router, visit } = await startApp({ as: 'planner', at: '/browse/branches/1' });
  const release = demo.faults.hold({ method: 'POST', path: TYPE, times: 1 });
  await visit(TRIMORA);

  await user.click(await screen.findByRole('button', { name: 'Add Trimora' }));
  await screen.findByRole('button', { name: /^Remove A/ });
  release();
  await screen.findByRole('button', { name: /^Remove B/ });
  expect(router.current?.query.ids?.split(',').toSorted()).toEqual(['1', '2']);
});

test('a branch without an address asks for a place, and builds no statistic before', async () => {
  const { user, demo, networkIdle } = await startApp({
    as: 'planner',
    at: TRIMORA,
    prepare: ({ db }) =>
      db.get('brokers', 1).set({ 'company-address-latitude': null, 'company-address-longitude': null }),
  });

  await screen.findByText('No Trimoras on show');
  expect(screen.queryByText("The branch's center")).toBeNull();
  await user.click(screen.getByRole('button', { name: 'Add Trimora' }));
  await act(networkIdle);
  await screen.findAllByText(/Latitude can't be blank/);
  expect(demo.requests.filter(({ method }) => method === 'POST')).toEqual([]);
});
