import type { Row, Rows, Values } from '@demo/database/row';
import { livePlanOf } from '../truck-movements/live-plan';
import { addRawTicket, addTicket } from './add-ticket';

/** The demo driver's shift on the live plan. */
export function liveShiftOf(db: Rows, index = 0): Row {
  const shift = livePlanOf(db).many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift')[index];
  if (!shift) throw new Error('The live plan lacks that truck');

  return shift;
}

/** Adds a ticket of 20 tons from the live plan's plant, loaded a minute ago. Unless it is unmatched, it is on the demo driver's shift. */
export function addLiveTicket(db: Rows, status: string, values: Values = {}): Row {
  const plan = livePlanOf(db);
  const materialSite = plan.one('job-production-plan-material-types.material-site');
  const materialType = plan.one('job-production-plan-material-types.material-type');
  if (!materialSite || !materialType) throw new Error('The live plan lacks a material');

  const load = {
    at: db.calendar.minutesAfter(-1),
    tons: 20,
    ticketNumber: 700_000 + db.all('material-transactions').length,
    status,
    materialSite,
    materialType,
  };
  const isPlaced = status !== 'unmatched' && !('trip' in values);

  return addTicket(db, load, {
    source: addRawTicket(db, load, { jobNumber: 'J-1', buyer: 'Buyer', truck: 'T1' }),
    ...(isPlaced && {
      'job-production-plan': plan,
      trip: db.add('trips', {
        'tender-job-schedule-shift': liveShiftOf(db),
        origin: materialSite,
        destination: plan.one('job-site'),
      }),
    }),
    ...values,
  });
}
