import { COMPANY_TIME_ZONE } from '@demo/database/calendar';
import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { statusActions } from '@demo/engine/status-actions';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import { isEditableStatus } from '@records/time-cards/time-card-statuses';
import { calculateTotalMinutes } from '@records/time-cards/total-minutes';

/** Time cards and time sheets go through the same statuses. */
export const reviewActionsOf = (subject: string, { approvesFrom = ['submitted'] } = {}) =>
  statusActions({
    subject,
    history: `${subject}-status-changes`,
    actions: {
      [`${subject}-submissions`]: { from: ['editing', 'rejected'], to: 'submitted' },
      [`${subject}-unsubmissions`]: { from: ['submitted'], to: 'editing' },
      [`${subject}-rejections`]: { from: ['submitted'], to: 'rejected' },
      [`${subject}-approvals`]: { from: approvesFrom, to: 'approved' },
      [`${subject}-unapprovals`]: { from: ['approved'], to: 'submitted' },
    },
  });

export const timeCardActions = reviewActionsOf('time-card');

const ofShift = (path: string) => (card: Row) => card.one(`tender-job-schedule-shift.${path}`);
const instantOf = (card: Row, key: string) => (card.get(key) ? new Date(card.text(key)) : null);

const totalOf = (key: string) => (card: Row) =>
  roundTo(
    sumBy(card.many('service-type-unit-of-measure-quantities'), (line) => line.number(key)),
    2,
  );

/** The seeds have no travel minutes, so both sides count the same hours there. */
const hoursOf = (side: 'customer' | 'trucker') => (card: Row) => {
  const minutes = calculateTotalMinutes(
    {
      startAt: instantOf(card, 'start-at'),
      endAt: instantOf(card, 'end-at'),
      timeZoneId: COMPANY_TIME_ZONE,
      downMinutes: card.number('down-minutes'),
      [`${side}TravelMinutes`]: card.number(`${side}-travel-minutes`),
    },
    side,
  );

  return minutes && roundTo(minutes / 60, 2);
};

/** Whether a shift is to be billed. The shift's own choice wins over its plan's. */
export const expectedCards = resource('tender-job-schedule-shifts', {
  onUpdate(shift, _context, previous) {
    if ('explicit-is-expecting-time-card' in previous) expectCard(shift);
  },
});

export const expectedCardsOfPlans = resource('job-production-plans', {
  onUpdate(plan, _context, previous) {
    if ('are-shifts-expecting-time-cards' in previous)
      for (const shift of plan.many('job-schedule-shifts.tender-job-schedule-shifts')) expectCard(shift);
  },
});

function expectCard(shift: Row): void {
  const plan = shift.one('job-schedule-shift.job-production-plan');

  shift.set({
    'is-expecting-time-card':
      shift.get('explicit-is-expecting-time-card') ?? plan?.flag('are-shifts-expecting-time-cards') ?? true,
  });
}

export const timeCards = resource('time-cards', {
  required: ['tender-job-schedule-shift'],
  dependents: ['service-type-unit-of-measure-quantities', 'time-card-status-changes'],
  defaults: { status: 'editing', 'is-processed': true },
  computed: {
    'job-schedule-shift': ofShift('job-schedule-shift'),
    'accepted-customer-tender-job-schedule-shift': ofShift(
      'job-schedule-shift.accepted-customer-tender-job-schedule-shift',
    ),
    job: ofShift('job-schedule-shift.job'),
    'job-site': ofShift('job-schedule-shift.job-site'),
    'job-production-plan': ofShift('job-schedule-shift.job-production-plan'),
    customer: ofShift('job-schedule-shift.customer'),
    broker: ofShift('tender.buyer'),
    trucker: ofShift('tender.seller'),
    driver: ofShift('seller-operations-contact'),
    tractor: ofShift('tractor'),
    trailer: ofShift('trailer'),

    'address-time-zone-id': (card) =>
      card.one('tender-job-schedule-shift')?.text('time-zone-id') || card.db.calendar.zone,
    'total-hours': hoursOf('trucker'),
    'total-customer-hours': hoursOf('customer'),
    'customer-amount': totalOf('amount-customer'),
    'revenue-amount': totalOf('amount-customer'),
    'broker-amount': totalOf('amount-broker'),
    'cost-amount': totalOf('amount-broker'),
    'can-delete': (card) => isEditableStatus(card.text('status')),
  },
});

export const timeCardsOfPlans = resource('job-production-plans', {
  computed: { 'time-cards': (plan) => plan.many('tender-job-schedule-shifts.time-cards') },
});
