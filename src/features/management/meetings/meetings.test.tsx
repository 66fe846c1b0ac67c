import { DEMO_USERS } from '@demo/demo-users';
import { timeOf } from '@lib/dates/time-of-day';
import { range } from '@lib/lists/range';
import { BrowserGeolocation } from '@platform/geolocation/browser-geolocation';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, cleanup, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { CHICAGO } from '@testing/zones';
import { expect, test, vi } from 'vitest';
import { problemWithTimes, timesOn } from './form/meeting-times';

const MEETINGS = '/browse/branches/1/customers/1/meetings';

test('a meeting past midnight keeps its clock times on another day, also across a change of the clocks', () => {
  const times = { startAt: new Date('2025-03-11T22:00-05:00'), endAt: new Date('2025-03-12T01:00-05:00') };

  expect(timesOn('2025-03-03', times, CHICAGO)).toEqual({
    startAt: new Date('2025-03-03T22:00-06:00'),
    endAt: new Date('2025-03-04T01:00-06:00'),
  });
  expect(problemWithTimes({ ...times, startAt: null })).toBe('End at must be blank');
  expect(problemWithTimes({ startAt: times.endAt, endAt: times.startAt })).toMatch(/must be after start/);
});

test('a retry after a refused attendee makes no twins, and drops the meeting of a day taken back', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: `${MEETINGS}/new` });
  await user.type(await screen.findByRole('textbox', { name: 'Subject' }), 'Toolbox');
  const toggleDay = (day: number) => user.click(within(screen.getByRole('grid')).getByText(day));
  for (const day of [10, 11, 12, 13]) await toggleDay(day);

  demo.faults.add({
    method: 'POST',
    path: '/v1/meeting-attendees',
    status: 422,
    detail: 'Not now',
    times: 1,
  });
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await screen.findByText(/Not now/);
  expect(screen.queryByText('Meeting saved.')).toBeNull();
  expect(demo.db.where('meetings', { subject: 'Toolbox' })).toHaveLength(4);

  await toggleDay(13);
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await screen.findByRole('heading', { name: 'Toolbox' });

  const saved = demo.db.where('meetings', { subject: 'Toolbox' });
  expect(saved.map((each) => demo.db.calendar.dayOf(each.text('start-at')).slice(8))).toEqual([
    '10',
    '11',
    '12',
  ]);
  expect(saved.map((each) => each.many('meeting-attendees').length)).toEqual([1, 1, 1]);
});

test('whoever chooses several days for a saved meeting reads which button holds one on each', async () => {
  const { user } = await startApp({
    at: `${MEETINGS}/901/edit`,
    prepare({ db }) {
      const startAt = db.calendar.at(-7, '14:00');
      db.add('meetings', { id: 901, subject: 'Review', organization: 'Customer|1', 'start-at': startAt });
    },
  });
  const days = within(await screen.findByRole('grid'));
  for (const day of [10, 11]) await user.click(days.getByText(day));

  await screen.findByText(/^2 days chosen\. “Save as Duplicate” holds a meeting on each/);
});

test('a meeting is held at the typed times, also if its time zone is chosen after them', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: `${MEETINGS}/new`,
    prepare: ({ db }) => db.get('customers', 1).set({ 'default-time-zone-id': 'America/Denver' }),
  });
  await user.type(await screen.findByRole('textbox', { name: 'Subject' }), 'Toolbox');
  await user.clear(screen.getByLabelText('Start: time'));
  await user.type(screen.getByLabelText('Start: time'), '9a{Tab}');
  await user.type(screen.getByLabelText('End: time'), '10a{Tab}');

  await pickOption(user, 'Time Zone', 'America/Chicago');
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await screen.findByRole('heading', { name: 'Toolbox' });

  const [meeting] = demo.db.where('meetings', { subject: 'Toolbox' });
  const times = ['start-at', 'end-at'].map((name) => timeOf(meeting?.text(name) ?? '', CHICAGO));
  expect(times).toEqual(['09:00', '10:00']);
});

test('a meeting that is planned in the evening for another day at "7" is in the morning', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    now: new Date('2026-06-10T17:30-05:00'),
    at: `${MEETINGS}/new`,
  });
  await user.type(await screen.findByRole('textbox', { name: 'Subject' }), 'Toolbox');
  await user.clear(screen.getByLabelText('Start: date'));
  await user.keyboard('6/11{Tab}');
  await user.clear(screen.getByLabelText('Start: time'));
  await user.keyboard('7{Tab}');
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await screen.findByRole('heading', { name: 'Toolbox' });

  const [meeting] = demo.db.where('meetings', { subject: 'Toolbox' });
  expect(timeOf(meeting?.text('start-at') ?? '', CHICAGO)).toBe('07:00');
});

test('a safety meeting can go back to the time zone of its plan', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/job-production-plans/901/safety-meeting',
    prepare: ({ db }) =>
      db.add('job-production-plans', {
        id: 901,
        customer: 1,
        'start-on': db.calendar.day(40),
        'start-time': '07:00',
        'time-zone-id': 'America/Phoenix',
      }),
  });

  for (const zone of ['America/Chicago', 'America/Phoenix']) await pickOption(user, 'Time Zone', zone);
  expect(screen.getByLabelText('Start: time')).toHaveValue('07:00');
});

test('a plan gets its safety meeting with its crew, although the form is left while it is saved', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/job-production-plans/901/safety-meeting',
    prepare({ db }) {
      const plan = db.add('job-production-plans', { id: 901, customer: 1, 'start-on': db.calendar.day(40) });
      const resource = db.add('laborers', { user: db.add('users', { name: 'Rae Raker' }), nickname: 'Rae' });
      db.add('labor-requirements', { 'job-production-plan': plan, resource });
    },
  });

  const release = demo.faults.hold({ method: 'POST', path: '/v1/meetings' });
  await user.click(await screen.findByRole('checkbox', { name: 'Rae is present' }));
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await waitFor(() => expect(demo.requests.at(-1)?.address).toContain('/v1/meetings'));
  cleanup();
  release();

  const meeting = () => demo.db.get('job-production-plans', 901).one('safety-meeting');
  await waitFor(() =>
    expect(
      meeting()
        ?.many('meeting-attendees')
        .map((row) => row.flag('is-present')),
    ).toEqual([false, true]),
  );
});

test('a safety meeting that a colleague has added since the plan’s page was opened is shown, and no second one begins', async () => {
  const plan = '/browse/branches/1/customers/1/job-production-plans/901';
  const { demo, visit, networkIdle } = await startApp({
    as: 'planner',
    at: plan,
    prepare: ({ db }) =>
      db.add('job-production-plans', { id: 901, customer: 1, 'start-on': db.calendar.day(40) }),
  });
  await networkIdle();

  demo.db.add('meetings', { id: 901, subject: 'Toolbox talk', organization: 'Customer|1' });
  demo.db.get('job-production-plans', 901).set({ 'safety-meeting': 901 });
  await visit(`${plan}/safety-meeting`);
  await screen.findByRole('heading', { name: 'Toolbox talk' });
});

test.each(['/now', '/browse/users/me/meetings'])(
  'the coming meetings on the open page %s follow their organizer',
  async (page) => {
    const { app, demo, visit } = await startApp({ as: 'driver', at: '/browse' });
    const { db } = demo;
    const meeting = db.add('meetings', { organization: 'Trucker|1', 'start-at': db.calendar.at(1, '10:41') });
    db.add('meeting-attendees', { meeting, user: DEMO_USERS.driver.id });
    await visit(page);
    await screen.findByText(/10:41 AM/);

    meeting.set({ 'start-at': db.calendar.at(1, '09:13') });
    act(() => void (app.use(IdleDetector).returnCount += 1));
    await screen.findByText(/9:13 AM/);
  },
);

test('an end that is on record is replaced only when the user says so', async () => {
  const { user, demo } = await startApp({
    at: `${MEETINGS}/901`,
    prepare: ({ db }) =>
      db.add('meetings', {
        id: 901,
        subject: 'Review',
        organization: 'Customer|1',
        'start-at': db.calendar.at(-1, '09:00'),
        'end-at': db.calendar.at(-1, '10:00'),
      }),
  });
  const endAt = () => demo.db.get('meetings', 901).text('end-at');
  const before = endAt();
  const answer = async (label: string) => {
    await user.click(await screen.findByRole('button', { name: 'End Now' }));
    await user.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: label }));
  };

  await answer('No');
  expect(endAt()).toBe(before);

  await answer('Replace');
  await waitFor(() => expect(endAt()).not.toBe(before));
});

test('a refused presence is taken back, and a duplicate starts with nobody present', async () => {
  const { user, demo } = await startApp({
    at: `${MEETINGS}/901`,
    prepare({ db }) {
      const meeting = db.add('meetings', {
        id: 901,
        subject: 'Review',
        transcript: 'All agreed.',
        organization: 'Customer|1',
      });
      db.add('meeting-attendees', { meeting, user: 2, 'is-present': true, 'location-kind': 'remote' });
    },
  });

  demo.faults.add({ method: 'PATCH', path: '/v1/meeting-attendees', status: 422, detail: 'Locked' });
  await user.click(await screen.findByRole('checkbox', { name: /is present/ }));
  await screen.findByText(/Locked/);
  expect(screen.getByText('1 of 1 present')).toBeTruthy();

  demo.faults.add({ method: 'PATCH', path: '/v1/meetings', status: 422, detail: 'Frozen', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Start Now' }));
  await screen.findByText(/Frozen/);
  expect(screen.queryByRole('button', { name: 'End Now' })).toBeNull();

  await user.click(screen.getByRole('link', { name: 'Duplicate' }));
  await user.click(await screen.findByRole('button', { name: 'Create' }));
  await screen.findByText('0 of 1 present');
  const copy = demo.db.where('meetings', { subject: 'Review' })[1];
  expect(copy?.one('meeting-attendees')?.text('location-kind')).toBe('remote');
  expect(copy?.text('transcript')).toBe('All agreed.');
});

test("last week's meeting is duplicated for today", async () => {
  const { user, demo } = await startApp({
    at: `${MEETINGS}/901`,
    prepare({ db }) {
      const startAt = db.calendar.at(-7, '14:00');
      db.add('meetings', { id: 901, subject: 'Review', organization: 'Customer|1', 'start-at': startAt });
    },
  });

  await user.click(await screen.findByRole('link', { name: 'Duplicate' }));
  await user.click(await screen.findByRole('button', { name: 'Create' }));
  await waitFor(() => expect(demo.db.where('meetings', { subject: 'Review' })).toHaveLength(2));
  const copy = demo.db.where('meetings', { subject: 'Review' })[1];
  expect(new Date(copy?.text('start-at') ?? '')).toEqual(new Date(demo.db.calendar.at(0, '14:00')));
});

test('an open form adds nobody twice whom a colleague has added meanwhile, and brings back nobody', async () => {
  const { user, demo } = await startApp({
    at: `${MEETINGS}/901/edit`,
    prepare({ db }) {
      const meeting = db.add('meetings', { id: 901, subject: 'Review', organization: 'Customer|1' });
      db.add('meeting-attendees', { id: 901, meeting, user: 2 });
    },
  });
  const name = 'Gail Tillery';
  await pickOption(user, 'Add attendee', name);
  await user.click(screen.getByRole('checkbox', { name: `${name} is present` }));

  const [added] = demo.db.where('users', { name });
  demo.db.get('meeting-attendees', 901).remove();
  demo.db.add('meeting-attendees', { id: 902, meeting: 901, user: added, 'location-kind': 'remote' });
  demo.namesOnlyIncluded = true;
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText('Meeting saved.');

  const attendees = demo.db.get('meetings', 901).many('meeting-attendees');
  expect(attendees.map(({ id }) => id)).toEqual(['902']);
  expect([attendees[0]?.flag('is-present'), attendees[0]?.text('location-kind')]).toEqual([true, 'remote']);
});

test.each([
  { as: 'planner', actingAs: null, latitudes: ['41.5', ''] },
  { as: 'admin', actingAs: '2', latitudes: ['', ''] },
] as const)(
  'only those who add themselves in person are recorded with where they are: $as',
  async ({ as, actingAs, latitudes }) => {
    const { app, user, demo } = await startApp({
      as,
      at: '/browse/branches/1/meetings/901',
      prepare({ db }) {
        db.add('meetings', { id: 901, subject: 'Review', organization: 'Broker|1' });
        db.get('users', 1).set({ '_acting-as': actingAs });
      },
    });
    const browser = app.use(BrowserGeolocation);
    vi.spyOn(browser, 'isAvailable', 'get').mockReturnValue(true);
    vi.spyOn(browser, 'isSecure', 'get').mockReturnValue(true);
    vi.spyOn(browser, 'permissionState').mockResolvedValue('granted');
    vi.spyOn(browser, 'getCurrent').mockResolvedValue({ latitude: 41.5, longitude: -88.25 });

    for (const name of ['Paula Okafor', 'Omar Whitlock']) {
      await pickOption(user, 'Add attendee', name);
      await screen.findByRole('checkbox', { name: `${name} is present` });
    }
    expect(
      demo.db
        .get('meetings', 901)
        .many('meeting-attendees')
        .map((each) => each.text('location-latitude')),
    ).toEqual(latitudes);
  },
);

test('whoever was added by a colleague since the page was opened is not added again', async () => {
  const { user, demo } = await startApp({
    at: '/browse/branches/1/meetings/901',
    prepare: ({ db }) => db.add('meetings', { id: 901, subject: 'Review', organization: 'Broker|1' }),
  });
  await screen.findByRole('combobox', { name: 'Add attendee' });

  const [omar] = demo.db.where('users', { name: 'Omar Whitlock' });
  demo.db.add('meeting-attendees', { meeting: 901, user: omar });
  demo.namesOnlyIncluded = true;
  await pickOption(user, 'Add attendee', 'Omar Whitlock');
  await screen.findByRole('checkbox', { name: 'Omar Whitlock is present' });
  expect(demo.db.get('meetings', 901).many('meeting-attendees')).toHaveLength(1);
});

test('everybody who was picked is added, although the page is left while the first of them is saved', async () => {
  const { user, demo, visit } = await startApp({
    at: '/browse/branches/1/meetings/901',
    prepare: ({ db }) => db.add('meetings', { id: 901, subject: 'Review', organization: 'Broker|1' }),
  });

  const release = demo.faults.hold({ method: 'POST', path: '/v1/meeting-attendees' });
  for (const name of ['Paula Okafor', 'Omar Whitlock']) await pickOption(user, 'Add attendee', name);
  await visit('/browse/branches/1/customers');
  release();

  await waitFor(() => expect(demo.db.get('meetings', 901).many('meeting-attendees')).toHaveLength(2));
});

test('a meeting is started once, although the button is clicked twice and the page is left', async () => {
  const { user, demo, visit } = await startApp({
    at: '/browse/branches/1/meetings/901',
    prepare: ({ db }) => db.add('meetings', { id: 901, subject: 'Review', organization: 'Broker|1' }),
  });

  const release = demo.faults.hold({ method: 'PATCH', path: '/v1/meetings' });
  await user.dblClick(await screen.findByRole('button', { name: 'Start Now' }));
  await visit('/browse/branches/1/customers');
  release();

  await waitFor(() => expect(demo.db.get('meetings', 901).text('start-at')).not.toBe(''));
  expect(demo.requests.filter(({ method }) => method === 'PATCH')).toHaveLength(1);
});

test('a plan’s safety meeting gets its description; a second plan brings its crew and can be removed', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/job-production-plans/901/safety-meeting',
    prepare({ db }) {
      const day = { customer: 1, 'start-on': db.calendar.day(40) };
      db.add('job-production-plans', { id: 901, 'job-name': 'Elm Court', ...day });
      const plan = db.add('job-production-plans', { id: 902, 'job-name': 'Oak Lane', ...day });
      const resource = db.add('laborers', { user: db.add('users', { name: 'Rae Raker' }) });
      db.add('labor-requirements', { 'job-production-plan': plan, resource });
      db.add('job-production-plans', { id: 903, 'job-name': 'Pine Way', ...day });
      db.add('job-production-plans', { id: 904, 'job-name': 'Rained Off', status: 'cancelled', ...day });
    },
  });

  await user.click(await screen.findByRole('button', { name: 'Create' }));
  await screen.findByText(/being written/);
  demo.finishWork();
  await screen.findByText(/Before work starts/);

  await user.click(screen.getByRole('button', { name: 'Add Plans' }));
  await user.click(await screen.findByRole('checkbox', { name: /Pine Way/ }));
  expect(screen.queryByRole('checkbox', { name: /Rained Off/ })).toBeNull();
  await user.click(await screen.findByRole('checkbox', { name: /Oak Lane/ }));
  demo.faults.add({ method: 'PATCH', path: '/v1/job-production-plans/903', status: 422, times: 1 });
  await user.click(screen.getByRole('button', { name: 'Add' }));
  // The refused plan keeps nobody else from the meeting, and can be tried again.
  await waitFor(() => expect(screen.queryByRole('checkbox', { name: /Oak Lane/ })).toBeNull());
  await user.click(screen.getByRole('button', { name: 'Add' }));
  await waitFor(() => expect(demo.db.get('job-production-plans', 903).one('safety-meeting')).toBeDefined());
  await screen.findByRole('checkbox', { name: 'Rae Raker is present' });

  const [, second] = within(await screen.findByRole('list', { name: 'Plans' })).getAllByRole('button');
  if (second) await user.click(second);
  await user.click(await screen.findByRole('menuitem', { name: 'Remove Plan' }));
  await waitFor(() => expect(demo.db.get('job-production-plans', 902).one('safety-meeting')).toBeUndefined());
  expect(demo.db.get('job-production-plans', 901).one('safety-meeting')).toBeDefined();
});

test('a crew that could not load the risks of its plan does not take it for safe, and reads those that were added since', async () => {
  const { app, demo, user } = await startApp({
    at: `${MEETINGS}/901`,
    prepare({ db, faults }) {
      const meeting = db.add('meetings', { id: 901, organization: 'Customer|1' });
      const plan = db.add('job-production-plans', { customer: 1, 'safety-meeting': meeting });
      db.add('job-production-plan-safety-risks', {
        'job-production-plan': plan,
        description: 'Gas main at the curb',
      });
      faults.add({ path: '/v1/job-production-plan-safety-risks', status: 422, times: 1 });
    },
  });

  await screen.findByText('The safety risks could not be loaded');
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  await screen.findByText('Gas main at the curb');
  expect(screen.queryByText('The safety risks could not be loaded')).toBeNull();

  const [plan] = demo.db.get('meetings', 901).many('safety-meeting-job-production-plans');
  demo.db.add('job-production-plan-safety-risks', { 'job-production-plan': plan, description: 'Wires' });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByText('Wires');
});

test("the day after tomorrow's meeting is in the list as it opens", async () => {
  await startApp({
    at: MEETINGS,
    prepare({ db }) {
      const startAt = db.calendar.at(2, '14:00');
      db.add('meetings', { subject: 'Season Start', organization: 'Customer|1', 'start-at': startAt });
    },
  });

  await screen.findByText('Season Start');
});

test('somebody who attends the safety meeting of a job reads that the job is cancelled', async () => {
  await startApp({
    as: 'planner',
    at: '/browse/users/me/meetings',
    prepare({ db }) {
      const at = db.calendar.at(1, '06:00');
      db.add('meetings', { id: 901, subject: 'Elm Street', organization: 'Customer|1', 'start-at': at });
      db.add('meeting-attendees', { meeting: 901, user: DEMO_USERS.planner.id });
      db.add('job-production-plans', { customer: 1, 'safety-meeting': 901, status: 'cancelled' });
    },
  });

  const meeting = within((await screen.findByText('Elm Street')).closest('li') ?? document.body);
  expect(meeting.getByText('Cancelled')).toBeVisible();
});

test.each([
  ['driver', 'users/me', 'Customer|1', 'branches/1', ['Action Items']],
  // This user manages a customer, but not one that works with the trucker. A trucker has no action items.
  ['customer', 'users/me', 'Trucker|5', 'branches/1', []],
  ['customer', 'branches/1/truckers/1', 'Trucker|1', 'branches/1/truckers/1', []],
] as const)(
  'the %s goes from the meetings of %s to one of %s at %s, which admits them',
  async (as, from, organization, to, cards) => {
    const { user, router } = await startApp({
      as,
      at: `/browse/${from}/meetings`,
      prepare({ db }) {
        const times = { 'start-at': db.calendar.at(0, '13:00'), 'end-at': db.calendar.at(0, '14:00') };
        const meeting = db.add('meetings', { id: 901, organization, subject: 'Site rules', ...times });
        db.add('meeting-attendees', { meeting, user: DEMO_USERS[as].id });
      },
    });

    await user.click(await screen.findByRole('link', { name: /Site rules/ }));
    expect(await screen.findByRole('heading', { name: 'Site rules' })).toBeVisible();
    expect(router.current?.path).toBe(`/browse/${to}/meetings/901`);
    const titles = screen.getAllByRole('heading').map((heading) => heading.textContent);
    expect(titles.filter((title) => title === 'Action Items')).toEqual(cards);
  },
);

test('a long list of own meetings opens without another look at the older ones', async () => {
  const { demo, store, visit, networkIdle } = await startApp({
    as: 'planner',
    at: '/browse',
    prepare({ db }) {
      for (const days of range(1, 20)) {
        const meeting = db.add('meetings', { organization: 'Customer|1', 'start-at': db.calendar.at(-days) });
        db.add('meeting-attendees', { meeting, user: DEMO_USERS.planner.id });
      }
    },
  });
  await store.query('meeting', { include: 'meeting-attendees.user', page: { limit: 100 } });

  await visit('/browse/users/me/meetings');
  await networkIdle();
  const reread = demo.requests.filter(({ address }) => /^\/v1\/meetings\?.*filter\[id\]/.test(address));
  expect(reread).toEqual([]);
});
