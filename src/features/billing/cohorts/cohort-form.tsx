import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { sortByCharacterCode } from '@lib/lists/sort-by';
import { UnitOptions } from '@records/option-lists/unit-options';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Switch } from '@ui/inputs/switch';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { Cohort } from './cohort';

export const CohortForm = observer(function CohortForm({ cohort }: { cohort: Cohort }) {
  const navigate = useNavigate();
  const units = useService(UnitOptions).billableUnits;
  const toList = () => navigate('~service-type-unit-of-measure-cohorts');
  const form = useForm({ model: cohort, afterSubmit: toList });

  const sorted = sortByCharacterCode(
    units.value,
    ({ serviceType, unitOfMeasureName }) => `${serviceType?.name ?? ''}${unitOfMeasureName}`,
  );
  const choices = { ...loadingProps(units), options: idOptions(sorted, 'label') };

  return (
    <Form
      form={form}
      onCancel={toList}
      deletion={
        !cohort.isNew && (
          <DeleteBtn
            model={cohort}
            label="Delete"
            size="base"
            afterDestroy={() => navigate('~service-type-unit-of-measure-cohorts', { replace: true })}
          />
        )
      }
    >
      <FormSection>
        <TextInput {...form.field('name')} takesFocus={cohort.isNew} />
        <Select<string>
          {...form.field('triggerId', { label: 'Trigger' })}
          {...choices}
          hint="The unit that brings the others with it."
        />
        <MultiSelect<string>
          {...form.field('serviceTypeUnitOfMeasureIds', { label: 'Units' })}
          {...choices}
        />
        <Switch {...form.field('isActive')} />
      </FormSection>
    </Form>
  );
});
