import { addPlan } from '@demo/domains/plans/add-plan';
import { KINDS_OF_WORK } from '@demo/domains/plans/kinds-of-work';
import { SUMMARY_PLAN, SUMMARY_QUERY } from '@features/plans/summary/summary-query';
import { formatDay } from '@lib/dates/format-in-zone';
import { IdleDetector } from '@platform/idle/idle-detector';
import { UiStorage } from '@platform/storage/ui-storage';
import { act, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const PLANS = '/browse/branches/1/job-production-plans';

test("a night's work is marked with its day on the next one, and counts on its own, as no cancelled plan does", async () => {
  const { user } = await startApp({
    at: `${PLANS}?startOn=2020-06-10`,
    prepare: ({ db }) => {
      const site = db.get('job-sites', 1);
      addPlan(site, { 'job-name': 'Overnight', 'start-on': '2020-06-09' }, KINDS_OF_WORK.night);
      addPlan(site, { 'job-name': 'Early', 'start-on': '2020-06-10' });
      addPlan(site, { 'job-name': 'Rained out', 'start-on': '2020-06-10', status: 'cancelled' });
    },
  });

  const row = (await screen.findByRole('link', { name: 'Overnight' })).closest('li');
  expect(row).toHaveTextContent('Tue, Jun 9');
  const day = row?.closest('ul')?.previousElementSibling;
  expect(day).toHaveTextContent(/1 plan · .* · 1 called off · 1 from the night before$/);

  await user.click(screen.getByRole('button', { name: 'More actions' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Message Listed Plans' }));
  const addressed = await within(await screen.findByRole('dialog')).findByRole('list', { name: 'Plans' });
  expect(addressed).toHaveTextContent('Early');
  expect(addressed).not.toHaveTextContent('Overnight');
});

test("whoever completes the day's plans together is asked first if tonight's work has not begun", async () => {
  const { demo, user } = await startApp({
    at: `${PLANS}?jobNameOrNumber=zinnia`,
    prepare: ({ db }) => {
      for (const time of ['06:00', '21:00'])
        addPlan(db.get('job-sites', 1), {
          'job-name': `Zinnia ${time}`,
          'start-on': db.calendar.day(0),
          'start-time': time,
          status: 'approved',
        });
    },
  });
  const statuses = () =>
    ['Zinnia 06:00', 'Zinnia 21:00'].map((name) =>
      demo.db.where('job-production-plans', { 'job-name': name })[0]?.text('status'),
    );

  await screen.findByRole('link', { name: 'Zinnia 21:00' });
  await user.click(screen.getByRole('button', { name: 'More actions' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Change Several Plans' }));
  await user.click(await screen.findByRole('checkbox', { name: 'Select all' }));
  await pickOption(user, 'Change to', 'Complete');
  await user.click(screen.getByRole('button', { name: 'Complete 2 plans' }));
  await user.click(await screen.findByRole('button', { name: 'No' }));
  expect(statuses()).toEqual(['approved', 'approved']);

  await user.click(screen.getByRole('checkbox', { name: /^Select Zinnia 21:00/ }));
  await user.click(screen.getByRole('button', { name: 'Complete 1 plan' }));
  await waitFor(() => expect(statuses()).toEqual(['complete', 'approved']));
});

test('whoever approves several plans after the dispatch reads which trucks were left out', async () => {
  const { app, user } = await startApp({
    at: `${PLANS}?jobNameOrNumber=zinnia`,
    prepare({ db }) {
      const lineup = db.add('lineups', { customer: 1 });
      db.add('lineup-dispatches', { lineup });

      for (const name of ['Zinnia North', 'Zinnia South']) {
        const row = addPlan(db.get('job-sites', 1), {
          'job-name': name,
          'start-on': db.calendar.day(2),
          status: 'submitted',
        });
        const shift = db.add('job-schedule-shifts', {
          job: row.one('zombie-job'),
          'start-at': row.text('start-at'),
        });
        db.add('lineup-job-schedule-shifts', { lineup, 'job-schedule-shift': shift, trucker: 1 });
      }
    },
  });

  await screen.findByRole('link', { name: 'Zinnia South' });
  await user.click(screen.getByRole('button', { name: 'More actions' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Change Several Plans' }));
  await user.click(await screen.findByRole('checkbox', { name: 'Select all' }));
  await pickOption(user, 'Change to', 'Approved');
  await user.click(screen.getByRole('button', { name: 'Approve 2 plans' }));
  await waitFor(() =>
    expect(flashTexts(app).at(-1)).toMatch(
      /^Trucks are not ready.*\nZinnia North.*\nZinnia South.*: 1 shift$/,
    ),
  );
});

test('a safety meeting is due until it has ended, although its end was entered before', async () => {
  await startApp({
    at: `${PLANS}?jobNameOrNumber=zinnia`,
    prepare({ db }) {
      for (const [name, minutes] of [
        ['Zinnia held', -30],
        ['Zinnia planned', 30],
      ] as const)
        addPlan(db.get('job-sites', 1), {
          'job-name': name,
          'is-expecting-safety-meeting': true,
          'safety-meeting': db.add('meetings', { 'end-at': db.calendar.minutesAfter(minutes) }),
        });
    },
  });

  const rowOf = async (name: string) => (await screen.findByRole('link', { name })).closest('li');
  expect(await rowOf('Zinnia held')).toHaveTextContent('Safety meeting held');
  expect(await rowOf('Zinnia planned')).toHaveTextContent('Safety meeting due');
});

test('an incident that was reported by mistake does not count in the list', async () => {
  await startApp({
    at: `${PLANS}?startOn=2020-06-10`,
    prepare({ db }) {
      const plan = addPlan(db.get('job-sites', 1), { 'start-on': '2020-06-10' });
      for (const status of ['abandoned', 'open'])
        db.add('safety-incidents', { 'job-production-plan': plan, status });
    },
  });

  await screen.findByText('1 incident');
});

test('a search that failed does not claim to have found nothing', async () => {
  await startApp({
    at: `${PLANS}?jobNameOrNumber=zinnia`,
    prepare: ({ faults }) => faults.add({ path: '/v1/job-production-plans', status: 422, detail: 'Refused' }),
  });

  await screen.findByText('Refused');
  expect(screen.queryByText(/plans found/)).toBeNull();
});

test("a project's plans show although the slower figures cannot be had, and last night's work is still to come", async () => {
  await startApp({
    at: '/browse/branches/1/customers/1/projects/1/today',
    prepare({ db, faults }) {
      addPlan(db.get('job-sites', 1), { 'job-name': 'Zinnia Way', project: 1 });
      faults.add({ path: 'checksum_difference', status: 500 });
      faults.hold({ path: 'practically_start_on' });
    },
  });

  await screen.findByRole('link', { name: 'Zinnia Way' }, { timeout: 8000 });
});

test("a project's open list of plans says which of them were called off", async () => {
  const { app, demo } = await startApp({
    at: '/browse/branches/1/customers/1/projects/1/today',
    prepare: ({ db }) => addPlan(db.get('job-sites', 1), { 'job-name': 'Zinnia Way', project: 1 }),
  });
  const row = (await screen.findByRole('link', { name: 'Zinnia Way' })).closest('li');

  demo.db.where('job-production-plans', { 'job-name': 'Zinnia Way' })[0]?.set({ status: 'cancelled' });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await waitFor(() => expect(row).toHaveTextContent('Cancelled'));
});

test('a list that is left open overnight stays that of its day until it is loaded again, and then names the new one', async () => {
  const { app, clock, demo, store, user, networkIdle } = await startApp({ as: 'planner', at: PLANS });
  const tomorrow = formatDay(demo.db.calendar.day(1), 'ddd, MMM D');
  // Looking at another day and coming back must not change this.
  await user.click(await screen.findByRole('button', { name: 'Previous day' }));
  await user.click(screen.getByRole('button', { name: 'Next day' }));
  const reload = screen.getByRole('button', { name: 'Reload' });
  await waitFor(() => expect(reload).not.toHaveAttribute('data-pending'));
  const heading = await screen.findByText(/^\d+ plans/);
  await networkIdle();
  const { textContent: before } = heading;

  clock.advance(24 * 60 * 60_000);
  const other = addPlan(demo.db.get('job-sites', 1), { 'start-on': '2020-06-10' });
  await act(async () => {
    await store.find(SUMMARY_PLAN, other.id, SUMMARY_QUERY);
  });
  // A poll refreshes the plans, and keeps the day.
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await waitFor(() => expect(reload).toHaveAttribute('data-pending'));
  await waitFor(() => expect(reload).not.toHaveAttribute('data-pending'));
  expect(heading.isConnected && heading.textContent).toBe(before);

  const respond = demo.faults.hold({ path: '/v1/job-production-plans' });
  await user.click(reload);
  await screen.findByRole('button', { name: new RegExp(`^${tomorrow}(,|$)`) });
  await screen.findByText(/^So far 0 plans/);
  respond();
});

test('an open list follows what colleagues plan and put on hold, but not beneath a message to its plans', async () => {
  const { app, demo, networkIdle, user } = await startApp({
    at: `${PLANS}?startOn=2020-06-10`,
    prepare: ({ db }) => addPlan(db.get('job-sites', 1), { 'job-name': 'Early', 'start-on': '2020-06-10' }),
  });
  const comeBack = () => act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByRole('link', { name: 'Early' });

  await user.click(screen.getByRole('button', { name: 'More actions' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Message Listed Plans' }));
  addPlan(demo.db.get('job-sites', 1), { 'job-name': 'Late', 'start-on': '2020-06-10', 'is-on-hold': true });
  comeBack();
  await new Promise((resolve) => setTimeout(resolve, 500));
  await networkIdle();
  expect(screen.queryByText('Late')).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  comeBack();
  const row = (await screen.findByRole('link', { name: 'Late' })).closest('li');
  expect(row).toHaveTextContent('On hold');
});

test('from a list that is left open overnight, the new day is one step away', async () => {
  const { clock, demo, user } = await startApp({ as: 'planner', at: PLANS });
  const tomorrow = demo.db.calendar.day(1);
  await screen.findByText(/^\d+ plans/);

  clock.advance(24 * 60 * 60_000);
  await user.click(screen.getByRole('button', { name: 'Next day' }));
  await screen.findByRole('button', { name: new RegExp(`^${formatDay(tomorrow, 'ddd, MMM D')}(,|$)`) });
  await waitFor(() => expect(demo.requests.some(({ address }) => address.includes(tomorrow))).toBe(true));
});

test("the device's default business units narrow the plans once an outage is over", async () => {
  const { app, demo, user, visit } = await startApp({ as: 'planner' });
  app.use(UiStorage).set('defaultSelectedBusinessUnits', ['1']);
  for (const type of ['business-units', 'job-production-plans'])
    demo.faults.add({ path: `/v1/${type}`, status: 500, times: 1 });

  await visit(PLANS);
  await user.click(await screen.findByRole('button', { name: 'Try again' }));
  await screen.findByText(/^\d+ plans?/);
  expect(demo.requests.some(({ address }) => address.includes('filter[business_unit]=1'))).toBe(true);
});

test("the device's default business units hold again after a Sunday without work", async () => {
  const { app, demo, user, visit } = await startApp();
  app.use(UiStorage).set('defaultSelectedBusinessUnits', ['1']);
  for (const day of ['2040-01-07', '2040-01-09'])
    for (const unit of [1, 2])
      addPlan(demo.db.get('job-sites', 1), {
        'job-name': `Zinnia ${unit}`,
        'start-on': day,
        'business-unit': unit,
      });
  const shown = () => screen.queryAllByRole('link', { name: /^Zinnia/ }).map((link) => link.textContent);

  await visit(`${PLANS}?startOn=2040-01-07`);
  await waitFor(() => expect(shown()).toEqual(['Zinnia 1']));
  await user.click(screen.getByRole('button', { name: 'Next day' }));
  await screen.findByText('No plans on this day');
  await user.click(screen.getByRole('button', { name: 'Next day' }));
  await waitFor(() => expect(shown()).toEqual(['Zinnia 1']));
});

test('default business units that cannot be had hold up the first day only', async () => {
  const { app, demo, user, visit } = await startApp({ as: 'planner' });
  app.use(UiStorage).set('defaultSelectedBusinessUnits', ['1']);
  demo.faults.add({ path: '/v1/business-units', status: 500 });
  const asked = () => demo.requests.filter(({ address }) => address.includes('/business-units')).length;

  await visit(PLANS);
  await screen.findByText(/^\d+ plans?/);
  const before = asked();
  await user.click(screen.getByRole('button', { name: 'Next day' }));
  await screen.findByText(/^(\d+ plans?|No plans on this day)/);
  expect(before).toBeGreaterThan(0);
  expect(asked()).toBe(before);
});

test('a day without plans says so while the options of its filters are still to come', async () => {
  await startApp({
    at: `${PLANS}?startOn=2040-01-02`,
    prepare: ({ faults }) => void faults.hold({ path: '/v1/model-filter-infos' }),
  });

  await screen.findByText('No plans on this day');
});

test('plans of which another screen has shown a few fields are listed once their materials have come', async () => {
  const { demo, visit, networkIdle } = await startApp({ as: 'planner', at: '/now' });
  await screen.findByRole('list', { name: 'Short of trucks today' });
  const release = demo.faults.hold({ path: /^\/v1\/job-production-plans\?.*include=.*job-site/ });
  await visit(PLANS);
  expect(screen.queryByText('No materials')).toBeNull();

  release();
  await screen.findByText(/^\d+ plans/);
  await networkIdle();
  expect(demo.requests.filter(({ address }) => /job-production-plans\/\d+/.test(address))).toEqual([]);
});

test("a long day's plans arrive with all that their rows show, and are no whole until the last has come", async () => {
  const { demo, networkIdle } = await startApp({
    at: `${PLANS}?startOn=2020-06-10`,
    prepare({ db, faults }) {
      faults.add({ path: /include=.*page\[offset\]=19/, delay: 500 });
      for (let number = 0; number < 110; number++)
        addPlan(db.get('job-sites', 1), {
          'start-on': '2020-06-10',
          'start-time': number < 20 ? '05:00' : '09:00',
        });
    },
  });

  await screen.findByText(/^So far 20 plans/);
  await screen.findByText(/^110 plans/);
  await networkIdle();

  const partsOfOnePlan = demo.requests.filter(({ address }) => /job-production-plans\/\d+/.test(address));
  expect(partsOfOnePlan).toEqual([]);
});

test('a message to the listed plans waits for all of them', async () => {
  const { demo, user } = await startApp({
    at: `${PLANS}?startOn=2020-06-10`,
    prepare({ db, faults }) {
      faults.add({ path: /include=.*page\[offset\]=19/, status: 422 });
      for (let number = 0; number < 30; number++)
        addPlan(db.get('job-sites', 1), { 'start-on': '2020-06-10' });
    },
  });
  const openItem = async () => {
    await user.click(screen.getByRole('button', { name: 'More actions' }));
    return await screen.findByRole('menuitem', { name: 'Message Listed Plans' });
  };

  await screen.findByText(/^So far 20 plans/);
  const retry = await screen.findByRole('button', { name: 'Try again' });
  expect(await openItem()).toHaveAttribute('aria-disabled', 'true');

  await user.keyboard('{Escape}');
  demo.faults.clear();
  await user.click(retry);
  await screen.findByText(/^30 plans/);
  expect(await openItem()).not.toHaveAttribute('aria-disabled');
});
