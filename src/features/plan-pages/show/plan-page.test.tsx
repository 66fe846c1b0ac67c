import { PageRefresh } from '@data/polling/page-refresh';
import type { Row } from '@demo/database/row';
import { DEMO_USERS } from '@demo/demo-users';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addTender } from '@demo/domains/tenders/add-tender';
import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { PLAN_SHOW_QUERY } from '@features/plans/frame/plan-show-query';
import { SetbackNotice } from '@features/plans/status/setback-notice';
import { PlanTimeCards } from '@features/time-cards/management/plan-time-cards';
import { dayOf } from '@lib/dates/day';
import { IdleDetector } from '@platform/idle/idle-detector';
import { UserZone } from '@platform/time/date-time-formatter';
import { act, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { CHICAGO, NEW_YORK } from '@testing/zones';
import { expect, test } from 'vitest';
import { JobSiteStartDialog } from '../form/editors/start-editors';
import { StartOnForm } from './editors/start-on-form';
import { JobSiteTimes } from './sections/job-site-times';
import { PlanInfo } from './sections/plan-info';
import { ProductionEstimate } from './sections/production-estimate';
import { SafetyRisks } from './sections/safety-risks';
import { AcceptedShiftsView } from './shifts/accepted-shifts-view';
import { PlannedShiftsView } from './shifts/planned-shifts-view';
import { PlanTickets } from './tickets/plan-tickets';

class InLosAngeles extends UserZone {
  override get timeZoneId() {
    return 'America/Los_Angeles';
  }
}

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

test("a copy of last year's plan names the plant that has closed, the mix that was archived or is not available, and who and what has left the crew", async () => {
  const { user, visit, demo } = await startApp({
    as: 'planner',
    at: `${PLAN}?openCards=materials_section,equipment_requirements_section`,
    prepare({ db }) {
      const plan = db.get('job-production-plans', 1);
      for (const site of plan.many('job-production-plan-material-types.material-site'))
        site.set({ 'operating-status': 'inactive' });
      for (const type of plan.many('job-production-plan-material-types.material-type')) {
        type.set({ 'is-archived': true });
        db.add('material-type-unavailabilities', {
          'material-type': type,
          'start-at': db.calendar.at(-1, '00:00'),
        });
      }
      for (const kind of ['labor', 'equipment'])
        plan.many(`${kind}-requirements.resource`).forEach((each) => each.set({ 'is-active': false }));
    },
  });
  const plan = demo.db.get('job-production-plans', 1);
  const materialCount = plan.many('job-production-plan-material-types').length;
  const crew = ['labor', 'equipment'].flatMap((kind) => plan.many(`${kind}-requirements.resource`));

  await waitFor(() => expect(screen.getAllByText('Site no longer active')).toHaveLength(materialCount));
  expect(screen.getAllByText('Material archived')).toHaveLength(materialCount);
  await waitFor(() => expect(screen.getAllByText('Material unavailable')).toHaveLength(materialCount));
  await waitFor(() => expect(screen.getAllByText('No longer active')).toHaveLength(crew.length));
  await visit(`${PLAN}/edit`);
  await waitFor(() => expect(screen.getAllByText('Site no longer active')).toHaveLength(materialCount));
  await waitFor(() => expect(screen.getAllByText('No longer active')).toHaveLength(crew.length));

  // Once the work is done, the warnings are hidden.
  plan.set({ status: 'complete' });
  await visit(`${PLAN}?openCards=materials_section`);
  await screen.findByText('Complete');
  await user.click(await screen.findByRole('button', { name: /^Materials/ }));
  expect(screen.queryByText('Site no longer active')).toBeNull();
});

test('a plan whose shifts have no trucker, as it is on no lineup, leads to where it can be lined up', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: `${PLAN}?openCards=shifts_section`,
    prepare({ db }) {
      // The job is one time zone east of its branch.
      const day = { 'start-on': db.calendar.day(40), 'time-zone-id': NEW_YORK };
      db.get('job-production-plans', 1).set({ ...day, status: 'approved' });
      for (const each of db.where('lineup-job-production-plans', { 'job-production-plan': 1 })) each.remove();
    },
  });

  await user.click(await screen.findByRole('link', { name: 'Not on a lineup' }));
  await screen.findByRole('checkbox', { name: /^Select Orchard Street Resurfacing/ });
  expect(screen.getByRole('radio', { name: 'Day' })).toBeChecked();
});

test('a plan without a job name or number goes by its job site, not by its id', async () => {
  const name = 'North Ramp';
  await startApp({
    at: PLAN,
    prepare({ db }) {
      const site = db.get('job-sites', 1);
      site.set({ name });
      db.get('job-production-plans', 1).set({ 'job-name': null, 'job-number': null, 'job-site': site });
    },
  });

  await screen.findByRole('heading', { level: 1, name });
  await waitFor(() => expect(document.title).toContain(name));
});

test('a plan with a start only at the job site shows that one', async () => {
  const { show, plan } = await startWithPlan((row) =>
    row.set({ 'start-time': null, 'explicit-job-site-start-time': '09:45' }),
  );
  show(<PlanInfo plan={plan} />);

  expect(screen.getByText(/^9:45 AM/)).toBeVisible();
});

test('a template shows its start time and those of its segments, although it has no day', async () => {
  await startApp({
    as: 'planner',
    at: `${PLAN}?openCards=planning_section`,
    prepare: ({ db }) => db.get('job-production-plans', 1).set({ 'is-template': true, 'start-on': null }),
  });

  await screen.findByRole('table', { name: 'Segments' });
  expect(screen.getAllByText(/^6:30 AM/)).toHaveLength(2);
});

test("whoever may no longer change a plan still reads its developer's references", async () => {
  const { store, demo } = await startApp({ as: 'planner', at: `${PLAN}?openCards=references_section` });
  await screen.findByRole('button', { name: /New Reference/ });

  for (const each of demo.db.where('broker-memberships', { user: DEMO_USERS.planner.id })) each.remove();
  await store.find('job-production-plan', '1', {
    reload: true,
    meta: { job_production_plan: 'current_user_can_update' },
  });

  await waitFor(() => expect(screen.queryByRole('button', { name: /New Reference/ })).toBeNull());
  expect(screen.getByText(/^RC-/)).toBeTruthy();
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

test('a plan that is being worked says how its deliveries compare with what should be down by now', async () => {
  const { demo, store, show } = await startPiece();
  // The work began at 6:30 AM with 120 tons an hour, and it is 10 AM now.
  const { id } = addPlan(demo.db.get('job-sites', 1), { status: 'approved' });
  const plan = await store.find('job-production-plan', id, PLAN_SHOW_QUERY);
  const deliver = (tons: number) =>
    act(() => void store.push({ data: { type: 'job-production-plans', id, attributes: { tons } } }));
  show(<ProductionEstimate plan={plan} />);

  await screen.findByText(/^420 tons planned by 10:00 AM/);

  for (const [tons, verdict] of [
    [300, '120 tons behind'],
    [410, 'On pace'],
    [500, '80 tons ahead'],
  ] as const) {
    deliver(tons);
    await screen.findByText(verdict);
  }
});

test('a crew that has the plan open reads which risks were added since', async () => {
  const { app, demo, store, show } = await startPiece();
  const row = addPlan(demo.db.get('job-sites', 1), { status: 'approved' });
  show(<SafetyRisks plan={await store.find('job-production-plan', row.id)} />);
  await screen.findByText('No safety risks are listed');

  demo.db.add('job-production-plan-safety-risks', { 'job-production-plan': row, description: 'Wires' });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByText('Wires');
});

test('an emptied risk is deleted and not saved after that, and new text makes a new one', async () => {
  const { demo, plan, row, show, user, networkIdle } = await startWithPlan((planRow) => {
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
  await networkIdle();
  expect(demo.requests.map(({ method }) => method).filter((method) => method !== 'GET')).toEqual(['DELETE']);

  await user.type(box, 'Traffic');
  await user.tab();
  await networkIdle();
  expect(row.many('job-production-plan-safety-risks').map((risk) => risk.text('description'))).toEqual([
    'Traffic',
  ]);
});

test('a material site is swapped throughout the plan, and only once when the reload fails; its truckers are named', async () => {
  const { demo, user } = await startApp({
    at: PLAN,
    prepare({ db }) {
      const plan = db.get('job-production-plans', 1);
      const truck = db.add('job-schedule-shifts', {
        job: plan.one('zombie-job'),
        'start-site': plan.one('job-production-plan-material-types.material-site'),
      });
      addTender([truck], { seller: db.get('truckers', 1), status: 'accepted' });
    },
  });
  const row = demo.db.get('job-production-plans', 1);
  const oldName = row.one('job-production-plan-material-types.material-site')?.text('name') ?? '';

  await user.click((await screen.findAllByRole('button', { name: 'Swap Site' }))[0] as HTMLElement);
  await user.click(screen.getByRole('combobox', { name: /New site/ }));
  await user.click((await screen.findAllByRole('option'))[0] as HTMLElement);

  demo.faults.add({
    method: 'GET',
    path: '/v1/job-production-plans/1/start-site',
    status: 500,
    detail: 'Busy',
    times: 1,
  });
  await user.click(screen.getByRole('button', { name: 'Swap' }));
  await screen.findByText(/Busy/);
  await screen.findByText(/^Already accepted: .*Tell them where their trucks start now\.$/);
  await user.click(screen.getByRole('button', { name: 'Swap' }));

  await screen.findByText('Material site swap successful!');
  expect(demo.requests.filter(({ method }) => method === 'POST')).toHaveLength(1);

  const sinceSwap = demo.requests.slice(demo.requests.findIndex(({ method }) => method === 'POST'));
  expect(sinceSwap.map(({ address }) => address.split('?')[0])).toEqual(
    expect.arrayContaining([
      '/v1/job-production-plans/1/start-site',
      '/v1/job-production-plans/1/job-production-plan-material-sites',
      '/v1/job-production-plans/1/job-production-plan-material-types',
      '/v1/job-production-plan-segments',
      '/v1/job-production-plans/1/job-schedule-shifts',
      '/v1/job-production-plans/1/tender-job-schedule-shifts',
    ]),
  );
  await waitFor(() =>
    expect(screen.getByRole('list', { name: 'Materials' }).textContent).not.toContain(oldName),
  );
});

test('a time card is split over cost codes, and unbooked by removing them all', async () => {
  const { demo, store, show, user } = await startPiece();
  const allocation = demo.db
    .all('time-card-cost-code-allocations')
    .find(
      (each) =>
        each
          .one('time-card.tender-job-schedule-shift.job-schedule-shift.job-production-plan')
          ?.many('cost-codes').length === 2,
    ) as Row;
  const shift = allocation.one('time-card.tender-job-schedule-shift') as Row;
  const planId = shift.one('job-schedule-shift.job-production-plan')?.id ?? '';

  // The shares come with the card. Otherwise, an early click would open the dialog without them.
  const release = demo.faults.hold({ method: 'GET', path: '/v1/time-card-cost-code-allocations/' });
  show(<PlanTimeCards plan={await store.find('job-production-plan', planId, PLAN_SHOW_QUERY)} />);
  const click = async (name: string | RegExp) =>
    user.click((await screen.findAllByRole('button', { name }))[0] as HTMLElement);

  await click(shift.one('seller-operations-contact')?.text('name') ?? '');
  await click('Edit Cost Codes');
  const [share] = await screen.findAllByRole('textbox', { name: /^Percentage of/ });
  release();
  await user.clear(share as HTMLElement);
  await user.type(share as HTMLElement, '80');
  await click('Save');

  await screen.findByText(/· 20(\.0+)?%/);
  expect(allocation.get('details')).toMatchObject([{ percentage: 0.8 }, { percentage: 0.2 }]);

  await click('Edit Cost Codes');
  await click(/^Remove/);
  await click('Save');
  await screen.findByText('The shares must add up to 100%.');

  await click(/^Remove/);
  await click('Save');
  await screen.findByText('Not booked');
  expect(shift.one('time-cards.time-card-cost-code-allocation')).toBeUndefined();
});

test('a truck lists its incidents, but not its overloads, and shows without them while they cannot be loaded', async () => {
  const { app, demo, store, show, user } = await startPiece();
  const shift = demo.db.all('material-transactions')[0]?.one('tender-job-schedule-shift') as Row;
  const row = shift.one('job-schedule-shift.job-production-plan') as Row;

  const ofTruck = { 'job-production-plan': row, 'tender-job-schedule-shift': shift, status: 'open' };
  demo.db.add('production-incidents', { ...ofTruck, kind: 'trucking', headline: 'Stuck tailgate' });
  demo.db.add('safety-incidents', { ...ofTruck, kind: 'overloading', headline: 'Two tons over' });

  const plan = await store.find('job-production-plan', row.id);
  show(<PlanTickets plan={plan} view="trucks" onSelectView={() => {}} />);
  const name = `Details of ${shift.one('seller-operations-contact')?.text('name')}`;
  await user.click(await screen.findByRole('button', { name }));

  await screen.findByText('Stuck tailgate');
  expect(screen.queryByText('Two tons over')).toBeNull();

  demo.faults.add({ path: '/v1/incidents', status: 500 });
  act(() => app.use(PageRefresh).trigger());
  await screen.findByText('Incidents could not be loaded');
  screen.getByText('Stuck tailgate');
});

test('the tickets of a plan include those without a shift', async () => {
  const { demo, store, show } = await startPiece();
  const row = livePlanOf(demo.db);
  const ticket = addLiveTicket(demo.db, 'accepted', { trip: null, 'job-production-plan': row });

  const plan = await store.find('job-production-plan', row.id);
  show(<PlanTickets plan={plan} view="tickets" onSelectView={() => {}} />);

  await screen.findByRole('cell', { name: ticket.text('ticket-number') });
});

test('the trucks of a plan show although the user may not see its tickets without a shift', async () => {
  const { demo, store, show } = await startPiece();
  const row = livePlanOf(demo.db);
  addLiveTicket(demo.db, 'accepted', { trip: null, 'job-production-plan': row });
  demo.faults.add({ path: /\/material-transactions/, status: 403 });

  const plan = await store.find('job-production-plan', row.id);
  show(<PlanTickets plan={plan} view="trucks" onSelectView={() => {}} />);

  expect((await screen.findAllByRole('button', { name: /^Details of / }))[0]).toBeVisible();
});

test('only the tickets by truck ask for incidents', async () => {
  const { app, demo, plan, show, networkIdle } = await startWithPlan();
  show(<PlanTickets plan={plan} view="tickets" onSelectView={() => {}} />);
  await networkIdle();

  act(() => app.use(PageRefresh).trigger());
  await networkIdle();
  expect(demo.requests.filter(({ address }) => address.startsWith('/v1/incidents'))).toEqual([]);
});

test('the plan’s form has its activity in a drawer, where a comment joins it', async () => {
  const { demo, user } = await startApp({ as: 'planner', at: `${PLAN}/edit` });
  const earlier = demo.db.get('job-production-plans', 1).one('comments')?.text('body') ?? '';

  await user.click(await within(await screen.findByRole('main')).findByRole('button', { name: 'Activity' }));
  const drawer = within(screen.getByRole('dialog'));
  await user.type(drawer.getByRole('textbox', { name: 'Comment' }), 'Added a truck');
  await user.click(drawer.getByRole('button', { name: 'Add Comment' }));

  const feed = await drawer.findByRole('list', { name: 'Activity' });
  await within(feed).findByText('Added a truck');
  expect(feed.textContent).toContain(earlier);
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

test("for a user in another zone, shifts start in theirs and a job site's time is entered in the site's", async () => {
  const { demo, show, user, store } = await startPiece({
    provide: (app) => app.provide(UserZone, () => new InLosAngeles(app)),
  });
  const { db } = demo;
  const row = addPlan(db.get('job-sites', 1), {
    'start-time': '07:00',
    'explicit-job-site-start-time': '07:00',
  });
  db.add('job-schedule-shifts', {
    job: row.one('zombie-job'),
    'start-at': `${row.text('start-on')}T15:00:00Z`,
  });
  const plan = await store.find('job-production-plan', row.id, PLAN_SHOW_QUERY);

  show(
    <>
      <PlannedShiftsView plan={plan} />
      <JobSiteTimes plan={plan} />
    </>,
  );
  await screen.findByText(/8:00 AM PDT/);

  await user.click(screen.getByRole('button', { name: 'Add Time' }));
  expect(await screen.findByDisplayValue(/^0?7:00/)).toBeVisible();
});

test("setting a plan's start time keeps the day that a colleague has set meanwhile", async () => {
  const { row, plan, show, user, store } = await startWithPlan();
  show(<StartOnForm plan={plan} onClose={() => {}} />);

  row.set({ 'start-on': '2031-05-12' });
  await act(async () => store.find('job-production-plan', row.id, { reload: true }));
  await user.clear(screen.getByRole('textbox', { name: 'Start time' }));
  await user.keyboard('5:15 AM');
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(row.text('start-time')).toMatch(/^05:15/));
  expect(row.text('start-on')).toBe('2031-05-12');
});

test("a draft's new day takes along its day at the job site", async () => {
  const { row, plan, show, user } = await startWithPlan();
  row.set({ 'start-on': '2031-05-12', 'explicit-job-site-start-on': '2031-05-13' });
  show(<StartOnForm plan={await plan.reload()} onClose={() => {}} />);

  await user.clear(screen.getByRole('textbox', { name: 'Start day' }));
  await user.keyboard('5/15/2031{Tab}');
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(row.text('start-on')).toBe('2031-05-15'));
  expect(row.text('explicit-job-site-start-on')).toBe('2031-05-16');
});

test.each([
  ['Time at the job site', StartOnForm, null],
  ['Time', JobSiteStartDialog, '22:45'],
] as const)(
  'with "12:30" as "%s", the crew of a job at 10 PM comes after midnight, and not on the night before',
  async (label, Dialog, jobSiteTime) => {
    const { row, plan, show, user } = await startWithPlan((draft) =>
      draft.set({
        'start-on': '2031-05-12',
        'start-time': '22:00',
        'explicit-job-site-start-on': null,
        'explicit-job-site-start-time': jobSiteTime,
      }),
    );
    show(<Dialog plan={plan} onClose={() => {}} />);

    await user.clear(screen.getByRole('textbox', { name: label }));
    await user.keyboard('12:30{Tab}');
    await screen.findByText('Tue, May 13 if left empty');
    await user.click(screen.getByRole('button', { name: 'Update' }));

    await waitFor(() => expect(row.text('explicit-job-site-start-time')).toMatch(/^00:30/));
    expect(row.text('explicit-job-site-start-on')).toBe('2031-05-13');
  },
);

test.each([
  ['00:30', '2031-05-13', '11:30', StartOnForm, '2031-05-13T04:30:00.000Z'],
  ['00:30', '2031-05-13', '11:30', JobSiteStartDialog, '2031-05-13T04:30:00.000Z'],
  ['22:45', '2031-05-12', '12:30', JobSiteStartDialog, '2031-05-13T05:30:00.000Z'],
  ['12:00', '2031-05-14', '11:30', JobSiteStartDialog, '2031-05-14T16:30:00.000Z'],
] as const)(
  'the crew of a job on May 12 at 10 PM, due at %s on %s, is put off to "%s" of the same night or chosen day',
  async (time, day, typed, Dialog, expected) => {
    const { row, plan, show, user } = await startWithPlan((draft) =>
      draft.set({
        'start-on': '2031-05-12',
        'start-time': '22:00',
        'explicit-job-site-start-on': day,
        'explicit-job-site-start-time': time,
      }),
    );
    show(<Dialog plan={plan} onClose={() => {}} />);

    await user.clear(screen.getByRole('textbox', { name: /^Time/ }));
    await user.keyboard(`${typed}{Enter}`);

    await waitFor(() => expect(row.get('job-site-start-at')).toBe(expected));
    // The form may start without this day, but the plan must not lose it.
    expect(row.text('explicit-job-site-start-on')).toBe(dayOf(expected, CHICAGO));
  },
);

test.each([
  ['admin', true],
  ['customer', false],
] as const)('whether a user like %s sees what the trucking earns: %s', async (as, isShown) => {
  const { store, show, demo } = await startPiece({ as });
  const card = demo.db.all('time-cards').find((each) => each.number('revenue-amount') > 0);
  const plan = await store.find('job-production-plan', card?.one('job-production-plan')?.id ?? '');

  show(<AcceptedShiftsView plan={plan} />);
  await screen.findByRole('list', { name: 'Accepted shifts' });

  expect(screen.queryByText('Trucking revenue') !== null).toBe(isShown);
  if (isShown) expect(screen.getByText('Trucking revenue').nextSibling?.textContent).toMatch(/^\$\d/);
});

test.each([
  ['planner', true],
  ['customer', false],
] as const)("a %s sees how a machine's move is split among customers: %s", async (as, isShown) => {
  await startApp({
    as,
    at: PLAN,
    prepare({ db }) {
      const [trip] = db.all('equipment-movement-trips');
      db.get('job-production-plans', 1).set({ 'equipment-movement-trip': trip });
    },
  });
  await screen.findByRole('button', { name: 'Cost Codes' });

  expect(screen.queryByRole('button', { name: 'Movement Cost' }) !== null).toBe(isShown);
});
