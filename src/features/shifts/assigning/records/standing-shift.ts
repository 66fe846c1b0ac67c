import { lightCopy } from '@data/records/record';

/**
 * Tells whether a shift still takes a driver. It is a light copy, because a load of the full record would bring a colleague's new driver,
 * and the save would then replace that driver without a warning.
 */
export class StandingShift extends lightCopy('shift-assigning', 'tender-job-schedule-shift', [
  'cancelledAt',
  'tender',
]) {}
