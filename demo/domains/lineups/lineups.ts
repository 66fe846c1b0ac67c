/*
 * Sets the rules that keep a lineup in step with its plans and shifts. A lineup gets its name on
 * creation, a change of trailer classification on a lineup shift is copied to the offers for the
 * same job shift, and a plan whose start day changes is taken off its lineup. The remaining rules
 * derive filters, flags and defaults from linked rows, and several of them turn on whether a
 * lineup shift already has a dispatch shift.
 */
import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { dayPartOf } from '@lib/dates/day-parts';
import { formatInZone } from '@lib/dates/format-in-zone';
import type { Zone } from '@lib/dates/zone';
import { capitalize } from '@lib/text/casing';

/**
 * Must accept exactly the form that `lineupName` builds, or a copied lineup would keep the date of
 * its original. The anchors matter: "Wed, Jun 10 Day" is replaced, while a typed name such as
 * "Wed, Jun 10 Day north" is kept.
 */
const DATED_NAME = /^\w{3}, \w{3} \d+ (Day|Night)$/;

/** "Wed, Jun 10 Day" */
function lineupName(startAt: string | Date, zone: Zone): string {
  // Both halves use the same zone, so that the date and the part of the day come from one local
  // clock.
  return `${formatInZone(startAt, 'ddd, MMM D', zone)} ${capitalize(dayPartOf(startAt, zone))}`;
}

export const lineups = resource('lineups', {
  required: ['customer', 'start-at-min', 'start-at-max'],
  filters: { broker: 'customer.broker' },
  dependents: ['lineup-job-production-plans', 'lineup-job-schedule-shifts', 'lineup-dispatches'],
  onCreate(lineup) {
    // A copied lineup has the name of the original, which may contain another date.
    if (!lineup.text('name') || DATED_NAME.test(lineup.text('name')))
      lineup.set({ name: lineupName(lineup.text('start-at-min'), lineup.db.calendar.zone) });
  },
});

/**
 * A single dispatch shift under any of the plan's job shifts is enough to make `is-deletable`
 * false.
 */
export const lineupPlans = resource('lineup-job-production-plans', {
  required: ['lineup', 'job-production-plan'],
  computed: {
    'is-deletable': (entry) =>
      entry.many('job-production-plan.job-schedule-shifts.lineup-job-schedule-shift.lineup-dispatch-shift')
        .length === 0,
  },
});

export const lineupShifts = resource('lineup-job-schedule-shifts', {
  required: ['lineup', 'job-schedule-shift'],
  computed: { 'has-lineup-dispatch-shift': (shift) => !!shift.one('lineup-dispatch-shift') },
  filters: {
    'without-lineup-dispatch-shift': (shift, { isTrue }) => !shift.one('lineup-dispatch-shift') === isTrue,
  },
  meta: { can_delete: (shift) => !shift.one('lineup-dispatch-shift') },
  // `in` tests for the key and not its value, so a classification that was empty before the update
  // is copied too.
  onUpdate(linedUp, _, previous) {
    if (!('trailer-classification' in previous)) return;

    for (const offer of linedUp.many('job-schedule-shift.tender-job-schedule-shifts'))
      offer.set({ 'lineup-trailer-classification': linedUp.one('trailer-classification') });
  },
});

/** Takes a plan and its shifts off their lineup when the plan moves to another day, because a lineup covers one day. */
export function leaveLineup(plan: Row): void {
  // Everything is collected before the first removal, because these rows are reached through one
  // another. Dispatch shifts go first, then the lineup shifts they point to, and the plan's own
  // link last.
  const linedUp = plan.many('job-schedule-shifts.lineup-job-schedule-shift');
  const dispatched = linedUp.flatMap((shift) => shift.many('lineup-dispatch-shift'));

  for (const row of [...dispatched, ...linedUp, ...plan.many('lineup-job-production-plan')]) row.remove();
}

export const lineupsOfPlans = resource('job-production-plans', {
  dependents: ['lineup-job-production-plan'],
  meta: {
    non_cancelled_job_schedule_shift_count: (plan) =>
      plan.many('job-schedule-shifts').filter((shift) => !shift.get('cancelled-at')).length,
  },
  filters: {
    'has-labor-requirements': (plan, { isTrue }) => plan.many('labor-requirements').length > 0 === isTrue,
  },
  computed: { 'lineup-job-production-plans': (plan) => plan.many('lineup-job-production-plan') },
  onUpdate(plan, _, previous) {
    // The values are compared as well, so saving a plan with an unchanged day leaves it on its
    // lineup.
    if ('start-on' in previous && previous['start-on'] !== plan.get('start-on')) leaveLineup(plan);
  },
});

export const lineupDefaults = resource('customers', {
  meta: {
    // `??` keeps a stored false, and a customer without a stored choice gets true.
    default_lineup_job_schedule_shift_is_brokered: (customer) =>
      customer.get('_brokers-lineup-shifts') ?? true,
  },
});

export const directTruckers = resource('customer-truckers', { filters: { broker: 'customer.broker' } });
