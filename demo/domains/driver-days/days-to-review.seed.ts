import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { tomorrowSeed } from '../lineups/tomorrow.seed';
import { addPerson } from '../people/add-person';
import { addMember, TITLES } from '../people/members';
import { praisesSeed } from '../praises/praises.seed';
import { copyAgreedRates } from '../rates/rates';
import { addLine, timeCardsSeed } from '../time-cards/time-cards.seed';
import { timeSheetsSeed } from '../time-sheets/time-sheets.seed';
import { addDriverShift } from './add-driver-shift';
import { demoDriversWorkSeed } from './demo-drivers-work.seed';

const TRUCKER_ID = 3;

/** Driver days that dispatch has to look into: hours counted twice, overtime, a night shift, and two doubtful check-ins. */
export const daysToReviewSeed = seed(
  'driver-days-to-review',
  [demoDriversWorkSeed, praisesSeed, timeCardsSeed, timeSheetsSeed, tomorrowSeed],
  ({ db, calendar }) => {
    const trucker = db.get('truckers', TRUCKER_ID);
    // New drivers, so that no other driver's day changes.
    const [first, second, third, fourth] = Array.from({ length: 4 }, () => {
      const driver = addPerson(db);
      addMember(trucker, driver, { title: TITLES.driver, 'drives-shift-type': 'any' });

      return driver;
    });
    const shiftOf = (
      driver: Row | undefined,
      name: string,
      startAt: string,
      hours: number,
      material = 'CA-6',
    ) => addDriverShift(db, { driver, trucker, name, startAt, minutes: hours * 60, material });

    const morning = shiftOf(first, 'Ramp Widening', calendar.at(-5, '06:00'), 8);
    const afternoon = shiftOf(first, 'Shoulder Stone', calendar.at(-5, '14:00'), 4, 'CA-6');
    for (const shift of [morning, afternoon]) shift.set({ 'hours-after-which-overtime-applies': 8 });
    checkIn(morning, -6);
    checkIn(afternoon, -2);
    addCard(morning, calendar.at(-5, '14:30'));
    addCard(afternoon, calendar.at(-5, '18:15'));

    checkIn(shiftOf(second, 'Overnight Grinding', calendar.at(-1, '20:00'), 10, 'Millings'), -10);
    checkIn(shiftOf(third, 'Curb Backfill', calendar.quarterAfter(-150), 8), 25);
    shiftOf(fourth, 'Sidewalk Stone', calendar.quarterAfter(-60), 8);
  },
);

function checkIn(shift: Row, minutesAfterStart: number): void {
  const { calendar } = shift.db;
  const occurredAt = calendar.minutesAfter(minutesAfterStart, shift.text('start-at'));
  if (occurredAt > calendar.now) return;

  shift.db.add('service-events', {
    'tender-job-schedule-shift': shift,
    'created-by': shift.one('seller-operations-contact'),
    kind: 'ready_to_work',
    'occurred-at': occurredAt,
    'created-at': occurredAt,
    'miles-to-start-site': 0.2,
    'via-gps': true,
  });
}

function addCard(shift: Row, endAt: string): void {
  const card = shift.db.add('time-cards', {
    'tender-job-schedule-shift': shift,
    'broker-tender': shift.one('tender'),
    status: 'submitted',
    'ticket-number': `N${shift.id}`,
    'start-at': shift.text('start-at'),
    'end-at': endAt,
    'is-processed': true,
    'created-at': endAt,
  });

  shift.many('job-schedule-shift.tender-job-schedule-shifts.tender').forEach(copyAgreedRates);
  for (const unit of card.many('job.service-type-unit-of-measures')) addLine(card, unit);
}
