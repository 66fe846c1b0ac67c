import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { roundTo } from '@lib/numbers/arithmetic';
import { isPresent } from '@lib/values/presence';
import { PROXIMITY_MILES_PRECISION } from '@records/plans/plan-attributes';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import type { MonitoredPlan } from '../records/monitored-plan';

type Miles = Partial<
  Pick<MonitoredPlan, 'explicitJobSiteProximityMiles' | 'explicitMaterialSiteProximityMiles'>
>;

function roundedMiles(values: Miles): Miles {
  return Object.fromEntries(
    Object.entries(values).map(([name, miles]) => [
      name,
      isPresent(miles) ? roundTo(miles, PROXIMITY_MILES_PRECISION) : null,
    ]),
  );
}

export const ProximityForm = observer(function ProximityForm({
  plan,
  onClose,
}: {
  plan: MonitoredPlan;
  onClose: () => void;
}) {
  const { explicitJobSiteProximityMiles, explicitMaterialSiteProximityMiles } = plan;
  const miles = validates.number({ gte: 0, allowBlank: true, description: 'Miles' });

  const form = useForm({
    model: useFormValues({ explicitJobSiteProximityMiles, explicitMaterialSiteProximityMiles }),
    rules: () => ({ explicitJobSiteProximityMiles: miles, explicitMaterialSiteProximityMiles: miles }),
    submit: (values) => saveValues(plan, roundedMiles(editsOf(values, plan))),
    successMessage:
      'Proximity settings have been saved. It may take a few minutes to re-build the driver movement charts.',
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title="Proximity"
      description="How near a truck must be to count as at a site."
      onClose={onClose}
    >
      <NumberInput {...form.field('explicitJobSiteProximityMiles', { label: 'Job site' })} suffix="miles" />
      <NumberInput
        {...form.field('explicitMaterialSiteProximityMiles', { label: 'Material sites' })}
        suffix="miles"
      />
    </FormDialog>
  );
});
