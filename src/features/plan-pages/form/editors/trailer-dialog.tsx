import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { TrailerClassificationPicker } from '@features/record-controls/pickers/classification-pickers';
import { followUp } from '@ui/forms/follow-up';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import { followTrailerClass } from './follow-trailer-class';

export type AcceptedClass = RecordOf<'job-production-plan-trailer-classification'>;

export const WITH_CLASSES = {
  include: 'trailer-classification',
  meta: { job_production_plan_trailer_classification: 'trailer_classification_equivalents' },
};

const optionalAmount = validates.number({ gt: 0, allowBlank: true });

export const TrailerDialog = observer(function TrailerDialog(
  props: PlanEditorProps & { row?: AcceptedClass; onClose: () => void },
) {
  const { plan, row, onClose } = props;
  const store = useService(Store);
  const others = plan.jobProductionPlanTrailerClassifications.filter(
    (other) => other !== row && !other.isNew,
  );

  const form = useForm({
    model: useFormValues({
      trailerClassificationId: row?.trailerClassificationId,
      trailerClassificationEquivalentIds: row?.trailerClassificationEquivalentIds ?? [],
      explicitMaterialTransactionTonsMax: row?.explicitMaterialTransactionTonsMax,
      grossWeightLegalLimitLbsExplicit: row?.grossWeightLegalLimitLbsExplicit,
    }),
    isNew: !row,
    rules: () => ({
      trailerClassificationId: validates.presence(),
      explicitMaterialTransactionTonsMax: optionalAmount,
      grossWeightLegalLimitLbsExplicit: optionalAmount,
    }),
    *submit(values) {
      const former = row?.trailerClassification;
      yield* saveValues(
        row ?? store.create('job-production-plan-trailer-classification', { jobProductionPlan: plan }),
        editsOf(values, row),
        WITH_CLASSES,
      );
      yield* followUp(plan, () => followTrailerClass(plan, former, values.trailerClassificationId));
    },
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title={row ? 'Edit Trailer' : 'Add Trailer'} onClose={onClose}>
      <TrailerClassificationPicker
        {...form.field('trailerClassificationId')}
        only={({ id }) => others.every((other) => other.trailerClassificationId !== id)}
      />
      <TrailerClassificationPicker
        {...form.field('trailerClassificationEquivalentIds', { label: 'Also accept' })}
        only={({ id }) => id !== form.model.trailerClassificationId}
        isMultiple
      />
      <FormGrid columns={2}>
        <NumberInput
          {...form.field('explicitMaterialTransactionTonsMax', { label: 'Heaviest load' })}
          suffix="tons"
        />
        <NumberInput
          {...form.field('grossWeightLegalLimitLbsExplicit', { label: 'Legal gross weight' })}
          suffix="lbs"
        />
      </FormGrid>
    </FormDialog>
  );
});
