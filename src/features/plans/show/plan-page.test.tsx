import type { Row } from '@demo/database/row';
import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { SetbackNotice } from './actions/setback-notice';
import { PLAN_SHOW_QUERY } from './plan-show-query';
import { SafetyRisks } from './sections/safety-risks';

const PLAN = '/browse/branches/1/customers/1/job-production-plans/1';

async function startWithPlan(prepare: (row: Row) => unknown = () => {}) {
  const piece = await startPiece();
  const row = piece.demo.db.get('job-production-plans', 1);
  prepare(row);

  return { ...piece, row, plan: await piece.store.find('job-production-plan', row.id, PLAN_SHOW_QUERY) };
}

test('a plan stays on hold when the server refuses to release it', async () => {
  const { demo, user } = await startApp({
    at: PLAN,
    prepare: ({ db }) => db.get('job-production-plans', 1).set({ 'is-on-hold': true }),
  });

  demo.faults.add({ method: 'PATCH', status: 422, detail: 'The day is closed', times: 1 });
  await user.click(await screen.findByRole('button', { name: 'Remove Hold' }));

  await screen.findByText('The day is closed');
  expect(screen.getByText('This plan is on hold')).toBeDefined();
});

test('a plan that was rejected twice says why it was the last time', async () => {
  const { plan, show } = await startWithPlan((row) => {
    row.set({ status: 'rejected' });
    for (const [comment, day] of [
      ['Too few trucks', -1],
      ['Wrong mix', -2],
    ] as const)
      row.db.add('job-production-plan-status-changes', {
        'job-production-plan': row,
        status: 'rejected',
        comment,
        'changed-at': row.db.calendar.at(day, '09:00'),
      });
  });
  show(<SetbackNotice plan={plan} />);

  expect(await screen.findByText('Too few trucks')).toBeDefined();
});

test('an emptied risk is deleted and not saved after that, and new text makes a new one', async () => {
  const { demo, plan, row, show, user, answered } = await startWithPlan((planRow) => {
    for (const risk of planRow.many('job-production-plan-safety-risks')) risk.remove();
    planRow.db.add('job-production-plan-safety-risks', {
      'job-production-plan': planRow,
      description: 'Wires',
    });
  });
  show(<SafetyRisks plan={plan} />);

  const box = await screen.findByRole('textbox', { name: 'Risk 1' });
  await user.clear(box);
  await user.tab();
  await answered();
  expect(demo.requests.map(({ method }) => method).filter((method) => method !== 'GET')).toEqual(['DELETE']);

  await user.type(box, 'Traffic');
  await user.tab();
  await answered();
  expect(row.many('job-production-plan-safety-risks').map((risk) => risk.text('description'))).toEqual([
    'Traffic',
  ]);
});

test('a material site is swapped throughout the plan', async () => {
  const { demo, user } = await startApp({ at: PLAN });
  const row = demo.db.get('job-production-plans', 1);
  const oldName = row.one('job-production-plan-material-types.material-site')?.text('name') ?? '';

  await user.click((await screen.findAllByRole('button', { name: 'Swap Site' }))[0] as HTMLElement);
  await user.click(screen.getByRole('combobox', { name: /New site/ }));
  await user.click((await screen.findAllByRole('option'))[0] as HTMLElement);
  await user.click(screen.getByRole('button', { name: 'Swap' }));

  await screen.findByText('Material site swap successful!');
  await waitFor(() =>
    expect(screen.getByRole('list', { name: 'Materials' }).textContent).not.toContain(oldName),
  );
});

test('the retired truck locations lead to the monitoring of the plan', async () => {
  const { router } = await startApp({ at: `${PLAN}/truck-locations` });

  expect(router.current?.address).toMatch(
    /job-production-plan-monitoring\?(?=.*planId=1)(?=.*hideSelector=true)/,
  );
  expect(await screen.findAllByText(/Truck Locations view is no longer available/)).toHaveLength(1);
});

test.each([
  ['production-incidents', 'incidents'],
  ['production-incidents/new', 'incidents/new'],
  ['production-incidents/4', 'incidents/4'],
])('the retired address %s leads to %s', async (retired, successor) => {
  const { router } = await startApp({ at: `${PLAN}/${retired}` });

  expect(router.current?.address).toBe(`${PLAN}/${successor}`);
});
