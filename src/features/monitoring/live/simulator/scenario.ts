import { roundTo } from '@lib/numbers/arithmetic';

export const SUPPLY_FIELDS = ['productionRate', 'truckCount', 'cycleTime', 'loadPerTruck'] as const;
export const DEMAND_FIELDS = ['demandRate', 'hoursLeft', 'tonsRemaining'] as const;

type SupplyField = (typeof SUPPLY_FIELDS)[number];
type DemandField = (typeof DEMAND_FIELDS)[number];
export type ScenarioField = SupplyField | DemandField;

/** A row of the simulator: what some trucks can haul, and what the rest of the day needs. */
export interface Scenario extends Record<ScenarioField, number | null> {
  lockedField: SupplyField;
  lockedDemandField: DemandField;
}

const FORMULAS: Record<ScenarioField, (of: (field: ScenarioField) => number) => number> = {
  productionRate: (of) => (of('truckCount') * of('loadPerTruck') * 60) / of('cycleTime'),
  truckCount: (of) => (of('productionRate') * of('cycleTime')) / 60 / of('loadPerTruck'),
  cycleTime: (of) => (of('truckCount') * of('loadPerTruck') * 60) / of('productionRate'),
  loadPerTruck: (of) => (of('productionRate') * of('cycleTime')) / 60 / of('truckCount'),
  demandRate: (of) => of('tonsRemaining') / of('hoursLeft'),
  hoursLeft: (of) => of('tonsRemaining') / of('demandRate'),
  tonsRemaining: (of) => of('demandRate') * of('hoursLeft'),
};

export function solved(scenario: Scenario, field: ScenarioField): Scenario {
  const value = FORMULAS[field]((name) => scenario[name] ?? NaN);

  return { ...scenario, [field]: Number.isFinite(value) && value >= 0 ? roundTo(value, 1) : null };
}

/** Sets one value, and calculates another one to match. It never changes a value that the user has locked. */
export function changed(scenario: Scenario, field: ScenarioField, value: number | null): Scenario {
  const side: readonly ScenarioField[] = SUPPLY_FIELDS.some((name) => name === field)
    ? SUPPLY_FIELDS
    : DEMAND_FIELDS;
  const fixed = [field, scenario.lockedField, scenario.lockedDemandField];

  return solved({ ...scenario, [field]: value }, side.find((name) => !fixed.includes(name)) ?? field);
}

/** Sets the number of trucks that the demand needs, rounded up. */
export function withTrucksNeeded(scenario: Scenario): Scenario {
  const { truckCount } = solved({ ...scenario, productionRate: scenario.demandRate }, 'truckCount');

  return truckCount === null
    ? scenario
    : solved({ ...scenario, truckCount: Math.ceil(truckCount) }, 'productionRate');
}

/** Returns how many trucks are needed to reach a goal, if each hauls so many tons per hour. */
export function trucksNeeded(goal: { tons: number; hours: number }, tonsPerHour: number): number {
  const capacity = goal.hours * tonsPerHour;

  return capacity > 0 ? Math.ceil(goal.tons / capacity) : 10;
}

/** Returns the end of a slider. It is well above the usual value, and at least `least`. */
export function sliderMax(usual: number, least: number, step: number): number {
  return Math.max(least, step === 1 ? Math.floor(2.5 * usual) : Math.ceil((2.5 * usual) / step) * step);
}
