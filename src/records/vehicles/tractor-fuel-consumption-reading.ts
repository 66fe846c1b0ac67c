import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { TractorReading } from './tractor-reading';

export class TractorFuelConsumptionReading extends record(
  'tractor-fuel-consumption-reading',
  {
    driverDay: belongsTo('trucker-shift-set', { key: 'driver-day', inverse: 'fuelConsumptionReadings' }),
    tractor: belongsTo('tractor'),
  },
  { extends: TractorReading },
) {}
