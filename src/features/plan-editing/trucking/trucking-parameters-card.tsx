import { useViewState } from '@core/views/use-view-state';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { Card, CardBody } from '@ui/cards/card';
import { FormGrid } from '@ui/forms/form-section';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import { type TruckingParameter, TruckingParameters } from './trucking-parameters';

export const TruckingParametersCard = observer(function TruckingParametersCard({ plan }: PlanEditorProps) {
  const state = useViewState(TruckingParameters, { plan });

  return (
    <Card
      title="Truck cycle"
      subtitle="One round of one truck. Segments use these unless they have their own."
      shouldAnimate={false}
    >
      <CardBody>
        <FormGrid columns={3}>
          <ParameterInput state={state} name="tonsPerCycle" label="Tons per cycle" suffix="tons" />
          <ParameterInput
            state={state}
            name="materialSiteMinutesPerCycle"
            label="Time at the material site"
            suffix="min"
          />
          <ParameterInput
            state={state}
            name="drivingMinutesPerCycle"
            label="Driving, both ways"
            suffix="min"
          />
          <ParameterInput state={state} name="costPerTruckHour" label="Cost per truck hour" prefix="$" />
          <ParameterInput state={state} name="costPerCrewHour" label="Cost per crew hour" prefix="$" />
        </FormGrid>
      </CardBody>
    </Card>
  );
});

interface ParameterInputProps {
  state: TruckingParameters;
  name: TruckingParameter;
  label: string;
  prefix?: string;
  suffix?: string;
}

const ParameterInput = observer(function ParameterInput({
  state,
  name,
  label,
  ...units
}: ParameterInputProps) {
  const field = useAutosaveField(state.props.plan, name, { label });

  return (
    <NumberInput
      {...field}
      {...units}
      hint={state.setAutomatically.includes(name) ? 'Filled from earlier plans of this job.' : undefined}
      onChange={(value) => {
        state.markAsTyped(name);
        field.onChange(value);
      }}
    />
  );
});
