import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { ViewState } from '@core/views/view-state';
import { hoursBetween } from '@lib/dates/instant';
import { roundTo } from '@lib/numbers/arithmetic';
import { mean, sumBy } from '@lib/numbers/statistics';
import type { MonitoredPlan } from '../records/monitored-plan';
import { type Scenario, sliderMax, solved, trucksNeeded } from './scenario';

export const SLIDERS = [
  { key: 'driving', label: 'Driving minutes', least: 120, step: 5 },
  { key: 'waiting', label: 'Waiting minutes', least: 120, step: 5 },
  { key: 'loading', label: 'Loading minutes', least: 120, step: 5 },
  { key: 'unloading', label: 'Unloading minutes', least: 120, step: 5 },
  { key: 'trucks', label: 'Trucks', least: 25, step: 1 },
  { key: 'load', label: 'Tons per load', least: 100, step: 5 },
] as const;

export type SliderValues = Record<(typeof SLIDERS)[number]['key'], number>;

interface ScenarioRow {
  key: number;
  scenario: Scenario;
}

/** Lets the user try out other values for the rest of the day. They are never saved, and end when the user leaves the monitor. */
export class Simulation extends ViewState<{ plan: MonitoredPlan }> {
  @tracked accessor typed: Partial<SliderValues> = {};
  @tracked accessor rows: readonly ScenarioRow[] = [];

  /** The averages of the day so far. */
  @cached get observed(): SliderValues {
    const { plan } = this.props;
    const cycles = plan.driverMovementObservation?.cycles ?? [];
    const driving = mean(cycles.map((cycle) => cycle.loadedMinutes + cycle.returnMinutes));

    return {
      driving: driving ?? plan.cycleMinsAvg ?? 60,
      waiting: 0,
      loading: mean(cycles.map((cycle) => cycle.materialSiteMinutes)) ?? 0,
      unloading: mean(cycles.map((cycle) => cycle.jobSiteMinutes)) ?? 0,
      trucks: plan.brokerShifts.length,
      load: plan.tonsAvg || 20,
    };
  }

  /** The values of the sliders. If the user has not moved a slider, it shows the day's average, rounded to the slider's step. */
  get values(): SliderValues {
    const stepped = SLIDERS.map(({ key, step }) => [key, step * Math.round(this.observed[key] / step)]);

    return { ...(Object.fromEntries(stepped) as SliderValues), ...this.typed };
  }

  get cycleTime(): number {
    return sumBy(SLIDERS.slice(0, 4), ({ key }) => this.values[key]);
  }

  get goal(): { tons: number; hours: number } {
    const { plan } = this.props;
    const endAt = plan.plannedEndAt ?? plan.lastRefreshedAt;

    return {
      tons: Math.max(0, Math.round((plan.plannedTons ?? 0) - plan.tons)),
      hours: Math.max(0, roundTo(hoursBetween(plan.lastRefreshedAt, endAt), 1)),
    };
  }

  /** Returns the end of a slider. The slider for trucks ends earlier if the rest of the day needs fewer. */
  maxOf({ key, least, step }: (typeof SLIDERS)[number]): number {
    const { observed, cycleTime, goal, values } = this;
    const needed = trucksNeeded(goal, cycleTime > 0 ? (values.load * 60) / cycleTime : 0);

    return sliderMax(key === 'trucks' ? Math.min(observed.trucks, needed) : observed[key], least, step);
  }

  readonly addRow = (): void => {
    const { goal, cycleTime, rows, values } = this;
    const first: Scenario = rows[0]?.scenario ?? {
      lockedField: 'truckCount',
      lockedDemandField: 'hoursLeft',
      tonsRemaining: goal.tons,
      hoursLeft: goal.hours,
      demandRate: null,
      productionRate: null,
      truckCount: null,
      cycleTime: null,
      loadPerTruck: null,
    };
    const supplied = solved(
      { ...first, cycleTime, truckCount: values.trucks, loadPerTruck: values.load },
      'productionRate',
    );

    this.rows = [...rows, { key: (rows.at(-1)?.key ?? 0) + 1, scenario: solved(supplied, 'demandRate') }];
  };
}
