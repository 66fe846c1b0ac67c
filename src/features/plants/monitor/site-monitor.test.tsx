import { PageRefresh } from '@data/polling/page-refresh';
import type { Row, Rows, Values } from '@demo/database/row';
import { liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { addTicket } from '@demo/domains/tickets/add-ticket';
import { act, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { SiteShiftItem } from './tabs/site-shift-item';

/** The demo data has no plans near this day. */
const DAY = '2044-03-09';
const TON = 2;

function addPlan(db: Rows, material: Row | undefined, values: Values = {}): Row {
  const plan = db.add('job-production-plans', {
    'job-name': 'Elm Court',
    customer: 1,
    broker: 1,
    status: 'approved',
    'time-zone-id': db.calendar.zone,
    'job-site': db.add('job-sites', { name: 'Elm Court', customer: 1 }),
    'start-on': DAY,
    'start-time': '07:00',
    'tons-per-cycle': 20,
    'driving-minutes-per-cycle': 40,
    'material-site-minutes-per-cycle': 10,
    ...values,
  });
  const line = { 'job-production-plan': plan, 'material-site': 1, 'material-type': material, quantity: 110 };

  db.add('job-production-plan-material-sites', { 'job-production-plan': plan, 'material-site': 1 });
  db.add('job-production-plan-material-types', { ...line, 'unit-of-measure': TON });
  db.add('job-production-plan-segments', { ...line, 'quantity-per-hour': 60 });

  return plan.set({
    'actual-supply-demand-balance': db.add('job-production-plan-supply-demand-balances', {
      'job-production-plan': plan,
    }),
  });
}

function addDay(db: Rows) {
  const named = (name: string) => db.where('material-types', { name })[0];
  const [binder, surface] = [named('N50 Binder 19 mm'), named('N50 Surface 9.5 mm')];
  const site = db.get('material-sites', 1);
  const plan = addPlan(db, binder);
  addPlan(db, binder, { status: 'cancelled', 'job-name': 'Called off' });

  const haul = (materialType: Row | undefined, values: Values, status = 'accepted') =>
    materialType &&
    addTicket(
      db,
      {
        at: db.calendar.at(DAY, '08:00'),
        tons: 20,
        ticketNumber: 1,
        status,
        materialSite: site,
        materialType,
      },
      values,
    );

  haul(binder, { 'job-production-plan': plan });
  // The plan does not list this material, but lists another one with the same base material.
  haul(surface, { 'job-production-plan': plan });
  haul(binder, {});
  haul(binder, {}, 'invalidated');
  haul(binder, { 'job-production-plan': plan }, 'denied');
  haul(binder, { 'job-production-plan': plan, 'is-voided': true });

  db.add('production-incidents', {
    headline: 'Conveyor jam',
    kind: 'plant',
    subject: site,
    'job-production-plan': plan,
    'start-at': db.calendar.at(DAY, '08:30'),
  });

  return { plan, binder, haul };
}

test('the monitor counts each incident once, leaves out tickets that were voided or turned down, and a refresh brings new ones', async () => {
  const { user, demo, app } = await startApp({
    as: 'supplier',
    at: `/browse/branches/1/material-suppliers/1/material-sites/1/monitor?selected-date=${DAY}`,
    prepare: ({ db }) => void addDay(db),
  });
  const figure = async (label: string) =>
    (await screen.findByText(label, { selector: 'dt' })).parentElement?.textContent;

  await waitFor(async () => expect(await figure('Hauled out')).toBe('Hauled out60 tonsof 110 tons planned'));
  expect(screen.getByRole('tab', { name: /Incidents/ }).textContent).toBe('Incidents1');
  await screen.findByText(/^Updated .* AM/);
  await screen.findByText('40 tons in 2 loads · 110 tons planned');
  expect(screen.queryByText('Called off')).toBeNull();
  // The staff of a plant see a job's name, but cannot open its page.
  expect(screen.queryByRole('link', { name: /Elm Court/ })).toBeNull();

  await user.click(screen.getByRole('tab', { name: 'Materials' }));
  const rows = within(await screen.findByRole('table', { name: 'Materials' })).getAllByRole('row');
  expect(rows.map((row) => row.textContent)).toEqual(
    expect.arrayContaining([
      expect.stringMatching(/^N50 Binder 19 mmElm Court.*Other types hauled-110-40$/),
      expect.stringMatching(/^N50 Binder 19 mmNo job number.*0-20$/),
    ]),
  );

  const site = demo.db.get('material-sites', 1);
  const materialType = demo.db.where('material-types', { name: 'CA-7 Clean Stone' })[0];
  if (!materialType) throw new Error('No stone');
  addTicket(
    demo.db,
    {
      at: demo.db.calendar.at(DAY, '09:00'),
      tons: 15,
      ticketNumber: 9,
      status: 'accepted',
      materialSite: site,
      materialType,
    },
    { 'job-production-plan': demo.db.where('job-production-plans', { 'start-on': DAY })[0] },
  );
  act(() => app.use(PageRefresh).trigger());
  await waitFor(async () => expect(await figure('Hauled out')).toContain('75 tons'));
  // The plan does not list this material.
  screen.getByRole('row', { name: /^CA-7 Clean Stone Elm Court.* 0 -15$/ });
});

test('what a plant has loaded still counts when its plan moves to another plant in the middle of the day', async () => {
  const { demo, app } = await startApp({
    as: 'supplier',
    at: `/browse/branches/1/material-suppliers/1/material-sites/1/monitor?selected-date=${DAY}`,
    prepare: ({ db }) => void addDay(db),
  });
  const hauled = () => screen.getByText('Hauled out', { selector: 'dt' }).parentElement?.textContent;
  await waitFor(() => expect(hauled()).toBe('Hauled out60 tonsof 110 tons planned'));

  const [plan] = demo.db.where('job-production-plans', { 'start-on': DAY, status: 'approved' });
  for (const part of [
    'job-production-plan-segments',
    'job-production-plan-material-types',
    'job-production-plan-material-sites',
  ])
    plan?.many(part).forEach((row) => row.set({ 'material-site': 2 }));
  act(() => app.use(PageRefresh).trigger());
  await waitFor(() => expect(hauled()).toBe('Hauled out60 tonsof 0 tons planned'));
  expect(screen.getByRole('list', { name: 'Other jobs' })).toHaveTextContent(/^Elm Court2 loads40 tons/);

  // The next refresh still notices a ticket that was rejected.
  plan?.many('material-transactions')[0]?.set({ status: 'rejected' });
  act(() => app.use(PageRefresh).trigger());
  await waitFor(() => expect(hauled()).toBe('Hauled out40 tonsof 0 tons planned'));
});

test('a plant’s incidents are counted while its tickets are still coming in', async () => {
  await startApp({
    as: 'supplier',
    at: `/browse/branches/1/material-suppliers/1/material-sites/1/monitor?selected-date=${DAY}`,
    prepare({ db, faults }) {
      addDay(db);
      faults.hold({ path: 'filter[transaction-date]' });
    },
  });
  const incidents = (await screen.findByText('Incidents', { selector: 'dt' })).parentElement;

  await waitFor(() => expect(incidents?.textContent).toBe('Incidents1'));
});

test('loads of the plant’s own yard arrive, also those of a plan that names no plant', async () => {
  const { user } = await startApp({
    as: 'supplier',
    at: `/browse/branches/1/material-suppliers/1/material-sites/1/monitor?selected-date=${DAY}`,
    prepare: ({ db }) => {
      const yard = db.add('job-sites', { name: 'Plant yard', customer: 1, 'material-site': 1 });
      const stone = db.where('material-types', { name: 'CA-7 Clean Stone' })[0];
      const plan = addPlan(db, stone, { 'job-name': 'Fill the yard', 'job-site': yard });

      for (const part of [
        'job-production-plan-segments',
        'job-production-plan-material-types',
        'job-production-plan-material-sites',
      ])
        plan.many(part).forEach((row) => row.set({ 'material-site': 3 }));

      // One load went to the yard, and one was dumped at the plant.
      for (const [ticketNumber, trip] of [null, db.add('trips', { origin: yard })].entries())
        if (stone)
          addTicket(
            db,
            {
              at: db.calendar.at(DAY, '08:00'),
              tons: 20,
              ticketNumber,
              status: 'accepted',
              materialSite: db.get('material-sites', 1),
              materialType: stone,
            },
            { 'job-production-plan': plan, trip },
          );
    },
  });

  const figure = (await screen.findByText('Hauled in', { selector: 'dt' })).parentElement;
  await waitFor(() => expect(figure?.textContent).toBe('Hauled in40 tonsof 110 tons planned'));
  await screen.findByText('Fill the yard');
  await screen.findByText(/^40 tons in 2 loads · 110 tons planned · at /);
  await user.click(screen.getByRole('tab', { name: 'Materials' }));
  expect(await screen.findByRole('table', { name: 'Materials' })).toHaveTextContent(/Fill the yard.*11040/);

  await user.click(screen.getByRole('button', { name: 'Inbound' }));
  await waitFor(() => expect(figure?.textContent).toContain('of 0 tons planned'));
});

test('a plan without segments counts on each of a plant’s pages, in its own unit and the right direction', async () => {
  const plant = '/browse/branches/1/material-suppliers/1/material-sites/1';
  const { user, visit } = await startApp({
    as: 'supplier',
    at: `${plant}/monitor?selected-date=${DAY}`,
    prepare({ db }) {
      const named = (name: string) => db.where('material-types', { name })[0];
      const binder = named('N50 Binder 19 mm');
      const plan = addPlan(db, binder, { 'requires-materials': true });
      if (binder)
        addTicket(
          db,
          {
            at: db.calendar.at(DAY, '08:00'),
            tons: 20,
            ticketNumber: 1,
            status: 'accepted',
            materialSite: db.get('material-sites', 1),
            materialType: binder,
          },
          { 'job-production-plan': plan },
        );
      // The trucks of this plan start at the job.
      plan.set({ 'start-site': plan.one('job-site') });
      for (const segment of plan.many('job-production-plan-segments')) segment.set({ quantity: null });
      db.add('job-production-plan-material-types', {
        'job-production-plan': plan,
        'material-site': 1,
        'material-type': named('CA-7 Clean Stone'),
        quantity: 40,
        'unit-of-measure': db.where('unit-of-measures', { name: 'Load' })[0],
      });

      // The material does not say where it is loaded. The trucks start at the plant, so it goes out.
      const fill = named('Clean Fill')?.set({ 'start-site-type': null });
      const other = addPlan(db, fill, {
        'job-name': 'Oak Street',
        'requires-materials': true,
        'start-site': 'MaterialSite|1',
      });
      for (const segment of other.many('job-production-plan-segments')) segment.remove();
    },
  });

  await screen.findByText('20 tons in 1 load · 110 tons planned');
  await screen.findByText('40 loads planned');
  const figures = await screen.findByText('Hauled out', { selector: 'dt' });
  expect(figures.closest('dl')).toHaveTextContent(
    /^Hauled out20 tonsof 220 tons planned.*Loads1of at least 40 planned/,
  );
  await screen.findByText('Not drawn: 220 tons planned without times');

  await user.click(screen.getByRole('tab', { name: 'Materials' }));
  const rows = within(await screen.findByRole('table', { name: 'Materials' }));
  expect(rows.getByRole('row', { name: /^N50 Binder/ })).toHaveTextContent(/-110-20$/);

  await visit(`${plant}/schedule?startOn=${DAY}&endOn=${DAY}`);
  const materials = within(await screen.findByRole('list', { name: 'Materials' })).getAllByRole('listitem');
  expect(materials.map((item) => item.textContent)).toEqual([
    expect.stringMatching(/^N50 Binder 19 mm.*110 tons Out$/),
    expect.stringMatching(/^CA-7 Clean Stone.*40 loads Out$/),
    expect.stringMatching(/^Clean Fill.*110 tons Out$/),
  ]);

  await visit(`${plant}/plans?selected-date=${DAY}`);
  expect(await screen.findByRole('table', { name: 'Materials' })).toHaveTextContent(
    /Binder 19 mm-110-20.*Clean Fill-1100$/,
  );

  await visit(
    `/browse/branches/1/material-suppliers/1/material-demand-forecast?start-on=${DAY}&end-on=${DAY}`,
  );
  expect(
    await screen.findByRole('table', { name: 'North Aurora Asphalt Plant: Outbound' }),
  ).toHaveTextContent(/Binder 19 mm110.*Clean Fill110$/);
});

test('a plant that also supplies a plan’s mix reads how much, although only the other plant has a segment', async () => {
  await startApp({
    as: 'supplier',
    at: `/browse/branches/1/material-suppliers/1/material-sites/1/monitor?selected-date=${DAY}`,
    prepare({ db }) {
      const { plan } = addDay(db);
      plan.many('job-production-plan-segments').forEach((row) => row.set({ 'material-site': 2 }));
    },
  });

  const figure = (await screen.findByText('Hauled out', { selector: 'dt' })).parentElement;
  await waitFor(() => expect(figure?.textContent).toBe('Hauled out60 tonsof 110 tons planned'));
  await screen.findByText('40 tons in 2 loads · 110 tons planned');
});

test('a chart that is selected or hidden among the plans narrows nothing among the materials', async () => {
  const { user } = await startApp({
    as: 'supplier',
    at: `/browse/branches/1/material-suppliers/1/material-sites/1/monitor?selected-date=${DAY}`,
    prepare: ({ db }) => {
      const { plan, binder, haul } = addDay(db);
      const [stone] = db.where('material-types', { name: 'CA-7 Clean Stone' });
      const other = addPlan(db, stone, { 'job-name': 'Oak Street' });
      haul(stone, { 'job-production-plan': other });
      haul(binder, { 'job-production-plan': plan });
    },
  });

  await user.click(await screen.findByRole('button', { name: /^Show \d+ More Chart/ }));
  await user.click(await screen.findByRole('button', { name: 'Hide Oak Street' }));
  await screen.findByRole('button', { name: 'Show Hidden Charts' });

  const jobs = async () => (await screen.findAllByRole('button', { name: /^Comments on/ })).length;
  expect(await jobs()).toBe(2);
  await user.click(screen.getByRole('button', { name: 'Only Elm Court' }));
  expect(await jobs()).toBe(1);

  await user.click(screen.getByRole('radio', { name: 'By Material' }));
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Show Hidden Charts' })).toBeNull());
  expect(await jobs()).toBe(2);
});

test('a selected chart stays in view, and narrows nothing once it is hidden', async () => {
  const { user } = await startApp({
    as: 'supplier',
    at: `/browse/branches/1/material-suppliers/1/material-sites/1/monitor?selected-date=${DAY}`,
    prepare: ({ db }) => {
      const [stone] = db.where('material-types', { name: 'CA-7 Clean Stone' });
      addDay(db).haul(stone, { 'job-production-plan': addPlan(db, stone, { 'job-name': 'Oak Street' }) });
    },
  });
  const press = async (name: string | RegExp) => user.click(await screen.findByRole('button', { name }));
  const jobCount = () => screen.getAllByRole('button', { name: /^Comments on/ }).length;

  for (const name of [/^Show \d+ More Chart/, 'Only Elm Court', 'Whole Site Only']) await press(name);
  expect(screen.queryByRole('button', { name: 'Only Oak Street' })).toBeNull();
  screen.getByRole('button', { name: 'Show 1 More Chart' });
  expect(jobCount()).toBe(1);

  await press('Hide Elm Court');
  expect(jobCount()).toBe(2);
});

test('a truck says if it starts on another day than the one that shows, and if its driver is not sure yet when it arrives', async () => {
  const { demo, store, show } = await startPiece({ as: 'supplier' });
  const row = liveShiftOf(demo.db);
  demo.db.add('expected-time-of-arrivals', {
    'tender-job-schedule-shift': row,
    unsure: true,
    'created-at': demo.db.calendar.now,
  });
  const shift = await store.find('material-site-monitoring.tender-job-schedule-shift', row.id, {
    include:
      'expected-time-of-arrivals,trailer,accepted-trucker,material-transactions,job-schedule-shift.start-site',
  });

  const look = { shift, timeZoneId: CHICAGO, afterUpdate: () => {} };
  const { rerender } = show(<SiteShiftItem {...look} day={demo.db.calendar.today} />);
  screen.getByText(/Arrival not sure yet/);
  screen.getByText(/Starts \d+:\d\d AM/);

  rerender(<SiteShiftItem {...look} day={demo.db.calendar.day(1)} />);
  screen.getByText(/Starts Jun \d+, \d+:\d\d AM/);
});

test('a comment that is half written stays while the comments of its job are closed', async () => {
  const { user } = await startApp({
    as: 'supplier',
    at: `/browse/branches/1/material-suppliers/1/material-sites/1/monitor?selected-date=${DAY}`,
    prepare: ({ db }) => void addDay(db),
  });
  const comments = await screen.findByRole('button', { name: /^Comments on/ });

  await user.click(comments);
  await user.type(screen.getByRole('textbox', { name: /^Comment/ }), 'Mix is ready');
  await user.click(comments);
  expect(screen.queryByRole('textbox', { name: /^Comment/ })).toBeNull();
  await user.click(comments);
  expect(screen.getByRole('textbox', { name: /^Comment/ })).toHaveValue('Mix is ready');
});

test('a job names its cost codes, also if its segments have none, and the most planned base material comes first', async () => {
  const { user } = await startApp({
    as: 'supplier',
    at: `/browse/branches/1/material-suppliers/1/material-sites/1/monitor?selected-date=${DAY}`,
    prepare: ({ db }) => {
      const { plan } = addDay(db);
      const [paving, milling] = ['PAVE', 'MILL'].map((code) => db.add('cost-codes', { code }));
      db.add('job-production-plan-cost-codes', { 'job-production-plan': plan, 'cost-code': paving });

      const stone = addPlan(db, db.where('material-types', { name: 'CA-7 Clean Stone' })[0]);
      stone.many('job-production-plan-material-types')[0]?.set({ quantity: 30 });
      stone.many('job-production-plan-segments')[0]?.set({ quantity: 30, 'cost-code': milling });
      db.add('job-production-plan-segments', {
        'job-production-plan': stone,
        'non-production-minutes': 90,
        'sequence-index': 2,
        'cost-code': paving,
      });
    },
  });

  await screen.findByText('Cost codes PAVE');
  await screen.findByText('Cost codes MILL (30min), PAVE (1h, 30min)');
  await user.click(screen.getByRole('tab', { name: 'Materials' }));
  const [, first] = within(await screen.findByRole('table', { name: 'Base Materials' })).getAllByRole('row');
  expect(first).toHaveTextContent(/^Asphalt Mixture-110/);
});

test('a base material that a day lacks still says why nothing shows', async () => {
  await startApp({
    as: 'supplier',
    at: `/browse/branches/1/material-suppliers/1/material-sites/1/monitor?selected-date=${DAY}&baseMaterial=Soil`,
    prepare: ({ db }) => void addDay(db),
  });

  expect(await screen.findByRole('combobox', { name: 'Base material' })).toHaveTextContent('Soil');
});

test('on a busy day the tickets are still asked for with an address that servers take', async () => {
  const { demo } = await startApp({
    as: 'supplier',
    at: `/browse/branches/1/material-suppliers/1/material-sites/1/monitor?selected-date=${DAY}`,
    prepare: ({ db }) => {
      const { plan, binder, haul } = addDay(db);
      for (let count = 0; count < 600; count++) haul(binder, { 'job-production-plan': plan });
    },
  });

  const addresses = () =>
    demo.requests.flatMap(({ address }) =>
      address.includes('filter[not-id]') ? encodeURIComponent(address) : [],
    );
  await waitFor(() => expect(addresses()).not.toEqual([]));
  expect(addresses().filter(({ length }) => length > 8000)).toEqual([]);
});

test('the monitor does not call a quantity that is not known yet 0 tons', async () => {
  await startApp({
    as: 'supplier',
    at: `/browse/branches/1/material-suppliers/1/material-sites/1/monitor?selected-date=${DAY}`,
    prepare({ db }) {
      const plan = addPlan(db, db.where('material-types', { name: 'N50 Binder 19 mm' })[0]);
      for (const segment of plan.many('job-production-plan-segments')) segment.remove();
      for (const material of plan.many('job-production-plan-material-types'))
        material.set({ quantity: 0, 'is-quantity-unknown': true });
    },
  });

  expect(await screen.findByText('planned quantity not known yet')).toBeDefined();
});
