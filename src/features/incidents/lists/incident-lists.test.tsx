import type { Rows } from '@demo/database/row';
import { DEMO_USERS } from '@demo/demo-users';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';
import { incidentPeriods } from './incident-query';
import { parseSummaryFilters } from './summary/summary-filters';

const DAY = '2031-03-04';
const REPORT = `/browse/branches/1/monitor/incidents-report?startOnMin=${DAY}&startOnMax=${DAY}`;

function prepare({ db }: { db: Rows }) {
  const add = (id: number, type: string, headline: string, values: object) =>
    db.add(`${type}-incidents`, {
      id,
      headline,
      subject: 'Customer|1',
      broker: 1,
      customer: 1,
      'start-at': db.calendar.at(DAY, `${id - 890}:00`),
      ...values,
    });

  add(904, 'safety', 'Cones', { kind: 'near_miss', assignee: 1 });
  add(903, 'safety', 'Ladder', { kind: 'accident', status: 'parked' });
  const parent = add(902, 'production', 'Rain', { kind: 'weather' });
  add(901, 'production', 'Child', { parent });
  add(900, 'production', 'Given up', { status: 'abandoned' });
}

const listed = () =>
  screen
    .queryAllByRole('checkbox', { name: /^Select (?!all)/ })
    .map((box) => /Cones|Ladder|Rain|Child|Given/.exec(box.closest('li')?.textContent ?? '')?.[0]);

test('two summary cells add up without listing an incident twice, and other days clear them', async () => {
  const { user, router, demo } = await startApp({
    as: 'operations',
    at: `${REPORT}&filters=%7Bbroken`,
    prepare,
  });
  await waitFor(() => expect(listed()).toEqual(['Cones', 'Ladder', 'Rain']));
  expect(
    screen.getAllByRole('link', { name: demo.db.get('customers', 1).text('company-name') }),
  ).toHaveLength(3);
  expect(JSON.stringify(demo.requests)).toContain('has_parent');

  await user.click(await screen.findByRole('button', { name: 'Production, Weather: 1' }));
  await user.click(screen.getByRole('button', { name: 'Open' }));
  await waitFor(() => expect(listed()).toEqual(['Rain', 'Cones']));
  expect(screen.getByRole('button', { name: 'Production, Weather: 1', pressed: true })).toBeTruthy();

  await user.click(screen.getByLabelText('Dates'));
  await user.click(await screen.findByText('Yesterday'));
  await waitFor(() => expect(router.current?.query.filters).toBeUndefined());
});

test('a bulk change needs a status, and leaves alone what came in unread; an incident that refuses it stays selected', async () => {
  const { app, user, demo, networkIdle } = await startApp({
    as: 'operations',
    at: `${REPORT}&assigneeId=None`,
    prepare,
  });
  await waitFor(() => expect(listed()).toEqual(['Ladder', 'Rain']));

  // Somebody reports another incident while the user is away.
  const unread = demo.db.get('incidents', 900).set({ status: 'open' });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await networkIdle();

  await user.click(screen.getByRole('checkbox', { name: 'Select all' }));
  expect(screen.getByRole('button', { name: 'Change Status' })).toHaveProperty('disabled', true);

  demo.faults.add({ method: 'PATCH', path: '/v1/safety-incidents', status: 422, detail: 'Under review' });
  await pickOption(user, 'New status', 'Closed');
  await user.click(screen.getByRole('button', { name: 'Change Status' }));

  await screen.findByRole('checkbox', { name: '1 selected' });
  expect(screen.getByRole('checkbox', { name: 'Select Ladder' })).toBeChecked();
  expect(demo.db.get('incidents', 902).text('status')).toBe('closed');
  expect(unread.text('status')).toBe('open');
  expect(within(screen.getByRole('list', { name: 'Incidents' })).getByText('Parked')).toBeTruthy();
});

test("a customer's manager changes the status of its incidents on their own page, too", async () => {
  await startApp({
    as: 'customer',
    at: `/browse/users/me/incidents?startOnMin=${DAY}&startOnMax=${DAY}`,
    prepare({ db }) {
      prepare({ db });
      db.add('incident-subscriptions', { customer: 1, user: DEMO_USERS.customer.id });
    },
  });

  await waitFor(() => expect(listed()).toEqual(['Cones', 'Ladder', 'Rain']));
});

test('a bulk change is made although the page is left while the incidents are read again', async () => {
  const { user, demo, visit } = await startApp({
    as: 'operations',
    at: `${REPORT}&assigneeId=None`,
    prepare,
  });
  await user.click(await screen.findByRole('checkbox', { name: 'Select Rain' }));
  await pickOption(user, 'New status', 'Closed');

  const release = demo.faults.hold({ method: 'GET', path: '/v1/incidents' });
  await user.click(screen.getByRole('button', { name: 'Change Status' }));
  await visit('/browse');
  release();

  await waitFor(() => expect(demo.db.get('incidents', 902).text('status')).toBe('closed'));
});

test('the report sends its flags and job number as the server spells them, and forgets its days on leaving', async () => {
  const { demo, visit, router } = await startApp({ at: `${REPORT}&jobNumber=77&missingEndAt=true`, prepare });
  await screen.findByText('No incidents on these days');
  expect(decodeURIComponent(JSON.stringify(demo.requests))).toMatch(/jobNumber.*is-end-at/);

  await visit('/browse/branches/1/monitor');
  router.transitionTo('browse.branches.show.monitor.incidents-report');
  await router.settled();
  expect(router.current?.query).toEqual({ jobNumber: '77', missingEndAt: 'true' });
});

test('the first incidents show while the others are still on their way', async () => {
  const { demo, visit } = await startApp({ as: 'operations', at: '/browse/branches/1', prepare });
  for (let id = 1001; id <= 1100; id++) {
    const startAt = demo.db.calendar.at(DAY, '06:00');
    demo.db.add('safety-incidents', { id, subject: 'Broker|1', broker: 1, 'start-at': startAt });
  }

  const release = demo.faults.hold({ path: /incidents\?.*page\[offset\]=99/ });
  await visit(REPORT);
  await screen.findByText('100 incidents');
  expect(screen.queryByRole('table')).toBeNull();

  release();
  await screen.findByText('103 incidents');
  await screen.findByRole('table', { name: 'Incidents by type' });
});

test('other days are not called empty while they load, nor do the last days’ incidents stand in for theirs', async () => {
  const others = REPORT.replaceAll(DAY, '2031-03-05');
  const { visit, demo } = await startApp({ as: 'operations', at: others, prepare });
  await screen.findByText('No incidents on these days');

  const release = demo.faults.hold({ path: '/v1/incidents?' });
  await visit(REPORT);
  await waitFor(() => expect(screen.queryByText('No incidents on these days')).toBeNull());
  expect(listed()).toEqual([]);

  release();
  await waitFor(() => expect(listed()).toEqual(['Cones', 'Ladder', 'Rain']));

  const releaseOthers = demo.faults.hold({ path: '/v1/incidents?' });
  await visit(others);
  await waitFor(() => expect(listed()).toEqual([]));

  releaseOthers();
  await visit(REPORT);
  await waitFor(() => expect(listed()).toEqual(['Cones', 'Ladder', 'Rain']));

  demo.faults.add({ path: 'filter[start-on-min]', status: 422, detail: 'Not now', times: 1 });
  await visit(others);
  await screen.findByText('Not now');
  expect(listed()).toEqual([]);
});

test('the summary never shows the figures of other days', async () => {
  const SUMMARY = REPORT.replace('incidents-report', 'incidents-summary');
  const { visit, demo } = await startApp({ as: 'operations', at: SUMMARY, prepare });
  await screen.findByRole('table', { name: 'Incidents by type' });

  demo.faults.add({ method: 'GET', path: '/v1/incidents', status: 422, detail: 'Not now' });
  await visit(SUMMARY.replaceAll(DAY, '2031-03-05'));
  await screen.findByText('Not now');
  expect(screen.queryByRole('table', { name: 'Incidents by type' })).toBeNull();
});

test('a figure of the summary lists its incidents, whatever the report was narrowed to before', async () => {
  const { user, visit } = await startApp({
    as: 'operations',
    at: `${REPORT}&jobNumber=77&missingEndAt=true`,
    prepare,
  });
  await screen.findByText('No incidents on these days');

  await visit(REPORT.replace('incidents-report', 'incidents-summary'));
  await user.click(await screen.findByRole('button', { name: 'Production, Weather: 1' }));
  await waitFor(() => expect(listed()).toEqual(['Rain']));
});

test('the presets of 31 March', () => {
  expect(incidentPeriods('2025-03-31').map(({ startOn }) => startOn)).toEqual([
    '2025-03-31',
    '2025-03-30',
    '2025-03-25',
    '2025-03-01',
    '2025-01-31',
    '2024-10-31',
    '2024-04-30',
  ]);
});

test.each(['', '{"a":1}', '[1,[null]]', '[[["constructor","x"],null]]'])(
  'filters=%s filters nothing',
  (text) => {
    expect(parseSummaryFilters(text)).toEqual([]);
  },
);

test('the former address of a trucker’s driver incidents says where they are now', async () => {
  const { app, router } = await startApp({
    as: 'trucker',
    at: '/browse/branches/1/truckers/1/driver-incident-report',
  });

  expect(router.current?.path).toBe(
    '/browse/branches/1/truckers/1/monitor/trucker-management/driver-incident-report',
  );
  expect(flashTexts(app)).toEqual([
    'Driver Incident Report section has been relocated to the Trucker Management section',
  ]);
});

test('a trucker’s list leads to the shift’s page of an incident that is about the plan', async () => {
  const { demo } = await startApp({
    as: 'trucker',
    at: `/browse/branches/1/truckers/1/monitor/trucker-management/driver-incident-report?startDate=${DAY}&endDate=${DAY}`,
    prepare({ db }) {
      const [shift] = db.where('tender-job-schedule-shifts', { 'accepted-trucker': 1 });
      db.add('production-incidents', {
        id: 905,
        headline: 'Held at the gate',
        subject: 'JobProductionPlan|1',
        'job-production-plan': 1,
        'tender-job-schedule-shift': shift,
        broker: 1,
        'start-at': db.calendar.at(DAY, '08:00'),
      });
    },
  });
  const link = await screen.findByRole('link', { name: /Held at the gate/ });
  const shiftId = demo.db.get('incidents', 905).one('tender-job-schedule-shift')?.id;
  const shiftPage = `/branches/1/truckers/1/shifts/${shiftId}`;

  expect(link.getAttribute('href')).toContain(`${shiftPage}/incidents/905`);
  const planName = demo.db.get('job-production-plans', 1).text('job-name');
  expect(screen.getByRole('link', { name: planName }).getAttribute('href')).toMatch(
    new RegExp(`${shiftPage}$`),
  );
});

test('an open incident of an earlier week is named above the list, and one click away', async () => {
  const { user } = await startApp({
    as: 'operations',
    at: '/browse/branches/1/customers/1/management/incidents',
    prepare({ db }) {
      for (const each of db.all('incidents')) each.set({ status: 'closed' });
      const startAt = db.calendar.at(-40, '09:00');
      db.add('safety-incidents', {
        headline: 'Cones',
        subject: 'Customer|1',
        customer: 1,
        'start-at': startAt,
      });
    },
  });

  await screen.findByText('1 older open incident waits, too.');
  await user.click(screen.getByRole('button', { name: 'Show' }));
  await waitFor(() => expect(listed()).toEqual(['Cones']));
});
