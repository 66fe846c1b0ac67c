import { PageRefresh } from '@data/polling/page-refresh';
import { addHours } from '@lib/dates/instant';
import { SessionUser } from '@session/user/session-user';
import { act, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { startSession } from '@testing/start-session';
import { expect, onTestFinished, test, vi } from 'vitest';
import { AssignmentConfirmations } from './assignment-confirmations';
import { assignmentOf, loadReadOnlyCrew, readOnlyCrewOf } from './read-only-crew';
import { LaborRow } from './roster-rows';

test('a crew member sees the crew by kind, and confirms by looking and then by saying so', async () => {
  const { user, demo } = await startApp({
    at: '/browse/branches/1/customers/1/job-production-plans/1?openCards=equipment_requirements_section,your_time_sheet_section',
    prepare: ({ db }) => {
      const laborer = db.add('laborers', { user: 1, nickname: 'Night Hand', 'labor-classification': 1 });
      db.add('labor-requirements', {
        'job-production-plan': 1,
        'resource-classification': 1,
        resource: laborer,
        'start-at': db.calendar.at(-1, '22:00'),
      });
    },
  });
  const confirmations = () =>
    demo.db
      .where('crew-assignment-confirmations', { 'confirmed-by': 1 })
      .map((row) => row.flag('is-explicit'));

  await screen.findByText('Your Time Sheet');
  await screen.findByText('Seen');
  expect(confirmations()).toEqual([false]);

  await user.click(screen.getByRole('button', { name: 'Confirm Assignment' }));
  await screen.findByText('Confirmed!');
  expect(confirmations()).toEqual([true]);
  await waitFor(() => expect(screen.queryByText('You are on this crew')).toBeNull());

  const plan = demo.db.get('job-production-plans', 1);
  for (const kind of ['Labor', 'Equipment']) {
    await user.click(screen.getByRole('radio', { name: kind }));

    expect(
      within(screen.getByRole('list', { name: 'Crew requirements' })).getAllByRole('listitem'),
    ).toHaveLength(plan.many(`${kind.toLowerCase()}-requirements`).length);
  }
});

test('a crew member whose start is changed while the plan is open sees the new one', async () => {
  const { app, demo } = await startApp({
    at: '/browse/branches/1/customers/1/job-production-plans/1?openCards=your_time_sheet_section',
    prepare: ({ db }) =>
      db.add('labor-requirements', {
        id: 901,
        'job-production-plan': 1,
        'resource-classification': 1,
        resource: db.add('laborers', { user: 1, 'labor-classification': 1 }),
        'start-at': db.calendar.at(1, '07:10'),
      }),
  });
  await screen.findByText(/7:10 AM/);

  demo.db.get('labor-requirements', 901).set({ 'start-at': demo.db.calendar.at(1, '05:10') });
  act(() => app.use(PageRefresh).trigger());
  await screen.findByText(/5:10 AM/);
});

test('whoever joins a crew while the plan is open in another tab has not seen the assignment yet', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { demo } = await startApp({
    at: '/browse/branches/1/customers/1/job-production-plans/1?openCards=your_time_sheet_section',
  });
  await screen.findByRole('heading', { level: 1 });

  const laborer = demo.db.add('laborers', { user: 1, 'labor-classification': 1 });
  demo.db.add('labor-requirements', { 'job-production-plan': 1, resource: laborer });
  await act(() => vi.advanceTimersByTimeAsync(6 * 60_000));

  await screen.findByText('You are on this crew');
  expect(demo.db.where('crew-assignment-confirmations', { 'confirmed-by': 1 })).toEqual([]);
});

test('nobody is asked to confirm their place on a plan that was cancelled', async () => {
  await startApp({
    at: '/browse/branches/1/customers/1/job-production-plans/1?openCards=your_time_sheet_section',
    prepare({ db }) {
      db.get('job-production-plans', 1).set({ status: 'cancelled' });
      db.add('labor-requirements', { 'job-production-plan': 1, resource: db.add('laborers', { user: 1 }) });
    },
  });

  await screen.findByRole('button', { name: 'Your Time Sheet' });
  expect(screen.queryByText('You are on this crew')).toBeNull();
});

test('whom a colleague adds to the crew is in the roster, and counts, a minute later', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/job-production-plans/1?openCards=equipment_requirements_section',
  });
  const rows = () => within(screen.getByRole('list', { name: 'Crew requirements' })).getAllByRole('listitem');
  await screen.findByRole('list', { name: 'Crew requirements' });
  const before = rows().length;

  demo.db.add('labor-requirements', {
    'job-production-plan': 1,
    'resource-classification': 1,
    resource: demo.db.add('laborers', { user: 1, nickname: 'Night Hand', 'labor-classification': 1 }),
  });
  await act(() => vi.advanceTimersByTimeAsync(61_000));

  await waitFor(() => expect(rows()).toHaveLength(before + 1));
  await waitFor(() =>
    expect(screen.getByText('Crew and equipment').parentElement).toHaveTextContent(String(before + 1)),
  );
});

test("a place that the day's crews had shown, and a colleague has removed since, is not in the roster", async () => {
  const { store, demo } = await startPiece({ as: 'planner' });
  const [place] = demo.db.get('job-production-plans', 1).many('labor-requirements');
  const include = 'labor-requirements,equipment-requirements';
  await store.query('crew-requirement.read-only.job-production-plan', { filter: { id: '1' }, include });
  const before = readOnlyCrewOf(store, '1').length;

  place?.remove();
  await loadReadOnlyCrew(store, '1');
  expect(readOnlyCrewOf(store, '1')).toHaveLength(before - 1);
});

test("a machine that breaks down once it is on the crew is marked on the plan's page", async () => {
  await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/job-production-plans/1?openCards=equipment_requirements_section',
    prepare({ db }) {
      const [booked] = db.get('job-production-plans', 1).many('equipment-requirements');
      db.add('resource-unavailabilities', {
        resource: booked?.one('resource'),
        'start-at': db.calendar.at(-1, '00:00'),
        'end-at': db.calendar.at(2, '00:00'),
        description: 'Broken auger',
      });
    },
  });

  await screen.findByText('Away: Broken auger');
});

test('a machine that replaces another does not read as if it came on the lowboy, but an open position does', async () => {
  await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/job-production-plans/11?openCards=equipment_requirements_section',
    prepare({ db }) {
      const [paver, roller] = db.get('job-production-plans', 11).many('equipment-requirements');
      paver?.set({ resource: db.where('equipments', { nickname: 'Spare Paver' })[0] });
      roller?.set({ resource: null });
    },
  });

  await screen.findByText(/^Run by Wendell Albrecht · Comes from Main Yard/);
  expect(screen.getByText(/^Run by Luis Tolliver/)).not.toHaveTextContent('Comes from');
});

test("a person who cannot come is marked on the plan's page and in its export, also if a colleague says so meanwhile", async () => {
  const { app, demo, user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/job-production-plans/1?openCards=equipment_requirements_section',
  });
  const { db } = demo;
  const [booked] = db.get('job-production-plans', 1).many('labor-requirements');
  const resource = booked?.one('resource')?.one('user');
  await screen.findByText(resource?.text('name') ?? '', { selector: '[aria-label="Crew requirements"] *' });

  db.add('resource-unavailabilities', {
    resource,
    'start-at': db.calendar.at(-1, '00:00'),
    'end-at': db.calendar.at(2, '00:00'),
    description: 'Knee surgery',
  });
  app.use(PageRefresh).trigger();
  await screen.findByText('Away: Knee surgery');

  await user.click(screen.getByRole('switch', { name: 'Table for export' }));
  expect(screen.getByRole('cell', { name: 'Away' })).toBeVisible();
});

test.each([
  [true, 'Away: Knee surgery'],
  [false, 'Away'],
])('why a person is away is told only to those who may change the plan (%s)', async (canUpdatePlan, mark) => {
  const { show, store } = await startPiece({ as: 'planner' });
  await loadReadOnlyCrew(store, '1');
  const requirement = readOnlyCrewOf(store, '1').find((each) => each.crewType === 'labor');
  const absence = store.create('resource-unavailability', { description: 'Knee surgery' });

  show(requirement && <LaborRow {...{ requirement, absence, canUpdatePlan }} />);
  expect(screen.getByText(mark)).toBeVisible();
});

test('whoever works until noon is not marked as away for the whole day', async () => {
  const { show, store } = await startPiece({ as: 'planner' });
  await loadReadOnlyCrew(store, '1');
  const requirement = readOnlyCrewOf(store, '1').find((each) => each.crewType === 'labor');
  const startAt = new Date('2026-06-10T12:00:00-05:00');
  const absence = store.create('resource-unavailability', { startAt, endAt: addHours(startAt, 12) });

  show(requirement && <LaborRow {...{ requirement, absence }} canUpdatePlan />);
  expect(screen.getByText('Away from 12:00 PM CDT')).toBeVisible();
});

test('a refused confirmation says in its row what could not be done, until another try succeeds', async () => {
  const { show, store, demo, user } = await startPiece({ as: 'planner' });
  await loadReadOnlyCrew(store, '1');
  const requirement = readOnlyCrewOf(store, '1').find(
    (each) => each.crewType === 'labor' && each.user && !each.crewAssignmentConfirmation,
  );
  const confirmations = '/v1/crew-assignment-confirmations';
  demo.faults.add({ method: 'POST', path: confirmations, status: 422, detail: 'No', times: 1 });
  demo.faults.add({ method: 'PATCH', path: confirmations, status: 422, detail: 'No', times: 1 });

  show(requirement?.crewType === 'labor' && <LaborRow requirement={requirement} canUpdatePlan />);
  await user.click(screen.getByRole('button', { name: 'Confirm' }));
  await screen.findByText('Error Creating Confirmation');

  const { length: savedBefore } = demo.db.all('crew-assignment-confirmations');
  demo.faults.add({ method: 'POST', path: confirmations, drop: 'response', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Confirm' }));
  await screen.findByText(/could not be reached/);
  await user.click(screen.getByRole('button', { name: 'Confirm' }));
  await user.click(await screen.findByRole('button', { name: 'Unconfirm' }));
  await screen.findByText('Error Toggling Explicit Confirmation');

  await user.click(screen.getByRole('button', { name: 'Unconfirm' }));
  await screen.findByText('Seen');
  expect(screen.queryByRole('alert')).toBeNull();
  expect(demo.db.all('crew-assignment-confirmations')).toHaveLength(savedBefore + 1);
});

test('an administrator who looks as a crew member confirms nothing for them', async () => {
  const { app, store, demo } = await startSession();
  const { db } = demo;
  db.add('labor-requirements', { 'job-production-plan': 1, resource: db.add('laborers', { user: 1 }) });
  await loadReadOnlyCrew(store, '1');
  const own = assignmentOf(store, '1', '1');
  if (!own) throw new Error('The user is on no crew');

  Object.assign(app.use(SessionUser).user ?? {}, { isMasquerading: true });
  await app.use(AssignmentConfirmations).createConfirmationTask.perform(own, false);

  expect(own.crewAssignmentConfirmation).toBeFalsy();
});

test('whoever confirms while their first look is still being noted has confirmed', async () => {
  const { app, store, demo } = await startSession();
  const { db } = demo;
  db.add('labor-requirements', { 'job-production-plan': 1, resource: db.add('laborers', { user: 1 }) });
  await loadReadOnlyCrew(store, '1');

  const confirmations = app.use(AssignmentConfirmations);
  const own = assignmentOf(store, '1', '1');
  if (!own) throw new Error('The user is on no crew');

  confirmations.createConfirmationTask.start(own, false);
  await confirmations.toggleExplicitConfirmationTask.perform(own);

  expect(own.crewAssignmentConfirmation?.isExplicit).toBe(true);
  expect(flashTexts(app)).toEqual(['Confirmed!']);
});
