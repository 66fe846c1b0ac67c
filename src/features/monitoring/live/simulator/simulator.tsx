import { hoursBetween } from '@lib/dates/instant';
import { roundTo } from '@lib/numbers/arithmetic';
import { formatNumber } from '@lib/numbers/format-number';
import { mean, sumBy } from '@lib/numbers/statistics';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { NumberInput } from '@ui/inputs/number-input';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { MonitoredPlan } from '../records/monitored-plan';
import {
  changed,
  DEMAND_FIELDS,
  type Scenario,
  type ScenarioField,
  sliderMax,
  solved,
  SUPPLY_FIELDS,
  withTrucksNeeded,
} from './scenario';

const LABELS: Record<ScenarioField, string> = {
  productionRate: 'Tons per hour',
  truckCount: 'Trucks',
  cycleTime: 'Cycle minutes',
  loadPerTruck: 'Tons per load',
  demandRate: 'Tons per hour needed',
  hoursLeft: 'Hours left',
  tonsRemaining: 'Tons remaining',
};

const SLIDERS = [
  { key: 'driving', label: 'Driving minutes', least: 120, step: 5 },
  { key: 'waiting', label: 'Waiting minutes', least: 120, step: 5 },
  { key: 'loading', label: 'Loading minutes', least: 120, step: 5 },
  { key: 'unloading', label: 'Unloading minutes', least: 120, step: 5 },
  { key: 'trucks', label: 'Trucks', least: 25, step: 1 },
  { key: 'load', label: 'Tons per load', least: 100, step: 5 },
] as const;

/** The day so far, as the sliders' first positions. */
function observedOn(plan: MonitoredPlan) {
  const cycles = plan.driverMovementObservation?.cycles ?? [];
  const driving =
    mean(cycles.map((cycle) => cycle.loadedMinutes + cycle.returnMinutes)) ?? plan.cycleMinsAvg ?? 60;

  return {
    driving: Math.round(driving),
    waiting: 0,
    loading: Math.round(mean(cycles.map((cycle) => cycle.materialSiteMinutes)) ?? 0),
    unloading: Math.round(mean(cycles.map((cycle) => cycle.jobSiteMinutes)) ?? 0),
    trucks: plan.brokerShifts.length,
    load: Math.round(plan.tonsAvg) || 20,
  };
}

/** What-ifs for the rest of the day. Nothing is saved. */
export const Simulator = observer(function Simulator({ plan }: { plan: MonitoredPlan }) {
  const observed = observedOn(plan);
  const [values, setValues] = useState(observed);
  const [rows, setRows] = useState<readonly { key: number; scenario: Scenario }[]>([]);
  const cycleTime = sumBy(SLIDERS.slice(0, 4), ({ key }) => values[key]);

  function addRow() {
    const endAt = plan.segments.at(-1)?.endAt ?? plan.tick;
    const first: Scenario = rows[0]?.scenario ?? {
      lockedField: 'truckCount',
      lockedDemandField: 'hoursLeft',
      tonsRemaining: Math.max(0, Math.round((plan.plannedTons ?? 0) - plan.tons)),
      hoursLeft: Math.max(0, roundTo(hoursBetween(plan.tick, endAt), 1)),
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

    setRows([...rows, { key: (rows.at(-1)?.key ?? 0) + 1, scenario: solved(supplied, 'demandRate') }]);
  }

  return (
    <>
      <CardBody className="grid grid-cols-2 gap-x-6 gap-y-3 sm:grid-cols-3">
        {SLIDERS.map(({ key, label, least, step }) => (
          <label key={key} className="grid grid-cols-1 gap-1">
            <span>
              {label}: <b className="tabular-nums">{values[key]}</b>
            </span>
            <input
              type="range"
              min={0}
              max={sliderMax(observed[key], least, step)}
              value={values[key]}
              className="accent-accent touch:h-11"
              onChange={({ target }) => setValues({ ...values, [key]: target.valueAsNumber })}
            />
          </label>
        ))}
        <div className="col-span-full flex flex-wrap items-center justify-between gap-2">
          <p className="text-ink-muted">
            A cycle of {cycleTime} min
            {cycleTime > 0 && `, or ${formatNumber(60 / cycleTime, { precision: 2 })} an hour`}
          </p>
          <Btn icon="plus" onClick={addRow}>
            Add Scenario
          </Btn>
        </div>
      </CardBody>
      {rows.map((row) => (
        <ScenarioRow
          key={row.key}
          scenario={row.scenario}
          onChange={(scenario) => setRows(rows.map((each) => (each === row ? { ...row, scenario } : each)))}
          onDelete={() => setRows(rows.filter((each) => each !== row))}
        />
      ))}
    </>
  );
});

interface RowProps {
  scenario: Scenario;
  onChange: (scenario: Scenario) => void;
  onDelete: () => void;
}

function ScenarioRow({ scenario, onChange, onDelete }: RowProps) {
  const optionsOf = <Field extends ScenarioField>(fields: readonly Field[]) =>
    fields.map((value) => ({ value, label: LABELS[value] }));
  const inputOf = (field: ScenarioField) => (
    <NumberInput
      key={field}
      label={LABELS[field]}
      value={scenario[field]}
      error={(scenario[field] ?? 0) < 0 ? 'This cannot be negative.' : undefined}
      onChange={(value) => onChange(changed(scenario, field, value))}
    />
  );

  return (
    <CardBody className="grid grid-cols-2 items-end gap-3 md:grid-cols-5">
      {SUPPLY_FIELDS.map(inputOf)}
      <Select
        label="Supply keeps"
        value={scenario.lockedField}
        options={optionsOf(SUPPLY_FIELDS)}
        onChange={(lockedField) => onChange({ ...scenario, lockedField })}
      />
      {DEMAND_FIELDS.map(inputOf)}
      <Select
        label="Demand keeps"
        value={scenario.lockedDemandField}
        options={optionsOf(DEMAND_FIELDS)}
        onChange={(lockedDemandField) => onChange({ ...scenario, lockedDemandField })}
      />
      <div className="flex gap-2">
        <Btn onClick={() => onChange(withTrucksNeeded(scenario))}>Fit Trucks</Btn>
        <Btn icon="trash-alt" aria-label="Remove scenario" onClick={onDelete} />
      </div>
    </CardBody>
  );
}
