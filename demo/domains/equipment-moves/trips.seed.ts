import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { sortBy } from '@lib/lists/sort-by';
import { lineupWindow } from '@records/lineups/lineup-window';
import { crewChangesSeed } from '../crews/crew-changes.seed';
import { demoDriversWorkSeed } from '../driver-days/demo-drivers-work.seed';
import { driverPhonesSeed } from '../people/driver-phones.seed';
import { driversOf, membersOf } from '../people/members';
import { addSetting } from '../people/organizations.seed';
import { planInspectorsSeed } from '../plans/inspectors.seed';
import { projectsSeed } from '../projects/projects.seed';
import { addCustomerAgreement } from '../rates/rates.seed';
import { scopedRatesSeed } from '../rates/scoped-rates.seed';
import { assignDriver } from '../tenders/assignments';
import { addLine, timeCardsSeed } from '../time-cards/time-cards.seed';
import { tradingPartnersSeed } from '../trading-partners/trading-partners.seed';
import { cohortsSeed } from '../units/cohorts.seed';
import { addTrailer } from '../vehicles/vehicles.seed';
import { addMove, addTrip, stopsOf } from './add-trip';
import { addMovementPlan, tenderNow } from './movement-plans';

/** These seeds read every customer, plan or shift. They run first, so that the trips do not change their results. */
const EARLIER = [
  cohortsSeed,
  crewChangesSeed,
  demoDriversWorkSeed,
  driverPhonesSeed,
  planInspectorsSeed,
  projectsSeed,
  scopedRatesSeed,
  timeCardsSeed,
  tradingPartnersSeed,
];

const TRUCKER_ID = 2;
const LEAD_MINUTES = -180;

interface Crew {
  driver: Row | undefined;
  trailer: Row;
}

/** Adds trips of several days. The first was two days ago and has time cards, the last has only a drafted driver. */
export const tripsSeed = seed('equipment-trips', EARLIER, (tools) => {
  const { db, calendar } = tools;
  const broker = db.get('brokers', 1);
  const trucker = db.get('truckers', TRUCKER_ID);
  const [lowboy] = db.where('trailer-classifications', { abbreviation: 'lowboy' });

  db.add('material-types', { name: 'Equipment', 'display-name': 'Equipment' });

  const address = { latitude: '41.8931', longitude: '-88.2794' };
  const customer = addSetting(
    db.add('customers', {
      'company-name': 'Fox Valley Equipment Moves',
      broker,
      'is-active': true,
      'is-only-for-equipment-movement': true,
      'default-time-zone-id': calendar.zone,
      'default-operations-contact': membersOf(broker)[0],
      'created-at': calendar.at(-400, '09:00'),
    }),
  );
  addCustomerAgreement(customer, tools);
  db.add('job-sites', {
    name: 'Main Yard',
    customer,
    broker,
    address: '320 Quarry Road, Geneva, IL',
    'address-formatted': '320 Quarry Road, Geneva, IL',
    'address-latitude': address.latitude,
    'address-longitude': address.longitude,
    'address-time-zone-id': calendar.zone,
  });

  const crews = driversOf(trucker)
    .slice(-2)
    .map((driver): Crew => ({ driver, trailer: addTrailer(trucker, lowboy) }));
  const [first, second] = crews;
  if (!first || !second) return;

  complete(dispatch(tripOn(-2, 2), first));
  complete(dispatch(tripOn(-1, 1), second));
  completeStops(dispatch(tripOn(0, 1), first), 1);
  dispatch(tripOn(1, 1), second);
  dispatch(tripOn(2, 1), first, { isDraft: true });

  /** Adds a trip for the day's first heavy machines that have no move yet. A lowboy stays near its yard. */
  function tripOn(day: number, count: number): Row | undefined {
    const needs = db
      .where('job-production-plans', { 'start-on': calendar.day(day) })
      .filter(
        (plan) =>
          ['submitted', 'approved', 'complete'].includes(plan.text('status')) &&
          plan.one('broker') === broker &&
          plan.one('job-site')?.text('address-state-code') === 'IL',
      )
      .flatMap((plan) => plan.many('equipment-requirements'))
      .filter(
        (need) =>
          need.one('resource') &&
          need.text('calculated-mobilization-method') === 'lowboy' &&
          !need.one('inbound-movement-requirement'),
      )
      .slice(0, count);
    const moves = needs.map((need) =>
      addMove(need, calendar.minutesAfter(LEAD_MINUTES, need.text('start-at-effective'))),
    );

    return moves.length > 0 ? addTrip(moves) : undefined;
  }

  /** Gives the trip a driver and a trailer, and returns its working shift. */
  function dispatch(
    trip: Row | undefined,
    { driver, trailer }: Crew,
    { isDraft = false } = {},
  ): Row | undefined {
    if (!trip) return undefined;

    const plan = addMovementPlan(trip).set({ status: 'approved' });
    const [planned] = plan.many('job-schedule-shifts');
    if (!planned) return undefined;

    const lineup = lineupOf(plan);
    db.add('lineup-job-production-plans', { lineup, 'job-production-plan': plan });
    tenderNow(
      db.add('lineup-job-schedule-shifts', {
        lineup,
        trucker,
        'job-schedule-shift': planned,
        'trailer-classification': lowboy,
        'is-ready-to-dispatch': true,
      }),
    );

    const shift = planned.one('accepted-broker-tender-job-schedule-shift');
    if (isDraft) return shift?.set({ 'seller-operations-contact-draft': driver, 'trailer-draft': trailer });

    if (shift) assignDriver(shift.set({ trailer }), driver ?? null);
    return shift;
  }

  function lineupOf(plan: Row): Row {
    const { startAtMin, startAtMax } = lineupWindow(plan.text('start-on'), 'day', calendar.zone);
    const window = { 'start-at-min': startAtMin.toISOString(), 'start-at-max': startAtMax.toISOString() };

    return (
      db.where('lineups', { customer, ...window })[0] ??
      db.add('lineups', { customer, name: 'Equipment Movement', ...window })
    );
  }

  function completeStops(shift: Row | undefined, count = Infinity): void {
    const trip = shift?.one('job-schedule-shift.job-production-plan.equipment-movement-trip');

    for (const [index, stop] of (trip ? stopsOf(trip) : []).slice(0, count).entries()) {
      db.add('equipment-movement-stop-completions', {
        stop,
        'completed-at': calendar.minutesAfter(20 + index * 50, shift?.text('start-at')),
        latitude: stop.one('location')?.get('latitude'),
        longitude: stop.one('location')?.get('longitude'),
        'created-by': shift?.one('seller-operations-contact'),
      });
    }
  }

  function complete(shift: Row | undefined): void {
    if (!shift) return;
    completeStops(shift);
    shift.one('job-schedule-shift.job-production-plan')?.set({ status: 'complete' });

    const card = db.add('time-cards', {
      'tender-job-schedule-shift': shift,
      'broker-tender': shift.one('tender'),
      status: 'approved',
      'start-at': shift.text('start-at'),
      'end-at': shift.text('end-at'),
      'is-processed': true,
      'created-at': shift.text('end-at'),
    });
    const units = sortBy(card.many('job.service-type-unit-of-measures'), 'id');
    for (const unit of units) addLine(card, unit);
  }
});
