import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import type { Movement } from '../tracks/driver-day-movement';
import type { Sample, TimeRange } from '../tracks/track';

export type Ticket = RecordOf<'material-transaction'>;

/** A callback for the end of a save. If it returns a run, the chart waits for that. */
export type AfterSave = () => Run<unknown> | void;

export function* waitFor(afterSave: AfterSave | undefined): Flow {
  const run = afterSave?.();
  if (run) yield* run;
}

export interface DriverMovementChartProps {
  movement: Movement;
  /** The plan of the shift. Without it, the chart takes the movement's own plan. */
  jobProductionPlan?: RecordOf<'job-production-plan'>;
  /** The height of the chart in miles. Without it, the furthest site decides. */
  maxDistanceBetweenSites?: Maybe<number>;
  /** The time zone of the times. Without it, the chart uses the plan's. */
  timeZoneId?: Maybe<Zone>;
  /** The time axis reaches at least from the first of these times to the second. */
  chartStartAtMin?: Maybe<Date>;
  chartEndAtMin?: Maybe<Date>;
  /** Draws a low chart without minutes and legend, for a row of a list. */
  isInlineChart?: boolean;
  /** Keeps the user from moving, invalidating or adding anything. */
  isReadOnly?: boolean;

  /** The tickets to draw. Without them, the chart loads the tickets of the movement's shifts. */
  materialTransactions?: readonly Ticket[];
  /** The ticket to highlight. The chart also shows its site events. */
  selectedMaterialTransaction?: Maybe<Ticket>;
  /** The id of a site event that the chart leaves out, because the page marks it itself. */
  selectedSiteEventId?: Maybe<string>;
  /** Called after a ticket was saved. Without it, the chart loads the shift's tickets again. */
  afterMaterialTransactionSave?: AfterSave;

  timeCards?: readonly RecordOf<'time-card'>[];
  afterTimeCardSave?: AfterSave;

  /** Whether to load and draw the shifts' trips. */
  showsTrips?: boolean;
  afterTripSave?: AfterSave;

  /**
   * The recorded job site times. With them, the user can click a stay at the job site that has no recorded time, to select its
   * range.
   */
  jobSiteTimes?: readonly RecordOf<'job-site-time'>[];

  onClick?: (at: Date) => void;
  /** Called with the positions in the selected range. If the user clears the range, there are none. */
  onHighlightEnd?: (coordinates: readonly Sample[], range: TimeRange | null) => void;
}
