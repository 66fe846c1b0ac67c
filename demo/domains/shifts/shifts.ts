import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { isAcceptedTenderStatus } from '@records/tenders/tender-statuses';
import { zoneOf } from '../plans/plan-times';

type TenderType = 'broker-tenders' | 'customer-tenders';

const WORKING_SHIFT = 'accepted-broker-tender-job-schedule-shift';

/** A planned shift's offers of one kind that are not cancelled, and whose tender's status passes the test. */
function offersOf(shift: Row | undefined, type: TenderType, isWanted: (status: string) => boolean): Row[] {
  return (shift?.many('tender-job-schedule-shifts') ?? []).filter((offer) => {
    const tender = offer.one('tender');
    return tender?.is(type) && isWanted(tender.text('status')) && !offer.get('cancelled-at');
  });
}

const rowAt = (path: string) => (row: Row) => row.one(path);
const fromPlannedShift = (key: string) => (offer: Row) => offer.one('job-schedule-shift')?.get(key);
const brokerTenderOf = (offer: Row) => offer.many('tender').find((tender) => tender.is('broker-tenders'));

const zoneOfShift = (shift: Row) => {
  const plan = shift.one('job.job-production-plan');
  return plan ? zoneOf(plan) : shift.db.calendar.zone;
};

export const jobScheduleShifts = resource('job-schedule-shifts', {
  declares: {
    relationships: [{ key: 'job-production-plan', target: 'job-production-plans', isMany: false }],
  },
  computed: {
    'job-production-plan': rowAt('job.job-production-plan'),
    'job-site': rowAt('job.job-site'),
    customer: rowAt('job.customer'),
    broker: rowAt('job.customer.broker'),
    'time-zone-id': zoneOfShift,
    'start-date': (shift) =>
      shift.get('start-at') ? shift.db.calendar.dayOf(shift.text('start-at'), zoneOfShift(shift)) : null,
    'start-site-type': (shift) => shift.one('start-site')?.reference.split('|')[0],

    'offered-broker-tender-job-schedule-shifts': (shift) =>
      offersOf(shift, 'broker-tenders', (status) => status === 'offered'),
    'accepted-customer-tender-job-schedule-shift': (shift) =>
      offersOf(shift, 'customer-tenders', isAcceptedTenderStatus)[0],
    [WORKING_SHIFT]: (shift) => offersOf(shift, 'broker-tenders', isAcceptedTenderStatus)[0],
    'accepted-trucker': rowAt(`${WORKING_SHIFT}.tender.seller`),
    'accepted-driver': rowAt(`${WORKING_SHIFT}.seller-operations-contact`),
    'accepted-trailer': rowAt(`${WORKING_SHIFT}.trailer`),
    'ready-to-work': rowAt(`${WORKING_SHIFT}.ready-to-work`),
    'time-card': rowAt(`${WORKING_SHIFT}.time-cards`),
  },
  meta: {
    job_production_plan_job_name: (shift) => shift.one('job-production-plan')?.get('job-name'),
    job_production_plan_job_number: (shift) => shift.one('job-production-plan')?.get('job-number'),
    accepted_shift_assignment: (shift) => ({
      trucker_company_name: shift.one('accepted-trucker')?.get('company-name'),
      driver_name: shift.one('accepted-driver')?.get('name'),
      trailer_number: shift.one('accepted-trailer')?.get('number'),
      tractor_number: shift.one(`${WORKING_SHIFT}.tractor`)?.get('number'),
      trailer_classification: shift.one('trailer-classification')?.get('name'),
    }),
  },
});

export const tenderJobScheduleShifts = resource('tender-job-schedule-shifts', {
  computed: {
    'start-at': fromPlannedShift('start-at'),
    'end-at': fromPlannedShift('end-at'),
    'time-zone-id': fromPlannedShift('time-zone-id'),
    'is-managed': fromPlannedShift('is-managed'),
    'tender-type': (offer) => (brokerTenderOf(offer) ? 'BrokerTender' : 'CustomerTender'),
    'broker-tender': brokerTenderOf,
    [WORKING_SHIFT]: rowAt(`job-schedule-shift.${WORKING_SHIFT}`),
    'accepted-trucker': rowAt('job-schedule-shift.accepted-trucker'),
    'ready-to-work': (offer) =>
      offer.many('service-events').find((event) => event.text('kind') === 'ready_to_work'),
    'implied-time-card-start-at': (offer) => {
      const checkIn = offer.one('ready-to-work');
      // A driver who comes early is paid from the start of the shift.
      return checkIn && [checkIn.text('occurred-at'), offer.text('start-at')].toSorted().at(-1);
    },
  },
});

export const shiftsOfPlans = resource('job-production-plans', {
  computed: {
    'job-schedule-shifts': (plan) => plan.many('jobs.job-schedule-shifts'),
    'tender-job-schedule-shifts': (plan) => plan.many('job-schedule-shifts.tender-job-schedule-shifts'),
  },
});
