import { belongsTo, day, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { DayPart } from '@lib/dates/day-parts';

/** Saving one asks the server which share of a branch's day or night was offered to truckers. */
export class LineupDispatchStatus extends record(
  'lineup-dispatch-status',
  {
    broker: belongsTo('broker'),
    window: string<DayPart>(),
    date: day,
    offeredPct: number({ readOnly: true }),
  },
  { isInquiry: true },
) {}
