import type { Loadable } from '@core/tasks/loadable';
import { isPresent } from '@lib/values/presence';
import type { LineupScenarioTrucker } from '@records/lineup-scenarios/lineup-scenario-trucker';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { NumberInput } from '@ui/inputs/number-input';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useTrailerClassNames } from './use-trailer-class-names';

type Choices = Loadable<{ id: string; name: string }[]>;

const COUNTS = [
  ['minimumAssignmentCount', 'Fewest shifts'],
  ['maximumAssignmentCount', 'Most shifts'],
  ['maximumMinutesToStartSite', 'Most minutes to the start'],
] as const;

const whole = (value: number | null) => (isPresent(value) ? Math.trunc(value) : null);

interface Props {
  trucker: LineupScenarioTrucker;
  materials: Choices;
  trailerClassifications: Choices;
}

/** Edits the record itself. The dialog around it saves the record or rolls it back. */
export const TruckerLimits = observer(function TruckerLimits({
  trucker,
  materials,
  trailerClassifications,
}: Props) {
  const classIds = trucker.trailerClassificationConstraints.map((each) =>
    String(each.trailer_classification_id),
  );
  const nameOfClass = useTrailerClassNames(classIds);

  return (
    <CardBody className="grid grid-cols-1 gap-4">
      <div className="grid grid-cols-1 gap-3 sm:grid-cols-3">
        {COUNTS.map(([name, label]) => (
          <NumberInput
            key={name}
            label={label}
            min={0}
            value={trucker[name]}
            onChange={(value) => (trucker[name] = whole(value))}
          />
        ))}
      </div>

      <div className="grid grid-cols-1 items-start gap-4 sm:grid-cols-2">
        <Maximums
          heading="Material Max Counts"
          addLabel="Add Material Constraint"
          choices={materials}
          limits={trucker.materialTypeConstraints.map((each) => ({
            id: each.material_type_base_qualified_name,
            name: each.material_type_base_qualified_name,
            max: each.maximum_assignment_count,
          }))}
          onChange={(limits) =>
            (trucker.materialTypeConstraints = limits.map(({ id, max }) => ({
              lineup_scenario_trucker_id: trucker.id,
              material_type_base_qualified_name: id,
              maximum_assignment_count: max,
            })))
          }
        />
        <Maximums
          heading="Trailer Max Counts"
          addLabel="Add Trailer Constraint"
          choices={trailerClassifications}
          limits={trucker.trailerClassificationConstraints.map((each) => {
            const id = String(each.trailer_classification_id);

            return { id, name: nameOfClass(id), max: each.maximum_assignment_count };
          })}
          onChange={(limits) =>
            (trucker.trailerClassificationConstraints = limits.map(({ id, max }) => ({
              trailer_classification_id: id,
              maximum_assignment_count: max,
            })))
          }
        />
      </div>
    </CardBody>
  );
});

interface Limit {
  id: string;
  name: string;
  max: number | null;
}

interface MaximumsProps {
  heading: string;
  addLabel: string;
  choices: Choices;
  limits: readonly Limit[];
  onChange: (limits: readonly Omit<Limit, 'name'>[]) => void;
}

/** A new limit starts at 0, which keeps the trucker off such shifts altogether. */
const Maximums = observer(function Maximums({ heading, addLabel, choices, limits, onChange }: MaximumsProps) {
  const unlimited = (choices.value ?? []).filter((choice) => !limits.some(({ id }) => id === choice.id));

  return (
    <fieldset className="grid min-w-0 grid-cols-1 gap-2">
      <legend className="mb-2 font-medium">{heading}</legend>
      {limits.map((limit) => (
        <div key={limit.id} className="grid grid-cols-[minmax(0,1fr)_6rem_auto] items-center gap-2">
          <span className="wrap-anywhere">{limit.name}</span>
          <NumberInput
            label={`Most shifts of ${limit.name}`}
            isLabelHidden
            placeholder="-"
            min={0}
            value={limit.max}
            onChange={(max) =>
              onChange(limits.map((each) => (each === limit ? { ...each, max: whole(max) } : each)))
            }
          />
          <Btn
            variant="ghost"
            icon="trash-alt"
            aria-label={`Remove the limit on ${limit.name}`}
            onClick={() => onChange(limits.filter((each) => each !== limit))}
          />
        </div>
      ))}
      <Select<string>
        {...loadingProps(choices)}
        label={addLabel}
        isLabelHidden
        blankLabel={addLabel}
        value={null}
        options={idOptions(unlimited, 'name')}
        onChange={(id) => onChange([...limits, { id, max: 0 }])}
      />
    </fieldset>
  );
});
