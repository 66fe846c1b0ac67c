import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { TractorReading } from './tractor-reading';

export class TractorOdometerReading extends record(
  'tractor-odometer-reading',
  {
    driverDay: belongsTo('trucker-shift-set', { key: 'driver-day', inverse: 'odometerReadings' }),
    tractor: belongsTo('tractor'),
  },
  { extends: TractorReading },
) {}
