import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { addHours, addMinutes } from '@lib/dates/instant';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import { humanize } from '@lib/text/casing';
import type { MinuteBalance } from '@records/plans/balances/minute-balances';
import { supplyDemandBalances } from '@records/plans/balances/supply-demand-balances';
import {
  coerceTransactions,
  coerceTrucks,
  type WireTransaction,
  type WireTruck,
} from '@records/plans/balances/wire-balances';
import { jobSiteStartOf } from '../plans/plan-times';
import { cycleParameterOf, isHauledFromJob, minutesOf, segmentsOf } from '../plans/segments';
import { isCounted, tonsOfTickets } from '../tickets/tickets';

const MOST_LOADS_OF_A_SEGMENT = 500;

type WireLoad = WireTransaction & ReturnType<typeof wireHaulOf> & { quantity: number | string };

/** Returns the balance of a plan's trucks. With `isObserved`, it counts only the loads that were hauled and the trucks that have come. */
function balanceOf(plan: Row, isObserved: boolean) {
  const isComputable = Object.values(prerequisitesOf(plan)).every(Boolean);
  const loads = isComputable ? plannedLoadsOf(plan) : [];

  const shifts = plan
    .many('job-schedule-shifts')
    .filter((shift) => !shift.get('cancelled-at') && shift.flag('is-planned-productive'));
  const plannedTrucks = shifts.map(truckOf);

  const actualLoads = isObserved ? actualLoadsOf(plan) : [];
  const trucks = shifts.filter((shift) => shift.one('ready-to-work')).map(truckOf);
  const now = plan.db.calendar.now;

  const { balances } = supplyDemandBalances({
    transactions: coerceTransactions(actualLoads),
    trucks: isObserved ? coerceTrucks(trucks) : [],
    plannedBalances: [],
  });
  const { plannedBalances } = supplyDemandBalances({
    plannedTransactions: coerceTransactions(loads),
    plannedTrucks: coerceTrucks(plannedTrucks),
    balances: [],
  });

  return {
    isComputable,
    loads,
    plannedTrucks,
    actualLoads,
    trucks,
    plannedBalances: plannedBalances.map(wireBalanceOf),
    actualBalances: balances.map(wireBalanceOf).filter(({ at }) => at <= now),
  };
}

export const balanceCalculators = resource('job-production-plan-supply-demand-balance-calculators', {
  required: ['job-production-plan'],
  onCreate(calculator) {
    const plan = calculator.one('job-production-plan');
    if (!plan) return;

    const balance = balanceOf(plan, true);

    calculator.set({
      'are-transaction-prerequisites': balance.isComputable,
      'transaction-prerequisites': [prerequisitesOf(plan)],
      'planned-non-production-truck-count': plan.number('planned-non-production-truck-count'),
      'planned-material-transactions': balance.loads,
      'planned-trucks': balance.plannedTrucks,
      'planned-balances': balance.plannedBalances,
      trucks: balance.trucks,
      'actual-material-transactions': actualLoadsOf(plan),
      'actual-balances': balance.actualBalances,
    });
  },
});

type WireBalances = ReturnType<typeof balanceOf>['plannedBalances'];

const practicalSurplusOf = (balances: WireBalances) => sumBy(balances, 'practical_surplus');

/** Works out a stored balance from its plan, so that the two always agree. */
export const storedBalances = resource('job-production-plan-supply-demand-balances', {
  computed: Object.fromEntries(
    Object.entries({
      'planned-material-transactions': ({ loads }) => loads,
      'planned-trucks': ({ plannedTrucks }) => plannedTrucks,
      'planned-balances': ({ plannedBalances }) => plannedBalances,
      'sum-planned-practical-surplus': ({ plannedBalances }) => practicalSurplusOf(plannedBalances),
      'actual-trucks': ({ trucks }) => trucks,
      'actual-balances': ({ actualBalances }) => actualBalances,
      'sum-actual-practical-surplus': ({ actualBalances }) => practicalSurplusOf(actualBalances),
    } satisfies Record<string, (balance: ReturnType<typeof balanceOf>) => unknown>).map(([key, read]) => [
      key,
      (stored: Row) => {
        const plan = stored.one('job-production-plan');
        return plan ? read(balanceOf(plan, key.includes('actual'))) : null;
      },
    ]),
  ),
});

export const balanceReasons = resource('job-production-plans', {
  meta: {
    supply_demand_balance_cannot_compute_reasons: (plan) =>
      Object.entries(prerequisitesOf(plan)).flatMap(([name, isMet]) =>
        isMet ? [] : `The plan has no ${humanize(name).toLowerCase()}.`,
      ),
  },
});

function prerequisitesOf(plan: Row): Record<string, boolean> {
  const hauls = segmentsOf(plan).filter(isHaul);
  const has = (key: string) =>
    plan.number(key) > 0 || (hauls.length > 0 && hauls.every((haul) => haul.number(key) > 0));

  return {
    start_time: jobSiteStartOf(plan) !== null,
    productive_segment: hauls.length > 0,
    tons_per_cycle: has('tons-per-cycle'),
    driving_minutes_per_cycle: has('driving-minutes-per-cycle'),
  };
}

function isHaul(segment: Row): boolean {
  return segment.number('quantity') > 0 && segment.number('quantity-per-hour') > 0;
}

/** Loads reach the crew evenly through each segment. Each ties up a truck from its loading until it is back. */
function plannedLoadsOf(plan: Row): WireLoad[] {
  const start = jobSiteStartOf(plan) ?? '';
  const segments = segmentsOf(plan);

  return segments.flatMap((segment, position) => {
    if (!isHaul(segment)) return [];

    const parameter = (key: string) => cycleParameterOf(plan, segment, key);
    const [tons, driving, loading] = [
      parameter('tons-per-cycle'),
      parameter('driving-minutes-per-cycle'),
      parameter('material-site-minutes-per-cycle'),
    ];

    const minutesBefore = sumBy(segments.slice(0, position), minutesOf);
    const interval = (tons / segment.number('quantity-per-hour')) * 60;
    const lead = segment.text('start-site-kind') === 'job_site' ? 0 : loading + Math.round(driving / 2);
    const total = segment.number('quantity');
    const count = Math.min(MOST_LOADS_OF_A_SEGMENT, Math.ceil(total / tons));

    return Array.from({ length: count }, (_, index) => {
      const after = (minutes: number) =>
        addMinutes(start, Math.round(minutesBefore + index * interval + minutes)).toISOString();

      // A balance counts a load's last minute too. The truck is free again in that minute, so its time ends one minute earlier.
      return {
        at: after(0),
        truck_start_at: after(-lead),
        truck_end_at: after(loading + driving + interval - lead - 1),
        quantity: index < count - 1 ? tons : roundTo(total - tons * (count - 1), 2),
        ...wireHaulOf(segment, segment.text('start-site-kind') === 'job_site'),
      };
    });
  });
}

/** Lists the loads that were hauled. Each one occupies a truck for the shortest possible cycle. */
function actualLoadsOf(plan: Row): WireLoad[] {
  const minutes =
    plan.number('observed-possible-cycle-minutes') ||
    plan.number('driving-minutes-per-cycle') + plan.number('material-site-minutes-per-cycle');

  return plan
    .many('material-transactions')
    .filter((ticket) => ticket.text('transaction-at') && isCounted(ticket))
    .map((ticket) => {
      const at = ticket.text('transaction-at');

      return {
        at,
        truck_start_at: at,
        truck_end_at: addMinutes(at, minutes).toISOString(),
        quantity: String(tonsOfTickets([ticket])),
        ...wireHaulOf(ticket, isHauledFromJob(ticket.one('material-type'))),
      };
    });
}

function wireHaulOf(haul: Row, startsAtJob: boolean) {
  return {
    material_site_id: Number(haul.one('material-site')?.id) || null,
    material_type_id: Number(haul.one('material-type')?.id) || null,
    start_site_type: startsAtJob ? 'JobSite' : 'MaterialSite',
  };
}

function truckOf(shift: Row): WireTruck {
  return {
    start_at: shift.text('start-at'),
    end_at: shift.text('end-at') || addHours(shift.text('start-at'), 8).toISOString(),
    cost_per_hour: shift.one('job-production-plan')?.number('cost-per-truck-hour'),
  };
}

function wireBalanceOf({ at, practicalDemand, practicalSurplus, ...figures }: MinuteBalance) {
  return {
    ...figures,
    at: at.toISOString(),
    practical_demand: practicalDemand,
    practical_surplus: practicalSurplus,
  };
}
