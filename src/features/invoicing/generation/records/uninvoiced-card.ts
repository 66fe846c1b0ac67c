import { lightCopy } from '@data/records/record';

/** A card that waits for its invoice, of which nothing but its shift's id is wanted. */
export class UninvoicedCard extends lightCopy('invoice-generations', 'time-card', [
  'tenderJobScheduleShift',
]) {}
export class UninvoicedShift extends lightCopy('invoice-generations', 'tender-job-schedule-shift', []) {}
