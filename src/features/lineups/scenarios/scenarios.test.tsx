import { saveValues } from '@data/persistence/save-values';
import { cleanup, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { afterEach, expect, test, vi } from 'vitest';
import { ScenariosCard } from './scenarios-card';

afterEach(() => vi.useRealTimers());

test('a scenario is solved again within new limits, applied despite a refusal, and cleared', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  const { user, demo, store, show } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const date = db.calendar.day(1);
  const lineups = db
    .all('lineups')
    .filter(
      (lineup) =>
        lineup.text('name') === 'Day Crews' && db.calendar.dayOf(lineup.text('start-at-min')) === date,
    );
  const lineupShifts = await store.query('lineup-view-only.lineup-job-schedule-shift', {
    filter: { lineup: lineups.map(({ id }) => id).join(',') },
    include: 'trucker',
  });
  show(
    <ScenariosCard
      brokerId="1"
      customerId={undefined}
      date={date}
      window="day"
      lineupJobScheduleShifts={lineupShifts}
    />,
  );

  const click = async (name: string | RegExp) => user.click(await screen.findByRole('button', { name }));
  const confirm = async (name: string) =>
    user.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name }));
  const solved = async (count: number) => {
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
    demo.finishWork();
    await vi.advanceTimersByTimeAsync(5000);
    await waitFor(() => expect(screen.getAllByRole('button', { name: 'Limits' })).toHaveLength(count));
  };

  await click('Generate');
  await click('Solve');
  await solved(1);

  const limits = db.all('lineup-scenario-truckers').find((row) => row.one('trucker')?.id === '1');
  await click('Limits');
  const dialog = within(await screen.findByRole('dialog'));
  await user.click(dialog.getByText(db.get('truckers', 1).text('company-name')));
  await pickOption(user, 'Add Material Constraint', 'Asphalt Mixture');
  await user.clear(await dialog.findByRole('textbox', { name: /^Most shifts of/ }));
  const most = dialog.getByRole('textbox', { name: 'Most shifts' });
  await user.clear(most);
  await user.type(most, '-3');
  await click('Solve Again');
  await dialog.findAllByText('Enter 0 or more');
  await user.clear(most);
  await user.type(most, '0');

  demo.faults.add({
    method: 'PATCH',
    path: `/v1/lineup-scenario-truckers/${limits?.id}`,
    status: 422,
    detail: 'Busy',
    times: 1,
  });
  await click('Solve Again');
  await dialog.findByText('Busy');
  expect(db.all('lineup-scenario-solutions')).toHaveLength(1);
  await click('Solve Again');
  await solved(2);
  expect(limits?.get('material-type-constraints')).toMatchObject([{ maximum_assignment_count: null }]);

  const { assignments = [] } = store.peekAll('lineup-scenario-solution').at(-1) ?? {};
  expect(assignments.map((each) => each.trucker_id)).not.toContain(1);

  const assignedShifts = () =>
    assignments.map((each) =>
      db.get('lineup-job-schedule-shifts', String(each.lineup_job_schedule_shift_id)),
    );
  const refusedId = String(assignments.at(-1)?.lineup_job_schedule_shift_id);
  const refused = store.peek('lineup-view-only.lineup-job-schedule-shift', refusedId);
  await (refused && saveValues(refused, { truckerId: '1' }));
  const open = assignedShifts().filter((shift) => !shift.one('trucker'));
  const planOf = (shift: (typeof open)[number]) => shift.one('job-schedule-shift.job.job-production-plan');
  for (const shift of open) shift.set({ driver: 5 });
  const hirer = open[0]?.one('lineup.customer');
  hirer?.set({ '_brokers-lineup-shifts': false });
  const own = hirer?.many('customer-truckers').map((link) => link.one('trucker')) ?? [];
  for (const shift of open.slice(0, 1)) planOf(shift)?.set({ status: 'submitted' });
  await store.query('lineup-view-only.lineup-job-schedule-shift', {
    filter: {
      id: assignedShifts()
        .map(({ id }) => id)
        .join(','),
    },
  });
  demo.faults.add({
    method: 'PATCH',
    path: `/v1/lineup-job-schedule-shifts/${refusedId}`,
    status: 422,
    times: 1,
  });
  await user.click(screen.getAllByRole('button', { name: 'Apply' })[1] ?? document.body);
  await confirm('Apply');
  await screen.findByText(`${assignments.length - 1} of ${assignments.length} assigned, 1 failed`);
  expect(refused?.truckerId).toBe('1');
  expect(
    open.map((shift) => [!!shift.one('trucker'), shift.one('driver'), shift.flag('is-ready-to-dispatch')]),
  ).toEqual(open.map((shift) => [true, undefined, planOf(shift)?.text('status') === 'approved']));
  expect(open.map((shift) => shift.flag('is-brokered'))).toEqual(
    open.map((shift) => shift.one('lineup.customer') !== hirer || !own.includes(shift.one('trucker'))),
  );

  const shifts = db
    .all('lineup-scenario-lineups')
    .flatMap((row) => row.many('lineup.lineup-job-schedule-shifts'));
  const withTrucker = () => shifts.filter((shift) => shift.one('trucker'));
  const dispatched = withTrucker().filter((shift) => shift.one('lineup-dispatch-shift'));
  const kept = db.get('lineup-job-schedule-shifts', refusedId);
  demo.faults.add({
    method: 'PATCH',
    path: `/v1/lineup-job-schedule-shifts/${refusedId}`,
    status: 422,
    times: 1,
  });
  await click('Clear All');
  await confirm('Clear All');
  await waitFor(() => expect(new Set(withTrucker())).toEqual(new Set([...dispatched, kept])));
  expect(refused?.truckerId).toBe('1');

  await click('Clear All');
  await confirm('Clear All');
  await waitFor(() => expect(withTrucker()).toEqual(dispatched));
  expect(assignedShifts().some((shift) => shift.one('driver') ?? shift.flag('is-ready-to-dispatch'))).toBe(
    false,
  );
});

/** The card of tomorrow's scenarios, whose solution has just arrived. */
async function solveTomorrow() {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  const { app, user, demo, store, show } = await startPiece({ as: 'planner' });
  const date = demo.db.calendar.day(1);
  show(
    <ScenariosCard
      {...{ brokerId: '1', customerId: undefined, date, window: 'day', lineupJobScheduleShifts: [] }}
    />,
  );
  const click = async (name: string) => user.click(await screen.findByRole('button', { name }));

  await click('Generate');
  await click('Solve');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  demo.finishWork();
  await vi.advanceTimersByTimeAsync(5000);

  return { app, user, demo, store, click };
}

test('the limits of all truckers can be loosened, although the infeasible solution names none', async () => {
  const { demo, store, click } = await solveTomorrow();
  const [solution] = demo.db.all('lineup-scenario-solutions');
  solution?.set({ status: 'infeasible', assignments: [], 'trucker-assignments-summary': [] });
  await store.find('lineup-scenario-solution', solution?.id ?? '', { reload: true });

  await click('Limits');
  const dialog = within(await screen.findByRole('dialog'));
  for (const limits of demo.db.all('lineup-scenario-truckers'))
    await dialog.findByText(limits.one('trucker')?.text('company-name') ?? '');
});

test('a solution is applied to every shift, also to those that are still loading when the user leaves', async () => {
  const { user, demo, store, click } = await solveTomorrow();
  const release = demo.faults.hold({ method: 'GET', path: '/v1/lineup-job-schedule-shifts' });
  await click('Apply');
  await user.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Apply' }));
  await waitFor(() => expect(demo.requests.at(-1)?.address).toContain('/v1/lineup-job-schedule-shifts'));
  cleanup();
  release();

  const { assignments = [] } = store.peekAll('lineup-scenario-solution').at(-1) ?? {};
  expect(assignments.length).toBeGreaterThan(1);
  await waitFor(() =>
    expect(
      assignments.map(({ lineup_job_schedule_shift_id: id }) =>
        Number(demo.db.get('lineup-job-schedule-shifts', String(id)).one('trucker')?.id),
      ),
    ).toEqual(assignments.map(({ trucker_id }) => Number(trucker_id))),
  );
});

test('a solution leaves alone what colleagues have assigned or dispatched since the page was opened', async () => {
  const { app, user, demo, store, click } = await solveTomorrow();
  const { db } = demo;
  await screen.findByRole('button', { name: 'Apply' });
  const { assignments = [] } = store.peekAll('lineup-scenario-solution').at(-1) ?? {};
  const ids = assignments.map((each) => String(each.lineup_job_schedule_shift_id));
  await store.query('lineup-view-only.lineup-job-schedule-shift', { filter: { id: ids.join(',') } });

  const rows = ids.map((id) => db.get('lineup-job-schedule-shifts', id));
  const other = db
    .all('truckers')
    .find(({ id }) => assignments.every((each) => String(each.trucker_id) !== id));
  rows[0]?.set({ trucker: other });
  rows[1]?.set({ trucker: other });
  db.add('lineup-dispatch-shifts', { 'lineup-job-schedule-shift': rows[1] });

  await click('Apply');
  await user.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Apply' }));
  await screen.findByText(`${ids.length - 2} of ${ids.length} assigned`);

  expect(rows.map((row) => row.one('trucker') === other)).toEqual(rows.map((_, index) => index < 2));
  expect(flashTexts(app).join()).toMatch(
    /^2 of \d+ shifts left out: 1 now given to a\w* trucker, 1 now dispatched/,
  );
});
