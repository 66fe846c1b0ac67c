import type { Row, Values } from '@demo/database/row';
import { timeOf } from '@lib/dates/time-of-day';
import { addPlan } from '../plans/add-plan';
import type { KindOfWork } from '../plans/kinds-of-work';
import { addTender } from '../tenders/add-tender';
import { assignDriver } from '../tenders/assignments';

const JOB_SITE_ID = 3;

const workWith = (material: string): KindOfWork => ({
  name: 'Touch-up',
  startTime: '19:00',
  trailer: 'Semi End Dump',
  steps: [{ description: 'Wedges', material, tons: 42, perHour: 30 }],
});

interface DriverShift {
  name: string;
  driver: Row | undefined;
  trucker: Row;
  startAt: string;
  minutes: number;
  material?: string;
  /** Values of the planned shift. */
  values?: Values;
}

/** Adds a shift on a plan of its own, which a trucker has accepted and given to a driver. */
export function addDriverShift(db: Row['db'], shift: DriverShift): Row {
  const { calendar } = db;
  const { name, driver, trucker, startAt, minutes, material = 'Surface', values } = shift;
  const plan = addPlan(
    db.get('job-sites', JOB_SITE_ID),
    {
      status: 'approved',
      'job-name': name,
      'start-on': calendar.dayOf(startAt),
      'start-time': timeOf(startAt, calendar.zone),
      'created-at': calendar.at(-6, '09:00'),
    },
    workWith(material),
  );
  const planned = db.add('job-schedule-shifts', {
    job: plan.one('zombie-job'),
    'start-at': startAt,
    'end-at': calendar.minutesAfter(minutes, startAt),
    'start-site': plan.one('start-site'),
    'trailer-classification': plan.one('trailer-classifications'),
    'is-managed': true,
    ...values,
  });

  addTender([planned], { seller: db.get('brokers', 1), status: 'accepted' });
  const [working] = addTender([planned], { seller: trucker, status: 'accepted' });
  if (!working) throw new Error('The shift was not tendered');

  assignDriver(working, driver ?? null);

  return working;
}
