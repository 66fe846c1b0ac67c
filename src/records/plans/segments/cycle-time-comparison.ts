import { dateTime, json, list, number } from '@core/store/fields';
import { record } from '@data/records/record';

/** Save one to get the times that trucks have needed between two places. */
export class CycleTimeComparison extends record(
  'cycle-time-comparison',
  {
    coordinatesOne: list<number>(),
    coordinatesTwo: list<number>(),
    proximityMeters: number,
    transactionAtMin: dateTime,
    transactionAtMax: dateTime,
    cycleCount: number({ readOnly: true }),
    /** The minutes of a cycle at the 10th percentile, the 20th and so on. */
    percentiles: json<readonly number[]>({ readOnly: true }),
    roundTripDrivingMinutesMedian: number({ readOnly: true }),
  },
  { isInquiry: true },
) {}
