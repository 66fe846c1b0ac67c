import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { sumBy } from '@lib/numbers/statistics';
import { containsText } from '@lib/text/search';
import { contractorLevel, contractorOf, hoursOfShift, workingShiftsOf } from './shift-summaries';
import {
  calendarLevels,
  count,
  entity,
  fillIn,
  hoursBetween,
  idAndName,
  isInPeriod,
  meanOf,
  type Metric,
  ratioOf,
  type Summary,
  sumOf,
  type Test,
} from './summary';

const MATERIALS = 'material-type-ultimate-parent-qualified-names';

const materialsOf = (plan: Row) => plan.text(MATERIALS).split(',');
const shiftsOf = (plan: Row) => workingShiftsOf(plan.many('job-schedule-shifts'));
const loadsOf = (plan: Row) => plan.many('material-transactions');

const hasDefaultContractor = (plan: Row) => contractorOf(plan) === plan.one('customer.default-contractor');

export const plannedCycleMinutesOf = (plan: Row) =>
  plan.number('driving-minutes-per-cycle') + plan.number('material-site-minutes-per-cycle');

/** Returns the hours from the first ticket to the last, and one average gap more for the last load. */
function productionHoursOf(plan: Row): number {
  const times = loadsOf(plan)
    .map((ticket) => ticket.text('transaction-at'))
    .toSorted();

  return times.length > 1
    ? ((hoursBetween(times[0], times.at(-1)) ?? 0) * times.length) / (times.length - 1)
    : 0;
}

const tons = sumOf((plan) => plan.number('tons'));
const goalTons = sumOf((plan) => plan.number('planned-tons'));
const productionHours = sumOf(productionHoursOf);
const goalHours = sumOf((plan) => plan.number('span-hours'));
const truckHoursOf = (plan: Row) => sumBy(shiftsOf(plan), hoursOfShift);

/** The share of the trucks' hours that the loads did not need. */
const surplus = ratioOf(
  sumOf((plan) => truckHoursOf(plan) - (loadsOf(plan).length * plannedCycleMinutesOf(plan)) / 60),
  sumOf(truckHoursOf),
);

/** Each measure has a `min_` and a `max_` filter, which test a plan before it is grouped. */
const MEASURES: Record<string, Metric> = {
  tons,
  goal_tons: goalTons,
  planned_tons: goalTons,
  tons_per_segment: ratioOf(
    goalTons,
    sumOf(
      (plan) =>
        plan.many('job-production-plan-segments').filter((each) => each.number('quantity') > 0).length,
    ),
  ),
  actual_surplus_pct: surplus,
  production_rate_pct: ratioOf(ratioOf(tons, productionHours), ratioOf(goalTons, goalHours)),
  production_hours: productionHours,
};

const BOUNDS = Object.entries(MEASURES).flatMap(([name, measure]): [string, Test][] => [
  [`min_${name}`, (plan, text) => (measure([plan]) ?? 0) >= Number(text)],
  [`max_${name}`, (plan, text) => (measure([plan]) ?? 0) <= Number(text)],
]);

const thePlan = entity(idAndName);

const PLANS: Summary = {
  levels: {
    ...calendarLevels((plan) => plan.text('start-on')),
    plan: thePlan,
    job_production_plan: thePlan,
    broker: 'broker',
    customer: 'customer',
    business_unit: 'business-unit',
    project: 'project',
    planner: 'planner',
    project_manager: 'project-manager',
    contractor: contractorLevel((plan) => plan),
    is_contractor_not_default: (plan) => !hasDefaultContractor(plan),
    is_default_contractor: hasDefaultContractor,
    is_customer_controlled_by_broker: (plan) => plan.one('customer')?.flag('is-controlled-by-broker'),
    is_single_base_material_type: (plan) => materialsOf(plan).length === 1,
    is_tons: (plan) => plan.number('planned-tons') > 0,
    status: (plan) => plan.text('status'),
    job_name: (plan) => plan.text('job-name'),
    job_number: (plan) => plan.text('job-number'),
    color_hex: (plan) => plan.text('color-hex'),
    start_hour: (plan) => (plan.text('start-time') ? Number(plan.text('start-time').slice(0, 2)) : null),
    material_type_ultimate_parent_qualified_names: (plan) => plan.text(MATERIALS),
    after: (plan, request) => plan.text('start-on') >= request.text('after-date'),
  },
  filters: {
    ...Object.fromEntries(BOUNDS),
    job_name: (plan, text) => containsText(plan.text('job-name'), text),
    material_type_ultimate_parent_qualified_names: (plan, text) =>
      text.split('|').some((name) => materialsOf(plan).includes(name)),
  },
  metrics: {
    plan_count: count,
    tons_sum: tons,
    goal_tons_sum: goalTons,
    production_hours_sum: productionHours,
    goal_production_hours_sum: goalHours,
    goal_production_hours_avg: ratioOf(goalHours, count),
    truck_spend_sum: sumOf((plan) => sumBy(plan.many('time-cards'), (card) => card.number('revenue-amount'))),
    actual_practical_surplus_pct: surplus,
    cycle_minutes_decile_avg: meanOf((plan) =>
      meanOf((ticket) => ticket.number('cycle-minutes') || null)(loadsOf(plan)),
    ),
    segment_net_productive_cycle_minutes_min_avg: meanOf((plan) => plannedCycleMinutesOf(plan) || null),
  },
};

export const planSummaries = resource('job-production-plan-summaries', {
  required: ['start-on', 'end-on'],
  onCreate(request, { db }) {
    const plans = db.all('job-production-plans').filter((plan) => isInPeriod(request, plan.text('start-on')));

    fillIn(request, plans, PLANS);
  },
});
