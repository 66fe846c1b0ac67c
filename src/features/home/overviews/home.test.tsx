import type { Database } from '@demo/database/database';
import { DEMO_USERS } from '@demo/demo-users';
import { addMember } from '@demo/domains/people/members';
import { putOff } from '@demo/domains/plan-changes/put-off';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { assignDriver } from '@demo/domains/tenders/assignments';
import { LIVE_PLAN_NAME } from '@demo/domains/truck-movements/live-plan';
import { IdleDetector } from '@platform/idle/idle-detector';
import { Page } from '@platform/page/page';
import { act, screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, onTestFinished, test, vi } from 'vitest';

const page = () => within(screen.getByRole('main'));

test('a branch member sees controlled organizations once each, and can hide all but their own', async () => {
  const { user, networkIdle } = await startApp({
    as: 'planner',
    at: '/browse',
    prepare({ db }) {
      const customer = (name: string, more = {}) =>
        db.add('customers', { 'company-name': name, broker: 1, 'is-controlled-by-broker': true, ...more });

      customer('Test Controlled');
      customer('Test Movers', { 'is-only-for-equipment-movement': true });
      db.add('customer-memberships', { organization: customer('Test Own'), broker: 1, user: 2 });
    },
  });
  const listed = async () =>
    (await page().findAllByRole('link', { name: /^Test/ })).map((link) => link.textContent);

  await networkIdle();
  expect(await listed()).toEqual(['Test Controlled', 'Test Own']);

  await user.click(page().getByRole('switch', { name: 'Show controlled organizations' }));
  expect(await listed()).toEqual(['Test Own']);
  expect(page().getByText(/that your branch runs itself/)).toBeVisible();
});

test('a user lands on their organizations and goes into one', async () => {
  const { user, demo } = await startApp({ as: 'trucker' });
  const name = demo.db.get('truckers', 1).text('company-name');

  await user.click(await page().findByRole('link', { name }));
  expect(await page().findByRole('heading', { name, level: 1 })).toBeVisible();
});

test.each([
  ['planner', 'Customers', '#/browse/branches/1/customers'],
  ['trucker', 'Certifications', '#/browse/branches/1/truckers/1/certifications'],
] as const)('the %s is offered the main pages that their membership opens', async (as, name, href) => {
  await startApp({ as, at: '/browse' });

  expect(await page().findByRole('link', { name })).toHaveAttribute('href', href);
});

test("a driver is led to their calendar, and not to their manager's pages", async () => {
  const { networkIdle } = await startApp({ as: 'driver', at: '/now' });
  await networkIdle();

  expect(page().getByRole('link', { name: 'My Calendar' })).toHaveAttribute(
    'href',
    '#/browse/users/5/calendar',
  );
  expect(page().getByRole('link', { name: 'Maldonado Trucking' })).toBeVisible();
  expect(page().queryByRole('link', { name: 'Certifications' })).toBeNull();
});

test("after midnight, a customer's overview leads to last night's job while it goes on", async () => {
  const { user } = await startApp({
    as: 'customer',
    now: new Date('2026-06-11T08:30:00Z'),
    at: '/browse/branches/1/customers/1',
  });

  await page().findByText(new RegExp(`^Also at work now: ${LIVE_PLAN_NAME}`));
  await user.click(page().getByRole('button', { name: 'Show' }));
  const plans = await page().findByRole('list', { name: 'Plans' });
  await within(plans).findByText(new RegExp(LIVE_PLAN_NAME));
});

test("a customer's overview follows the status of the day's plans, and says which are on hold", async () => {
  const { app, demo } = await startApp({
    as: 'customer',
    at: '/browse/branches/1/customers/1',
    prepare: ({ db }) =>
      addPlan(db.get('job-sites', 1), { 'job-name': 'Zinnia', status: 'approved', 'is-on-hold': true }),
  });
  const row = (await page().findByRole('link', { name: /Zinnia/ })).closest('li');
  expect(row).toHaveTextContent('On holdApproved');

  demo.db.where('job-production-plans', { 'job-name': 'Zinnia' })[0]?.set({ status: 'scrapped' });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await waitFor(() => expect(row).toHaveTextContent('Scrapped'));
});

test('the landing page of a branch refuses its customers, whose own lists the plans of any days', async () => {
  const { visit, router, demo } = await startApp({ as: 'customer', at: '/browse/branches/1' });
  await expect.poll(() => router.current?.address).toBe('/browse');

  const { db } = demo;
  for (const [name, inDays] of Object.entries({ Nearby: 41, Later: 45 }))
    db.add('job-production-plans', { customer: 1, 'job-name': name, 'start-on': db.calendar.day(inDays) });

  await visit(`/browse/branches/1/customers/1?startOn=${db.calendar.day(40)}&endOn=${db.calendar.day(42)}`);
  expect((await page().findByRole('list', { name: 'Plans' })).textContent).toMatch(/Nearby(?!.*Later)/);
});

test('a user without a membership is told what to do, and then finds the new company without a restart', async () => {
  const { user, demo } = await startApp({ as: 'outsider' });
  expect(await page().findByText('You have no membership yet')).toBeVisible();

  addMember(demo.db.get('truckers', 1), demo.db.get('users', DEMO_USERS.outsider.id));
  await user.click(page().getByRole('button', { name: 'Look Again' }));
  expect(await page().findByRole('link', { name: 'Maldonado Trucking' })).toBeVisible();
});

/** Gives the planner a place on a plan's crew, from this day and time until 11 AM today. */
function addCrewPlace(db: Database, day: number, time: string | null, status: string) {
  const laborer = { user: 2, organization: db.get('customers', 1), 'labor-classification': 1 };
  const plan = addPlan(db.get('job-sites', 1), {
    'start-on': db.calendar.day(day),
    status,
    ...(!time && { 'start-time': null }),
  });

  db.add('labor-requirements', {
    'job-production-plan': plan,
    'resource-classification': 1,
    resource: db.add('laborers', laborer),
    ...(time && { 'start-at': db.calendar.at(day, time), 'end-at': db.calendar.at(0, '11:00') }),
  });
  return plan;
}

test.each([
  ['a place since last night', -1, '18:00', 'approved', 'Your Place on the Crew'],
  ['a place today', 0, '07:00', 'approved', 'Your Place on the Crew'],
  ['a place today on a plan without a start time', 0, null, 'approved', 'Your Place on the Crew'],
  [
    'a job that was called off',
    0,
    '07:00',
    'cancelled',
    'Orchard Street Resurfacing | 26-101 was called off',
  ],
])('somebody who works on a crew, without driving, sees %s', async (_, day, time, status, told) => {
  await startApp({ as: 'planner', at: '/now', prepare: ({ db }) => addCrewPlace(db, day, time, status) });

  expect(await screen.findByText(told)).toBeVisible();
});

test.each([
  ['planner', '/now', /Your Place on the Crew ?On hold ?· ?Crew Lane/],
  ['planner', '/browse/users/me/assignments', /Crew Lane.{0,20}On hold · Foreman/],
  ['planner', '/browse/users/me/calendar', /Crew Lane.{0,50}On hold, Crew/],
  ['driver', '/now', /Test Strip ?On hold/],
  ['driver', '/browse/users/me/calendar', /Test Strip.{0,50}On hold, Driver/],
  ['driver', '/browse/users/me/shifts', /Test Strip.{0,200}On hold/],
] as const)('the %s, who is expected on a job that is on hold, reads so at %s', async (as, at, text) => {
  await startApp({
    as,
    at,
    prepare({ db }) {
      addCrewPlace(db, 0, '12:00', 'approved').set({ 'job-name': 'Crew Lane', 'is-on-hold': true });
      addWorkingShift(db, db.calendar.minutesAfter(60)).plan.set({ status: 'approved', 'is-on-hold': true });
    },
  });

  await waitFor(() => expect(document.body).toHaveTextContent(text));
});

test('whoever starts after midnight on the plan of the evening before can say where its machine stands', async () => {
  await startApp({
    as: 'planner',
    at: '/now',
    prepare({ db }) {
      const plan = addCrewPlace(db, 0, '00:30', 'approved').set({ 'start-on': db.calendar.day(-1) });
      const resource = db.add('equipments', { organization: 'Customer|1', nickname: 'Paver 7' });
      db.add('equipment-requirements', { 'job-production-plan': plan, resource });
    },
  });

  expect(await screen.findByRole('button', { name: 'Report Location of Paver 7' })).toBeVisible();
});

test('whoever looks at the phone in the morning reads at once where to work today', async () => {
  const { app, clock } = await startApp({
    as: 'planner',
    at: '/now',
    prepare({ db }) {
      addCrewPlace(db, 0, '07:00', 'approved').set({ 'job-name': 'Elm Court' });
      addCrewPlace(db, 1, '05:00', 'approved').set({ 'job-name': 'Oak Lane' });
      db.all('labor-requirements')
        .at(-1)
        ?.set({ 'end-at': db.calendar.at(1, '11:00') });
    },
  });
  const place = async () => (await screen.findByText('Your Place on the Crew')).parentElement;
  expect(await place()).toHaveTextContent('Elm Court');

  const page = app.use(Page);
  act(() => void (page.isHidden = true));
  clock.advance(24 * 60 * 60_000);
  act(() => void (page.isHidden = false));
  await waitFor(async () => expect(await place()).toHaveTextContent('Oak Lane'));
});

test('a draft that was entered twice and abandoned calls nobody off who has a place that day', async () => {
  const { networkIdle } = await startApp({
    as: 'planner',
    at: '/now',
    prepare({ db }) {
      for (const status of ['approved', 'abandoned']) addCrewPlace(db, 0, '07:00', status);
      db.all('job-production-plans').at(-1)?.set({ 'job-name': 'Orchard St' });
    },
  });

  await screen.findByText('Your Place on the Crew');
  await networkIdle();
  expect(screen.queryByText(/was called off/)).toBeNull();
});

test("last night's place on a crew comes first, so that its time sheet is the one that is handed in", async () => {
  await startApp({
    as: 'planner',
    at: '/now',
    prepare({ db }) {
      addCrewPlace(db, 0, '07:00', 'approved');
      addCrewPlace(db, -1, '18:00', 'approved');
    },
  });

  await waitFor(() =>
    expect(screen.getByRole('main')).toHaveTextContent(
      /Your Place on the Crew.*6:00 PM 06\/09.*Your Place on the Crew/,
    ),
  );
});

test('somebody who works on a crew reads to when their job was put off, unless its day before came in its place', async () => {
  const { demo, visit, networkIdle } = await startApp({
    as: 'planner',
    at: '/browse',
    prepare({ db }) {
      const laborer = { user: 2, organization: db.get('customers', 1), 'labor-classification': 1 };
      const resource = db.add('laborers', laborer);
      for (const [name, day] of [
        ['Ramp Overlay', 0],
        ['Open Lane', 0],
        ['Bridge Deck', -1],
        ['Bridge Deck', 0],
      ] as const) {
        const plan = addPlan(db.get('job-sites', 1), {
          'job-name': name,
          'start-on': db.calendar.day(day),
          status: 'approved',
        });
        db.add('job-production-plan-status-changes', {
          'job-production-plan': plan,
          status: 'approved',
          'changed-at': db.calendar.at(-2, '12:00'),
        });
        db.add('labor-requirements', { 'job-production-plan': plan, 'resource-classification': 1, resource });
      }
    },
  });
  for (const name of ['Ramp Overlay', 'Open Lane', 'Bridge Deck'])
    for (const plan of demo.db.where('job-production-plans', { 'job-name': name })) await putOff(demo, plan);
  demo.db.where('job-production-plans', { 'job-name': 'Open Lane' })[0]?.set({ 'start-time': null });

  await visit('/now');
  expect(await screen.findByText(/^Ramp Overlay.* was moved to Thu, Jun 11, /)).toBeVisible();
  expect(screen.getByText(/^Open Lane.* was moved to Thu, Jun 11$/)).toBeVisible();
  await networkIdle();
  expect(screen.queryByText(/^Bridge Deck.* was moved to/)).toBeNull();
});

test('a page that is open tells a crew that its job was called off, but not once the same job is planned anew', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { demo } = await startApp({
    as: 'planner',
    at: '/now',
    prepare: ({ db }) => addCrewPlace(db, 0, '07:00', 'approved'),
  });
  await screen.findByText('Your Place on the Crew');

  demo.db.all('job-production-plans').at(-1)?.set({ status: 'cancelled' });
  await act(() => vi.advanceTimersByTimeAsync(5 * 60_000));
  await screen.findByText(/was called off$/);
  expect(screen.queryByText('Your Place on the Crew')).toBeNull();

  addCrewPlace(demo.db, 0, '07:00', 'approved');
  await act(() => vi.advanceTimersByTimeAsync(5 * 60_000));
  await screen.findByText('Your Place on the Crew');
  expect(screen.queryByText(/was called off$/)).toBeNull();
});

test('a branch member sees the day: their plans, the meeting, the lineups and what is overdue', async () => {
  const { user } = await startApp({ as: 'planner', at: '/now' });
  const list = (name: string) => page().findByRole('list', { name });

  expect(await list('Today')).toHaveTextContent('Morning dispatch huddle');
  expect((await list('Overdue Action Items')).firstElementChild).toHaveTextContent('Due Sat, Jun 6');

  await user.click(within(await list('Upcoming lineups')).getByRole('link', { name: 'Wed, Jun 10 · Day' }));
  expect(await page().findByRole('searchbox', { name: 'Job name or number' })).toBeVisible();
});

test('an owner who takes a shift himself has it on his first page, beside the offers', async () => {
  await startApp({
    as: 'trucker',
    at: '/now',
    prepare({ db }) {
      const job = db.where('job-production-plans', { 'job-name': 'Evening Patching' })[0]?.one('zombie-job');
      const [tender] = db.where('broker-tenders', { job, status: 'accepted' });
      const free = tender?.many('tender-job-schedule-shifts').at(-1);
      if (free) assignDriver(free, db.get('users', 4));
    },
  });

  expect(await page().findByRole('article', { name: /Evening Patching/ })).toBeVisible();
  expect(page().getByText(/^Open Offers/)).toBeVisible();
});

test("a trucker's manager is led to each offer, also while another piece of the page fails", async () => {
  const { user } = await startApp({
    as: 'trucker',
    at: '/now',
    prepare: ({ faults }) => faults.add({ path: '/v1/action-items', status: 500 }),
  });
  const offers = await page().findByRole('list', { name: 'Open offers' });
  expect(await page().findAllByRole('button', { name: /Try again/i })).toHaveLength(1);

  const [offer] = within(offers).getAllByRole('link');
  if (offer) await user.click(offer);
  expect(await screen.findByRole('button', { name: 'Accept Tender' })).toBeVisible();
});

test('the first page begins with what is wrong today, and says nothing of what is in order, also while it stays open', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { demo, networkIdle } = await startApp({
    as: 'customer',
    at: '/now',
    prepare({ db }) {
      for (const plan of db.all('job-production-plans')) plan.set({ 'is-on-hold': true });
    },
  });
  async function firstCards() {
    await networkIdle();
    const headings = page().getAllByRole('heading', { level: 2 });
    return headings.slice(0, 3).map((each) => each.textContent);
  }

  const short = await page().findByRole('list', { name: 'Short of trucks today' });
  expect(short.firstElementChild).toHaveTextContent(/On hold.*\d (open|offered|without driver)/);
  expect(await firstCards()).toEqual(['Overdue Action Items', 'Open Incidents', 'Short of Trucks Today']);
  const [incident] = within(page().getByRole('list', { name: 'Open incidents' })).getAllByRole('listitem');
  expect(within(incident ?? document.body).getByRole('link', { name: 'Tri-Cities Paving' })).toBeVisible();

  for (const plan of demo.db.all('job-production-plans')) plan.set({ status: 'cancelled' });
  for (const incident of demo.db.all('incidents')) incident.set({ status: 'closed' });
  for (const item of demo.db.all('action-items')) item.set({ 'due-on': demo.db.calendar.today });
  await act(() => vi.advanceTimersByTimeAsync(5 * 60_000));
  expect(await firstCards()).toEqual(['Due Action Items', 'Today', 'Upcoming Lineups']);
});

test('an owner who puts themselves on a shift finds it on the first page, beside what the office still has to do', async () => {
  const { demo, visit, networkIdle } = await startApp({ as: 'trucker', at: '/now' });
  await page().findByText('Assignment Status');
  expect(page().queryByRole('region', { name: 'Driver day' })).toBeNull();
  await networkIdle();

  await visit('/browse');
  assignDriver(addWorkingShift(demo.db, demo.db.calendar.at(0, '12:00')).shift, demo.db.get('users', 4));
  await visit('/now');

  expect(await page().findByRole('article', { name: /Test Strip/ })).toBeVisible();
  expect(await page().findByText('Assignment Status')).toBeVisible();
});

test('a dispatcher of a branch opens what its truckers still have to do, and goes on to the board of one', async () => {
  const { demo, user } = await startApp({ as: 'planner', at: '/now' });
  const asked = () => demo.requests.filter(({ address }) => address.includes('missing-assignment'));
  const fold = await page().findByRole('button', { name: 'Assignment status' });
  expect(asked()).toEqual([]);

  await user.click(fold);
  const days = await page().findByRole('list', { name: 'Days that need attention' });
  const trucker = demo.db.get('truckers', 1).text('company-name');
  await user.click(within(days).getAllByRole('link', { name: trucker })[0] as HTMLElement);

  await page().findByRole('heading', { name: 'Shift Management' });
});

test.each(['brokers', 'customers'] as const)(
  'a driver who also works in the office of one of the %s has its day below their own',
  async (type) => {
    await startApp({
      as: 'driver',
      at: '/now',
      prepare: ({ db }) => addMember(db.get(type, 1), db.get('users', 5), { kind: 'manager' }),
    });

    const short = await page().findByRole('list', { name: 'Short of trucks today' });
    const ownDay = await page().findByRole('region', { name: 'Driver day' });
    expect(ownDay.compareDocumentPosition(short)).toBe(Node.DOCUMENT_POSITION_FOLLOWING);
  },
);
