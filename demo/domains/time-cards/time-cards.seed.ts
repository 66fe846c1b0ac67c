import type { Row } from '@demo/database/row';
import { type SeedTools, seed } from '@demo/engine/seed';
import { roundTo } from '@lib/numbers/arithmetic';
import { agreedRate, priceOn } from '../rates/rates';
import { ratesSeed } from '../rates/rates.seed';
import { tonsOfTickets } from '../tickets/tickets';
import { ticketsSeed } from '../tickets/tickets.seed';
import { baseOf } from './pricing';

const FIRST_TICKET_NUMBER = 48_200;
const RECENT_STATUSES = ['editing', 'submitted', 'submitted', 'submitted', 'rejected', 'approved'];

/** Every shift worked before today has its card. The older ones are approved; the last two days' are on their way. */
export const timeCardsSeed = seed('time-cards', [ticketsSeed, ratesSeed], (tools) => {
  const { db, calendar, random } = tools;
  const worked = db
    .all('tender-job-schedule-shifts')
    .filter((shift) => shift.one('ready-to-work') && shift.text('end-at') < calendar.at(0));

  for (const [index, shift] of worked.entries()) {
    const isRecent = shift.text('start-at') > calendar.at(-2);
    const endAt = calendar.minutesAfter(random.integer(-2, 3) * 15, shift.text('end-at'));
    const card = db.add('time-cards', {
      'tender-job-schedule-shift': shift,
      'broker-tender': shift.one('tender'),
      status: isRecent ? random.pick(RECENT_STATUSES) : 'approved',
      'ticket-number': String(FIRST_TICKET_NUMBER + index),
      'start-at': shift.text('start-at'),
      'end-at': endAt,
      'down-minutes': random.pick([0, 0, 0, 15, 30]),
      'is-processed': true,
      'created-at': endAt,
    });

    for (const unit of card.many('job.service-type-unit-of-measures')) addLine(card, unit);
    addHistory(card, tools);
  }
});

function quantityOf(card: Row, unit: Row): number {
  const measure = unit.one('unit-of-measure')?.text('name');
  const tickets = card.many('tender-job-schedule-shift.material-transactions');
  if (measure === 'Hour') return card.number('total-hours');

  return measure === 'Ton' ? tonsOfTickets(tickets) : tickets.length;
}

export function addLine(card: Row, unit: Row): void {
  const quantity = quantityOf(card, unit);
  const day = card.db.calendar.dayOf(card.text('start-at'));
  const priced = (side: string, rate: Row | undefined) => {
    const price = rate && priceOn(rate, day);
    return {
      [`quantity-${side}`]: quantity,
      [`rate-amount-${side}`]: price,
      [`amount-${side}`]: roundTo(quantity * (price ?? 0), 2),
    };
  };

  const paid = agreedRate(card.one('broker'), card.one('trucker'), unit);

  card.db.add('service-type-unit-of-measure-quantities', {
    quantifies: card,
    'service-type-unit-of-measure': unit,
    quantity,
    'show-on-time-card': true,
    ...priced('customer', agreedRate(card.one('customer'), card.one('broker'), unit)),
    ...priced('broker', paid),
    ...baseOf(paid, paid && priceOn(paid, day), quantity),
  });
}

function addHistory(card: Row, { db, calendar }: SeedTools): void {
  const status = card.text('status');
  const addChange = (to: string, by: Row | undefined, minutesAfterEnd: number) =>
    db.add('time-card-status-changes', {
      'time-card': card,
      status: to,
      comment: to === 'rejected' ? 'The end time does not match the last ticket.' : null,
      'changed-by': by,
      'changed-at': calendar.minutesAfter(minutesAfterEnd, card.text('end-at')),
    });

  if (status === 'editing') return;

  addChange('submitted', card.one('driver'), 10);
  if (status === 'submitted') return;

  // The branch handles every other card only on the next morning.
  const nextMorning = calendar.minutesAfter(16 * 60, card.text('end-at'));
  const isLate = Number(card.id) % 2 === 0 && nextMorning < calendar.now;
  addChange(status, card.one('broker.default-operations-contact'), isLate ? 16 * 60 : 55);
}
