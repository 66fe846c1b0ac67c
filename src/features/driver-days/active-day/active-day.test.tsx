import { ScreenFailure } from '@app/start-up/screen-failure';
import { ShownFailureReporter } from '@app/start-up/shown-failure-reporter';
import { FailureReporter } from '@core/tasks/failure-reporter';
import { FailureViewContext } from '@core/views/error-boundary';
import type { Row, Rows } from '@demo/database/row';
import { putOff } from '@demo/domains/plan-changes/put-off';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { assignDriver } from '@demo/domains/tenders/assignments';
import { addLiveTicket, liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { CommentsTracking } from '@features/record-controls/comments/comments-tracking';
import { formatDay } from '@lib/dates/format-in-zone';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { IdleDetector } from '@platform/idle/idle-detector';
import { Internet } from '@platform/network/internet';
import { Page } from '@platform/page/page';
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { startServices } from '@testing/start-services';
import { onDemand } from '@ui/loading/on-demand';
import { spy } from 'mobx';
import { expect, onTestFinished, test, vi } from 'vitest';
import { ActiveDay } from './active-day';

const SHIFTS = '/v1/tender-job-schedule-shifts';
/** The request for shifts under way. Other requests for a driver's shifts have more filters between these two. */
const UNDER_WAY = /\[seller-operations-contact\]=\d+&filter\[shift-starts-before\]/;
const UNCHECKED = "Last night's shifts, and those that start soon, could not be checked";
const DAY_MS = 24 * 60 * 60_000;
const card = async (name: RegExp) => within(await screen.findByRole('article', { name }));
const button = (name: string | RegExp) => screen.findByRole('button', { name });

function controlTimers() {
  vi.useFakeTimers({
    shouldAdvanceTime: true,
    toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'],
  });
  onTestFinished(() => void vi.useRealTimers());

  return () => act(() => vi.advanceTimersByTimeAsync(60_000));
}

test('a poll that brings nothing new draws no shift card', async () => {
  const passMinute = controlTimers();
  const { demo, networkIdle } = await startApp({ as: 'driver', at: '/now' });
  await card(/Collector Road/);
  await networkIdle();

  const drawn: string[] = [];
  const asked = demo.requests.length;
  onTestFinished(
    spy((event) => event.type === 'reaction' && /ShiftCard/.test(event.name) && void drawn.push(event.name)),
  );
  await passMinute();
  await networkIdle();

  expect(demo.requests.slice(asked).some(({ address }) => address.startsWith(SHIFTS))).toBe(true);
  expect(drawn).toEqual([]);
});

test('each shift leads with its own next step, and a malformed date gives today', async () => {
  await startApp({ as: 'driver', at: '/now?start-on=2026-13-45' });

  const live = await card(/Collector Road/);
  expect(live.getByRole('button', { name: 'New Ticket' })).toBeVisible();
  expect(live.getByText('Keep the paper copies for the inspector.')).toBeVisible();
  expect(live.getByRole('region', { name: 'Tickets of the shift' })).toHaveAttribute('data-tone', 'indigo');
  expect(live.getAllByRole('button', { name: 'Correct' })).toHaveLength(1);
  expect((await card(/Culvert Tie-in/)).getByRole('button', { name: 'Acknowledge' })).toBeVisible();
  expect(await (await card(/Roller to the Yard/)).findByRole('list', { name: 'Stops' })).toHaveTextContent(
    'Main Yard',
  );
  expect(await screen.findByText('Home safe')).toBeVisible();
});

/** The driver has not answered yet, and the shift starts after so many minutes. */
const startingIn =
  (minutes: number) =>
  ({ db }: { db: Rows }) => {
    const shift = liveShiftOf(db);
    for (const done of ['service-events', 'current-driver-assignment-acknowledgements'])
      for (const row of shift.many(done)) row.remove();
    shift.one('job-schedule-shift')?.set({ 'start-at': db.calendar.minutesAfter(minutes) });
  };

test('where the trucker does not ask for an answer, the shift leads with the check-in; else both are offered', async () => {
  const { demo, user } = await startApp({ as: 'driver', at: '/now', prepare: startingIn(30) });
  const buttons = async () =>
    within((await card(/Collector Road/)).getByRole('region', { name: 'Up next' }))
      .getAllByRole('button')
      .map(({ textContent }) => textContent);

  expect(await buttons()).toEqual(['Acknowledge', 'Check In', 'Estimate Arrival', 'Refuse']);

  demo.db.get('truckers', 1).set({ 'manage-driver-assignment-acknowledgement': false });
  await user.click(await button('Previous day'));
  await user.click(await button('Next day'));
  await waitFor(async () => expect(await buttons()).toEqual(['Check In', 'Estimate Arrival']));
});

test('a shift that was acknowledged without a response is acknowledged only once', async () => {
  const { app, user, demo } = await startApp({ as: 'driver', at: '/now', prepare: startingIn(30) });
  const path = '/v1/driver-assignment-acknowledgements';
  demo.faults.add({ method: 'POST', path, drop: 'response', times: 1 });
  const acknowledge = async () =>
    user.click(await (await card(/Collector Road/)).findByRole('button', { name: 'Acknowledge' }));

  await acknowledge();
  const failure = 'The server could not be reached. Check your connection and try again.';
  await waitFor(() => expect(flashTexts(app)).toContain(failure));
  await acknowledge();
  await screen.findByText('The driver assignment was acknowledged.');
  expect(liveShiftOf(demo.db).many('current-driver-assignment-acknowledgements')).toHaveLength(1);
});

test('a driver whose signal is lost right after the check-in reads the next step, and no failure', async () => {
  const { app, user, demo } = await startApp({ as: 'driver', at: '/now', prepare: startingIn(10) });
  await user.click((await card(/Collector Road/)).getByRole('button', { name: 'Check In' }));
  demo.faults.add({ method: 'GET', drop: true });
  await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Check In' }));

  await (await card(/Collector Road/)).findByRole('button', { name: 'New Ticket' });
  expect(flashTexts(app).join()).not.toMatch(/could not be reached/);
});

test('a driver who is writing why they refuse a shift can finish when it begins', async () => {
  const passMinute = controlTimers();
  const { clock, user } = await startApp({ as: 'driver', at: '/now', prepare: startingIn(1) });
  await user.click((await card(/Collector Road/)).getByRole('button', { name: 'Refuse' }));
  const reason = screen.getByRole('textbox', { name: 'Reason' });
  await user.type(reason, 'Flat tire');

  clock.advance(2 * 60_000);
  await passMinute();
  expect(reason).toBeInTheDocument();
});

test('a driver who has submitted wrong hours finds the card on which they are taken back', async () => {
  const { user } = await startApp({
    as: 'driver',
    at: '/now',
    prepare: ({ db }) =>
      void db.add('time-cards', { 'tender-job-schedule-shift': liveShiftOf(db), status: 'submitted' }),
  });

  await user.click(await (await card(/Collector Road/)).findByRole('link', { name: 'Open Time Card' }));
  await screen.findByRole('button', { name: 'Unsubmit' });
});

test('a driver reads which hours wait to be sent, and can open a wrong ticket until it is accepted', async () => {
  const { user } = await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      // The hours still read as they were typed.
      db.get('users', 5).set({ 'time-zone-id': 'America/Los_Angeles' });
      db.add('time-cards', {
        'tender-job-schedule-shift': liveShiftOf(db),
        status: 'editing',
        'start-at': db.calendar.at(0, '05:00'),
        'end-at': db.calendar.at(0, '09:30'),
      });
      addLiveTicket(db, 'submitted', { source: 'User|5' });
    },
  });
  const shift = await card(/Collector Road/);
  expect(shift.getByText(/^5:00 AM to 9:30 AM CDT/)).toBeVisible();

  await user.click(await shift.findByRole('button', { name: 'Show All' }));
  expect((await shift.findAllByText('From the plant')).length).toBeGreaterThan(0);
  const own = await shift.findByRole('link', { name: /20\.00 tons/ });
  expect(own.closest('li')).not.toHaveTextContent('From the plant');
  await user.click(own);
  await screen.findByRole('link', { name: 'Edit' });
});

test.each([
  ['rejected', 'after', -60],
  ['rejected', 'before', 60],
  ['editing', 'after', -60],
])(
  'a time card that was sent back (%s) %s the hour at which it submits itself says why, and is the driver’s to submit',
  async (status, _, minutes) => {
    const { demo, user } = await startApp({
      as: 'driver',
      at: '/now',
      prepare({ db }) {
        const timeCard = db.add('time-cards', {
          'tender-job-schedule-shift': liveShiftOf(db),
          status,
          'submit-at': db.calendar.minutesAfter(minutes),
        });
        db.add('service-type-unit-of-measure-quantities', { quantifies: timeCard, quantity: 5 });
        db.add('time-card-status-changes', {
          'time-card': timeCard,
          status,
          comment: 'You left at 9:30.',
          'changed-by': 3,
          'changed-at': db.calendar.now,
        });
      },
    });
    expect(await screen.findByText('You left at 9:30.')).toBeVisible();

    const shift = await card(/Collector Road/);
    expect(shift.getByRole('button', { name: 'New Ticket' })).toBeVisible();

    await user.click(shift.getByRole('button', { name: 'Submit Time Card' }));
    await waitFor(() => expect(liveShiftOf(demo.db).one('time-cards')?.text('status')).toBe('submitted'));
  },
);

test.each([
  ['when the second one begins', false, '9:30 AM'],
  ['now, if the second one was cancelled', true, '10:00 AM'],
])('the card of a driver who checks out of the first job too late ends %s', async (_, isCancelled, end) => {
  const { user } = await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      const { shift } = addWorkingShift(db, db.calendar.at(0, '09:30'));
      shift.set({ 'cancelled-at': isCancelled ? db.calendar.now : null });
      assignDriver(shift, db.get('users', 5));
      db.add('service-events', {
        'tender-job-schedule-shift': shift,
        kind: 'ready_to_work',
        'occurred-at': db.calendar.at(0, '08:10'),
      });
    },
  });

  await user.click((await card(/Collector Road/)).getByRole('button', { name: 'Check Out' }));
  expect(await screen.findByText(/^Total:/)).toHaveTextContent(`to ${end}`);
});

test('a time card is submitted although the driver leaves the page at once', async () => {
  const { demo, user, visit } = await startApp({
    as: 'driver',
    at: '/now',
    prepare: ({ db }) =>
      db.add('service-type-unit-of-measure-quantities', {
        quantifies: db.add('time-cards', {
          'tender-job-schedule-shift': liveShiftOf(db),
          status: 'rejected',
          'is-time-card-start-at-evidence-required': true,
          'start-at': db.calendar.minutesAfter(-5),
        }),
        quantity: 5,
      }),
  });
  const submit = await card(/Collector Road/);
  const respond = demo.faults.hold({ method: 'GET', path: '/v1/time-cards' });

  await user.click(submit.getByRole('button', { name: 'Submit Time Card' }));
  await visit('/about');
  respond();
  await waitFor(() => expect(liveShiftOf(demo.db).one('time-cards')?.text('status')).toBe('submitted'));
});

test('a time card whose hours were lost on a weak network is only submitted once they are saved', async () => {
  const { demo, user } = await startApp({ as: 'driver', at: '/now' });
  const shift = liveShiftOf(demo.db);

  await user.click((await card(/Collector Road/)).getByRole('button', { name: 'Check Out' }));
  demo.faults.add({
    method: 'POST',
    path: '/v1/service-type-unit-of-measure-quantities',
    times: 1,
    drop: true,
  });
  await user.click(await button('Create'));
  await screen.findByText(/could not be reached/);
  await user.click(await button('Cancel'));

  await user.click(await button('Submit Time Card'));
  await screen.findByText(/were not saved. Edit it/);
  expect(shift.one('time-cards')?.text('status')).toBe('editing');

  await user.click(await button('Edit Time Card'));
  await user.click(await button('Update'));
  await user.click(await button('Submit Time Card'));
  await waitFor(() => expect(shift.one('time-cards')?.text('status')).toBe('submitted'));
  expect(shift.many('time-cards.service-type-unit-of-measure-quantities')).toHaveLength(1);
});

test('a driver who is paid by the ton reads that the time card still lacks the tons, and enters them', async () => {
  const { demo, user } = await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      const [tons] = db.where('service-type-unit-of-measures', { name: 'Transportation Ton' });
      const plan = 'job-schedule-shift.job-production-plan';
      for (const link of liveShiftOf(db).many(`${plan}.job-production-plan-service-type-unit-of-measures`))
        link.set({ 'service-type-unit-of-measure': tons });
    },
  });

  await user.click((await card(/Collector Road/)).getByRole('button', { name: 'Check Out' }));
  await user.click(await button('Create'));
  await user.click(await button('Submit Time Card'));
  await screen.findByText("Transportation Ton can't be blank.");

  await user.click(await button('Edit Time Card'));
  await user.type(await screen.findByRole('textbox', { name: 'Transportation / Ton' }), '64.5');
  await user.click(await button('Update'));
  const submit = await button('Submit Time Card');
  expect(screen.queryByText("Transportation Ton can't be blank.")).toBeNull();

  await user.click(submit);
  await waitFor(() => expect(liveShiftOf(demo.db).one('time-cards')?.text('status')).toBe('submitted'));
});

test('a card that is approved while its form is open shows so once the form is closed, with the hours that count', async () => {
  const { demo, user } = await startApp({
    as: 'driver',
    at: '/now',
    prepare: ({ db }) =>
      db.add('time-cards', { 'tender-job-schedule-shift': liveShiftOf(db), status: 'rejected' }),
  });
  await user.click((await card(/Collector Road/)).getByRole('button', { name: 'Edit Time Card' }));
  const form = within(await screen.findByRole('dialog'));
  await form.findByRole('button', { name: 'Update' });

  const { calendar } = demo.db;
  liveShiftOf(demo.db)
    .one('time-cards')
    ?.set({ status: 'approved', 'start-at': calendar.at(0, '05:00'), 'end-at': calendar.at(0, '09:15') });
  await user.click(form.getByRole('button', { name: 'Cancel' }));
  await screen.findByText(/^5:00 AM to 9:15 AM.*\. Your time card was approved\. Forgot a ticket\? Ask \w+/);
});

test('a proof of delivery that was deleted can be added again, although another page had loaded it', async () => {
  const { user, demo, store, visit } = await startApp({ as: 'driver', at: '/browse' });
  const [ticket] = liveShiftOf(demo.db).many('material-transactions');
  const proof = demo.db.add('site-events', {
    'event-type': 'start_work',
    'event-kind': 'unload',
    'event-at': demo.db.calendar.now,
    'material-transaction': ticket,
  });
  await store.find('site-event', proof.id, { include: 'material-transaction' });
  proof.remove();

  await visit('/now');
  const shift = await card(/Collector Road/);
  await user.click(await shift.findByRole('button', { name: 'Show All' }));
  const row = shift.getByText(new RegExp(ticket?.text('ticket-number') ?? '')).closest('li');
  await within(row as HTMLElement).findByRole('button', { name: 'Add Proof Of Delivery' });
});

test('a driver at work is told that the plan was called off, and can still enter the hours', async () => {
  await startApp({
    as: 'driver',
    at: '/now',
    prepare: ({ db }) => livePlanOf(db).set({ status: 'cancelled' }),
  });
  const shift = await card(/Collector Road/);

  expect(await shift.findByText('This job was called off')).toBeVisible();
  expect(shift.getByRole('button', { name: 'Check Out' })).toBeVisible();
});

test("a driver reads the job's instructions and those for the own truck, what to load where, and at which gate to deliver", async () => {
  await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      const planned = liveShiftOf(db).one('job-schedule-shift');
      planned?.set({ 'dispatch-instructions': 'Bring chains.' });
      planned?.one('job')?.set({ 'dispatch-instructions': 'The west gate is locked.' });
      livePlanOf(db).one('job-site')?.set({ address: 'Gate B, 12 Elm Street' });
      const elgin = { 'job-production-plan': livePlanOf(db), 'material-site': 2 };
      db.add('job-production-plan-material-sites', elgin);
      livePlanOf(db).many('job-production-plan-material-types').at(-1)?.set(elgin);
    },
  });

  const shift = await card(/Collector Road/);
  await shift.findByText(/The west gate is locked\.\s+Bring chains\./);
  expect(shift.getByText('Gate B, 12 Elm Street')).toBeVisible();
  expect(shift.getByText('N50 Binder 19 mm · CB 10')).toBeVisible();
  expect(shift.getByText('N50 Surface 9.5 mm · CB 11')).toBeVisible();
});

test('a driver whose truck is exchanged reads the number of the new one on the phone that is open', async () => {
  const passMinute = controlTimers();
  const { demo, user } = await startApp({ as: 'driver', at: '/now' });
  const shift = await card(/Collector Road/);
  await user.click(shift.getByRole('button', { name: 'Details' }));
  const tractor = demo.db.add('tractors', { trucker: 1, number: 'T-77' });

  liveShiftOf(demo.db).set({ tractor });
  await passMinute();
  expect(await shift.findByText('T-77')).toBeVisible();
});

test('a driver who has another truck in the afternoon can record its odometer', async () => {
  const { user } = await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      const afternoon = { tractor: db.add('tractors', { trucker: 1, number: 'T-77' }) };
      const { shift } = addWorkingShift(db, db.calendar.at(0, '14:00'), afternoon);
      shift.set({ 'trucker-shift-set': liveShiftOf(db).one('trucker-shift-set') });
    },
  });

  await user.click(await button('Add Readings'));
  await pickOption(user, 'Tractor', 'Tractor T-77');
});

test('a driver who may be on the way is told what dispatch adds to the instructions, until it is corrected', async () => {
  const passMinute = controlTimers();
  const { app, demo, networkIdle } = await startApp({ as: 'driver', at: '/now' });
  await card(/Collector Road/);
  await networkIdle();
  const { db } = demo;
  const planned = liveShiftOf(db).one('job-schedule-shift');
  const [laterPlan] = db.where('job-production-plans', {
    'job-name': 'Culvert Tie-in',
    'start-on': db.calendar.today,
  });

  planned?.one('job')?.set({ 'dispatch-instructions': 'Tarp each load.' });
  laterPlan?.one('zombie-job.job-schedule-shifts')?.set({ 'dispatch-instructions': 'Use gate 2.' });
  for (const text of ['Use gate 2.', 'Use gate 4.', null]) {
    planned?.set({ 'dispatch-instructions': text });
    await passMinute();
    await networkIdle();
    expect(flashTexts(app).toSorted()).toEqual(['Tarp each load.', 'Use gate 2.', ...(text ? [text] : [])]);
  }
});

test('a driver who has yet to start reads that the job is complete', async () => {
  await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      livePlanOf(db).set({ status: 'complete' });
      for (const event of liveShiftOf(db).many('service-events')) event.remove();
    },
  });
  await (await card(/Collector Road/)).findByText('This job is complete');
});

test('a driver who may be on the way is told that the job is on hold, that it goes on, and that the shift was cancelled, but not when the others start', async () => {
  const passMinute = controlTimers();
  const { app, demo, networkIdle } = await startApp({ as: 'driver', at: '/now' });
  await card(/Collector Road/);
  await networkIdle();
  const plan = livePlanOf(demo.db);
  const planned = liveShiftOf(demo.db).one('job-schedule-shift');

  for (const [change, told] of [
    [() => plan.set({ 'is-on-hold': true }), 'This job is on hold.'],
    [() => plan.set({ 'is-on-hold': false }), 'This job goes on.'],
    [() => liveShiftOf(demo.db).set({ 'cancelled-at': demo.db.calendar.now }), 'This shift was cancelled.'],
    [() => planned?.set({ 'start-at': demo.db.calendar.at(0, '07:00') }), 'This shift was cancelled.'],
  ] as const) {
    change();
    await passMinute();
    await networkIdle();
    expect(flashTexts(app)).toEqual([told]);
  }
});

test('a driver who returns to the page, or takes up the phone the next morning, reads no notice that is over', async () => {
  const passMinute = controlTimers();
  const { app, clock, demo, networkIdle, page, visit } = await startApp({ as: 'driver', at: '/now' });
  await card(/Collector Road/);
  await networkIdle();

  livePlanOf(demo.db).set({ 'is-on-hold': true });
  await passMinute();
  await networkIdle();
  await visit('/about');
  expect(flashTexts(app)).toEqual(['This job is on hold.']);
  expect(screen.getByText(/^Wed 5:00 AM CDT · Collector Road/)).toBeVisible();

  await visit('/now');
  await card(/Collector Road/);
  await networkIdle();
  expect(flashTexts(app)).toEqual(['This job is on hold.']);

  const planned = liveShiftOf(demo.db).one('job-schedule-shift');
  planned?.set({ 'dispatch-instructions': 'Use gate 2.' });
  await passMinute();
  await networkIdle();
  await visit('/about');
  planned?.set({ 'dispatch-instructions': 'Use gate 4.' });
  livePlanOf(demo.db).set({ 'is-on-hold': false });
  await visit('/now');
  await card(/Collector Road/);
  await networkIdle();
  expect(flashTexts(app).toSorted()).toEqual(['This job goes on.', 'Use gate 4.']);

  await visit('/about');
  livePlanOf(demo.db).set({ status: 'complete' });
  await visit('/now');
  await card(/Collector Road/);
  await networkIdle();
  expect(flashTexts(app)).toEqual(['Use gate 4.']);

  act(() => void (page.isHidden = true));
  clock.advance(DAY_MS);
  act(() => void (page.isHidden = false));
  await networkIdle();
  expect(flashTexts(app)).toEqual([]);
});

test('a driver who may be on the way to a shift soon after midnight is told that it starts earlier', async () => {
  const passMinute = controlTimers();
  const { app, demo, networkIdle } = await startApp({
    as: 'driver',
    at: '/now',
    now: new Date('2026-06-11T04:15:00Z'),
    provide: (services) => void Object.assign(services.use(Clock), { timeZoneId: 'America/Chicago' }),
    prepare: ({ db }) => addWorkingShift(db, '2026-06-11T05:30:00Z'),
  });
  await card(/Test Strip/);
  await networkIdle();

  for (const [startAt, told] of [
    ['2026-06-11T05:10:00Z', 'Thu, Jun 11, 12:10 AM'],
    ['2026-06-11T04:50:00Z', 'Wed, Jun 10, 11:50 PM'],
  ] as const) {
    demo.db.all('job-schedule-shifts').at(-1)?.set({ 'start-at': startAt });
    await passMinute();
    await networkIdle();
    expect(flashTexts(app)).toEqual([`The start of this shift was moved to ${told}.`]);
  }
});

test('a driver who gets a cancelled shift after all reads first that there is work', async () => {
  const passMinute = controlTimers();
  const { app, demo, networkIdle } = await startApp({
    as: 'driver',
    at: '/now?start-on=2026-06-20',
    prepare: ({ db }) => addWorkingShift(db, '2026-06-20T11:00:00Z'),
  });
  await card(/Test Strip/);
  await networkIdle();

  const [shift] = demo.db.all('tender-job-schedule-shifts').slice(-1);
  shift?.set({ 'cancelled-at': demo.db.calendar.now });
  await passMinute();
  await networkIdle();
  expect(flashTexts(app)).toEqual(['This shift was cancelled.']);

  const planned = shift?.one('job-schedule-shift');
  const again = demo.db.add('tender-job-schedule-shifts', {
    tender: shift?.one('tender'),
    'job-schedule-shift': demo.db.add('job-schedule-shifts', {
      job: planned?.one('job'),
      'start-at': planned?.get('start-at'),
    }),
    'seller-operations-contact': 5,
  });
  await passMinute();
  await networkIdle();
  expect(flashTexts(app)).toEqual([expect.stringMatching(/^A new shift/)]);
  const [first, second] = screen.getAllByRole('article', { name: /Test Strip/ });
  expect(first).not.toHaveTextContent('Do not report for it.');
  expect(second).toHaveTextContent('Do not report for it.');

  again.set({ 'cancelled-at': demo.db.calendar.now });
  await passMinute();
  await networkIdle();
  expect(flashTexts(app)).toEqual(['This shift was cancelled.']);
});

test('a job that goes on later says so neither to a driver who has handed in the hours, nor if it is put off', async () => {
  const passMinute = controlTimers();
  const { app, demo, networkIdle } = await startApp({ as: 'driver', at: '/now' });
  await card(/Collector Road/);
  await card(/Culvert Tie-in/);
  await networkIdle();

  const { db } = demo;
  const [later] = db.where('job-production-plans', {
    'job-name': 'Culvert Tie-in',
    'start-on': db.calendar.today,
  });
  const setOnHold = async (isOnHold: boolean) => {
    for (const plan of [livePlanOf(db), later]) plan?.set({ 'is-on-hold': isOnHold });
    await passMinute();
    await networkIdle();
  };
  await setOnHold(true);
  expect(flashTexts(app)).toEqual(['This job is on hold.', 'This job is on hold.']);

  db.add('time-cards', { 'tender-job-schedule-shift': liveShiftOf(db), status: 'submitted' });
  await passMinute();
  await setOnHold(false);
  expect(flashTexts(app)).toEqual(['This job goes on.']);

  await putOff(demo, later);
  await passMinute();
  await waitFor(() => expect(flashTexts(app)).toEqual([expect.stringContaining('Culvert Tie-in was moved')]));
});

test('a driver at work whose shift is cancelled reads whom to ask about the hours, and the number', async () => {
  const { user } = await startApp({
    as: 'driver',
    at: '/now',
    prepare: ({ db }) => liveShiftOf(db).set({ 'cancelled-at': db.calendar.now }),
  });
  const job = await card(/Collector Road/);
  await job.findByText(/^Call dispatch about .* your hours\.$/);

  // The customer has no dispatch number, so this shows the one of the driver's own company.
  await user.click(job.getByRole('button', { name: 'Details' }));
  await job.findByText('Dispatch');
});

test('a night driver who opens the phone after midnight reads that the shift was cancelled', async () => {
  await startApp({
    as: 'driver',
    at: '/now',
    now: new Date('2026-06-10T06:30:00Z'),
    prepare: ({ db }) =>
      addWorkingShift(db, '2026-06-10T02:00:00Z').shift.set({ 'cancelled-at': db.calendar.now }),
  });

  await (await card(/Test Strip/)).findByText('This shift was cancelled');
});

test('a driver who was replaced since the last poll does not check out for the next one', async () => {
  const { demo, user } = await startApp({ as: 'driver', at: '/now' });
  const job = await card(/Collector Road/);
  const shift = liveShiftOf(demo.db).set({ 'seller-operations-contact': 6 });

  await user.click(job.getByRole('button', { name: 'Check Out' }));
  await screen.findByText(/^This shift has another driver by now/);
  expect(shift.many('time-cards')).toEqual([]);
});

test('a page that is open overnight offers the new day', async () => {
  const passMinute = controlTimers();
  const { clock } = await startApp({ as: 'driver', at: '/now' });
  await card(/Collector Road/);
  expect(screen.queryByRole('button', { name: 'Today' })).toBeNull();

  clock.advance(DAY_MS);
  await passMinute();
  expect(await button('Today')).toBeVisible();
});

test.each([
  ['in the morning finds', 22, { isNewDay: true, isChoosing: false }],
  ['during the night’s shift does not find', 10, { isNewDay: false, isChoosing: false }],
  ['with a photo from the camera does not find', 22, { isNewDay: false, isChoosing: true }],
])('a driver who takes up the phone again %s the new day', async (_, hours, { isNewDay, isChoosing }) => {
  const { clock, page, networkIdle } = await startApp({
    as: 'driver',
    at: '/now',
    prepare: ({ db }) =>
      liveShiftOf(db)
        .one('job-schedule-shift')
        ?.set({ 'start-at': db.calendar.minutesAfter(-30) }),
  });
  await card(/Collector Road/);
  const shownDay = () => screen.getByRole('button', { name: /^\w{3}, \w{3} \d/ }).textContent;
  const evening = shownDay();

  const fileInput = document.querySelector('input[type=file]') as HTMLInputElement;
  if (isChoosing) fireEvent.click(fileInput);
  act(() => void (page.isHidden = true));
  clock.advance(hours * 60 * 60_000);
  act(() => void (page.isHidden = false));
  await networkIdle();
  expect(shownDay() !== evening).toBe(isNewDay);
});

test('a driver who looked ahead in the evening finds the new day on every morning after', async () => {
  const { clock, page, networkIdle } = await startApp({ as: 'driver', at: '/now' });
  await card(/Collector Road/);
  fireEvent.click(await button('Next day'));

  for (const _morning of [1, 2]) {
    await networkIdle();
    act(() => void (page.isHidden = true));
    clock.advance(DAY_MS);
    act(() => void (page.isHidden = false));
  }
  await networkIdle();
  expect(screen.queryByRole('button', { name: 'Today' })).toBeNull();
});

test('without tickets, or the code of a folded part, the rest of the day still works', async () => {
  const { user, demo } = await startApp({
    as: 'driver',
    at: '/now',
    prepare: ({ faults }) => faults.add({ path: '/v1/material-transactions', drop: true }),
  });
  expect((await card(/Collector Road/)).getByRole('button', { name: 'New Ticket' })).toBeVisible();

  demo.faults.clear();
  await user.click(
    within(
      (await screen.findAllByText('Tickets could not be loaded'))[0]?.closest('[role=alert]') ??
        document.body,
    ).getByRole('button', { name: /Try again/i }),
  );
  await (await card(/Collector Road/)).findByRole('region', { name: 'Tickets of the shift' });
});

test.each([
  ['is refused', { status: 403 }],
  ['breaks down', { status: 500 }],
  ['never answers', { until: new Promise(() => {}) }],
])(
  'the shifts of the day show although the server %s when asked for anything beside them',
  async (_, fault) => {
    const passMinute = controlTimers();
    await startApp({
      as: 'driver',
      at: '/now',
      prepare({ faults }) {
        const asides = [
          'shift-starts-before',
          '/v1/trucker-shift-sets',
          '/v1/material-transactions',
          '/v1/time-cards?',
        ];
        for (const path of asides) faults.add({ method: 'GET', path, ...fault });
      },
    });
    await passMinute();

    expect((await card(/Collector Road/)).getByRole('button', { name: 'New Ticket' })).toBeVisible();
  },
);

test.each([403, 500])(
  'the shift that a driver is on after midnight is not missing in silence while the server responds with %s to the search for it',
  async (status) => {
    const passMinute = controlTimers();
    const { user, demo, networkIdle } = await startApp({
      as: 'driver',
      at: '/now',
      now: new Date('2026-06-10T06:30:00Z'),
      prepare({ db, faults }) {
        for (const shift of db.where('tender-job-schedule-shifts', { 'seller-operations-contact': 5 }))
          shift.set({ 'seller-operations-contact': null });
        for (const startAt of ['2026-06-09T23:30:00Z', '2026-06-10T20:30:00Z'])
          assignDriver(addWorkingShift(db, startAt).shift, db.get('users', 5));
        faults.add({ method: 'GET', path: UNDER_WAY, status });
      },
    });
    const shown = () => screen.getAllByRole('article', { name: /Test Strip/ });

    await card(/Test Strip/);
    await screen.findByText(UNCHECKED);
    expect(shown()).toHaveLength(1);
    demo.faults.clear();
    await user.click(await button('Try again'));
    await waitFor(() => expect(shown()).toHaveLength(2));
    await networkIdle();
    expect(screen.queryByText(UNCHECKED)).toBeNull();
    // Each of the two days has its own time sheet and readings.
    const shownDays = within(screen.getByRole('region', { name: 'Driver day' }));
    for (const day of ['Tue, Jun 9', 'Wed, Jun 10']) expect(shownDays.getByText(day)).toBeVisible();

    // If a later search fails, the shifts that were found before stay.
    demo.faults.add({ method: 'GET', path: UNDER_WAY, status });
    await passMinute();
    await screen.findByText(UNCHECKED);
    expect(shown()).toHaveLength(2);
    demo.faults.clear();

    // If the search fails on a day without shifts, the page must not say "No shifts on this day".
    const later = demo.db.where('tender-job-schedule-shifts', { 'seller-operations-contact': 5 }).at(-1);
    later?.set({ 'seller-operations-contact': null });
    demo.faults.add({ method: 'GET', path: UNDER_WAY, status });
    await user.click(await button('Previous day'));
    await user.click(await button('Next day'));
    const retry = await button('Try again');
    expect(screen.queryByText('No shifts on this day')).toBeNull();
    demo.faults.clear();
    await user.click(retry);
    await card(/Test Strip/);
  },
);

test('a driver who has submitted the time card after midnight can still write the time sheet of that night', async () => {
  await startApp({
    as: 'driver',
    at: '/now',
    now: new Date('2026-06-10T08:30:00Z'),
    prepare({ db }) {
      for (const other of db.where('tender-job-schedule-shifts', { 'seller-operations-contact': 5 }))
        other.set({ 'seller-operations-contact': null });
      const { shift } = addWorkingShift(db, '2026-06-10T01:00:00Z');
      assignDriver(shift, db.get('users', 5));
      db.add('time-cards', { 'tender-job-schedule-shift': shift, status: 'submitted' });
    },
  });

  await button('Start Time Sheet');
});

test('a part whose code did not arrive says so in its own place, and can be fetched again', async () => {
  let isReachable = false;
  const load = () => (isReachable ? Promise.resolve(() => <p>Here</p>) : Promise.reject(new Error('lost')));
  const Part = onDemand(load);
  const { user, show } = await startPiece({
    provide: (app) => app.provide(FailureReporter, () => new ShownFailureReporter(app)),
  });
  show(
    <FailureViewContext value={ScreenFailure}>
      <p>Half a thought</p>
      <Part />
    </FailureViewContext>,
  );

  await screen.findByText(/could not be fetched/);
  expect(screen.getByText('Half a thought')).toBeVisible();
  isReachable = true;
  await user.click(screen.getByRole('button', { name: /Try again/i }));
  await screen.findByText('Here');
});

test("an administrator's choice of another driver shows nothing of the first while it loads", async () => {
  const { user, demo } = await startApp({
    as: 'driver',
    at: '/now',
    prepare: ({ db }) => db.get('users', 5).set({ 'is-admin': true }),
  });
  await card(/Collector Road/);

  const release = demo.faults.hold({ path: SHIFTS });
  const other = liveShiftOf(demo.db, 1).one('seller-operations-contact')?.text('name') ?? '';
  await user.type(await screen.findByRole('combobox', { name: 'Driver' }), other);
  await user.click(await screen.findByRole('option', { name: other }));
  await waitFor(() => expect(screen.queryByRole('article')).toBeNull());
  expect(screen.queryByText('No shifts on this day')).toBeNull();
  release();
  await card(/Collector Road/);
});

test('a driver whose shift is put off reads to when, on the phone that is open, on one that is opened later, and when the rain goes on', async () => {
  const passMinute = controlTimers();
  const { app, demo, clock, networkIdle, visit } = await startApp({ as: 'driver', at: '/now' });
  await card(/Culvert Tie-in/);
  await networkIdle();

  const { db } = demo;
  const plan = db.where('job-production-plans', {
    'job-name': 'Culvert Tie-in',
    'start-on': db.calendar.today,
  })[0];
  await putOff(demo, plan);
  await passMinute();

  const moved = /Culvert Tie-in was moved from Wed, Jun 10, .* to Thu, Jun 11, /;
  await waitFor(() => expect(flashTexts(app)).toEqual([expect.stringMatching(moved)]));
  expect(screen.queryByRole('article', { name: /Culvert Tie-in/ })).toBeNull();

  // In the evening, the office wants the driver earlier than it first said.
  plan?.one('job-schedule-shifts')?.set({ 'start-at': db.calendar.at(1, '05:13') });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByText(/was moved from Wed, Jun 10, .* to Thu, Jun 11, 5:13 AM/);

  await visit('/browse');
  act(() => app.use(FlashMessages).clearMessages());
  await visit('/now');
  expect(await screen.findByText(moved)).toBeVisible();

  clock.advance(86_400_000);
  for (const shift of plan?.many('job-schedule-shifts.tender-job-schedule-shifts') ?? [])
    db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': shift });
  await putOff(demo, plan);
  await visit('/browse');
  await visit('/now');
  const movedAgain =
    /Culvert Tie-in was moved from Thu, Jun 11, .* to Fri, Jun 12, .* Call dispatch about your load/;
  expect(await screen.findByText(movedAgain)).toBeVisible();

  const { plan: dayBefore } = addWorkingShift(db, db.calendar.at(0, '20:30'));
  dayBefore.set({ 'job-name': 'Culvert Tie-in' });
  await passMinute();
  await card(/Culvert Tie-in/);
  await waitFor(() => expect(screen.queryByText(movedAgain)).toBeNull());
});

test('of two jobs without a name, the one that stands does not pass for the one that was put off', async () => {
  const { demo, visit } = await startApp({ as: 'driver', at: '/browse' });
  const { db } = demo;
  const today = db.calendar.today;
  const [night] = db.where('job-production-plans', { 'job-name': 'Culvert Tie-in', 'start-on': today });
  for (const plan of [night, addWorkingShift(db, db.calendar.at(0, '12:00')).plan])
    plan?.set({ 'job-name': null });
  await putOff(demo, night);

  await visit('/now');
  expect(
    await screen.findByText(/^Your shift was moved from Wed, Jun 10, .* to Thu, Jun 11, /),
  ).toBeVisible();
});

test('an administrator who does not drive can look at a driver’s day', async () => {
  const { user, demo } = await startApp({ at: '/now' });
  const driver = liveShiftOf(demo.db).one('seller-operations-contact')?.text('name') ?? '';

  await user.type(await screen.findByRole('combobox', { name: 'Driver' }), driver);
  await user.click(await screen.findByRole('option', { name: driver }));
  await card(/Collector Road/);
});

test('a poll announces a new shift, a new comment, a moved site and another start once each, and keeps what is typed', async () => {
  const passMinute = controlTimers();
  const { app, user, demo, networkIdle } = await startApp({ as: 'driver', at: '/now' });
  await user.type(await screen.findByRole('textbox', { name: 'Comment' }), 'Half a tho');
  await networkIdle();
  expect(flashTexts(app)).toEqual([]);

  const { db } = demo;
  assignDriver(addWorkingShift(db, db.calendar.at(0, '20:30')).shift, db.get('users', 5));
  db.add('comments', {
    commentable: liveShiftOf(db).one('trucker-shift-set'),
    body: '<b>Call me</b>',
    'created-by': 2,
  });
  livePlanOf(db).one('job-production-plan-material-sites.material-site')?.set({ 'address-latitude': '41.5' });
  const later = db.calendar.minutesAfter(60, liveShiftOf(db).text('start-at'));
  liveShiftOf(db).one('job-schedule-shift')?.set({ 'start-at': later });
  await passMinute();

  await card(/Test Strip/);
  await networkIdle();
  expect(
    flashTexts(app)
      .filter((text) => /new shift|Call me/.test(text))
      .toSorted(),
  ).toEqual([
    expect.stringContaining('<b>Call me</b>'),
    expect.stringContaining('A new shift starting at 8:30 PM CDT has been added to your driver day.'),
  ]);
  expect(flashTexts(app).join()).toContain('Material sites of shift has been changed.');
  expect(flashTexts(app).join()).toMatch(/The start of this shift was moved to .*6:00 AM/);
  expect(screen.getAllByText('<b>Call me</b>')).toHaveLength(2);
  expect(screen.getByRole('textbox', { name: 'Comment' })).toHaveValue('Half a tho');

  await user.click(await button('Almost there'));
  await waitFor(() => expect(db.where('comments', { body: 'Almost there' })).toHaveLength(1));

  demo.faults.add({ path: SHIFTS, drop: true });
  await passMinute();
  expect(await screen.findByText('This may be out of date')).toBeVisible();
  expect(screen.getByRole('textbox', { name: 'Comment' })).toHaveValue('Half a tho');
});

test('a message of the office is announced again once it is corrected, and its notice goes when it is deleted', async () => {
  const passMinute = controlTimers();
  const { app, demo, user, networkIdle, visit } = await startApp({ as: 'driver', at: '/now' });
  await card(/Collector Road/);
  await networkIdle();
  const noticesNow = async () => {
    await passMinute();
    await networkIdle();
    return flashTexts(app);
  };

  const message = demo.db.add('comments', {
    commentable: liveShiftOf(demo.db).one('trucker-shift-set'),
    body: 'Come to gate 3',
    'created-by': 2,
  });
  expect(await noticesNow()).toEqual([expect.stringContaining('Come to gate 3')]);
  // On the next morning, yesterday's gate must not pass for today's.
  expect(screen.getByText(/ · Wed \d+:\d\d/)).toBeVisible();

  await user.click(await button('Reply'));
  await user.type(screen.getByRole('textbox', { name: 'Your reply' }), 'Ten min');
  message.set({ body: 'Come to gate 4' });
  expect(await noticesNow()).toEqual([expect.stringContaining('Come to gate 4')]);
  expect(screen.getByRole('textbox', { name: 'Your reply' })).toHaveValue('Ten min');

  act(() => app.use(FlashMessages).clearMessages());
  message.set({ body: 'Come to gate 5' });
  expect(await noticesNow()).toEqual([expect.stringContaining('Come to gate 5')]);

  await visit('/about');
  message.set({ body: 'Come to gate 6' });
  await visit('/now');
  await card(/Collector Road/);
  expect(await noticesNow()).toEqual([expect.stringContaining('Come to gate 6')]);

  message.remove();
  expect(await noticesNow()).toEqual([]);
});

test('a driver at the wheel hears a message of the office without touching the phone, but not while it is dark', async () => {
  const passMinute = controlTimers();
  const { app, demo, networkIdle } = await startApp({ as: 'driver', at: '/now' });
  await card(/Collector Road/);
  await networkIdle();
  app.use(IdleDetector).isUserIdle = true;

  const write = async (body: string) => {
    demo.db.add('comments', {
      commentable: liveShiftOf(demo.db).one('trucker-shift-set'),
      body,
      'created-by': 2,
    });
    await passMinute();
    await networkIdle();
    return flashTexts(app).join();
  };
  expect(await write('Turn around')).toContain('Turn around');

  act(() => void (app.use(Page).isHidden = true));
  expect(await write('The plant is up again')).not.toContain('up again');
});

test('a driver who opens the page is told first what the office has written since the last time, but not what is over', async () => {
  const answered: string[] = [];
  const { app, user } = await startApp({
    as: 'driver',
    at: '/now',
    provide: (each) => each.use(CommentsTracking).markSeen(answered),
    prepare({ db }) {
      const yesterday = db.add('trucker-shift-sets', {});
      addWorkingShift(db, db.calendar.at(-1, '07:00')).shift.set({ 'trucker-shift-set': yesterday });
      const write = (commentable: Row | undefined, body: string) =>
        db.add('comments', { commentable, body, 'created-by': 2 });

      const today = liveShiftOf(db).one('trucker-shift-set');
      const corrected = write(today, 'Bring 3 loads').set({ 'updated-at': db.calendar.minutesAfter(5) });
      answered.push(corrected.id, write(today, 'Thank you').id);
      write(today, 'Come to gate 3');
      write(yesterday, 'Turn around');
    },
  });
  const news = ['Bring 3 loads', 'Come to gate 3'];
  await waitFor(() => expect(flashTexts(app)).toEqual(expect.arrayContaining(news)));
  expect(flashTexts(app)).not.toContain('Thank you');

  // For example, to enter the hours of that day.
  await user.click(await button('Previous day'));
  await screen.findAllByText('Turn around');
  expect(flashTexts(app).join()).not.toContain('Turn around');
});

test('a driver who may be on the way is told when the office sends the truck to another plant first', async () => {
  const passMinute = controlTimers();
  const { app, demo, networkIdle } = await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      for (const event of liveShiftOf(db).many('service-events')) event.remove();
    },
  });
  await card(/Collector Road/);
  await networkIdle();

  const shift = liveShiftOf(demo.db).one('job-schedule-shift');
  const former = shift?.one('start-site');
  const other = demo.db.all('material-sites').find((site) => site !== former);
  for (const site of [other, former]) {
    shift?.set({ 'start-site': site });
    await passMinute();
    await networkIdle();

    expect(flashTexts(app)).toEqual([
      expect.stringContaining(`The start site of this shift is now ${site?.text('name')}.`),
    ]);
  }

  shift?.set({ 'start-site': other });
  livePlanOf(demo.db)
    .one('job-production-plan-material-sites.material-site')
    ?.set({ 'address-latitude': '41.5' });
  await passMinute();
  await networkIdle();
  expect(flashTexts(app).join()).toMatch(/^Material sites of shift has been changed(?!.*The start site)/);
});

test('a driver who may be on the way to the plant is told when the planner has chosen another mix', async () => {
  const passMinute = controlTimers();
  const { app, demo, networkIdle } = await startApp({ as: 'driver', at: '/now' });
  await card(/Collector Road/);
  await networkIdle();

  const [material] = livePlanOf(demo.db).many('job-production-plan-material-types');
  material?.set({ 'explicit-display-name': 'N70 Surface' });
  await passMinute();
  await networkIdle();

  expect(flashTexts(app)).toEqual([expect.stringMatching(/What to haul has changed: .*N70 Surface at /)]);
});

test('an answer that has been begun is not sent to another trucker who writes meanwhile', async () => {
  const passMinute = controlTimers();
  const { user, demo, networkIdle } = await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      const { shift } = addWorkingShift(db, db.calendar.at(0, '20:30'));
      assignDriver(shift, db.get('users', 5));
      shift.set({ 'trucker-shift-set': db.add('trucker-shift-sets') });
    },
  });
  const { db } = demo;
  const day = liveShiftOf(db).one('trucker-shift-set');
  await card(/Test Strip/);
  await user.type(await screen.findByRole('textbox', { name: 'Comment' }), 'Late');
  await networkIdle();

  db.add('comments', {
    commentable: db.all('trucker-shift-sets').at(-1),
    body: 'Are you coming?',
    'created-by': 2,
  });
  await passMinute();
  expect((await screen.findAllByText('Are you coming?')).length).toBeGreaterThan(0);
  await user.click(await button('Add Comment'));
  await waitFor(() => expect(db.where('comments', { body: 'Late' })[0]?.one('commentable')).toBe(day));
});

test('who drives for two truckers on one day sees to which of them a message goes, and chooses', async () => {
  const { user, demo } = await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      const { shift } = addWorkingShift(db, db.calendar.at(0, '20:30'));
      shift.one('tender')?.set({ seller: 'Trucker|2' });
      assignDriver(shift, db.get('users', 5));
    },
  });
  const { db } = demo;
  const to = within(await screen.findByRole('radiogroup', { name: 'To' }));
  expect(to.getByRole('radio', { name: 'Maldonado Trucking' })).toBeChecked();

  await user.click(to.getByRole('radio', { name: db.get('truckers', 2).text('company-name') }));
  await user.type(screen.getByRole('textbox', { name: 'Comment' }), 'Late');
  await user.click(await button('Add Comment'));
  await waitFor(() =>
    expect(db.where('comments', { body: 'Late' })[0]?.one('commentable.trucker')?.id).toBe('2'),
  );
});

test('the track of the shift under way is brought up to date while it is showing', async () => {
  const passMinute = controlTimers();
  const { user, demo, networkIdle } = await startApp({ as: 'driver', at: '/now' });
  await user.click(await button('Track of the Shift Under Way'));
  await screen.findByRole('region', { name: "The driver's track" }, { timeout: 30_000 });
  await networkIdle();

  const asked = demo.requests.length;
  await passMinute();
  await networkIdle();
  expect(demo.requests.slice(asked).some(({ address }) => address.includes('driver-movements'))).toBe(true);
});

test('a driver reads what dispatch has answered to a request for an incident, on the phone that is open', async () => {
  const passMinute = controlTimers();
  const { user, demo, networkIdle } = await startApp({ as: 'driver', at: '/now' });
  await user.click(await (await card(/Collector Road/)).findByRole('button', { name: 'Incidents' }));
  await screen.findByText(/Waited at the plant gate/);
  await networkIdle();

  const [request] = demo.db.where('incident-requests', { 'tender-job-schedule-shift': liveShiftOf(demo.db) });
  demo.db.add('comments', { commentable: request, body: 'Which gate was it?', 'created-by': 3 });
  await passMinute();
  await networkIdle();
  await screen.findByText(/Which gate was it/);
});

test('a time sheet that the office sends back opens again on the phone that is open, and says why', async () => {
  const passMinute = controlTimers();
  const { demo, networkIdle } = await startApp({
    as: 'driver',
    at: '/now',
    prepare: ({ db }) =>
      db.add('time-sheets', { subject: liveShiftOf(db).one('trucker-shift-set'), status: 'submitted' }),
  });
  const section = await button(/^Time Sheet/);
  await within(section).findByText('Submitted');
  expect(section).toHaveAttribute('aria-expanded', 'false');
  await networkIdle();

  const subject = liveShiftOf(demo.db).one('trucker-shift-set');
  const [sheet] = demo.db.where('time-sheets', { subject });
  sheet?.set({ status: 'rejected' });
  demo.db.add('time-sheet-status-changes', {
    'time-sheet': sheet,
    status: 'rejected',
    comment: 'Lunch is missing',
    'changed-at': demo.db.calendar.now,
  });
  for (let minute = 0; minute < 5; minute++) await passMinute();
  fireEvent.click(await button('Open Time Sheet'));
  await screen.findByText('Lunch is missing');
});

test('a time sheet whose hours were lost on a weak network is not submitted without them', async () => {
  const { demo, user } = await startApp({
    as: 'driver',
    at: '/now',
    prepare: ({ db }) => db.add('time-sheets', { subject: liveShiftOf(db).one('trucker-shift-set') }),
  });

  await user.click(await button('Submit'));
  await user.click(await button('Submit Time Sheet'));
  await screen.findByText(/^This time sheet has no hours yet/);
  expect(liveShiftOf(demo.db).one('trucker-shift-set.time-sheet')?.text('status')).toBe('editing');
});

test('a shift that was given to somebody else by mistake is no longer said to be lost once it is given back', async () => {
  const passMinute = controlTimers();
  const { app, demo, networkIdle } = await startApp({ as: 'driver', at: '/now' });
  await card(/Collector Road/);
  await networkIdle();

  for (const [driver, notice] of [
    [38, 'is no longer yours.'],
    [5, 'has been added to your driver day.'],
  ] as const) {
    liveShiftOf(demo.db).set({ 'seller-operations-contact': driver });
    await passMinute();
    await networkIdle();
    expect(flashTexts(app)).toEqual([expect.stringContaining(notice)]);
  }
});

test('a day whose shifts are taken away says so, keeps nothing of them, and asks for nothing with blank ids', async () => {
  const passMinute = controlTimers();
  const { app, demo, networkIdle } = await startApp({ as: 'driver', at: '/now' });
  await screen.findByText('Tractor Readings');
  await networkIdle();
  demo.db.add('comments', {
    commentable: liveShiftOf(demo.db).one('trucker-shift-set'),
    body: 'Come to the yard',
    'created-by': 2,
  });
  await passMinute();
  await networkIdle();

  for (const shift of demo.db.where('tender-job-schedule-shifts', {
    'seller-operations-contact': demo.db.get('users', 5),
  }))
    shift.set({ 'seller-operations-contact': null });
  await passMinute();
  await screen.findByText('No shifts on this day');
  await networkIdle();
  const [message, ...lost] = flashTexts(app);
  expect(message).toBe('Come to the yard');
  expect(lost).toHaveLength(3);
  expect(lost[0]).toContain('The shift starting on Wednesday at 5:00 AM CDT is no longer yours.');

  const asked = demo.requests.length;
  await passMinute();
  await networkIdle();
  expect(screen.queryByText('Tractor Readings')).toBeNull();
  expect(
    demo.requests
      .slice(asked)
      .filter(({ address }) =>
        /broadcast|comments|shift-sets|material-trans/.test(address.split('?')[0] ?? ''),
      ),
  ).toEqual([]);
});

test('a shift that is given to another driver stays while a ticket for it is being entered', async () => {
  const { app, demo } = await startServices({ as: 'driver' });
  const { calendar } = demo.db;
  const shift = liveShiftOf(demo.db);
  const day = new ActiveDay(app, { date: calendar.dayOf(shift.text('start-at')), driverId: '5' });
  const shown = () => day.value?.find(({ id }) => id === shift.id);
  const entries = day.entriesOf(await waitFor(() => shown() ?? Promise.reject(new Error('Not loaded'))));

  entries.touch('ticket', '');
  entries.follow('ticket', '123');
  const count = day.value?.length ?? 0;
  for (const each of demo.db.where('tender-job-schedule-shifts', { 'seller-operations-contact': 5 }))
    each.set({ 'seller-operations-contact': 4 });
  day.reloadDriverDay();
  await waitFor(() => expect(day.value).toHaveLength(1));
  expect(count).toBeGreaterThan(1);
  expect(shown()).toBeDefined();
  // The shift was given to another driver, so its driver day and messages no longer show.
  await waitFor(() => expect(day.driverDays).toEqual([]));

  entries.settle();
  day.reloadDriverDay();
  await waitFor(() => expect(day.value).toEqual([]));
  day.destroy();
});

test('a broadcast that was hidden no longer shows on the days of its drivers', async () => {
  const { app, demo } = await startServices({ as: 'driver' });
  const { db } = demo;
  for (const [message, isHidden] of Object.entries({ 'Use gate 1': true, 'Use gate 2': false }))
    db.add('job-production-plan-broadcast-messages', {
      'job-production-plan': livePlanOf(db),
      message,
      'is-hidden': isHidden,
    });

  const date = db.calendar.dayOf(liveShiftOf(db).text('start-at'));
  const day = new ActiveDay(app, { date, driverId: '5' });
  const shown = () => day.value && day.broadcastMessages.map(({ message }) => message);
  await waitFor(() => expect(shown()).toContain('Use gate 2'));
  expect(shown()).not.toContain('Use gate 1');
  day.destroy();
});

test("yesterday's broadcast does not read like one of today", async () => {
  await startApp({
    as: 'driver',
    at: '/now',
    prepare: ({ db }) =>
      db.add('job-production-plan-broadcast-messages', {
        'job-production-plan': livePlanOf(db),
        message: 'The plant is down',
        'created-at': db.calendar.at(-1, '12:00'),
      }),
  });
  const messages = await screen.findByRole('list', { name: 'Messages' });
  const entry = (await within(messages).findByText('The plant is down')).closest('li');
  expect(entry).toHaveTextContent('Tue, Jun 9');
});

test('stepping quickly ends on the right day without a notice, and a failed load offers a retry', async () => {
  const { app, user, demo } = await startApp({ as: 'driver', at: '/now' });
  await card(/Collector Road/);

  const release = demo.faults.hold({ path: SHIFTS });
  for (let step = 0; step < 3; step++) await user.click(await button('Previous day'));
  expect(screen.queryByRole('article')).toBeNull();
  release();
  expect((await card(/Driveway Wedges/)).getByRole('button', { name: 'Check Out' })).toBeVisible();
  expect(flashTexts(app)).toEqual([]);

  demo.faults.add({ path: SHIFTS, drop: true });
  await user.click(await button('Today'));
  const retry = await button(/Try again/i);
  expect(screen.queryByText('No shifts on this day')).toBeNull();
  demo.faults.clear();
  await user.click(retry);
  await card(/Collector Road/);
});

test('the reminder leads to the shift without a card, and lets go of it once the card is submitted', async () => {
  const { user } = await startApp({
    as: 'driver',
    at: '/now',
    prepare: ({ db }) => db.where('time-cards', { status: 'editing' }).forEach((each) => each.remove()),
  });
  const reminded = () => screen.queryByText(/Driveway Wedges/, { selector: 'li *' });

  await user.click(await button(/without a time card/));
  await user.click(
    within(reminded()?.closest('li') ?? document.body).getByRole('button', { name: 'Open Day' }),
  );
  await user.click((await card(/Driveway Wedges/)).getByRole('button', { name: 'Check Out' }));
  const form = within(await screen.findByRole('form', { name: 'Time card' }));
  await user.click(form.getByRole('button', { name: 'Create' }));

  await user.click(await button(/time cards? to submit/));
  expect(reminded()).toHaveTextContent('Driveway Wedges');
  await screen.findByText(/Enter when the work ended/);
  await user.click(await button('Submit Time Card'));
  await waitFor(() => expect(reminded()).toBeNull());
});

test('yesterday’s rejected ticket waits on today’s page until the driver has submitted it again', async () => {
  const { user } = await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      const { shift } = addWorkingShift(db, db.calendar.at(-1, '07:00'));
      assignDriver(shift, db.get('users', 5));
      db.add('time-cards', { 'tender-job-schedule-shift': shift, status: 'submitted' });
      // The plant's ticket of a load that went back. The driver has nothing to correct in it.
      addLiveTicket(db, 'rejected');
      for (const ticket of liveShiftOf(db).many('material-transactions')) {
        ticket.one('trip')?.set({ 'tender-job-schedule-shift': shift });
        db.add('file-attachments', { 'attached-to': ticket, 'file-name': 'ticket.jpg' });
      }
    },
  });

  await user.click(await button('1 ticket to submit'));
  const row = within(await screen.findByRole('list', { name: 'Tickets to submit' })).getByRole('listitem');
  expect(row).toHaveTextContent(/590112.*Rejected.*Tue/);

  await user.click(within(row).getByRole('button', { name: 'Open Day' }));
  await user.click((await card(/Test Strip/)).getByRole('button', { name: 'Correct' }));
  await user.click(await button('Submit Ticket'));
  await waitFor(() => expect(screen.queryByText('1 ticket to submit')).toBeNull());
});

test('a rejected time sheet of yesterday waits on today’s page, once for all shifts of that day', async () => {
  const { user } = await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      const shifts = ['07:00', '16:00'].map((time) => addWorkingShift(db, db.calendar.at(-1, time)).shift);
      for (const shift of shifts) assignDriver(shift, db.get('users', 5));
      db.add('time-sheet-line-items', {
        'time-sheet': db.add('time-sheets', {
          subject: shifts[0]?.one('trucker-shift-set'),
          status: 'rejected',
        }),
        'start-at': db.calendar.at(-1, '07:00'),
        'end-at': db.calendar.at(-1, '15:00'),
      });
    },
  });

  await user.click(await button('1 time sheet to submit'));
  await user.click(await button('Open Day'));
  await user.click(await button('Submit'));
  await user.click(await button('Submit Time Sheet'));
  await waitFor(() => expect(screen.queryByText('1 time sheet to submit')).toBeNull());
});

test('a driver whose office enters the time sheets is not asked to submit a rejected one', async () => {
  const { networkIdle } = await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      const { shift } = addWorkingShift(db, db.calendar.at(-1, '07:00'));
      assignDriver(shift, db.get('users', 5));
      db.add('time-sheets', { subject: shift.one('trucker-shift-set'), status: 'rejected' });
      db.get('truckers', 1).set({ 'is-expecting-trucker-shift-set-time-sheets': false });
    },
  });

  await button(/without a time card/);
  await networkIdle();
  expect(screen.queryByText('1 time sheet to submit')).toBeNull();
});

test('a card that is sent back, days ago or while the first page is open, waits there', async () => {
  const passMinute = controlTimers();
  const { user, demo } = await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      for (const status of ['rejected', 'submitted']) {
        const { shift } = addWorkingShift(db, db.calendar.at(-20, '07:00'));
        assignDriver(shift, db.get('users', 5));
        db.add('time-cards', { 'tender-job-schedule-shift': shift, status });
      }
    },
  });

  await user.click(await button(/time cards? to submit/));
  const list = within(await screen.findByRole('list', { name: 'Time cards to submit' }));
  expect(list.getByText(/Test Strip/).closest('li')).toHaveTextContent('Rejected');

  demo.db.all('time-cards').at(-1)?.set({ status: 'rejected' });
  for (let minute = 0; minute < 5; minute++) await passMinute();
  await waitFor(() => expect(list.getAllByText(/Test Strip/)).toHaveLength(2));
});

test.each([
  ['a night’s shift after midnight', 'America/Chicago', '06:30', '23:30'],
  ['a night’s shift that runs late', 'America/Chicago', '09:30', '00:00'],
  ['a shift soon after midnight, once its check-in is open', 'America/Chicago', '04:40', '05:30'],
  ['a shift that is yesterday’s at its site', 'America/New_York', '04:45', '04:30'],
  ['a shift that is tomorrow’s at its site', 'America/Los_Angeles', '05:45', '05:30'],
])('the first page shows %s', async (_, timeZoneId, now, start) => {
  const startAt = `2026-06-${start > '20' ? '09' : '10'}T${start}:00Z`;
  await startApp({
    as: 'driver',
    at: '/now',
    now: new Date(`2026-06-10T${now}:00Z`),
    provide: (app) => void Object.assign(app.use(Clock), { timeZoneId }),
    prepare: ({ db }) => assignDriver(addWorkingShift(db, startAt).shift, db.get('users', 5)),
  });

  expect((await card(/Test Strip/)).getByRole('button', { name: /New Ticket|Check In/ })).toBeVisible();
  expect(screen.queryByText(/Test Strip/, { selector: 'li *' })).toBeNull();
});

test('the shift that the driver is on comes before an earlier one whose time card is unfinished', async () => {
  await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      const { shift } = addWorkingShift(db, '2026-06-10T08:00:00Z');
      db.add('service-events', {
        'tender-job-schedule-shift': shift,
        kind: 'ready_to_work',
        'occurred-at': '2026-06-10T08:00:00Z',
      });
      db.add('time-cards', { 'tender-job-schedule-shift': shift, status: 'editing' });
    },
  });

  await card(/Test Strip/);
  const names = screen.getAllByRole('article').map((article) => article.getAttribute('aria-label'));
  expect(names.slice(0, 2)).toEqual([expect.stringContaining('Collector Road'), 'Test Strip']);
});

/** Gives the demo driver only two shifts: one that began at 6 AM, and one at 7 PM, half an hour from now. */
async function startBetweenShifts(isExpectingTimeCard: boolean) {
  const started = await startApp({
    as: 'driver',
    at: '/now',
    now: new Date('2026-06-10T23:30:00Z'),
    prepare({ db }) {
      for (const other of db.where('tender-job-schedule-shifts', { 'seller-operations-contact': 5 }))
        other.set({ 'seller-operations-contact': null });

      const values = { 'is-expecting-time-card': isExpectingTimeCard };
      const { shift } = addWorkingShift(db, '2026-06-10T11:00:00Z', values);
      db.add('service-events', {
        'tender-job-schedule-shift': shift,
        kind: 'ready_to_work',
        'occurred-at': '2026-06-10T11:00:00Z',
      });
      addWorkingShift(db, '2026-06-11T00:00:00Z');
    },
  });
  await screen.findAllByRole('article');

  return { ...started, firstCard: () => screen.getAllByRole('article')[0] };
}

test('a driver who has submitted the hours of one shift, and takes up the phone again, reads first what is next', async () => {
  const passMinute = controlTimers();
  const { demo, page, firstCard } = await startBetweenShifts(true);
  expect(firstCard()).toHaveTextContent('Check Out');

  const [event] = demo.db.all('service-events').slice(-1);
  demo.db.add('time-cards', {
    'tender-job-schedule-shift': event?.one('tender-job-schedule-shift'),
    status: 'submitted',
  });
  await passMinute();
  await waitFor(() => expect(firstCard()).toHaveTextContent('Nothing more to do for this job'));

  for (const isHidden of [true, false]) act(() => void (page.isHidden = isHidden));
  expect(firstCard()).toHaveTextContent('Check In');
});

test('a driver of whom no time card is expected reads first what is next once a shift is long over', async () => {
  const passMinute = controlTimers();
  const { demo, firstCard } = await startBetweenShifts(false);
  expect(firstCard()).toHaveTextContent(/7:00 PM.*Check In/);

  addWorkingShift(demo.db, '2026-06-10T23:45:00Z');
  await passMinute();
  await waitFor(() => expect(firstCard()).toHaveTextContent('6:45 PM'));
});

test('where inspections are expected, the driver asks for one, proves delivery and records it', async () => {
  const { app, user, demo } = await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      livePlanOf(db).set({ 'is-driver-expecting-material-transaction-inspection': true, developer: 1 });
      liveShiftOf(db).many('material-transactions').at(-1)?.set({ 'ticket-number': 'T-77' });
    },
  });
  const row = within(
    (await (await card(/Collector Road/)).findByText(/T-77/)).closest('li') ?? document.body,
  );
  const ticket = liveShiftOf(demo.db).many('material-transactions').at(-1);

  await user.click(await row.findByRole('button', { name: 'Request Inspection' }));
  expect(await screen.findByText('Waiting for the result…')).toBeVisible();
  expect(app.use(FlashMessages).queue.at(-1)?.data).toHaveProperty('inspectionLink', {
    to: 'browse.branches.show.developers.show.eticketing.show',
    params: { branch_id: '1', developer_id: '1', job_production_plan_id: livePlanOf(demo.db).id },
    query: { ticketNumber: 'T-77' },
  });

  await user.click(row.getByRole('button', { name: 'Record Inspection' }));
  const form = within(await screen.findByRole('dialog'));
  await user.click(form.getByRole('button', { name: 'Save' }));
  expect(await form.findByText('Add a photo of the signed ticket.')).toBeVisible();
  const picker = screen.getByRole('dialog').querySelector('input');
  if (picker) await user.upload(picker, new File(['signed'], 'signed.png', { type: 'image/png' }));
  await user.click(form.getByRole('button', { name: 'Save' }));
  expect(await screen.findByText('All tons accepted.')).toBeVisible();
  expect(demo.db.where('material-transaction-inspections', { 'material-transaction': ticket })).toHaveLength(
    1,
  );

  await user.click(screen.getAllByRole('button', { name: 'Add Proof Of Delivery' }).at(-1) ?? document.body);
  await user.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'Save' }));
  expect((await row.findAllByText(/^Unloaded at/)).length).toBeGreaterThan(0);
  // The driver can correct it at once.
  expect(row.getAllByRole('button', { name: 'Change Time' }).length).toBeGreaterThan(0);
});

test('the driver of a diverted load reads where and when it goes, and what they are told about it', async () => {
  const { demo } = await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      const ticket = liveShiftOf(db).many('material-transactions').at(-1);
      for (const row of ticket?.many('diversion') ?? []) row.remove();
      db.add('material-transaction-diversions', {
        broker: 1,
        'material-transaction': ticket,
        'new-job-site': db.add('job-sites', {
          name: 'Mill Race',
          customer: 1,
          'address-latitude': '41.76',
          'address-longitude': '-88.31',
        }),
        'new-delivery-date': db.calendar.day(1),
        'driver-instructions': 'Ask for the key at gate 3',
      });
    },
  });

  const told = await screen.findByText(/Ask for the key at gate 3/);
  expect(told).toHaveTextContent(`Mill Race on ${formatDay(demo.db.calendar.day(1), 'ddd, MMM D')}`);
  // The site is not among the places of the shift, so this link is the driver's only way to find it.
  within(told).getByRole('link', { name: 'Mill Race' });
});

test('a driver who adds a photo to a partly rejected load does not read that all of it was accepted', async () => {
  const { user } = await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      livePlanOf(db).set({ 'is-driver-expecting-material-transaction-inspection': true });
      for (const ticket of liveShiftOf(db).many('material-transactions'))
        db.add('material-transaction-inspection-rejections', {
          quantity: 5,
          'material-transaction-inspection': db.add('material-transaction-inspections', {
            'material-transaction': ticket,
          }),
        });
    },
  });

  const [add] = await screen.findAllByRole('button', { name: 'Add Photos' });
  await user.click(add ?? document.body);
  const dialog = await screen.findByRole('dialog');
  expect(dialog).toHaveTextContent('Add a photo of the signed ticket.');
  expect(dialog).not.toHaveTextContent(/accepted/);
});

test('a proof of delivery that is recorded offline shows at once, and is sent once', async () => {
  const { app, user, demo } = await startApp({
    as: 'driver',
    at: '/now',
    prepare: ({ db }) =>
      livePlanOf(db).set({ 'is-driver-expecting-material-transaction-inspection': true, developer: 1 }),
  });
  const [prove] = await screen.findAllByRole('button', { name: 'Add Proof Of Delivery' });
  const row = within(prove?.closest('li') ?? document.body);
  const countBefore = demo.db.all('site-events').length;
  act(() => app.use(Internet).changes.emit('OFFLINE'));

  await user.click(row.getByRole('button', { name: 'Add Proof Of Delivery' }));
  await user.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'Save' }));
  await row.findByText('Proof of delivery');
  expect(row.queryByRole('button', { name: 'Add Proof Of Delivery' })).toBeNull();

  demo.faults.add({ method: 'POST', path: '/v1/site-events', drop: 'response', times: 1 });
  act(() => app.use(Internet).changes.emit('ONLINE'));
  await user.click(await row.findByRole('button', { name: 'Send Now' }));
  await row.findByText(/^Unloaded at/);
  expect(demo.db.all('site-events')).toHaveLength(countBefore + 1);
});

test('the time of a delivery that a driver has recorded in the evening can be corrected to "9:45"', async () => {
  const { user, demo } = await startApp({
    as: 'driver',
    at: '/now',
    prepare({ db }) {
      const ticket = addLiveTicket(db, 'submitted', { 'transaction-at': db.calendar.at(0, '09:10') });
      db.add('site-events', {
        'material-transaction': ticket,
        'event-type': 'start_work',
        'event-kind': 'unload',
        'event-at': db.calendar.at(0, '18:10'),
      });
    },
  });
  const proof = demo.db.all('site-events').at(-1);
  const shift = await card(/Collector Road/);

  await user.click(await shift.findByRole('button', { name: 'Show All' }));
  await user.click(await shift.findByRole('button', { name: 'Change Time' }));
  await user.clear(await screen.findByLabelText('Unloaded at: time'));
  await user.keyboard('9:45{Enter}');
  await waitFor(() => expect(proof?.text('event-at')).toBe(demo.db.calendar.at(0, '09:45')));
});

test('the folded parts load when opened: the movement, the track, the incidents and the time sheet', async () => {
  const { user, demo } = await startApp({ as: 'driver', at: '/now' });

  await user.click((await card(/Collector Road/)).getByRole('button', { name: 'Incidents' }));
  await user.click(await button(/Day's Tickets/));
  await user.click(await button('Track of the Shift Under Way'));
  await user.click(await button(/^(Start|Open) Time Sheet/));

  expect(await screen.findByRole('region', { name: "The driver's track" })).toBeVisible();
  expect(await screen.findByRole('form', { name: 'Time sheet' })).toBeVisible();
  expect(screen.queryByRole('button', { name: 'Try Again' })).toBeNull();

  const sheet = within(await screen.findByRole('form', { name: 'Time sheet' }));
  await user.click(await sheet.findByRole('button', { name: 'Save' }));
  await waitFor(() =>
    expect(
      demo.db.where('time-sheets', { subject: liveShiftOf(demo.db).one('trucker-shift-set') }),
    ).toHaveLength(1),
  );
});
