import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { saveInSteps } from '@data/persistence/save-in-steps';
import { Store } from '@data/store/store';
import { ServiceTypeUnitOfMeasurePicker } from '@features/record-controls/pickers/classification-pickers';
import { formatKey } from '@lib/labels/key-labels';
import { compact, type Maybe } from '@lib/values/presence';
import { DriverDayTimeCardConstraintMetadata } from '@records/rates/driver-day-time-card-constraint-metadata';
import type { ShiftSetTimeCardConstraint } from '@records/rates/shift-set-time-card-constraint';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { NarrowingFields } from '../rates/narrowing';
import { saveWithScope } from '../rates/rate-records';

export const ConstraintForm = observer(function ConstraintForm({
  constraint,
}: {
  constraint: ShiftSetTimeCardConstraint;
}) {
  const navigate = useNavigate();
  const metadata = useService(DriverDayTimeCardConstraintMetadata);
  const toAgreement = () => navigate('~rate-agreements.show');

  const form = useForm({
    model: constraint,
    rules: () => ({
      constraintType: validates.presence(),
      constrainedAmount: [validates.presence(), validates.number({ gte: 0 })],
      shiftScope: validates.belongsTo(),
    }),
    relationLabels: { shiftScope: 'Criteria' },
    submit: () =>
      saveInSteps(constraint.use(Store), compact([constraint, constraint.shiftScope]), function* (): Flow {
        yield* saveWithScope(constraint);
        if (constraint.constrained) yield* constraint.constrained.save();
      }),
    afterSubmit: toAgreement,
  });

  const labelOf = (key: Maybe<string>) => (key === 'broker' ? 'Branch' : formatKey(key));
  const choice = (
    name: 'status' | 'constraintType' | 'serviceTypeUnitOfMeasuresConstraintType' | 'shiftSetGroupedBy',
    label: string,
    keys: readonly string[],
  ) => (
    <Select<string>
      {...form.field(name, { label })}
      {...loadingProps(metadata.metadata)}
      options={keyOptions(keys, labelOf)}
      selectedLabel={labelOf(constraint[name])}
    />
  );

  return (
    <Form
      form={form}
      submitLabel="Save"
      onCancel={toAgreement}
      deletion={
        constraint.canDelete && (
          <BtnLinkTo
            to="~rate-agreements.show.driver-day-time-card-constraints.show.edit.destroy"
            variant="ghost"
            icon="trash-alt"
          >
            Delete
          </BtnLinkTo>
        )
      }
    >
      <FormSection title="Constraint" columns={2}>
        <TextInput {...form.field('name')} />
        {choice('status', 'Status', metadata.statuses)}
        {choice('constraintType', 'Type', metadata.constraintTypes)}
        <NumberInput {...form.field('constrainedAmount', { label: 'Amount per driver day' })} prefix="$" />
        <ServiceTypeUnitOfMeasurePicker
          label="Units"
          blankLabel="All units"
          isMultiple
          isDisabled={form.isSubmitting}
          value={constraint.idsOf('serviceTypeUnitOfMeasures')}
          onChange={(ids: string[]) => constraint.setIdsOf('serviceTypeUnitOfMeasures', ids)}
        />
        {choice(
          'serviceTypeUnitOfMeasuresConstraintType',
          'These units are',
          metadata.serviceTypeUnitOfMeasuresConstraintTypes,
        )}
        {choice('shiftSetGroupedBy', 'Group shifts by', metadata.shiftSetGroupedBys)}
      </FormSection>
      <FormSection title="Applies To" description="Without criteria, it applies to every shift." columns={2}>
        <NarrowingFields form={form} of={constraint} />
      </FormSection>
    </Form>
  );
});
