import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { useQueryAll } from '@data/loading/use-query-all';
import { saveValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { classify } from '@lib/text/casing';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { StartOfDayInput } from '@ui/dates/start-of-day-input';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { loadingProps } from '@ui/selects/loading-props';
import { RecordSelect } from '@ui/selects/record-select';
import { observer } from 'mobx-react-lite';

interface Props {
  /** The branch, developer or project that asks for the certification. */
  requiredBy: BaseModel;
  /** The requirement to edit. If it is left out, the form adds one. */
  requirement?: RecordOf<'certification-requirement'>;
  afterSave: (id: string) => void;
  onCancel: () => void;
}

export const CertificationRequirementForm = observer(function CertificationRequirementForm(props: Props) {
  const { requiredBy, requirement, afterSave, onCancel } = props;
  const store = useService(Store);
  const { branchTimeZoneId: zone } = useService(NavHierarchy);
  const broker = useParam('branch_id');
  const kind = classify(requiredBy.recordSchema.resource);

  const types = useQueryAll('certification-type', { filter: { broker, can_be_requirement_of: kind } });

  function create() {
    const created = store.create('certification-requirement');
    created.pointAt('requiredBy', requiredBy);

    return created;
  }

  const form = useForm({
    model: useFormValues({
      certificationType: requirement?.certificationType ?? null,
      periodStart: requirement?.periodStart ?? null,
      periodEnd: requirement?.periodEnd ?? null,
    }),
    rules: ({ periodStart, periodEnd }) => ({
      certificationType: validates.presence(),
      periodEnd: validates.inline(
        () =>
          !periodStart || !periodEnd || periodStart <= periodEnd || 'The period cannot end before it starts',
      ),
    }),
    isNew: !requirement,
    submit: (values) => saveValues(requirement ?? create(), editsOf(values, requirement)),
    afterSubmit: (_values, saved) => afterSave(saved.id),
  });

  return (
    <Form form={form} onCancel={onCancel}>
      <FormSection columns={2}>
        <RecordSelect
          {...form.field('certificationType')}
          records={sortBy(types.value, 'name')}
          labelOf="name"
          hint={
            types.value?.length === 0
              ? 'None of the branch’s certification types can be required here yet. It keeps them under Certification Types.'
              : undefined
          }
          {...loadingProps(types)}
          className="col-span-full"
        />
        <StartOfDayInput {...form.field('periodStart')} timeZoneId={zone} isClearable />
        <StartOfDayInput {...form.field('periodEnd')} timeZoneId={zone} tense="future" isClearable />
      </FormSection>
    </Form>
  );
});
