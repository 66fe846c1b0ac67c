import { dateTime, json, list, number } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saved to ask how long trucks really took between two places. */
export class CycleTimeComparison extends record(
  'cycle-time-comparison',
  {
    coordinatesOne: list<number>(),
    coordinatesTwo: list<number>(),
    proximityMeters: number,
    transactionAtMin: dateTime,
    transactionAtMax: dateTime,
    cycleCount: number({ readOnly: true }),
    /** Cycle minutes at the 10th percentile, the 20th, and so on. */
    percentiles: json<readonly number[]>({ readOnly: true }),
    roundTripDrivingMinutesMedian: number({ readOnly: true }),
  },
  { isInquiry: true },
) {}
