import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { ViewState } from '@core/views/view-state';
import { latest } from '@lib/dates/compare-dates';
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

  /**
   * The averages of the day so far, or the planned values before the first loads. The trucks are those that can still haul, and
   * after the work all of the day.
   */
  @cached get observed(): SliderValues {
    const { plan } = this.props;
    const { brokerShifts } = plan;
    const cycles = plan.driverMovementObservation?.cycles ?? [];
    const driving = mean(cycles.map((cycle) => cycle.loadedMinutes + cycle.returnMinutes));

    return {
      driving: driving ?? plan.cycleMinsAvg ?? plan.plannedCycleMinutes ?? 60,
      waiting: 0,
      loading: mean(cycles.map((cycle) => cycle.materialSiteMinutes)) ?? 0,
      unloading: mean(cycles.map((cycle) => cycle.jobSiteMinutes)) ?? 0,
      trucks: brokerShifts.filter(({ isDone }) => !isDone).length || brokerShifts.length,
      load: plan.tonsAvg || plan.tonsPerCycle || 20,
    };
  }

  /**
   * The values of the sliders. If the user has not moved a slider, this is the day's average. It is not rounded to the slider's
   * step, because with loads of 20 tons instead of 17.6, too few trucks would seem enough.
   */
  get values(): SliderValues {
    const averages = SLIDERS.map(({ key }) => [key, roundTo(this.observed[key], 1)]);

    return { ...(Object.fromEntries(averages) as SliderValues), ...this.typed };
  }

  get cycleTime(): number {
    return roundTo(
      sumBy(SLIDERS.slice(0, 4), ({ key }) => this.values[key]),
      1,
    );
  }

  /** The tons that are still to be hauled, and the hours left for them. Before the work begins, these are all of its hours. */
  get goal(): { tons: number; hours: number } {
    const { plan } = this.props;
    const from = latest([plan.lastRefreshedAt, plan.startAt]) ?? plan.lastRefreshedAt;
    const endAt = plan.plannedEndAt ?? from;

    return {
      tons: Math.max(0, Math.round((plan.plannedTons ?? 0) - plan.tons)),
      hours: Math.max(0, roundTo(hoursBetween(from, endAt), 1)),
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
