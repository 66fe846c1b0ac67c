import type { Row } from '@demo/database/row';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { assignDriver } from '@demo/domains/tenders/assignments';
import { addHours, addMinutes, MS_PER_HOUR, startOfMinute } from '@lib/dates/instant';
import { UserZone } from '@platform/time/date-time-formatter';
import { cleanup, screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startPiece } from '@testing/start-piece';
import type { ServicesOptions } from '@testing/start-services';
import { expect, test, vi } from 'vitest';
import { CardEntry } from './card-entry';
import { jobSiteTimeDetails } from './job-site-time-details';
import { TimeCardForm } from './time-card-form';

const at = (time: string) => new Date(`2026-06-10T${time}:00Z`);

test('each stay on the job site shows once: as a match, beside a time that it meets, or alone', () => {
  const span = (start: string, end: string) => ({ startAt: at(start), endAt: at(end) });
  const [same, met, alone] = [span('08:00', '08:20'), span('09:00', '09:20'), span('10:00', '10:20')];
  const [late, touching] = [span('09:10', '09:30'), span('10:20', '10:30')];

  expect(jobSiteTimeDetails([late, touching, { ...same }], [same, met, alone])).toEqual(
    expect.arrayContaining([
      { model: same, sameJobSiteSegment: true },
      { model: late, sameJobSiteSegment: false, suggestedJobSiteTimeSegment: met },
      { model: touching, sameJobSiteSegment: false },
      { sameJobSiteSegment: false, suggestedJobSiteTimeSegment: alone },
    ]),
  );
  expect(jobSiteTimeDetails([same], [same])).toHaveLength(1);
});

test.each([
  ['days later', -3, '07:00', '06:30', '09:00', 150],
  ['the next morning', -1, '15:00', '14:30', '19:00', 270],
  ['after a night', -1, '21:00', '20:30', '05:00', 510],
  ['on the clock of a day shift', -1, '07:00', '6:30', '3:45', 555],
  ['on the clock of a night shift', -1, '19:00', '6:30', '3:45', 555],
])(
  'times that are typed without a date are those of the shift, when its card is entered %s',
  async (_, day, plannedStart, start, end, minutes) => {
    const { demo, store, show, user } = await startPiece();
    const startAt = demo.db.calendar.at(day, plannedStart);
    const { shift: row } = addWorkingShift(demo.db, startAt);
    const shift = await store.find('tender-job-schedule-shift', row.id);
    const card = await shift.newTimeCardTask.perform();
    card.startAt = null;

    show(<TimeCardForm timeCard={card} afterSave={() => {}} />);
    await user.type(await screen.findByRole('textbox', { name: 'Start: time' }), start);
    await user.type(screen.getByRole('textbox', { name: 'End: time' }), end);
    await user.tab();

    expect(card.startAt).toEqual(addMinutes(startAt, -30));
    expect(card.endAt).toEqual(addMinutes(startAt, minutes - 30));
  },
);

test.each([
  ['07:00', -1, '17:30', '7', '07:00'],
  ['20:00', 0, '06:00', '7:45', '19:45'],
])(
  'at work from %s, a start that follows from a check-in on day %i at %s is corrected to "%s", which is %s',
  async (startAt, day, time, typed, expected) => {
    const { demo, store, show, user } = await startPiece();
    const { calendar } = demo.db;
    const { shift: row } = addWorkingShift(demo.db, calendar.at(-1, startAt));
    demo.db.add('service-events', {
      'tender-job-schedule-shift': row,
      kind: 'ready_to_work',
      'occurred-at': calendar.at(day, time),
    });
    const shift = await store.find('tender-job-schedule-shift', row.id, { include: 'service-events' });
    const card = await shift.newTimeCardTask.perform();
    expect(card.startAt).toEqual(new Date(calendar.at(day, time)));

    show(<TimeCardForm timeCard={card} afterSave={() => {}} />);
    await user.clear(await screen.findByRole('textbox', { name: 'Start: time' }));
    await user.keyboard(`${typed}{Tab}`);
    expect(card.startAt).toEqual(new Date(calendar.at(-1, expected)));
  },
);

test('a card asks for the unit that the planner has added since another card of the job was opened', async () => {
  const { demo, store, show } = await startPiece({ as: 'trucker' });
  const { shift: row } = addWorkingShift(demo.db, demo.db.calendar.at(-1, '07:00'));
  const job = row.one('job-schedule-shift.job') as Row;
  await store.find('job', job.id, { include: 'service-type-unit-of-measures' });

  const [unit] = demo.db.where('service-type-unit-of-measures', { name: 'Transportation Held Hour' });
  demo.db.add('job-production-plan-service-type-unit-of-measures', {
    'job-production-plan': job.one('job-production-plan'),
    'service-type-unit-of-measure': unit,
  });
  const shift = await store.find('tender-job-schedule-shift', row.id);
  show(<TimeCardForm timeCard={await shift.newTimeCardTask.perform()} afterSave={() => {}} />);

  await screen.findByRole('textbox', { name: /Held/ });
});

test('a quantity that a colleague has entered since the page was opened gets no second line', async () => {
  const { demo, store, show } = await startPiece();
  const { shift } = addWorkingShift(demo.db, demo.db.calendar.at(-1, '07:00'));
  const row = demo.db.add('time-cards', { 'tender-job-schedule-shift': shift });
  const card = await store.find('time-card', row.id, { include: 'service-type-unit-of-measure-quantities' });

  const unit = shift.one('job-schedule-shift.job.service-type-unit-of-measures');
  const line = { quantifies: row, 'service-type-unit-of-measure': unit, quantity: 7.5 };
  demo.db.add('service-type-unit-of-measure-quantities', line);
  show(<TimeCardForm timeCard={card} afterSave={() => {}} />);

  await screen.findByRole('button', { name: 'Update' });
  expect(card.serviceTypeUnitOfMeasureQuantities.map(({ quantity }) => quantity)).toEqual([7.5]);
});

/** A saved card of a shift that began at 6:00 yesterday, in its form. */
async function editHours(hours: number, options?: ServicesOptions) {
  const piece = await startPiece(options);
  const { db } = piece.demo;
  const startAt = db.calendar.at(-1, '06:00');
  const { shift } = addWorkingShift(db, startAt);
  const card = db.add('time-cards', {
    'tender-job-schedule-shift': shift,
    'start-at': startAt,
    'end-at': addMinutes(startAt, hours * 60),
  });
  const line = db.add('service-type-unit-of-measure-quantities', {
    quantifies: card,
    'service-type-unit-of-measure': db.where('service-type-unit-of-measures', {
      name: 'Transportation Hour',
    })[0],
    quantity: hours,
  });
  const afterSave = vi.fn();
  piece.show(<TimeCardForm timeCard={await piece.store.find('time-card', card.id)} afterSave={afterSave} />);
  await screen.findByRole('button', { name: 'Update' });

  return { ...piece, line, afterSave };
}

test.each([
  ['shortened to 4.5 hours is saved', 16.5, '10:30', false],
  ['lengthened to 16 hours is asked about', 4.5, '22:00', true],
])('a card that is %s', async (_, hours, end, isAsked) => {
  const { user, line, afterSave } = await editHours(hours);

  const field = screen.getByRole('textbox', { name: 'End: time' });
  await user.clear(field);
  await user.type(field, `${end}{Enter}`);
  if (!isAsked) await user.click(screen.getAllByRole('radio', { name: 'AM' }).at(-1) ?? field);
  await user.click(screen.getByRole('button', { name: 'Update' }));

  if (isAsked) {
    await user.click(await screen.findByRole('checkbox', { name: 'These large quantities are right' }));
    expect(line.number('quantity')).toBe(hours);
    await user.click(screen.getByRole('button', { name: 'Update' }));
  }
  await waitFor(() => expect(afterSave).toHaveBeenCalled());
  expect(line.number('quantity')).toBe(isAsked ? 16 : 4.5);
});

test('the total stands on the clock on which the times are typed, whatever zone the user has chosen', async () => {
  class InLosAngeles extends UserZone {
    override get timeZoneId() {
      return 'America/Los_Angeles';
    }
  }
  await editHours(8, { provide: (app) => app.provide(UserZone, () => new InLosAngeles(app)) });

  expect(screen.getByText(/^Total:/)).toHaveTextContent('8h, 0min · 6:00 AM to 2:00 PM CDT');
});

test('a night card can be corrected although the server holds its end on the day of its start', async () => {
  const { user, line, afterSave } = await editHours(8 - 24);

  await user.type(screen.getByRole('textbox', { name: 'Down minutes' }), '30');
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(afterSave).toHaveBeenCalled());
  expect(line.one('quantifies')?.number('total-hours')).toBe(7.5);
});

test('a card that was approved while its form was open keeps what was approved', async () => {
  const { user, line } = await editHours(8);
  const card = line.one('quantifies')?.set({ status: 'approved' });

  await user.type(screen.getByRole('textbox', { name: 'Down minutes' }), '90');
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await screen.findByText('This time card was approved meanwhile, so it can no longer be changed.');
  expect(card?.number('down-minutes')).toBe(0);
});

test('whoever saves a card that was deleted while its form was open is told so', async () => {
  const { user, line } = await editHours(8);
  line.one('quantifies')?.remove();

  await user.type(screen.getByRole('textbox', { name: 'Down minutes' }), '90');
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText('Somebody else has deleted this meanwhile.');
});

test('hours that were those of the times follow them, and others stay as they were entered', async () => {
  const { app, store } = await startPiece();
  const units = await store.query('service-type-unit-of-measure', {
    include: 'service-type,unit-of-measure',
  });
  const timeCard = store.create('time-card', { startAt: at('08:00'), endAt: at('12:00') });
  const entry = new CardEntry(app, { timeCard });
  entry.lines = [4, 3].map((quantity) =>
    store.create('service-type-unit-of-measure-quantity', {
      quantity,
      quantifies: timeCard,
      serviceTypeUnitOfMeasure: units.find((unit) => unit.isTransportationHour),
    }),
  );
  entry.setUp();

  timeCard.endAt = null;
  timeCard.endAt = at('14:00');
  expect(entry.lines.map(({ quantity }) => quantity)).toEqual([6, 3]);
  entry.destroy();
});

test('a driver who checks out gets a card that ends now, and whose hours are those of its times', async () => {
  const { demo, store, show, user, clock } = await startPiece({ as: 'driver' });
  const startAt = addMinutes(startOfMinute(clock.now()), -240);
  const { shift: row } = addWorkingShift(demo.db, startAt.toISOString());
  const shift = await store.find('tender-job-schedule-shift', row.id);
  const card = await shift.newTimeCardTask.perform();

  expect(card.endAt).toEqual(addMinutes(startAt, 240));

  show(<TimeCardForm timeCard={card} afterSave={() => {}} />);
  expect(await screen.findByRole('textbox', { name: 'Transportation / Hour' })).toBeEnabled();
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await waitFor(() => expect(card.serviceTypeUnitOfMeasureQuantities[0]?.quantity).toBe(4));
});

test.each([
  ['3.5', [expect.stringMatching(/Enter breaks as down minutes\.$/)]],
  ['4', []],
])('a driver who enters %s hours for 4 is told if the server does not count them', async (typed, told) => {
  const { app, demo, store, show, user, clock } = await startPiece({ as: 'driver' });
  const startAt = addMinutes(startOfMinute(clock.now()), -240);
  const { shift: row } = addWorkingShift(demo.db, startAt.toISOString());
  const shift = await store.find('tender-job-schedule-shift', row.id);
  const afterSave = vi.fn();

  show(<TimeCardForm timeCard={await shift.newTimeCardTask.perform()} afterSave={afterSave} />);
  await user.type(await screen.findByRole('textbox', { name: 'Transportation / Hour' }), typed);
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await waitFor(() => expect(afterSave).toHaveBeenCalled());
  expect(flashTexts(app)).toEqual(told);
});

test('hours that were entered for one driver are not saved for the next one', async () => {
  const { demo, store, show, user } = await startPiece({ as: 'driver' });
  const { shift: row } = addWorkingShift(demo.db, demo.db.calendar.at(0, '05:00'));
  const shift = await store.find('tender-job-schedule-shift', row.id);
  show(<TimeCardForm timeCard={await shift.newTimeCardTask.perform()} afterSave={() => {}} />);
  await screen.findByRole('textbox', { name: 'Transportation / Hour' });

  assignDriver(row, demo.db.get('users', 6));
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await screen.findByText(/^The shift has another driver by now/);
  expect(row.many('time-cards')).toEqual([]);
});

test.each([
  ['ends where the next one begins, also if that is for another trucker', 8, true],
  ['has no end yet, if the next one begins hours after the planned end', 1, false],
])("a driver's card %s", async (_, plannedHours, endsThere) => {
  const { demo, store, clock } = await startPiece({ as: 'driver' });
  const { db } = demo;
  const startAt = addHours(startOfMinute(clock.now()), -4);
  clock.advance(3 * MS_PER_HOUR);
  const nextAt = addHours(startAt, 6);
  const { shift: row } = addWorkingShift(db, startAt.toISOString());
  row.one('job-schedule-shift')?.set({ 'end-at': addHours(startAt, plannedHours).toISOString() });
  const { shift: next } = addWorkingShift(db, nextAt.toISOString());
  next.one('tender')?.set({ seller: 'Trucker|2' });
  for (const each of [row, next]) assignDriver(each, db.get('users', 5));
  const shift = await store.find('tender-job-schedule-shift', row.id);

  db.add('service-events', {
    'tender-job-schedule-shift': next,
    kind: 'ready_to_work',
    'occurred-at': nextAt.toISOString(),
  });
  expect((await shift.newTimeCardTask.perform()).endAt ?? null).toEqual(endsThere ? nextAt : null);
});

test("a driver's card does not end at its own check-in, if that came late and after the shift was loaded", async () => {
  const { demo, store, clock } = await startPiece({ as: 'driver' });
  const { db } = demo;
  const now = startOfMinute(clock.now());
  const { shift: row } = addWorkingShift(db, addMinutes(now, -240).toISOString());
  assignDriver(row, db.get('users', 5));
  const shift = await store.find('tender-job-schedule-shift', row.id);

  db.add('service-events', {
    'tender-job-schedule-shift': row,
    kind: 'ready_to_work',
    'occurred-at': addMinutes(now, -230).toISOString(),
  });
  expect((await shift.newTimeCardTask.perform()).endAt).toEqual(now);
});

test('a new card whose line is refused is not created twice, and an abandoned form leaves no lines', async () => {
  const { demo, store, show, user } = await startPiece();
  const { shift: row, plan } = addWorkingShift(demo.db, demo.db.calendar.at(-1, '07:00'));
  demo.db.add('job-production-plan-service-type-unit-of-measures', {
    'job-production-plan': plan,
    'service-type-unit-of-measure': demo.db.where('service-type-unit-of-measures', {
      name: 'Transportation Ton',
    })[0],
  });
  const shift = await store.find('tender-job-schedule-shift', row.id);
  const saved: string[] = [];

  show(
    <TimeCardForm timeCard={await shift.newTimeCardTask.perform()} afterSave={({ id }) => saved.push(id)} />,
  );
  await user.type(await screen.findByRole('textbox', { name: 'Transportation / Ton' }), '42');
  demo.faults.add({
    method: 'POST',
    path: '/v1/service-type-unit-of-measure-quantities',
    status: 422,
    detail: 'Too heavy',
    times: 1,
  });
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await screen.findByText('Too heavy');
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(saved).toEqual(row.many('time-cards').map(({ id }) => id)));
  expect(
    row
      .many('time-cards.service-type-unit-of-measure-quantities')
      .map((line) => line.number('quantity'))
      .filter(Boolean),
  ).toEqual([42]);

  cleanup();
  show(<TimeCardForm timeCard={await shift.newTimeCardTask.perform()} afterSave={() => {}} />);
  await screen.findByRole('button', { name: 'Create' });
  cleanup();
  await waitFor(() =>
    expect(store.peekAll('service-type-unit-of-measure-quantity').filter(({ isNew }) => isNew)).toEqual([]),
  );
});

test('a shift gets one time card, although its driver and the office enter one at the same time', async () => {
  const { demo, store, show, user } = await startPiece();
  const { shift: row } = addWorkingShift(demo.db, demo.db.calendar.at(-1, '07:00'));
  const shift = await store.find('tender-job-schedule-shift', row.id);
  const afterSave = vi.fn();
  show(<TimeCardForm timeCard={await shift.newTimeCardTask.perform()} afterSave={afterSave} />);
  const create = await screen.findByRole('button', { name: 'Create' });

  // If the first response is lost, the second try must recognize the user's own card.
  demo.faults.add({ method: 'POST', path: '/v1/time-cards', drop: 'response', times: 1 });
  await user.click(create);
  await screen.findByRole('alert');
  // With other entries, it would not.
  await user.type(screen.getByLabelText('Down minutes'), '15');
  await user.click(create);
  expect(await screen.findByText(/This shift has a time card by now/)).toBeVisible();
  await user.clear(screen.getByLabelText('Down minutes'));
  await user.click(create);
  await waitFor(() => expect(afterSave).toHaveBeenCalled());
  expect(row.many('time-cards')).toHaveLength(1);

  cleanup();
  const { shift: other } = addWorkingShift(demo.db, demo.db.calendar.at(-2, '07:00'));
  const late = await store.find('tender-job-schedule-shift', other.id);
  show(<TimeCardForm timeCard={await late.newTimeCardTask.perform()} afterSave={() => {}} />);
  await screen.findByRole('button', { name: 'Create' });
  demo.faults.add({ method: 'POST', path: '/v1/time-cards', drop: true, times: 1 });
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await screen.findByRole('alert');
  demo.db.add('time-cards', { 'tender-job-schedule-shift': other });
  await user.click(screen.getByRole('button', { name: 'Create' }));

  expect(await screen.findByText(/This shift has a time card by now/)).toBeVisible();
  expect(other.many('time-cards')).toHaveLength(1);
});
