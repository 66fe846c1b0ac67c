import type { DemoServer } from '@demo/server/demo-server';
import { LocalSettings } from '@platform/storage/local-settings';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';
import { chartData } from './summary-report';

const JOBS = '/browse/branches/1/monitor/plans/job-summary';
const PLAN_SUMMARIES = { method: 'POST', path: '/v1/job-production-plan-summaries' };

const asked = ({ db }: DemoServer, type = 'job-production-plan-summaries') =>
  db.all(type).map((row) => ({ groupBy: row.get('group-by'), filters: row.get('filters') as object }));

const cellsOf = (row: HTMLElement) =>
  within(row)
    .getAllByRole('cell')
    .map((cell) => cell.textContent);
const figure = (text: string | null | undefined) => Number(text?.replaceAll(/[$,%]/g, ''));

test('the total is the sum of the rows, and a refusal leaves no figures of earlier settings', async () => {
  const { user, demo, visit, networkIdle } = await startApp({ as: 'planner', at: JOBS });
  const table = await screen.findByRole('table', { name: 'Job Summary' });
  await within(table).findByText('Total');
  const rows = within(table).getAllByRole('row').slice(1).map(cellsOf);

  const total = rows.pop();
  expect(total?.[0]).toBe('Total');
  expect(rows.reduce((sum, cells) => sum + figure(cells[1]), 0)).toBe(figure(total?.[1]));

  demo.faults.add({ ...PLAN_SUMMARIES, status: 422, detail: 'Too many days', times: 1 });
  await visit(`${JOBS}?groupBys=planner`);
  await screen.findByText(/Too many days/);
  await networkIdle();
  expect(screen.getAllByText(/Too many days/)).toHaveLength(1);
  expect(screen.queryByText('Total')).toBeNull();
  expect(screen.queryByRole('table')).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Try again' }));
  await within(await screen.findByRole('table')).findByRole('button', { name: 'Planner' });
});

test('the rows show although their total is refused, and another grouping keeps the total', async () => {
  const { user, demo, networkIdle } = await startApp({
    as: 'planner',
    at: JOBS,
    prepare: ({ faults }) => faults.add({ ...PLAN_SUMMARIES, status: 422, after: 1, times: 1 }),
  });
  const table = await screen.findByRole('table', { name: 'Job Summary' });
  await screen.findByText('The totals could not be loaded');
  expect(within(table).getAllByRole('row').length).toBeGreaterThan(1);
  expect(within(table).queryByText('Total')).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Try again' }));
  await within(table).findByText('Total');
  await networkIdle();
  const requests = asked(demo).length;
  await user.click(screen.getByRole('button', { name: 'Add Level' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Planner' }));
  await within(table).findByRole('button', { name: 'Planner' });
  expect(within(table).getByText('Total')).toBeVisible();
  expect(asked(demo)).toHaveLength(requests + 1);
});

test('the organization wins over a filter of the address, and what is no filter counts for nothing', async () => {
  const { demo, visit, networkIdle } = await startApp({
    as: 'planner',
    at: `${JOBS}?filters=${encodeURIComponent('{"broker":"2","job_number":"24","customer":null}')}`,
  });
  await networkIdle();
  expect(asked(demo)[0]?.filters).toEqual({ status: 'approved,complete', broker: '1', job_number: '24' });

  for (const malformed of ['{"job_number":', '[1]', '"x"', '7']) {
    await visit(`${JOBS}?filters=${encodeURIComponent(malformed)}&startDate=2030-02-31`);
    await screen.findByRole('table', { name: 'Job Summary' });
    expect(asked(demo).at(-1)?.filters).toEqual({ status: 'approved,complete', broker: '1' });
  }
});

test('the customer segment goes out as a truth value, also when the address holds it as text', async () => {
  const key = 'is_customer_controlled_by_broker';
  const { user, demo, networkIdle } = await startApp({ as: 'planner', at: JOBS });

  await user.click(await screen.findByRole('button', { name: 'Filter' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Customer Segment' }));
  await pickOption(user, 'Customer Segment', 'External');
  await user.click(screen.getByRole('button', { name: 'Add Filter' }));
  await networkIdle();
  expect(asked(demo).at(-1)?.filters).toMatchObject({ [key]: false });
});

test('an administrator chooses a branch, and then among its customers', async () => {
  const filters = encodeURIComponent('{"broker":"1"}');
  const { user, demo } = await startApp({ at: `/monitor/admin/job-summary?filters=${filters}` });

  await user.click(await screen.findByRole('button', { name: 'Filter' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Customer' }));
  await pickOption(user, 'Customer', demo.db.get('customers', 1).text('company-name'));
  await user.keyboard('{Escape}');
  await user.click(screen.getByRole('button', { name: 'Add Filter' }));

  await waitFor(() => expect(asked(demo).at(-1)?.filters).toMatchObject({ broker: '1', customer: '1' }));
});

test('a base material is sent by its true name while private information is hidden', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: JOBS,
    provide: (app) => app.use(LocalSettings).setSetting(null, 'isHidingPrivateInformation', true),
  });

  await user.click(await screen.findByRole('button', { name: 'Filter' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Base Material' }));
  await screen.findByText('Matches plans with only this one material type.');
  await user.click(await screen.findByRole('combobox', { name: 'Base Material' }));
  const [option] = await screen.findAllByRole('option');
  if (!option) throw new Error('No base materials');
  await user.click(option);
  await user.click(screen.getByRole('button', { name: 'Add Filter' }));

  const trueNames = demo.db.all('material-types').map((type) => type.text('base-qualified-name'));
  await waitFor(() =>
    expect(asked(demo).at(-1)?.filters).toMatchObject({
      material_type_ultimate_parent_qualified_names: expect.toSatisfy((name: string) =>
        trueNames.includes(name),
      ),
      is_single_base_material_type: true,
    }),
  );
});

test('a base material is one of the topmost materials, because the reports know no finer ones', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: JOBS });
  await user.click(await screen.findByRole('button', { name: 'Filter' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Base Material' }));
  await user.click(await screen.findByRole('combobox', { name: 'Base Material' }));

  const options = await screen.findAllByRole('option');
  const topmost = demo.db.all('material-types').filter((type) => !type.one('parent-material-type'));
  expect(options.map(({ textContent }) => textContent).toSorted()).toEqual(
    topmost.map((type) => type.text('qualified-name')).toSorted(),
  );
});

test('a preset counts its days from today, and stays in the address', async () => {
  const { user, demo, router, networkIdle } = await startApp({ as: 'planner', at: JOBS });
  await screen.findByRole('table', { name: 'Job Summary' });

  await pickOption(user, 'Preset', 'Planners, Last 90 Days');
  await networkIdle();
  expect(router.current?.query).toMatchObject({
    startDateOffset: '-90',
    endDateOffset: '-1',
    groupBys: 'planner',
  });
  expect(demo.db.all('job-production-plan-summaries').at(-1)?.text('end-on')).toBe(demo.db.calendar.day(-1));
});

test('a chart orders its labels by number, and leaves a gap where a series has no row', () => {
  const rows = [
    { planner_name: 'Ann', month: 10, tons_sum: 5 },
    { planner_name: 'Ann', month: 2, tons_sum: 0 },
    { planner_name: 'Bob', month: 1, tons_sum: 7 },
  ];

  expect(chartData(rows, { groupBy: 'planner', xLevels: ['month'], column: 'tons_sum' })).toEqual({
    labels: ['January', 'February', 'October'],
    series: [
      { label: 'Ann', values: [null, 0, 5] },
      { label: 'Bob', values: [7, null, null] },
    ],
  });
});

test('a chart adds up what two suppliers have sold of materials with the same name', () => {
  const rows = [
    { material_type_id: 1, material_type_name: 'Surface', month: 5, tons_sum: 100 },
    { material_type_id: 2, material_type_name: 'Surface', month: 5, tons_sum: 50 },
  ];

  const { series } = chartData(rows, { groupBy: 'material_type', xLevels: ['month'], column: 'tons_sum' });
  expect(series).toEqual([{ label: 'Surface', values: [150] }]);
});

test('a chart over New Year has each month with its year', async () => {
  const { demo, user } = await startApp({
    as: 'planner',
    at: `${JOBS}?startDate=2025-12-01&endDate=2026-12-31`,
  });
  await pickOption(user, 'By', 'Month');
  await waitFor(() => expect(asked(demo).at(-1)?.groupBy).toEqual(['customer', 'year', 'month']));

  const rows = [
    { planner_name: 'Ann', year: 2026, month: 12, tons_sum: 5 },
    { planner_name: 'Ann', year: 2025, month: 12, tons_sum: 7 },
  ];
  expect(chartData(rows, { groupBy: 'planner', xLevels: ['year', 'month'], column: 'tons_sum' })).toEqual({
    labels: ['December, 2025', 'December, 2026'],
    series: [{ label: 'Ann', values: [7, 5] }],
  });
});

test('a chart names weekdays and customer segments, in the order of the week', () => {
  const rows = [
    { is_customer_controlled_by_broker: false, dow: 3, tons_sum: 5 },
    { is_customer_controlled_by_broker: true, dow: 0, tons_sum: 7 },
  ];
  const groupBy = 'is_customer_controlled_by_broker';

  expect(chartData(rows, { groupBy, xLevels: ['dow'], column: 'tons_sum' })).toEqual({
    labels: ['Sunday', 'Wednesday'],
    series: [
      { label: 'External', values: [null, 5] },
      { label: 'Internal', values: [7, null] },
    ],
  });
});
