import type { Row, Values } from '@demo/database/row';
import { addPlan } from '../plans/add-plan';

/** For tests: a shift of customer 1 on a plan of its own, which trucker 1 has accepted and given to the demo driver. */
export function addWorkingShift(db: Row['db'], startAt: string, values: Values = {}) {
  const plan = addPlan(db.get('job-sites', 1), {
    'job-name': 'Test Strip',
    'start-on': db.calendar.dayOf(startAt),
  });
  const job = plan.one('zombie-job');
  const planned = db.add('job-schedule-shifts', {
    job,
    'start-at': startAt,
    'end-at': db.calendar.minutesAfter(8 * 60, startAt),
    'start-site': db.get('job-sites', 1),
  });

  const addOffer = (type: string, buyer: string, seller: string, own: Values = {}) =>
    db.add('tender-job-schedule-shifts', {
      tender: db.add(type, { job, buyer, seller, status: 'accepted' }),
      'job-schedule-shift': planned,
      ...own,
    });

  return {
    plan,
    customerShift: addOffer('customer-tenders', 'Customer|1', 'Broker|1'),
    shift: addOffer('broker-tenders', 'Broker|1', 'Trucker|1', { 'seller-operations-contact': 5, ...values }),
  };
}
