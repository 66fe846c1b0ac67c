import { seed } from '@demo/engine/seed';
import { formatDay } from '@lib/dates/format-in-zone';
import { range } from '@lib/lists/range';
import { foremenOf } from '../people/members';
import { peopleSeed } from '../people/people.seed';

const FAMILIES = [
  ['Paving', 'PAV'],
  ['Support', 'SUP'],
] as const;

/** Name, abbreviation, family, how it travels, make, weight in pounds. */
const MACHINES = [
  ['Paver', 'PV', 'Paving', 'lowboy', 'Halvorsen', 42_000],
  ['Roller', 'RL', 'Paving', 'lowboy', 'Tamwell', 24_000],
  ['Milling Machine', 'ML', 'Paving', 'lowboy', 'Kerrigan', 68_000],
  ['Skid Steer', 'SK', 'Support', 'trailer', 'Brandvold', 9000],
] as const;

/** A machine of each kind for each crew, and a few that the first branch rents. */
export const equipmentSeed = seed('equipment', [peopleSeed], ({ db, calendar, random }) => {
  for (const [name, abbreviation] of FAMILIES) db.add('equipment-classifications', { name, abbreviation });

  for (const [name, abbreviation, family, method, make, weight] of MACHINES) {
    const classification = db.add('equipment-classifications', {
      name,
      abbreviation,
      'mobilization-method': method,
      parent: db.where('equipment-classifications', { name: family })[0],
    });

    for (const customer of db.all('customers')) {
      for (const number of range(1, foremenOf(customer).length)) {
        db.add('equipments', {
          organization: customer,
          'equipment-classification': classification,
          nickname: `${name} ${number}`,
          'external-equipment-id': `${abbreviation}-${customer.id}0${number}`,
          'group-name': `Crew ${number}`,
          'manufacturer-name': make,
          'serial-number': `${abbreviation}${random.integer(100_000, 999_999)}`,
          year: String(Number(calendar.today.slice(0, 4)) - random.integer(1, 11)),
          'weight-lbs': weight,
          'is-off-road': true,
        });
      }
    }
  }

  for (const [supplier, kind, status, firstDay, costPerDay] of [
    ['Prairie State Rentals', 'Roller', 'active', -9, 640],
    ['River Bend Machinery', 'Skid Steer', 'reserved', 3, 285],
  ] as const) {
    const [classification] = db.where('equipment-classifications', { name: kind });
    const piece = db.add('equipments', {
      organization: 'Broker|1',
      'equipment-classification': classification,
      nickname: `Rented ${kind}`,
      'external-equipment-id': `R-${classification?.text('abbreviation')}1`,
      'is-rented': true,
    });

    db.add('equipment-rentals', {
      broker: 1,
      equipment: piece,
      'equipment-classification': classification,
      'equipment-supplier': db.add('equipment-suppliers', { name: supplier, broker: 1 }),
      status,
      description: `Spare ${kind.toLowerCase()} for the busy weeks`,
      'approximate-cost-per-day': costPerDay,
      'start-on-planned': calendar.day(firstDay),
      'end-on-planned': calendar.day(firstDay + 21),
      'start-on': status === 'active' ? calendar.day(firstDay) : null,
    });

    if (firstDay > 0)
      db.add('resource-unavailabilities', {
        resource: piece,
        description: `Rented from ${formatDay(calendar.day(firstDay), 'MMM D')}`,
        'start-at': calendar.at(-1),
        'end-at': calendar.at(firstDay - 1, '23:59'),
      });
  }
});
