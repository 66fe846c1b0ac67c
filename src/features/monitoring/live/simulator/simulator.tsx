import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { GoogleMapsService } from '@data/directions/google-maps-service';
import { formatNumber } from '@lib/numbers/format-number';
import { metersToMiles } from '@lib/units/distance';
import { coordinatesOf, latLngOfSite } from '@platform/maps/geometry';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { NumberInput } from '@ui/inputs/number-input';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { segmentAt } from '../production/planned-quantity';
import type { MonitoredPlan } from '../records/monitored-plan';
import {
  changed,
  DEMAND_FIELDS,
  type Scenario,
  type ScenarioField,
  SUPPLY_FIELDS,
  withTrucksNeeded,
} from './scenario';
import { type Simulation, SLIDERS } from './simulation';

const LABELS: Record<ScenarioField, string> = {
  productionRate: 'Tons per hour',
  truckCount: 'Trucks',
  cycleTime: 'Cycle minutes',
  loadPerTruck: 'Tons per load',
  demandRate: 'Tons per hour needed',
  hoursLeft: 'Hours left',
  tonsRemaining: 'Tons remaining',
};

export const Simulator = observer(function Simulator({ simulation }: { simulation: Simulation }) {
  const { cycleTime, rows, values } = simulation;

  return (
    <>
      <CardBody className="grid grid-cols-2 gap-x-6 gap-y-3 sm:grid-cols-3">
        {SLIDERS.map((slider) => (
          <label key={slider.key} className="grid grid-cols-1 gap-1">
            <span>
              {slider.label}: <b className="tabular-nums">{values[slider.key]}</b>
            </span>
            <input
              type="range"
              min={0}
              max={simulation.maxOf(slider)}
              step={slider.step}
              value={values[slider.key]}
              className="accent-accent touch:h-11"
              onChange={({ target }) =>
                (simulation.typed = { ...simulation.typed, [slider.key]: target.valueAsNumber })
              }
            />
          </label>
        ))}
        <div className="col-span-full flex flex-wrap items-center justify-between gap-2">
          <p className="text-ink-muted">
            A cycle of {cycleTime} min
            {cycleTime > 0 && `, or ${formatNumber(60 / cycleTime, { precision: 2 })} an hour`}
            <FastestSpeed plan={simulation.props.plan} />
          </p>
          <Btn icon="plus" onClick={simulation.addRow}>
            Add Scenario
          </Btn>
        </div>
      </CardBody>
      {rows.map((row) => (
        <ScenarioRow
          key={row.key}
          scenario={row.scenario}
          onChange={(scenario) =>
            (simulation.rows = rows.map((each) => (each === row ? { ...row, scenario } : each)))
          }
          onDelete={() => (simulation.rows = rows.filter((each) => each !== row))}
        />
      ))}
    </>
  );
});

/** Shows the speed of the quickest cycle. If no truck can drive so fast, the recorded cycles are wrong. */
const FastestSpeed = observer(function FastestSpeed({ plan }: { plan: MonitoredPlan }) {
  const maps = useService(GoogleMapsService);
  const places = [plan.jobSite, segmentAt(plan.segments, plan.lastRefreshedAt)?.materialSite].map(
    latLngOfSite,
  );
  const cycles = plan.driverMovementObservation?.cycles ?? [];
  const shortest = Math.min(...cycles.map((cycle) => cycle.loadedMinutes + cycle.returnMinutes));

  const { value: meters } = useComputedTask(JSON.stringify(places), function* () {
    const [jobSite, site] = places.map((place) => place && coordinatesOf(place));
    return jobSite && site ? yield* maps.getDistance(jobSite, site) : null;
  });
  if (!meters || !Number.isFinite(shortest) || shortest <= 0) return null;

  const milesPerHour = (2 * (metersToMiles(meters) ?? 0) * 60) / shortest;
  return ` · fastest so far ${formatNumber(milesPerHour, { precision: 0 })} mph`;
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
