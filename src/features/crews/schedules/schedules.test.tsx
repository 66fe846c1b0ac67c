import { addPlan } from '@demo/domains/plans/add-plan';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { ServerErrors } from '@ui/errors/server-errors';
import { expect, test } from 'vitest';
import { CrewSchedule } from './crew-schedule';
import { EquipmentRequirementHistory } from './equipment-requirement-history';
import { EquipmentSchedule, LaborerSchedule } from './resource-schedule';

test('a laborer is assigned from their week, and a refusal names the booking that came between', async () => {
  const { show, user, store, demo } = await startPiece();
  const { db } = demo;
  const trade = db.add('labor-classifications', { name: 'Raker' });
  const row = db.add('laborers', {
    user: 1,
    nickname: 'Sam',
    organization: 'Customer|1',
    'labor-classification': trade,
  });
  const [elm, oak] = ['Elm Street', 'Oak Street'].map((name) =>
    db.add('labor-requirements', {
      'job-production-plan': addPlan(db.get('job-sites', 1), { 'job-name': name, status: 'approved' }),
      'resource-classification': trade,
      'is-validating-overlapping': true,
    }),
  );

  show(<LaborerSchedule laborers={[await store.find('laborer', row.id)]} />);
  await user.click(screen.getByRole('switch', { name: 'Assignment options' }));
  const [assignToElm] = await screen.findAllByRole('button', { name: 'Assign' });

  oak?.set({ resource: row });
  if (assignToElm) await user.click(assignToElm);
  await screen.findByText(/^Sam · .*Oak Street/);
  expect(elm?.one('resource')).toBeUndefined();

  await user.click(await screen.findByRole('button', { name: 'Unassign' }));
  await waitFor(() => expect(screen.getAllByRole('button', { name: 'Assign' })).toHaveLength(2));
  await user.click(screen.getAllByRole('button', { name: 'Assign' })[0] ?? document.body);
  await screen.findByRole('button', { name: 'Unassign' });
  expect([elm, oak].filter((each) => each?.one('resource') === row)).toHaveLength(1);
});

test('a laborer is taken off two plans although the user leaves their week at once', async () => {
  const { show, user, store, demo } = await startPiece();
  const { db } = demo;
  const row = db.add('laborers', { user: 1, organization: 'Customer|1', 'labor-classification': 1 });
  const positions = [1, 2].map(() =>
    db.add('labor-requirements', {
      'job-production-plan': addPlan(db.get('job-sites', 1), { status: 'approved' }),
      'resource-classification': 1,
      resource: row,
    }),
  );
  const { unmount } = show(<LaborerSchedule laborers={[await store.find('laborer', row.id)]} />);
  await user.click(screen.getByRole('switch', { name: 'Assignment options' }));
  const buttons = await screen.findAllByRole('button', { name: 'Unassign' });

  const respond = demo.faults.hold({ method: 'GET' });
  for (const unassign of buttons) await user.click(unassign);
  unmount();
  respond();
  await waitFor(() => expect(positions.map((each) => each.one('resource'))).toEqual([undefined, undefined]));
});

test('a machine shows its absences in its week, and its own approved plans in its history', async () => {
  const { show, store, demo } = await startPiece();
  const { db } = demo;
  const row = db.add('equipments', { organization: 'Customer|1', 'equipment-classification': 3 });
  db.add('resource-unavailabilities', {
    resource: row,
    description: 'Shop',
    'start-at': db.calendar.at(1, '08:00'),
    'end-at': db.calendar.at(1, '23:59'),
  });

  for (const [name, status, day] of [
    ['Draft', 'editing', 0],
    ['First', 'complete', -30],
    ['Last', 'approved', 0],
    ['Off', 'cancelled', -2],
    ['Early', 'complete', -31],
  ] as const) {
    const plan = addPlan(db.get('job-sites', 1), {
      'job-name': name,
      status,
      'start-on': db.calendar.day(day),
      'start-time': name === 'Last' ? null : '07:00',
    });
    const requirement = db.add('equipment-requirements', {
      'job-production-plan': plan,
      'resource-classification': 3,
      resource: row,
    });
    db.add('time-sheets', {
      subject: requirement,
      'start-at': db.calendar.at(day, '07:00'),
      'end-at': db.calendar.at(day, '08:30'),
    });
  }

  db.add('equipment-requirements', {
    'job-production-plan': addPlan(db.get('job-sites', 1), {
      'job-name': 'Long Haul',
      status: 'approved',
      'start-on': db.calendar.day(-12),
    }),
    'resource-classification': 3,
    resource: row,
    'start-at': db.calendar.at(-12, '07:00'),
    'end-at': db.calendar.at(1, '17:00'),
  });

  const equipment = await store.find('equipment', row.id, { include: 'resource-unavailabilities' });

  // A crew screen has shown this work. Since then, a colleague has sent another machine.
  const plan = addPlan(db.get('job-sites', 1), { 'job-name': 'Not Ours', status: 'approved' });
  const passedOn = db.add('equipment-requirements', {
    'job-production-plan': plan,
    'resource-classification': 3,
    resource: row,
  });
  await store.find('crew-assignment-only.equipment-requirement', passedOn.id, {
    include: 'resource,job-production-plan',
  });
  passedOn.set({ resource: 'Equipment|1' });

  show(
    <>
      <EquipmentSchedule equipment={equipment} />
      <EquipmentRequirementHistory equipmentId={row.id} />
    </>,
  );

  await screen.findByText('From 8:00 AM CDT · Shop');
  expect(screen.getAllByText(/Long Haul/).length).toBeGreaterThan(1);
  // It has no start time yet.
  within(screen.getByRole('region', { name: 'Wednesday, Jun 10' })).getByText(/^Last/);
  const history = within(await screen.findByRole('list', { name: 'History' }));
  await waitFor(() =>
    expect(history.getAllByRole('listitem').map((item) => item.textContent.slice(0, 4))).toEqual([
      'Last',
      'Long',
      'Firs',
    ]),
  );
  screen.getByText('3h, 0min on time sheets in these days');
});

test('a week that fails to load does not pass for a free one', async () => {
  const { show, user, store, demo } = await startPiece();
  const days = () => screen.queryAllByRole('region', { name: /day, / });
  show(<LaborerSchedule laborers={[await store.find('laborer', '1')]} />);
  await waitFor(() => expect(days()).toHaveLength(7));

  demo.faults.add({ path: '/v1/labor-requirements', status: 422, detail: 'Not now', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Next week' }));
  await screen.findByText('Not now');
  expect(days()).toEqual([]);

  await user.click(screen.getByRole('button', { name: /try again/i }));
  await waitFor(() => expect(days()).toHaveLength(7));
});

test("the crew schedule offers those who are free, the branch's people among them, for a plan that has no start time yet", async () => {
  const { user, demo } = await startApp({
    at: '/browse/branches/1/customers/1/crew-schedule',
    prepare({ db }) {
      const trade = db.add('labor-classifications', { name: 'Raker' });
      const plan = addPlan(db.get('job-sites', 1), { status: 'approved', 'start-time': null });
      db.add('labor-requirements', { 'job-production-plan': plan, 'resource-classification': trade });
      db.add('laborers', {
        user: 1,
        nickname: 'Sam',
        organization: 'Broker|1',
        'labor-classification': trade,
      });
    },
  });

  await user.click(await screen.findByRole('switch', { name: 'Assignment options' }));
  await screen.findByText('Raker');
  screen.getByRole('heading', { name: 'Wednesday, Jun 10' });
  screen.getByText('No start time');
  await pickOption(user, 'Raker', /Sam/);

  await waitFor(() =>
    expect(demo.db.where('laborers', { nickname: 'Sam' })[0]?.many('labor-requirements')).toHaveLength(1),
  );
});

test('the crew schedule tells who comes at another time than the rest of the crew, and that the job is on hold', async () => {
  const { app, show, demo } = await startPiece();
  const { db } = demo;
  const plan = addPlan(db.add('job-sites', { customer: db.add('customers', { broker: 1 }) }), {
    status: 'approved',
    'start-time': null,
    'explicit-job-site-start-time': '07:00',
    'is-on-hold': true,
  });
  for (const [nickname, start] of [
    ['Ann', '11:30'],
    ['Bob', null],
    ['Cat', null],
  ] as const)
    db.add('labor-requirements', {
      'job-production-plan': plan,
      'resource-classification': 1,
      resource: db.add('laborers', { nickname, organization: 'Customer|1' }),
      'start-at': start && db.calendar.at(0, start),
    });

  show(<CrewSchedule customerId={plan.one('customer')?.id ?? ''} />);
  await screen.findByText(/^On hold · Crew at 7:00 AM/);
  expect(screen.getByText(/^At 11:30 AM/).parentElement).toHaveTextContent('Ann');
  expect(screen.getAllByText(/^At /)).toHaveLength(1);

  // The page stays open, and a colleague sends somebody else.
  plan.many('labor-requirements')[0]?.set({ resource: db.add('laborers', { nickname: 'Dan' }) });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByText('Dan');
  expect(screen.queryByText('Ann')).toBeNull();
});

test('a refused time sheet names the sheet that is in the way', async () => {
  const { show, demo } = await startPiece();
  const sheet = demo.db.all('time-sheets').find((row) => row.one('subject')?.is('labor-requirements'));

  show(
    <ServerErrors
      errors={[
        {
          detail: `base - must not overlap an existing time sheet for this subject | {"overlapping_ids":[${sheet?.id}]}`,
        },
      ]}
    />,
  );

  await screen.findByText(new RegExp(`^${sheet?.one('subject.resource')?.text('nickname')} · .* to `));
  expect(screen.getByRole('alert').textContent).not.toContain('overlapping_ids');
});
