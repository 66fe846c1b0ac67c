import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { statusActions } from '@demo/engine/status-actions';
import { containsText } from '@lib/text/search';
import { assignDriver } from './assignments';
import { cancelTenderShift } from './cancellations';
import { touch } from './touch';

const SHIFTS = 'tender-job-schedule-shifts';
const PLANNED = `${SHIFTS}.job-schedule-shift`;

export const tenders = resource('tenders', {
  filters: {
    broker: (tender, { names }) =>
      names(
        [tender.one('buyer'), tender.one('seller')].flatMap((party) => (party?.is('brokers') ? party : [])),
      ),
    'start-at': `${SHIFTS}.start-at`,
    'job-site': 'job.job-site',
    'material-site': 'job.material-sites',
    'material-type': 'job.material-types',
    'trailer-classification': `${PLANNED}.trailer-classification`,
    'business-unit': 'job.job-production-plan.business-unit',
    'is-managed': `${SHIFTS}.is-managed`,
    'has-flexible-shifts': (tender, { isTrue }) =>
      tender.many(PLANNED).some((shift) => shift.flag('is-flexible')) === isTrue,
    'job-name-or-number': (tender, { text }) =>
      ['job-name', 'job-number'].some((key) =>
        containsText(tender.one('job.job-production-plan')?.text(key), text),
      ),
  },
});

/** Gives the shift to the driver whom the lineup names, once the lineup's trucker has accepted it. */
export function assignLineupDriver(offer: Row): void {
  const linedUp = offer.one('job-schedule-shift.lineup-job-schedule-shift');
  const driver = linedUp?.one('driver');
  if (!driver || offer.get('cancelled-at') || offer.one('seller-operations-contact')) return;

  if (linedUp?.one('trucker') === offer.one('tender.seller')) assignDriver(offer, driver);
}

function handBack(offer: Row): void {
  if (offer.one('time-cards')) throw invalid('A tender with a time card cannot be returned.');
  assignDriver(offer, null);
}

const forEachShift = (effect?: (offer: Row) => void) => (tender: Row) => {
  for (const offer of tender.many(SHIFTS)) {
    effect?.(offer);
    touch(offer);
  }
};

export const tenderActions = statusActions({
  subject: 'tender',
  history: 'tender-status-changes',
  actions: {
    'tender-offers': { from: ['editing'], to: 'offered', effect: forEachShift() },
    'tender-acceptances': { from: ['offered'], to: 'accepted', effect: forEachShift(assignLineupDriver) },
    'tender-rejections': { from: ['offered'], to: 'rejected', effect: forEachShift() },
    'tender-returns': { from: ['accepted', 'sourced'], to: 'returned', effect: forEachShift(handBack) },
    'tender-cancellations': {
      from: ['editing', 'offered', 'accepted', 'sourced'],
      to: 'cancelled',
      effect: forEachShift(cancelTenderShift),
    },
  },
});
