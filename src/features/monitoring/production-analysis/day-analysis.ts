import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { orIfRefused } from '@data/loading/or-if-refused';
import { metaQuery } from '@data/server/meta-query';
import type { TimeRange } from '@features/driver-movement/tracks/track';
import { incidentRanges } from '@features/hauling/charts/chart-incident';
import { earliest, latest, sortByDate } from '@lib/dates/compare-dates';
import { addMinutes, wholeMinutesBetween } from '@lib/dates/instant';
import type { HauledLoad } from '@lib/hauling/hourly-rates';
import { groupToMap } from '@lib/lists/group-by';
import { range } from '@lib/lists/range';
import { compact, type Maybe } from '@lib/values/presence';
import { withoutAbandoned } from '@records/incidents/without-abandoned';
import { initializeTruckState } from '@records/truck-states/initialize-truck-state';
import type { TimeBetweenTransactions } from '@records/truck-states/truck-cycles';
import type { TruckStateEntry } from '@records/truck-states/truck-state-log';

type Plan = RecordOf<'job-production-plan'>;
type Shift = RecordOf<'tender-job-schedule-shift'>;

const SHIFT_INCLUDES = [
  'tender',
  'time-cards',
  'seller-operations-contact',
  'material-transactions.material-type',
  'material-transactions.material-site',
  'material-transactions.material-unit-of-measure-quantities.unit-of-measure',
].join(',');

/** The line of planned tons has no more steps than this. A typing error in a quantity can make a plan last for years. */
const MOST_GOAL_STEPS = 1500;

const KINDS_AFFECTING_ENTIRE_CREW = [
  'equipment',
  'plant',
  'crew',
  'weather',
  'traffic',
  'job_site_condition',
  'planning',
];

export interface AnalysedTruck {
  shift: Shift;
  label: string;
  stateLog: readonly TruckStateEntry[];
  ticketCount: number;
}

export interface SiteStreak {
  name: string;
  visits: readonly { at: Date; materialType: Maybe<string> }[];
}

/** Loads a plan's working shifts, and calculates what each truck did at each time. */
export function* analyseDay(plan: Plan) {
  yield* plan.reload();
  // Not everybody who may see the plan may see its incidents.
  const incidents = yield* orIfRefused(plan.reloadRelationship('incidents'), []);
  yield* plan.load('jobProductionPlanSegments');
  yield* plan.reloadRelationship('tenderJobScheduleShifts', {
    include: SHIFT_INCLUDES,
    meta: metaQuery('tender-job-schedule-shift', 'shift_implied_time_card_end_at'),
  });

  const shifts = plan.brokerShiftsAccepted;
  const tickets = sortByDate(
    shifts.flatMap((shift) =>
      shift.materialTransactions.flatMap((ticket) => {
        const { transactionAt, tons, isCounted } = ticket;

        return transactionAt && isCounted ? { ticket, shift, transactionAt, tons } : [];
      }),
    ),
    'transactionAt',
  );
  const gaps = gapsBetween(tickets.map(({ ticket, transactionAt }) => ({ id: ticket.id, transactionAt })));

  const logs = yield* all(shifts.map((shift) => stateLogOf(shift, plan, gaps)));
  const trucks = shifts.map((shift, index): AnalysedTruck => ({
    shift,
    label: shift.sellerOperationsContact?.name ?? `Truck ${index + 1}`,
    stateLog: logs[index]?.stateLog ?? [],
    ticketCount: tickets.filter((each) => each.shift === shift).length,
  }));

  const states = trucks.flatMap(({ stateLog }) => stateLog);
  const bySite = groupToMap(tickets, ({ ticket }) => ticket.materialSite?.name ?? 'Unknown site');
  const deliveries = states.filter(({ name }) => name === 'driving_to_job_site');
  const start = earliest(states.map(({ startAt }) => startAt));
  const productionEndAt = latest(tickets.map(({ transactionAt }) => transactionAt));
  const cardEnds = shifts.flatMap(({ timeCards }) => timeCards.map(({ endAtDate }) => endAtDate));
  const endWithPadding = latest([productionEndAt, ...states.map(({ endAt }) => endAt), ...cardEnds]);

  return {
    trucks,
    tickets,
    incidents: compact(
      withoutAbandoned(incidents).map((incident) => incident.isA('production-incident') && incident),
    ),
    warnings: compact(logs).flatMap(({ warnings }) => warnings),
    span: start && productionEndAt && endWithPadding ? { start, productionEndAt, endWithPadding } : null,
    materialSites: [...bySite].map(([name, loads]): SiteStreak => ({
      name,
      visits: loads.map(({ ticket, transactionAt }) => ({
        at: transactionAt,
        materialType: ticket.materialType?.name,
      })),
    })),
    jobSite: {
      name: plan.jobSite?.name ?? 'Job site',
      visits: deliveries.map(({ endAt, materialType }) => ({
        at: endAt,
        materialType: materialType?.name,
      })),
    } satisfies SiteStreak,
    cycles: trucks.flatMap(({ shift, label }) => {
      const own = tickets.filter((each) => each.shift === shift);

      return own.slice(1).map(({ transactionAt }, index) => ({
        x: transactionAt,
        y: wholeMinutesBetween(own[index]?.transactionAt ?? transactionAt, transactionAt),
        driverName: label,
      }));
    }),
  };
}

export type DayAnalysis = ReturnType<typeof analyseDay> extends Flow<infer T> ? T : never;

const stateLogOf = (shift: Shift, plan: Plan, gaps: TimeBetweenTransactions) =>
  spawn(shift, () => initializeTruckState(shift, plan, gaps));

/** Returns the minutes between the tickets of all trucks. They show how long a truck had to queue at the plant. */
export function gapsBetween(
  tickets: readonly { id: string; transactionAt: Date }[],
): TimeBetweenTransactions {
  const gaps = tickets.map(({ id, transactionAt }, index) => {
    const before = tickets[index - 1]?.transactionAt;
    return [id, before ? wholeMinutesBetween(before, transactionAt) : 0] as const;
  });
  const positive = gaps.flatMap(([, minutes]) => (minutes > 0 ? minutes : []));

  return {
    timesFromLastTransaction: Object.fromEntries(gaps),
    minimumTimeBetweenTransactions: positive.length > 0 ? Math.min(...positive) : 0,
  };
}

interface Impact {
  id: string;
  kind?: Maybe<string>;
  startAt?: Maybe<Date>;
  endAt?: Maybe<Date>;
  netImpactMinutes?: Maybe<number>;
}

/** Returns the hours from the first load to the last. The second figure leaves out the incidents that stopped the whole crew. */
export function productionHours(range: TimeRange, incidents: readonly Impact[]) {
  const minutes = wholeMinutesBetween(range.startAt, range.endAt);
  const impacts = incidentRanges(
    incidents.filter(({ kind }) => KINDS_AFFECTING_ENTIRE_CREW.includes(kind ?? '')),
  );
  let [lost, countedUntil] = [0, range.startAt];

  // If two incidents overlap, the time that they share counts once.
  for (const { start, end } of sortByDate(impacts, 'start')) {
    const from = latest([start, countedUntil]) ?? start;
    const until = earliest([end, range.endAt]) ?? end;
    if (until <= from) continue;

    lost += wholeMinutesBetween(from, until);
    countedUntil = until;
  }

  return { productionHours: minutes / 60, nonImpactedProductionHours: (minutes - lost) / 60 };
}

/** Returns the plan's loads in order of time, also those whose tickets have no shift. The plan's page loads the tickets. */
export function loadsOf(plan: Plan): HauledLoad[] {
  const loads = plan.materialTransactions.flatMap(({ transactionAt, tons, isCounted }) =>
    transactionAt && isCounted ? { transactionAt, tons } : [],
  );

  return sortByDate(loads, 'transactionAt');
}

export const stateAt = ({ stateLog }: AnalysedTruck, at: Date): TruckStateEntry | undefined =>
  stateLog.find(({ startAt, endAt }) => startAt <= at && at < endAt);

/** Returns the planned tons of each minute. The line starts at `from`, the time of the first ticket. */
export function goalLine(plan: Plan, from: Date): { x: Date; y: number }[] {
  const { stretches, totalDuration } = plan.rundownSegments;
  const start = stretches[0]?.startTime ?? plan.startAt;
  const duration = totalDuration || 60 * (plan.goalHours ?? 0);
  if (!start || !duration || !plan.resolvedGoalQuantity) return [];

  const steps = Math.min(Math.ceil(duration), MOST_GOAL_STEPS);
  return range(0, steps).map((step) => {
    const minutes = (duration * step) / steps;
    return { x: addMinutes(from, minutes), y: plan.plannedProductionAsOf(addMinutes(start, minutes)) };
  });
}
