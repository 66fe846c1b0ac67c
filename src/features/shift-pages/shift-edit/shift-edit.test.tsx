import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { type AppOptions, startApp } from '@testing/start-app';
import { expect, test } from 'vitest';
import { tractorsMatching } from './tractor-choice';

const SHIFTS = '/browse/branches/1/truckers/1/shifts';

/** Adds a shift of trucker 1 that starts in `minutes`. */
async function start(minutes: number, as: AppOptions['as'] = 'trucker') {
  const started = await startApp({ as });
  const { db } = started.demo;
  const { shift, customerShift } = addWorkingShift(db, db.calendar.minutesAfter(minutes));

  return { ...started, db, shift, customerShift, at: `${SHIFTS}/${shift.id}` };
}

test('a driver is chosen on a page of its own, which hides the busy ones until its address says otherwise', async () => {
  const { user, demo, router, visit, shift, at } = await start(60 * 24 * 30);
  await visit(`${at}/edit`);
  await user.click(await screen.findByRole('link', { name: /^Driver(?! Day)/ }));

  await user.click(await screen.findByRole('button', { name: 'Show Busy' }));
  expect(router.current?.address).toContain('filter-unassigned=false');

  const drivers = within(await screen.findByRole('list', { name: 'drivers' }));
  const other = drivers.getAllByRole('button').find((each) => !each.textContent?.includes('Dale'));
  await user.click(other as HTMLElement);
  await waitFor(() => expect(screen.getByText('Usually pulls')).toBeVisible());
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(router.current?.address).toBe(at));
  expect(shift.one('seller-operations-contact')?.id).not.toBe('5');
  expect(demo.requests.find(({ method }) => method === 'PATCH')?.address).toContain(
    'include=current-driver-assignment-acknowledgements',
  );
});

test('a driver and a trailer that colleagues have added since another choice was made are offered', async () => {
  const { db, clock, visit, at } = await start(60 * 24 * 30);
  for (const kind of ['driver', 'trailer']) {
    await visit(`${at}/edit/${kind}`);
    await screen.findByRole('list', { name: `${kind}s` });
  }

  const driver = db.add('users', { name: 'Nora Newcomer' });
  db.add('trucker-memberships', { user: driver, organization: 'Trucker|1', kind: 'operations' });
  const [classification] = db.all('trailers').map((each) => each.one('trailer-classification'));
  db.add('trailers', {
    number: 'N77',
    trucker: 1,
    'in-service': true,
    'trailer-classification': classification,
  });
  clock.advance(60_000);

  await visit(`${at}/edit/driver`);
  await screen.findByRole('button', { name: /Nora Newcomer/ });
  await visit(`${at}/edit/trailer`);
  await screen.findByRole('button', { name: /N77/ });
});

test('who manages a customer of the trucker is not refused before that is known', async () => {
  const { demo, visit, at } = await start(60 * 24 * 30, 'customer');
  const release = demo.faults.hold({ path: '/v1/customer-truckers' });
  await visit(`${at}/edit/driver`);
  await screen.findAllByText(/[AP]M C[DS]T/);

  expect(screen.queryByText('Nothing to change now')).toBeNull();
  release();
  expect(await screen.findByRole('button', { name: 'Update' })).toBeVisible();
});

test('a tractor is changed once the shift has ended, and until then its page says so and saves nothing', async () => {
  const { user, db, visit, shift, at } = await start(60);
  await visit(`${at}/edit/tractor`);
  expect(await screen.findByText(/can be changed here once the shift has ended/)).toBeVisible();
  expect(screen.queryByRole('button', { name: 'Update' })).toBeNull();

  shift.one('job-schedule-shift')?.set({
    'start-at': db.calendar.minutesAfter(-600),
    'end-at': db.calendar.minutesAfter(-60),
  });
  await visit('/browse/branches/1');
  await visit(`${at}/edit/tractor`);
  const [tractor] = await screen.findAllByRole('button', { name: /^Tractor \d/ });
  await user.click(tractor as HTMLElement);
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(shift.one('tractor')).toBeDefined());
});

test('a tractor is found by any word of the search, and a trailing space finds all', () => {
  const tractors = [{ number: 'A12' }, { number: 'b34' }, { number: null }];

  expect(tractorsMatching(tractors, 'a12 B3').map(({ number }) => number)).toEqual(['A12', 'b34']);
  expect(tractorsMatching(tractors, 'zz ')).toHaveLength(3);
});

test('a check-in is corrected, not doubled, and the page says that the office has made it', async () => {
  const { user, db, visit, shift, at } = await start(-60, 'planner');
  const checkIn = db.add('service-events', {
    'tender-job-schedule-shift': shift,
    kind: 'ready_to_work',
    'occurred-at': shift.get('start-at'),
    note: 'At the gate',
    'created-by': 3,
  });
  await visit(`${at}/edit`);

  const note = await screen.findByRole('textbox', { name: 'Note' });
  await user.clear(note);
  await user.type(note, 'In the yard');
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(checkIn.get('note')).toBe('In the yard'));
  expect(shift.many('service-events')).toHaveLength(1);
  await screen.findByText(`Recorded by ${checkIn.one('created-by')?.text('name') ?? ''}`);
});

test.each([
  ['07:00', -1, '17:30', '7', '07:00'],
  ['20:00', 0, '06:00', '7:45', '19:45'],
])(
  'at work from %s, a check-in that was forgotten until day %i, %s is corrected to "%s", which is %s',
  async (startAt, day, time, typed, expected) => {
    const { user, demo, visit } = await startApp({ as: 'planner' });
    const { db } = demo;
    const { shift } = addWorkingShift(db, db.calendar.at(-1, startAt));
    const checkIn = db.add('service-events', {
      'tender-job-schedule-shift': shift,
      kind: 'ready_to_work',
      'occurred-at': db.calendar.at(day, time),
    });
    await visit(`${SHIFTS}/${shift.id}/edit`);

    await user.clear(await screen.findByLabelText('Ready at: time'));
    await user.keyboard(`${typed}{Enter}`);
    await waitFor(() => expect(checkIn.get('occurred-at')).toBe(db.calendar.at(-1, expected)));
  },
);

test('the office does not double a check-in that the driver has just made', async () => {
  const { user, db, visit, shift, at } = await start(-60, 'planner');
  await visit(`${at}/edit`);
  await user.type(await screen.findByLabelText('Ready at: time'), '9');
  await user.type(screen.getByRole('textbox', { name: 'Note' }), 'By phone');
  const [kind, occurredAt] = ['ready_to_work', db.calendar.minutesAfter(-5, shift.text('start-at'))];
  const checkIn = { 'tender-job-schedule-shift': shift, kind, 'occurred-at': occurredAt };
  db.add('service-events', checkIn);

  await user.click(screen.getByRole('button', { name: 'Save' }));
  await screen.findByText(/has a check-in already/);
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(shift.one('service-events')?.get('note')).toBe('By phone'));
  expect(shift.many('service-events')).toHaveLength(1);
});

test('whoever looks at the form and saves it checks nobody in', async () => {
  const { user, visit, shift, at } = await start(60, 'planner');
  await visit(`${at}/edit`);

  await user.click(await screen.findByRole('button', { name: 'Save' }));
  await screen.findByText(/^Ready at can.t be blank/);
  expect(shift.many('service-events')).toEqual([]);

  await user.type(screen.getByLabelText('Ready at: time'), '10:30');
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() =>
    expect(shift.one('service-events')?.get('occurred-at')).toBe('2026-06-10T15:30:00.000Z'),
  );
});

test("a driver's next shift is not checked in by mistake, days before it starts", async () => {
  const { user, visit, shift, at } = await start(60 * 24, 'planner');
  await visit(`${at}/edit`);

  await user.type(await screen.findByLabelText('Ready at: time'), '11');
  await user.click(screen.getByRole('button', { name: 'Save' }));
  await screen.findByText(/Check-in has not opened yet/);
  expect(shift.many('service-events')).toEqual([]);
});

test('old links to the shift assignments lead to the management board', async () => {
  const { app, router, visit } = await start(60);
  const arrival = visit(`${SHIFTS}/shift-assignments`);

  // The notice may disappear before a slow page has loaded, so this checks the notice first.
  await waitFor(() =>
    expect(flashTexts(app)).toEqual([
      'Shift Assignments is deprecated. You have been redirected to Shift Management',
    ]),
  );
  await arrival;
  expect(router.current?.address).toBe(`${SHIFTS}/management`);
});
