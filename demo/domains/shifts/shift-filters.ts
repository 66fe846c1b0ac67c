import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { isValidIsoDate } from '@lib/dates/day';
import { containsText } from '@lib/text/search';

const WORKING_SHIFT = 'accepted-broker-tender-job-schedule-shift';

/** Returns the shift that the trucker works. Only that shift has time cards, not the customer's. */
const workingShiftOf = (shift: Row) => (shift.one('broker-tender') ? shift : shift.one(WORKING_SHIFT));

const cardsOf = (shift: Row) => workingShiftOf(shift)?.many('time-cards') ?? [];
const dayOf = (shift: Row) => shift.db.calendar.dayOf(shift.text('start-at'));
const startOf = (shift: Row) => Date.parse(shift.text('start-at'));

export const shiftFilters = resource('tender-job-schedule-shifts', {
  filters: {
    cancelled: (shift, { isTrue }) => Boolean(shift.get('cancelled-at')) === isTrue,
    'related-tender-status': (shift, { list }) => list.includes(shift.one('tender')?.text('status') ?? ''),

    // A date without a time leaves out that whole day.
    'shift-starts-after': (shift, { text }) =>
      isValidIsoDate(text) ? dayOf(shift) > text : startOf(shift) >= Date.parse(text),
    'shift-starts-before': (shift, { text }) =>
      isValidIsoDate(text) ? dayOf(shift) < text : startOf(shift) <= Date.parse(text),
    'start-date': 'job-schedule-shift.start-date',

    customer: 'job-schedule-shift.customer',
    trucker: (shift, { names }) => names(shift.one('broker-tender.seller')),
    job: 'job-schedule-shift.job',
    'with-job-production-plan': (shift, { isTrue }) =>
      Boolean(shift.one('job-schedule-shift.job-production-plan')) === isTrue,
    'without-seller-operations-contact': (shift, { isTrue }) =>
      !shift.one('seller-operations-contact') === isTrue,
    'trailer-id': (shift, { names }) => names(workingShiftOf(shift)?.one('trailer')),
    'tractor-id': (shift, { names }) => names(workingShiftOf(shift)?.one('tractor')),

    'on-time-card': (shift, { isTrue }) => cardsOf(shift).length > 0 === isTrue,
    'time-card-status': (shift, { text, list }) =>
      cardsOf(shift).some((card) =>
        text === 'not-approved' ? card.text('status') !== 'approved' : list.includes(card.text('status')),
      ),
    'time-card-ticket-number': (shift, { text }) =>
      cardsOf(shift).some((card) => card.text('ticket-number') === text),
  },
});

export const driversOfShifts = resource('users', {
  filters: {
    'driven-for-trucker': (user, { names }, { db }) =>
      db
        .where('tender-job-schedule-shifts', { 'seller-operations-contact': user })
        .some((shift) => names(shift.one('tender.seller'))),
  },
});

export const tractorSearch = resource('tractors', {
  filters: { 'number-like': (tractor, { text }) => containsText(tractor.text('number'), text) },
});
