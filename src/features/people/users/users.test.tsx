import { spawn } from '@core/tasks/spawn';
import { QueryAll } from '@data/loading/query-all';
import { DEMO_USERS } from '@demo/demo-users';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { IdleDetector } from '@platform/idle/idle-detector';
import { UiStorage } from '@platform/storage/ui-storage';
import { GoogleTranslate } from '@platform/translation/google-translate';
import { act, waitFor, within, screen } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { loadCalendar } from './calendar/load-calendar';
import { Labs } from './labs/labs';

const button = (name: string) => screen.findByRole('button', { name });

test('the list sends its filters under the keys that the server knows', async () => {
  const { demo } = await startApp({
    at: '/browse/users?email-address=driver@&driver-status=suspended&is-available-for-question-assignment=false',
    prepare: ({ db }) => db.get('users', 5).set({ 'is-suspended-from-driving': true }),
  });

  const list = await screen.findByRole('list', { name: 'Users' });
  expect(within(list).getByRole('link')).toHaveTextContent('Dale Kowalczyk');

  const sent = decodeURIComponent(JSON.stringify(demo.requests));
  for (const key of [
    'email_address_like',
    'is-suspended-from-driving',
    'is-available-for-question-assignment',
  ]) {
    expect(sent).toContain(`filter[${key}]`);
  }
});

test('only those of the very same name are duplicates, and a refused preference does not stay on the user', async () => {
  const { user, demo, store } = await startApp({
    at: '/browse/users/9/info',
    prepare({ db }) {
      db.add('users', { name: 'OLIVE TANAKA' });
      db.add('users', { name: 'Olive Tanaka-Smith' });
    },
  });
  expect(await screen.findByText(/Hey there/)).toHaveTextContent(/duplicates: OLIVE TANAKA$/);

  const feed = screen.getByRole('switch', { name: 'Notification feed' });
  demo.faults.add({ method: 'PATCH', path: '/v1/users', status: 422, detail: 'No feed', times: 1 });
  await user.click(feed);
  await screen.findByText('No feed');
  expect(feed).not.toBeChecked();
  expect(store.peek('user', '9')?.hasDirtyAttributesOrRelationships).toBe(false);

  await user.click(feed);
  await waitFor(() => expect(store.peek('user', '9')?.meta.is_generating_notification_posts).toBe(true));
});

test("a colleague's page shows although the branches of their organizations cannot be read", async () => {
  const { demo } = await startApp({
    as: 'planner',
    at: '/browse/users/4',
    prepare: ({ faults }) => faults.add({ path: '/v1/brokers?filter', status: 403 }),
  });

  expect(await screen.findByRole('heading', { name: demo.db.get('users', 4).text('name') })).toBeVisible();
});

test("a user's first page shows the praise that they got, and the praise that they gave", async () => {
  const { user } = await startApp({
    at: '/browse/users/9',
    prepare({ db }) {
      db.add('public-praises', { description: 'Saved **the** pour', recipients: [9], 'given-by': 5 });
      db.add('public-praises', { description: 'Mended the paver', recipients: [5], 'given-by': 9 });
    },
  });
  await screen.findByRole('link', { name: 'Saved the pour' });
  expect(screen.queryByText('Mended the paver')).toBeNull();

  await user.click(screen.getByRole('tab', { name: 'Praise Given' }));
  await screen.findByRole('link', { name: 'Mended the paver' });
  expect(screen.queryByText('Saved the pour')).toBeNull();
});

test('the form offers each phone in use once, and saves the choice after the user', async () => {
  const { user, demo, router } = await startApp({
    at: '/browse/users/9/edit',
    prepare({ db }) {
      for (const [id, model, daysAgo] of [
        [901, 'Pixel', 3],
        [902, 'Pixel', 1],
        [903, 'Old', 90],
      ] as const) {
        db.add('devices', {
          id,
          user: 9,
          'fcm-push-token': 'token',
          'pushable-status': 'opted_in',
          'last-device-info': { model },
          'last-active-at': db.calendar.at(-daysAgo),
        });
      }
    },
  });

  await user.click(await screen.findByRole('checkbox', { name: 'Pixel' }));
  expect(screen.queryByRole('checkbox', { name: 'Old' })).toBeNull();
  await user.click(screen.getByRole('checkbox', { name: 'Verbose logging' }));
  await user.click(await button('Save'));
  await waitFor(() => expect(router.current?.path).toBe('/browse/users/9'));

  const statuses = [901, 902, 903].map((id) => demo.db.get('devices', id).text('pushable-status'));
  expect(statuses).toEqual(['opted_in', 'opted_out', 'opted_in']);
  expect(demo.db.get('users', 9).flag('is-verbose-logging-enabled')).toBe(true);
});

test('the theme is saved without the number that is half typed on the profile, which stays there', async () => {
  const { user, demo } = await startApp({ at: '/browse/users/me/edit' });
  const number = await screen.findByRole('textbox', { name: /^Mobile/ });
  const before = demo.db.get('users', 1).text('mobile-number');

  await user.clear(number);
  await user.type(number, '630');
  await user.click(screen.getByRole('button', { name: 'User menu' }));
  await user.click(screen.getByRole('menuitem', { name: /theme$/ }));

  await waitFor(() => expect(demo.db.get('users', 1).text('dark-mode')).toBe('on'));
  expect(demo.db.get('users', 1).text('mobile-number')).toBe(before);
  expect(number).toHaveValue('630');
});

test('a chosen language is saved, although the form is left while the user is being saved', async () => {
  const { user, demo, visit } = await startApp({ at: '/browse/users/9/edit' });
  await pickOption(user, 'Language', 'Polish');

  const release = demo.faults.hold({ method: 'PATCH', path: '/v1/users' });
  await user.click(await button('Save'));
  await waitFor(() => expect(demo.requests.at(-1)?.method).toBe('PATCH'));
  await visit('/browse/users');
  release();

  await waitFor(() =>
    expect(demo.db.where('user-languages', { user: 9, 'is-default': true })).toHaveLength(1),
  );
});

test('a chosen language takes the place of the earlier one, and translates one’s own screens', async () => {
  const { user, app, demo } = await startApp({
    at: '/browse/users/me/edit',
    prepare: ({ db }) => db.add('user-languages', { user: 1, language: 1, 'is-default': true }),
  });
  const defaults = () =>
    demo.db
      .where('user-languages', { user: 1, 'is-default': true })
      .map((each) => each.one('language')?.text('name'));
  expect(defaults()).toEqual(['English']);

  await pickOption(user, 'Language', 'Polish');
  await user.click(await button('Save'));

  await waitFor(() => expect(app.use(GoogleTranslate).toLang).toBe('pl'));
  expect(defaults()).toEqual(['Polish']);
});

test('a new user reads the screens in the language that was chosen for them', async () => {
  const { user, demo } = await startApp({ at: '/browse/users/new' });
  await user.type(await screen.findByRole('textbox', { name: 'Name' }), 'Nora Quill');
  await pickOption(user, 'Language', 'Polish');
  await user.click(await button('Save'));

  await screen.findByRole('heading', { name: 'Nora Quill' });
  const [nora] = demo.db.where('users', { name: 'Nora Quill' });
  expect(demo.db.where('user-languages', { user: nora, 'is-default': true })).toHaveLength(1);
});

test('mock data that no longer parses is not written', async () => {
  const { app } = await startServices();
  const labs = new Labs(app, {});
  const storage = app.use(UiStorage);

  labs.validateMockData('{"a":1}');
  labs.validateMockData('{"a":1}x');
  labs.setMockData();
  expect(labs.isValidMockJSON).toBe(false);
  expect(storage.get('mockData')).toBeUndefined();

  labs.validateMockData('{"a":2}');
  labs.setMockData();
  expect(storage.get('mockData')).toEqual({ a: 2 });
});

test('the calendar puts a late meeting on the day of its own zone, beside what is due or called off', async () => {
  const { app, demo } = await startServices();
  const { db } = demo;

  const meeting = db.add('meetings', {
    subject: 'Late',
    'start-at': '2031-03-05T07:30:00.000Z',
    'time-zone-id': 'America/Los_Angeles',
  });
  db.add('meeting-attendees', { meeting, user: 9 });
  db.add('meetings', { subject: 'Not hers', 'start-at': '2031-03-04T18:00:00.000Z' });
  db.add('job-production-plans', {
    customer: 1,
    'job-name': 'Rained Off',
    'start-on': '2031-03-03',
    status: 'cancelled',
    planner: 9,
  });
  for (const [title, deletedAt] of [
    ['Order cones', null],
    ['Deleted', db.calendar.now],
  ]) {
    const item = db.add('action-items', { title, 'due-on': '2031-03-03', 'deleted-at': deletedAt });
    db.add('action-item-team-members', { 'action-item': item, user: 9, 'is-responsible-person': true });
  }

  const entries = await spawn(app.use(QueryAll), () =>
    loadCalendar(app.use(QueryAll), '9', { startOn: '2031-03-03', endOn: '2031-03-04' }),
  );

  expect(entries).toMatchObject([
    { day: '2031-03-03', title: 'Rained Off', detail: 'Cancelled, Planner' },
    { day: '2031-03-03', title: 'Order cones', detail: 'Due, responsible' },
    { day: '2031-03-04', title: 'Late' },
  ]);
});

test('the calendar tells the crew when to come, which may be before the first truck', async () => {
  const { app, demo } = await startServices();
  const { db } = demo;
  const plan = addPlan(db.get('job-sites', 1), { 'start-on': '2031-03-03', 'start-time': '07:00' });
  db.add('labor-requirements', {
    'job-production-plan': plan,
    resource: db.add('laborers', { user: 9, organization: 'Customer|1', 'labor-classification': 1 }),
    'start-at': '2031-03-03T11:30:00.000Z',
  });

  const entries = await spawn(app.use(QueryAll), () =>
    loadCalendar(app.use(QueryAll), '9', { startOn: '2031-03-03', endOn: '2031-03-03' }),
  );
  expect(entries).toMatchObject([{ detail: 'Crew', startAt: new Date('2031-03-03T11:30Z') }]);
});

test('the calendar shows the start at the job site if a plan has no other', async () => {
  const { app, demo } = await startServices();
  addPlan(demo.db.get('job-sites', 1), {
    'start-on': '2031-03-03',
    'start-time': null,
    'explicit-job-site-start-time': '07:00',
    planner: 9,
  });

  const entries = await spawn(app.use(QueryAll), () =>
    loadCalendar(app.use(QueryAll), '9', { startOn: '2031-03-03', endOn: '2031-03-03' }),
  );
  expect(entries).toMatchObject([{ detail: 'Planner', startAt: new Date('2031-03-03T13:00Z') }]);
});

test('a driver with several shifts for one customer reads in the calendar which job each is for, and opens them', async () => {
  const { demo, user } = await startApp({ as: 'driver', at: '/browse/users/me/calendar' });
  const shift = demo.db
    .where('tender-job-schedule-shifts', { 'seller-operations-contact': 5 })
    .find((each) => each.text('start-at')?.startsWith(demo.db.calendar.today));
  const job = shift?.one('job-schedule-shift.job');
  const name = job?.one('job-production-plan')?.text('job-name');
  const customer = job?.one('customer')?.text('company-name');

  const [entry] = await screen.findAllByRole('link', { name: new RegExp(`${name}`) });
  expect(entry).toHaveTextContent(`${customer}`);
  await user.click(entry as HTMLElement);
  await screen.findByRole('heading', { name: 'My Shifts' });
  const list = await screen.findByRole('list', { name: 'Shifts' });
  expect(within(list).getAllByText(new RegExp(`${name}`)).length).toBeGreaterThan(0);
});

test.each([
  ['driver', '/browse/users/me/calendar'],
  ['driver', '/browse/users/me/shifts'],
  ['trucker', '/browse/branches/1/truckers/1/shifts'],
] as const)(
  'a %s who opens %s again in the morning reads when the office wants them now',
  async (as, page) => {
    const { app, demo, visit } = await startApp({ as, at: '/browse' });
    const { shift } = addWorkingShift(demo.db, demo.db.calendar.at(9, '10:41'));
    await visit(page);
    await screen.findAllByText(/10:41 AM/);

    shift.one('job-schedule-shift')?.set({ 'start-at': demo.db.calendar.at(9, '09:13') });
    act(() => void (app.use(IdleDetector).returnCount += 1));
    await screen.findAllByText(/9:13 AM/);
  },
);

test('an action item opens from the calendar, also one that was completed', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: '/browse/users/me/calendar',
    prepare({ db }) {
      const item = db.add('action-items', {
        title: 'Call the plant',
        status: 'complete',
        'responsible-organization': 'Broker|1',
        'due-on': db.calendar.today,
        'completed-on': db.calendar.today,
      });
      db.add('action-item-team-members', { 'action-item': item, user: 2 });
    },
  });

  const [entry] = await screen.findAllByRole('link', { name: /Call the plant/ });
  await user.click(entry as HTMLElement);
  const results = await screen.findByRole('list', { name: 'Search Results' });
  await within(results).findByText('Call the plant');
});

test('assignments go back a year, or as far as is asked for', async () => {
  const { demo, visit } = await startApp({ at: '/browse' });
  const id = demo.db.all('laborers')[0]?.one('user')?.id;
  const lastSince = () =>
    demo.requests
      .findLast(({ address }) => address.startsWith('/v1/labor-requirements'))
      ?.address.match(/start-on-effective-min]=([\d-]+)/)?.[1];

  await visit(`/browse/users/${id}/assignments`);
  await expect.poll(lastSince).toBe(demo.db.calendar.day(-365));

  await visit(`/browse/users/${id}/assignments?startOn=2020-01-01`);
  await expect.poll(lastSince).toBe('2020-01-01');
});

test('the assignments on an open page follow the office', async () => {
  const { app, demo, visit } = await startApp({ as: 'customer', at: '/browse' });
  const { db } = demo;
  const plan = addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.day(1) });
  const place = db.add('labor-requirements', {
    'job-production-plan': plan,
    resource: db.add('laborers', { user: DEMO_USERS.customer.id, organization: 'Customer|1' }),
    'start-at': db.calendar.at(1, '10:41'),
  });
  await visit('/browse/users/me/assignments');
  await screen.findByText(/10:41 AM/);

  place.set({ 'start-at': db.calendar.at(1, '09:13') });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByText(/9:13 AM/);
});
