import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { minutesBetween } from '@lib/dates/instant';

const EXPECTATIONS = ['expected-material-transaction-count', 'expected-material-transaction-tons'];
const KEPT_BY_A_SPLIT = [
  'dispatch-instructions',
  'is-managed',
  'is-planned-productive',
  'suppress-automated-shift-feedback',
];

const TERMS_OF_AN_OFFER = [
  'is-expecting-time-card',
  'is-expecting-material-transactions',
  'trucker-can-create-material-transactions',
];

export const plannedShifts = resource('job-schedule-shifts', {
  declares: {
    relationships: [{ key: 'job-production-plans-via-job', target: 'job-production-plans', isMany: true }],
  },
  computed: { 'job-production-plans-via-job': (shift) => shift.many('job.job-production-plan') },
  defaults: { 'is-managed': true },
  required: ['job'],
  dependents: ['tender-job-schedule-shifts', 'lineup-job-schedule-shift'],
  onUpdate(shift, _context, previous) {
    const cancelledAt = shift.get('cancelled-at');
    if (!('cancelled-at' in previous) || !cancelledAt) return;

    for (const offer of liveOffersOf(shift)) offer.set({ 'cancelled-at': cancelledAt });
  },
});

export const cancelledOffers = resource('tender-job-schedule-shifts', {
  onUpdate(offer, _context, previous) {
    if ('cancelled-at' in previous && offer.one('job-schedule-shift.time-card'))
      throw invalid('A shift with a time card cannot be cancelled.');
  },
});

export const startAtChanges = resource('job-schedule-shift-start-at-changes', {
  required: ['job-schedule-shift', 'new-start-at'],
  onCreate(change) {
    const shift = change.one('job-schedule-shift');
    shift?.set(timesFrom(change.text('new-start-at'), shift));
  },
});

export const startSiteChanges = resource('job-schedule-shift-start-site-changes', {
  required: ['job-schedule-shift', 'new-start-site'],
  onCreate(change) {
    change.one('job-schedule-shift')?.set({ 'start-site': change.one('new-start-site') });
  },
});

export const splits = resource('job-schedule-shift-splits', {
  required: ['job-schedule-shift'],
  onCreate(split) {
    const shift = split.one('job-schedule-shift');
    if (!shift) return;

    const [startAt, endAt] = [split.text('new-start-at') || shift.text('start-at'), shift.text('end-at')];
    const twin = split.db.add('job-schedule-shifts', {
      ...timesFrom(startAt, shift),
      // If the shift is under way, the new part ends when the shift ends.
      ...(Date.parse(startAt) < Date.parse(endAt) && { 'end-at': endAt }),
      ...Object.fromEntries(KEPT_BY_A_SPLIT.map((key) => [key, shift.get(key)])),
      job: shift.one('job'),
      'start-site': shift.one('start-site'),
      'trailer-classification': shift.one('trailer-classification'),
    });

    for (const key of EXPECTATIONS) {
      twin.set({ [key]: split.get(key) });
      if (shift.number(key)) shift.set({ [key]: Math.max(0, shift.number(key) - split.number(key)) });
    }

    for (const offer of liveOffersOf(shift)) {
      split.db.add('tender-job-schedule-shifts', {
        ...Object.fromEntries(TERMS_OF_AN_OFFER.map((key) => [key, offer.get(key)])),
        'lineup-trailer-classification': offer.one('lineup-trailer-classification'),
        tender: offer.one('tender'),
        'job-schedule-shift': twin,
      });
    }

    split.set({ 'new-job-schedule-shift': twin });
  },
});

function liveOffersOf(shift: Row): Row[] {
  return shift.many('tender-job-schedule-shifts').filter((offer) => !offer.get('cancelled-at'));
}

/** Returns a new start, and the end that keeps the shift as long as it was. */
function timesFrom(startAt: string, shift: Row) {
  const end = shift.text('end-at');
  const minutes = end && minutesBetween(shift.text('start-at'), end);

  return { 'start-at': startAt, 'end-at': minutes ? shift.db.calendar.minutesAfter(minutes, startAt) : null };
}
