import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import type { LineupScenariosProps } from './lineup-scenarios';

export const GeneratorDialog = observer(function GeneratorDialog(
  props: LineupScenariosProps & { onClose: () => void },
) {
  const { brokerId, customerId, date, window, onClose } = props;
  const store = useService(Store);

  const form = useForm({
    model: useFormValues({
      truckerAssignmentLimitsLookbackWindowDays: null as number | null,
      includeTruckerAssignmentsAsConstraints: true,
      skipMinimumAssignmentCount: true,
    }),
    rules: () => ({
      truckerAssignmentLimitsLookbackWindowDays: validates.number({ gt: 0, integer: true, allowBlank: true }),
    }),
    submit: (values) =>
      saveValues(store.create('lineup-scenario-generator', { brokerId, customerId, date, window }), values),
    afterSubmit: onClose,
  });

  return (
    <FormDialog
      form={form}
      title="Generate a Scenario"
      description="Nothing changes on the lineup until you apply a solution."
      submitLabel="Solve"
      submittingLabel="Asking"
      onClose={onClose}
    >
      <NumberInput
        {...form.field('truckerAssignmentLimitsLookbackWindowDays', {
          label: "Take truckers' limits from the last",
        })}
        suffix="days"
      />
      <Checkbox
        {...form.field('includeTruckerAssignmentsAsConstraints', {
          label: 'Keep the truckers that are assigned',
        })}
      />
      <Checkbox {...form.field('skipMinimumAssignmentCount', { label: "Ignore the truckers' minimums" })} />
    </FormDialog>
  );
});
