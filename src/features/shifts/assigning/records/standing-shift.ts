import { lightCopy } from '@data/records/record';

/** Tells whether a shift still takes a driver. Reading the full record would hide from the save whom a colleague has put on it. */
export class StandingShift extends lightCopy('shift-assigning', 'tender-job-schedule-shift', [
  'cancelledAt',
  'tender',
]) {}
