import type { Row } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, waitFor, within } from '@testing-library/react';
import { dragByKeys } from '@testing/drag-by-keys';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { CHICAGO } from '@testing/zones';
import { assert, expect, test } from 'vitest';
import { demandOnDay } from './monitor/day-demand';

const ZONE = CHICAGO;
const DAY = '2031-05-14';
const CALENDAR = '/browse/branches/1/customers/1/crew-calendar';
const DAYS = `?startOn=${DAY}&endOn=${DAY}`;

const away = { startAt: new Date('2031-05-14T04:00Z'), endAt: new Date('2031-05-14T06:00Z') };
const need = { isAssigned: false, isAssignedToRentedResource: false };
const rentedOut = { isAssigned: true, isAssignedToRentedResource: true };
const [own, rented] = [{ isRented: false }, { isRented: true }];

test.each([
  ['five of four', 5, [own, own, own, own, own], [away], [true, false, true]],
  ['four of four', 4, [own, own, own, own, own], [away], [false, false, true]],
  ['three of four', 3, [own, own, own, own, own], [away], [false, false, false]],
  [
    'four of three, since one person has two absences',
    4,
    [own, own, own, own, own],
    [away, away],
    [true, false, true],
  ],
  ['two, with one machine of our own', 2, [own, rented, rented], [], [false, true, true]],
])('%s', (_, count, resources, absences, expected) => {
  const demand = demandOnDay(DAY, ZONE, Array<typeof need>(count).fill(need), resources, absences);

  expect([demand.isOverRequested, demand.isOverRequestedFromNonRented, demand.isAlmostCapacity]).toEqual(
    expected,
  );
});

test('what rented machines do is not asked of our own, and an absence over midnight covers both days', () => {
  expect(demandOnDay(DAY, ZONE, [need, rentedOut], [own, rented], [])).toMatchObject({
    assignedToRented: 1,
    isOverRequestedFromNonRented: false,
  });
  expect(
    ['2031-05-13', DAY, '2031-05-15'].map(
      (day) => demandOnDay(day, ZONE, [], [own], [away]).hasUnavailabilities,
    ),
  ).toEqual([true, true, false]);
});

/** A day with one plan that needs a flagger, and one person hired for that. */
async function startCalendar(path = '', prepare?: (laborer: Row) => void, filter = '') {
  const started = await startApp({
    as: 'planner',
    at: `${CALENDAR}${path}${DAYS}${filter}`,
    prepare({ db }) {
      const plan = addPlan(db.get('job-sites', 1), {
        'start-on': DAY,
        'start-time': '07:00',
        'job-name': 'Elm Court',
      });
      const [flagger] = db.where('labor-classifications', { name: 'Flagger' });
      db.add('labor-requirements', { 'job-production-plan': plan, 'resource-classification': flagger });

      const user = db.add('users', { name: 'Ann Reed' });
      db.add('memberships', { user, organization: 'Customer|1' });
      const laborer = db.add('laborers', {
        user,
        organization: 'Customer|1',
        nickname: 'Ann Reed',
        'labor-classification': flagger,
      });
      prepare?.(laborer);
    },
  });

  return { ...started, requirement: () => started.demo.db.all('labor-requirements').at(-1) };
}

test.each([
  ['a laborer is dragged onto a requirement, and only onto one that they may fill', {}, '7:00 AM'],
  ['a plan without a start time gets its crew on its day', { 'start-time': null }, 'No start time'],
  ['a night job gets its crew, although it ends on the next day', { 'start-time': '21:00' }, '9:00 PM'],
  [
    'a plan with a start only at the job site says that to its crew',
    { 'start-time': null, 'explicit-job-site-start-time': '07:30' },
    '7:30 AM',
  ],
  [
    'a plan whose crew does not come with the first truck says when it comes',
    { 'start-time': '05:30', 'explicit-job-site-start-time': '07:30' },
    'at the job site',
  ],
])('%s', async (_, values, start) => {
  const { user, requirement } = await startCalendar('', ({ db }) =>
    db.where('job-production-plans', { 'job-name': 'Elm Court' })[0]?.set(values),
  );

  await screen.findByRole('button', { name: 'Flagger on Elm Court: open' });
  expect(screen.getByText(start, { exact: false })).toBeVisible();
  await dragByKeys(user, 'Ann Reed', 'Assign Ann Reed to Elm Court');

  await screen.findByRole('button', { name: 'Flagger on Elm Court: Ann Reed' });
  expect(requirement()?.one('resource')?.text('nickname')).toBe('Ann Reed');
});

test('a plan that a colleague has moved leaves the day at the next assignment', async () => {
  const { user, demo } = await startCalendar('', ({ db }) =>
    db
      .where('job-production-plans', { 'job-name': 'Elm Court' })[0]
      ?.set({ 'is-managing-crew-requirements': true }),
  );
  await screen.findByRole('button', { name: 'Flagger on Elm Court: open' });
  demo.db.where('job-production-plans', { 'job-name': 'Elm Court' })[0]?.set({ 'start-on': '2031-05-15' });
  await dragByKeys(user, 'Ann Reed', 'Assign Ann Reed to Elm Court');

  await screen.findByText('No plan needs a crew on these days');
});

test('whoever returns to the calendar sees whom a colleague has assigned meanwhile', async () => {
  const { app, demo, requirement } = await startCalendar();
  await screen.findByRole('button', { name: 'Flagger on Elm Court: open' });

  requirement()?.set({ resource: demo.db.where('laborers', { nickname: 'Ann Reed' })[0] });
  app.use(IdleDetector).returnCount += 1;
  await screen.findByRole('button', { name: 'Flagger on Elm Court: Ann Reed' });
});

test('whoever calls in sick is marked on the open calendar', async () => {
  const { app, demo } = await startCalendar('', (laborer) =>
    laborer.db.all('labor-requirements').at(-1)?.set({ resource: laborer }),
  );
  await screen.findByRole('button', { name: 'Flagger on Elm Court: Ann Reed' });

  demo.db.add('resource-unavailabilities', {
    resource: demo.db.where('laborers', { nickname: 'Ann Reed' })[0]?.one('user'),
    description: 'Sick',
    'start-at': '2031-05-14T10:00Z',
    'end-at': '2031-05-15T04:00Z',
  });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByRole('button', { name: 'Flagger on Elm Court: Ann Reed, Away: Sick' });
});

test('a place that takes nobody says why while somebody is held over it', async () => {
  const { user } = await startCalendar('', (laborer) => {
    const { db } = laborer;
    const [plan] = db.where('job-production-plans', { 'job-name': 'Elm Court' });
    const [operator] = db.where('labor-classifications', { name: 'Operator' });
    db.add('labor-requirements', { 'job-production-plan': plan, 'resource-classification': operator });
  });

  await screen.findByRole('button', { name: 'Operator on Elm Court: open' });
  await dragByKeys(user, 'Ann Reed', 'Ann Reed is no Operator');
  expect(screen.getByRole('button', { name: 'Operator on Elm Court: open' })).toBeVisible();
});

test('whoever works elsewhere at that time, or is away, is marked in their place', async () => {
  await startCalendar('', (laborer) => {
    const { db } = laborer;
    const requirement = db.all('labor-requirements').at(-1);
    requirement?.set({ resource: laborer });
    db.add('labor-requirements', {
      'job-production-plan': addPlan(db.get('job-sites', 1), {
        'start-on': DAY,
        'start-time': '08:00',
        'job-name': 'Oak Lane',
      }),
      'resource-classification': requirement?.one('resource-classification'),
      resource: laborer,
    });
    db.add('resource-unavailabilities', {
      resource: laborer.one('user'),
      description: 'Dentist',
      'start-at': '2031-05-14T14:00Z',
      'end-at': '2031-05-14T15:00Z',
    });
  });

  await screen.findByRole('button', {
    name: /^Flagger on Elm Court: Ann Reed, Also on Oak Lane, Away 9:00 AM - .*: Dentist$/,
  });
  expect(screen.getAllByText('1 not free')).toHaveLength(2);
});

test.each([
  ['2031-05-13', 0],
  [DAY, 1],
])('a person whose credential is valid until %s is offered %s times for May 14', async (expiresOn, count) => {
  const { user } = await startCalendar('', (laborer) => {
    const { db } = laborer;
    const kind = { name: 'Night Signals', organization: 'Customer|1' };
    db.add('user-credentials', {
      user: laborer.one('user'),
      'user-credential-classification': db.add('user-credential-classifications', kind),
      'expires-on': expiresOn,
    });
  });
  await pickOption(user, 'Credential', /Night Signals/);

  const list = within(await screen.findByRole('list', { name: 'People and machines' }));
  await waitFor(() => expect(list.queryAllByRole('listitem')).toHaveLength(count));
});

test('whoever works for one business unit has work in the eyes of another', async () => {
  const staff = (laborer: Row) => laborer.db.all('labor-requirements').at(-1)?.set({ resource: laborer });
  await startCalendar('', staff, '&businessUnit=99');

  const crews = within(await screen.findByRole('complementary', { name: 'Crews' }));
  const ann = (await crews.findByText('Ann Reed')).closest('li');
  await waitFor(() => expect(ann?.textContent).toContain('Has work'));
});

test('a refresh that fails is tried again for the same plans, and given up after three attempts', async () => {
  const { visit, demo, app } = await startCalendar();
  await screen.findByRole('button', { name: 'Flagger on Elm Court: open' });

  const path = '/v1/job-production-plans';
  const asked = () =>
    demo.requests
      .filter(({ address }) => address.startsWith(path))
      .map(({ address }) => decodeURIComponent(address));
  const countBefore = asked().length;
  demo.faults.add({ method: 'GET', path, status: 422, detail: 'No', times: 3 });

  await visit(`${CALENDAR}?startOn=${DAY}&endOn=2031-05-15`);
  await waitFor(() => expect(flashTexts(app)).toEqual(['There was an error fetching data. Please retry.']));

  const [first, ...again] = asked().slice(countBefore);
  assert(first);
  expect(again).toEqual([first, first]);
});

test("a laborer's absence is found by the person, and that of the branch's machine counts too", async () => {
  const { demo } = await startCalendar('/request-monitoring', (laborer) => {
    const { db } = laborer;
    const kind = db.add('equipment-classifications', { name: 'Crane' });
    const crane = db.add('equipments', { organization: 'Broker|1', 'equipment-classification': kind });

    assert(laborer.id !== laborer.one('user')?.id);
    for (const resource of [laborer.one('user'), crane])
      db.add('resource-unavailabilities', {
        resource,
        'start-at': '2031-05-12T12:00Z',
        'end-at': '2031-05-20T12:00Z',
      });
  });
  const flaggers = demo.db
    .where('laborers', { organization: 'Customer|1', 'is-active': true })
    .filter((row) => row.one('labor-classification')?.text('name') === 'Flagger');

  await screen.findByRole('button', {
    name: `Flagger, Wed, May 14: 1 requested of ${flaggers.length - 1}, 0 assigned, some away`,
  });
  expect(screen.getByTitle(/^Crane, Wed, May 14: 0 requested of 0, .*some away/)).toBeTruthy();
});

test('the monitor does not say of other days that they ask for nobody, when they fail to load', async () => {
  const { visit, demo } = await startCalendar('/request-monitoring');
  await screen.findByRole('button', { name: /^Flagger, Wed, May 14: 1 requested/ });

  demo.faults.add({
    method: 'GET',
    path: '/v1/labor-requirements',
    status: 422,
    detail: 'Not now',
    times: 1,
  });
  await visit(`${CALENDAR}/request-monitoring?startOn=2031-05-15&endOn=2031-05-15`);

  await screen.findByText('Not now');
  expect(screen.queryByRole('table')).toBeNull();
});

test('the monitor counts the crew of a plan without a start time on its day, and follows a colleague', async () => {
  const { app, requirement } = await startCalendar('/request-monitoring', ({ db }) =>
    db.where('job-production-plans', { 'job-name': 'Elm Court' })[0]?.set({ 'start-time': null }),
  );

  await screen.findByRole('button', { name: /^Flagger, Wed, May 14: 1 requested/ });

  requirement()?.remove();
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByTitle(/^Flagger, Wed, May 14: 0 requested/);
});

test('resetting the filters of the crew calendar keeps its days', async () => {
  const { user, router } = await startCalendar('', undefined, '&crewType=labor');

  await user.click(await screen.findByRole('button', { name: 'Reset' }));
  await waitFor(() => expect(router.current?.query).toEqual({ startOn: DAY, endOn: DAY }));
});
