import type { Row } from '@demo/database/row';
import { groupToMap } from '@lib/lists/group-by';
import { countOf } from '@lib/text/pluralize';
import { copyAgreedRates } from '../rates/rates';
import { addTender } from '../tenders/add-tender';

const LIVE_TENDER_STATUSES = new Set(['editing', 'offered', 'accepted', 'sourced']);

/** Gives a new dispatch those of its lineup's shifts that are ready and that no dispatch has taken. */
export function takeReadyShifts(dispatch: Row): void {
  for (const shift of dispatch.many('lineup.lineup-job-schedule-shifts')) {
    if (!shift.flag('is-ready-to-dispatch') || shift.one('lineup-dispatch-shift')) continue;

    dispatch.db.add('lineup-dispatch-shifts', {
      'lineup-dispatch': dispatch,
      'lineup-job-schedule-shift': shift,
    });
  }
}

/** Makes the tenders that the dispatch's ready shifts still lack, so it can be run again after a failure or a refusal. */
export function fulfill(dispatch: Row): void {
  const shifts = dispatch
    .many('lineup-dispatch-shifts.lineup-job-schedule-shift')
    .filter((linedUp) => linedUp.flag('is-ready-to-dispatch'))
    .flatMap((linedUp) => linedUp.many('job-schedule-shift'))
    .filter((shift) => !shift.get('cancelled-at'));

  const offersToTruckers = dispatch.flag('auto-offer-trucker-tenders');
  const statusOnceOffered = dispatch.flag('auto-accept-trucker-tenders') ? 'accepted' : 'offered';
  const truckerOf = (shift: Row) => shift.one('lineup-job-schedule-shift.trucker');

  tenderMissing(
    'customer-tenders',
    (shift) => shift.one('broker'),
    dispatch.flag('auto-offer-customer-tenders') ? 'accepted' : 'editing',
  );
  tenderMissing('broker-tenders', truckerOf, offersToTruckers ? statusOnceOffered : 'editing');

  const countWithoutTrucker = shifts.filter((shift) => !truckerOf(shift)).length;
  const result = countWithoutTrucker > 0 ? 'failure' : 'success';
  const message =
    countWithoutTrucker > 0
      ? `No trucker is chosen for ${countOf(countWithoutTrucker, 'shift')}.`
      : `Tendered ${countOf(shifts.length, 'shift')}.`;

  dispatch.set({
    'is-fulfilling': false,
    'is-fulfilled': countWithoutTrucker === 0,
    'fulfilled-with-auto-offer': offersToTruckers,
    'fulfillment-count': dispatch.number('fulfillment-count') + 1,
    'fulfillment-result': result,
    _runs: [...fulfillmentRunsOf(dispatch), { result, message, at: dispatch.db.calendar.now }],
  });

  /** Makes a tender for each job and seller whose shifts have none. */
  function tenderMissing(
    type: string,
    sellerOf: (shift: Row) => Row | undefined,
    status: 'editing' | 'offered' | 'accepted',
  ): void {
    const lacking = shifts.filter((shift) => !isTendered(shift, type));

    for (const [job, ofJob] of groupToMap(lacking, (shift) => shift.one('job'))) {
      job?.many('job-production-plan').forEach(billByTheHour);

      for (const [seller, group] of groupToMap(ofJob, sellerOf)) {
        if (!seller) continue;

        const [offer] = addTender(group, { seller, status, changedBy: dispatch.one('created-by') });
        offer?.many('tender').forEach(copyAgreedRates);
      }
    }
  }
}

export const fulfillmentRunsOf = (dispatch: Row): unknown[] => [dispatch.get('_runs') ?? []].flat();

function isTendered(shift: Row, type: string): boolean {
  return shift.many('tender-job-schedule-shifts').some((offer) => {
    const tender = offer.one('tender');
    return tender?.is(type) && LIVE_TENDER_STATUSES.has(tender.text('status')) && !offer.get('cancelled-at');
  });
}

/** Bills a plan by the hour if its planner has chosen no unit. */
function billByTheHour(plan: Row): void {
  if (plan.one('job-production-plan-service-type-unit-of-measures')) return;

  plan.db.add('job-production-plan-service-type-unit-of-measures', {
    'job-production-plan': plan,
    'service-type-unit-of-measure': plan.db.where('service-type-unit-of-measures', {
      name: 'Transportation Hour',
    })[0],
  });
}
