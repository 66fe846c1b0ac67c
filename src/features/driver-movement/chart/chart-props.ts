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
  /** The height of the chart in miles. Without it, the furthest site decides. */
  maxDistanceBetweenSites?: Maybe<number>;
  /** The time zone of the times. Without it, the chart uses the plan's. */
  timeZoneId?: Maybe<Zone>;
  /** Keeps the user from moving, invalidating or adding anything. */
  isReadOnly?: boolean;
  /** The ticket to highlight. The chart also shows its site events. */
  selectedMaterialTransaction?: Maybe<Ticket>;

  timeCards?: readonly RecordOf<'time-card'>[];
  afterTimeCardSave?: AfterSave;

  /** Whether to load and draw the shifts' trips. */
  showsTrips?: boolean;

  /**
   * The recorded job site times. With them, the user can click a stay at the job site that has no recorded time, to select its
   * range.
   */
  jobSiteTimes?: readonly RecordOf<'job-site-time'>[];

  /** Called with the positions in the selected range. If the user clears the range, there are none. */
  onHighlightEnd?: (coordinates: readonly Sample[], range: TimeRange | null) => void;
}
