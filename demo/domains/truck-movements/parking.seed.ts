import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { sortBy } from '@lib/lists/sort-by';
import { livePlanOf } from './live-plan';
import { truckMovementsSeed } from './truck-movements.seed';

const MINUTES_TO_THE_PLANT = 25;

/** The trucks of the live plan set out from their trucker's yard. A parking site has an address, but no name. */
export const parkingSeed = seed('parking', [truckMovementsSeed], ({ db, calendar }) => {
  const yards = new Map<Row, Row>();

  for (const shift of livePlanOf(db).many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift')) {
    const trucker = shift.one('tender.seller');
    const [first] = sortBy(shift.many('trips'), (trip) => trip.text('origin-at'));
    if (!trucker || !first) continue;

    const yard = yards.get(trucker) ?? addYard(trucker);
    yards.set(trucker, yard);

    db.add('trips', {
      'tender-job-schedule-shift': shift,
      'is-unloaded': true,
      origin: yard,
      'origin-at': calendar.minutesAfter(-MINUTES_TO_THE_PLANT, first.text('origin-at')),
      destination: first.one('origin'),
      'destination-at': first.text('origin-at'),
    });
  }
});

function addYard(trucker: Row): Row {
  const address = [
    'address',
    'address-formatted',
    'address-latitude',
    'address-longitude',
    'address-time-zone-id',
  ];

  return trucker.db.add('parking-sites', {
    'parked-type': 'Trailer',
    ...Object.fromEntries(address.map((key) => [key, trucker.get(`company-${key}`)])),
  });
}
