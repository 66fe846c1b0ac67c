import type { Row, Values } from '@demo/database/row';
import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { movesSeed } from '../equipment-moves/moves.seed';
import { openWorkSeed } from '../tenders/open-work.seed';
import { liveShiftOf } from '../tickets/add-live-ticket';
import { truckMovementsSeed } from '../truck-movements/truck-movements.seed';
import { addDriverShift } from './add-driver-shift';

const JOB_SITE_ID = 3;

const VALUES = [
  ['Home safe', 'No load is worth an injury. Stop when something looks wrong.'],
  ['Say it early', 'A call before you are late saves the whole crew an hour.'],
];

/** The rest of the demo driver's work: an equipment move and a shift still to come, and an earlier one without a card. */
export const demoDriversWorkSeed = seed(
  'demo-drivers-work',
  [movesSeed, openWorkSeed, truckMovementsSeed],
  ({ db, calendar }) => {
    const live = liveShiftOf(db);

    acknowledge(addShift(live, 'Driveway Wedges', calendar.at(-3, '19:00')));
    addMove(acknowledge(addShift(live, 'Roller to the Yard', calendar.quarterAfter(4 * 60))));
    addShift(live, 'Culvert Tie-in', calendar.quarterAfter(6 * 60), {
      'dispatch-instructions': 'Come in from the east. The west gate is locked.',
    });

    const trucker = live.one('tender.seller');
    trucker?.set({
      'is-expecting-trucker-shift-set-time-sheets': true,
      'time-sheet-submission-terms': 'By submitting, you confirm that these hours are complete and correct.',
    });
    for (const [index, [name, description]] of VALUES.entries())
      db.add('culture-values', { organization: trucker, name, description, 'sequence-index': index });
  },
);

/** Adds a two-hour shift for the driver and the truck of the live shift. */
function addShift(live: Row, name: string, startAt: string, values?: Values): Row {
  const shift = addDriverShift(live.db, {
    name,
    driver: live.db.get('users', DEMO_USERS.driver.id),
    trucker: live.db.get('truckers', 1),
    startAt,
    minutes: 120,
    values,
  });

  return shift.set({ trailer: live.one('trailer'), tractor: live.one('tractor') });
}

function acknowledge(shift: Row): Row {
  const driver = shift.one('seller-operations-contact');
  shift.db.add('driver-assignment-acknowledgements', {
    'tender-job-schedule-shift': shift,
    driver,
    'created-by': driver,
  });

  return shift;
}

function addMove(shift: Row): void {
  const { db } = shift;
  const plan = shift.one('job-schedule-shift.job-production-plan');
  const site = db.get('job-sites', JOB_SITE_ID);
  const places = {
    origin: db.add('equipment-movement-requirement-locations', {
      name: site.get('name'),
      latitude: site.get('address-latitude'),
      longitude: site.get('address-longitude'),
      broker: 1,
    }),
    destination: db.where('equipment-movement-requirement-locations', { name: 'Main Yard' })[0],
  };

  const [classification] = db.where('equipment-classifications', { name: 'Roller' });
  const equipment = db.add('equipments', {
    nickname: 'Spare Roller',
    organization: site.one('customer'),
    'equipment-classification': classification,
  });
  const requirement = db.add('equipment-movement-requirements', { broker: 1, equipment, ...places });
  const trip = db.add('equipment-movement-trips', {
    broker: 1,
    'job-production-plan': plan,
    'job-number': plan?.get('job-number'),
  });

  for (const [index, [kind, location]] of Object.entries(places).entries()) {
    const stop = db.add('equipment-movement-stops', { trip, location, 'sequence-index': index });
    db.add('equipment-movement-stop-requirements', { stop, requirement, kind });
  }
}
