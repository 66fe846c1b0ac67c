import { seed } from '@demo/engine/seed';
import { driverDaysSeed } from '../driver-days/driver-days.seed';
import { unitsSeed } from '../units/units.seed';
import { shiftRigsSeed } from './shift-rigs.seed';

const UNITS = [
  ['Miles', 'mi', 'length'],
  ['Kilometers', 'km', 'length'],
  ['Gallons', 'gal', 'liquid'],
  ['Liters', 'l', 'liquid'],
] as const;

/** The first trucker's drivers read the odometer each morning and evening. Most fill up in the evening, some on the way out. */
export const readingsSeed = seed(
  'tractor-readings',
  [unitsSeed, driverDaysSeed, shiftRigsSeed],
  ({ db, calendar }) => {
    const [miles, , gallons] = UNITS.map(([name, abbreviation, metric]) =>
      db.add('unit-of-measures', { name, abbreviation, metric }),
    );

    for (const day of db.all('trucker-shift-sets')) {
      const [tractor, on] = [day.one('tractor'), day.text('start-on')];
      if (tractor?.one('trucker')?.id !== '1' || on > calendar.today) continue;

      const daysAgo = (Date.parse(calendar.today) - Date.parse(on)) / 86_400_000;
      const morning = 140_000 + Number(tractor.id) * 13_417 - daysAgo * 190;
      const reading = { tractor, 'driver-day': day, 'reading-on': on, 'state-code': 'IL' };
      const evening = { ...reading, 'reading-time': '16:40', 'date-sequence': 2 };
      const fillsUpEarly = Number(tractor.id) % 3 === 0;

      db.add('tractor-odometer-readings', {
        ...reading,
        'reading-time': '05:45',
        'date-sequence': 1,
        value: morning,
        'unit-of-measure': miles,
      });
      if (daysAgo > 0) {
        db.add('tractor-odometer-readings', { ...evening, value: morning + 184, 'unit-of-measure': miles });
      }
      if (daysAgo > 0 || fillsUpEarly) {
        db.add('tractor-fuel-consumption-readings', {
          ...(fillsUpEarly ? { ...reading, 'reading-time': '05:45', 'date-sequence': 1 } : evening),
          value: 31 + (Number(day.id) % 9),
          'unit-of-measure': gallons,
        });
      }
    }
  },
);
