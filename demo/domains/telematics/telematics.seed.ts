import type { Row, Values } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { equipmentSeed } from '../equipment/equipment.seed';
import { driversOf } from '../people/members';
import { vehiclesSeed } from '../vehicles/vehicles.seed';

const TRUCKERS = 3;
const TRUCKS_OF_EACH = 5;
const EVENTS = ['Ignition On', 'Arrived at Plant', 'Left Plant', 'Ignition Off'];

/** Adds the devices in the trucks of the first branch's truckers. About half of each provider's records are matched. */
export const telematicsSeed = seed('telematics', [vehiclesSeed, equipmentSeed], ({ db, calendar }) => {
  const truckers = db.where('truckers', { broker: 1 }).slice(0, TRUCKERS);
  const setAt = calendar.at(-20, '09:00');

  const matchedWith = (kind: string, row: Row | undefined, isMatched: boolean): Values =>
    row && isMatched ? { [kind]: row, [`${kind}-set-at`]: setAt } : {};

  for (const trucker of truckers) {
    const owned = { broker: 1, trucker };

    for (const [index, tractor] of trucker.many('tractors').slice(0, TRUCKS_OF_EACH).entries()) {
      const number = `T${tractor.text('number')}`;
      const isMatched = index % 2 === 0;
      const [trailer] = tractor.many('trailers');
      const match = {
        ...matchedWith('tractor', tractor, isMatched),
        ...matchedWith('trailer', trailer, isMatched && index > 0),
      };

      const truck = {
        ...owned,
        'truck-id': `DF-${number}`,
        'truck-number': number,
        'is-active': String(index !== 3),
      };
      db.add('digital-fleet-trucks', { ...truck, ...match });

      const vehicle = { ...owned, 'vehicle-number': number, ...match };
      db.add('geotab-vehicles', { ...vehicle, 'vehicle-id': `GT-${number}` });
      db.add('gps-insight-vehicles', { ...vehicle, 'vehicle-id': `GI-${number}`, 'is-active': 'true' });
      db.add('verizon-reveal-vehicles', { ...vehicle, 'vehicle-id': `VR-${number}`, 'is-active': 'true' });
      db.add('keep-truckin-vehicles', {
        ...vehicle,
        'license-plate-state': tractor.get('plate-jurisdiction-code'),
        'license-plate-number': tractor.get('plate-number'),
        active: 'true',
      });

      for (const [step, name] of EVENTS.entries())
        db.add('digital-fleet-events', {
          'truck-id': truck['truck-id'],
          'event-id': String(step + 1),
          'event-name': name,
          uniqueid: `${number}-${step}`,
          'event-at': calendar.at(-1 - (index % 3), `${String(6 + 3 * step).padStart(2, '0')}:${10 + index}`),
        });
    }

    for (const [index, driver] of driversOf(trucker).slice(0, TRUCKS_OF_EACH).entries()) {
      const [firstName = '', ...rest] = driver.text('name').split(' ');

      db.add('keep-truckin-users', {
        ...owned,
        'first-name': firstName,
        'last-name': rest.join(' '),
        role: index === 0 ? 'fleet_user' : 'driver',
        active: 'true',
        'carrier-name': trucker.text('company-name'),
        ...matchedWith('user', driver, index % 2 === 0),
      });
    }
  }

  for (const [index, piece] of db.where('equipments', { organization: 'Customer|1' }).slice(0, 4).entries())
    db.add('verizon-reveal-vehicles', {
      broker: 1,
      'equipment-id': `VR-E${index + 1}`,
      'equipment-number': piece.text('external-equipment-id'),
      'is-active': 'true',
      ...matchedWith('equipment', piece, index % 2 === 0),
    });
});
