import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import type { Movement } from '../tracks/driver-day-movement';
import type { Sample, TimeRange } from '../tracks/track';

export type Ticket = RecordOf<'material-transaction'>;

/** The callback may return a run, which the chart then waits for. */
export type AfterSave = () => Run<unknown> | void;

export function* waitFor(afterSave: AfterSave | undefined): Flow {
  const run = afterSave?.();
  if (run) yield* run;
}

export interface DriverMovementChartProps {
  movement: Movement;
  /** In place of the movement's own. */
  jobProductionPlan?: RecordOf<'job-production-plan'>;
  /** In miles, in place of the distance to the furthest site. */
  maxDistanceBetweenSites?: Maybe<number>;
  /** The plan's, unless given. */
  timeZoneId?: Maybe<Zone>;
  /** Times that the axis must reach. */
  chartStartAtMin?: Maybe<Date>;
  chartEndAtMin?: Maybe<Date>;
  /** Low, and without minutes or a legend: for a row of a list. */
  isInlineChart?: boolean;
  /** The user cannot move, invalidate or add anything. */
  isReadOnly?: boolean;

  /** Without them the chart loads the tickets of the movement's shifts. */
  materialTransactions?: readonly Ticket[];
  /** Stands out, and has its site events shown. */
  selectedMaterialTransaction?: Maybe<Ticket>;
  /** The site event that the page shows elsewhere. */
  selectedSiteEventId?: Maybe<string>;
  /** In place of reloading the shift's tickets. */
  afterMaterialTransactionSave?: AfterSave;

  timeCards?: readonly RecordOf<'time-card'>[];
  afterTimeCardSave?: AfterSave;

  /** Loads the shifts' trips and draws them. */
  showsTrips?: boolean;
  afterTripSave?: AfterSave;

  /** If they are given, a click marks a stay at the job site that has no job site time yet. */
  jobSiteTimes?: readonly RecordOf<'job-site-time'>[];

  onClick?: (at: Date) => void;
  onIncidentClick?: (incident: RecordOf<'incident'>) => void;
  /** Called with the positions of the marked range, and without any when the range is cleared. */
  onHighlightEnd?: (coordinates: readonly Sample[], range: TimeRange | null) => void;
}
