import type { Row } from '@demo/database/row';
import { assignLineupDriver } from './tenders';
import { touch } from './touch';

const STEPS = ['editing', 'offered', 'accepted'] as const;

interface Terms {
  /** The branch, for the customer's own tender; else a trucker. */
  seller: Row;
  status: (typeof STEPS)[number];
  changedBy?: Row;
}

/** Tenders planned shifts of one job, with the history that leads to the status. Returns the tender's shifts. */
export function addTender(shifts: readonly Row[], { seller, status, changedBy }: Terms): Row[] {
  const { db } = seller;
  const job = shifts[0]?.one('job');
  const isToTrucker = seller.is('truckers');

  const tender = db.add(isToTrucker ? 'broker-tenders' : 'customer-tenders', {
    job,
    seller,
    status,
    buyer: job?.one(isToTrucker ? 'customer.broker' : 'customer'),
  });

  for (const step of STEPS.slice(1, STEPS.indexOf(status) + 1)) {
    db.add('tender-status-changes', {
      tender,
      status: step,
      'changed-by': changedBy,
      'changed-at': db.calendar.now,
    });
  }

  return shifts.map((shift) => {
    const linedUp = shift.one('lineup-job-schedule-shift');
    const offer = db.add('tender-job-schedule-shifts', {
      tender,
      'job-schedule-shift': shift,
      'lineup-trailer-classification':
        linedUp?.one('trailer-classification') ?? shift.one('trailer-classification'),
      'is-expecting-time-card': linedUp?.get('is-expecting-time-card') ?? true,
      'is-expecting-material-transactions': true,
      'trucker-can-create-material-transactions': true,
    });

    if (status === 'accepted') assignLineupDriver(offer);
    touch(offer);
    return offer;
  });
}
