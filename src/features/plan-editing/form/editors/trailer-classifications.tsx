import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { PlanEditorProps } from '@features/plan-editing/editor/plan-editor';
import { TrailerClassificationPicker } from '@features/record-controls/pickers/classification-pickers';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card } from '@ui/cards/card';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { SAVE_LABELS } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { NumberInput } from '@ui/inputs/number-input';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

type AcceptedClass = RecordOf<'job-production-plan-trailer-classification'>;

const WITH_CLASSES = {
  include: 'trailer-classification',
  meta: { job_production_plan_trailer_classification: 'trailer_classification_equivalents' },
};

const optionalAmount = validates.number({ gt: 0, allowBlank: true });

function limitsOf(row: AcceptedClass): string {
  const tons = row.explicitMaterialTransactionTonsMax ?? row.materialTransactionTonsMax;
  const pounds = row.grossWeightLegalLimitLbsExplicit ?? row.grossWeightLegalLimitLbs;
  const equivalents = (row.trailerClassificationEquivalents ?? []).map(({ name }) => String(name));

  return joinPresent(
    [
      tons ? `Up to ${tons} tons a load` : null,
      pounds ? `${formatNumber(pounds, { precision: 0 })} lbs gross` : null,
      equivalents.length > 0 ? `Also accepts ${equivalents.join(', ')}` : null,
    ],
    ' · ',
  );
}

export const TrailerClassifications = observer(function TrailerClassifications({ plan }: PlanEditorProps) {
  const [editing, setEditing] = useState<{ row?: AcceptedClass } | null>(null);

  const loading = useComputedTask(plan.id, function* () {
    return yield* plan.reloadRelationship('jobProductionPlanTrailerClassifications', WITH_CLASSES);
  });
  const rows = loading.value ? plan.jobProductionPlanTrailerClassifications.filter((row) => !row.isNew) : [];

  return (
    <Card
      title="Trailer classifications"
      shouldAnimate={false}
      actions={
        <Btn icon="plus" onClick={() => setEditing({})}>
          Add Trailer
        </Btn>
      }
    >
      <Loaded from={loading}>
        {() =>
          rows.length === 0 ? (
            <EmptyState
              isCompact
              title="No trailers yet"
              description="Add the kinds of trailer that can haul for this plan."
            />
          ) : (
            <List>
              {rows.map((row) => (
                <ListItem
                  key={row.id}
                  icon="trailer"
                  title={row.trailerClassification?.name}
                  subtitle={limitsOf(row)}
                  actions={
                    <>
                      <Btn
                        variant="ghost"
                        icon="edit"
                        aria-label="Edit trailer classification"
                        onClick={() => setEditing({ row })}
                      />
                      <DeleteBtn model={row} />
                    </>
                  }
                />
              ))}
            </List>
          )
        }
      </Loaded>

      {editing && <TrailerDialog plan={plan} row={editing.row} onClose={() => setEditing(null)} />}
    </Card>
  );
});

const TrailerDialog = observer(function TrailerDialog(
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
    rules: () => ({
      trailerClassificationId: validates.presence(),
      explicitMaterialTransactionTonsMax: optionalAmount,
      grossWeightLegalLimitLbsExplicit: optionalAmount,
    }),
    submit: (values) =>
      saveValues(
        row ?? store.create('job-production-plan-trailer-classification', { jobProductionPlan: plan }),
        values,
        WITH_CLASSES,
      ),
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title={row ? 'Edit Trailer' : 'Add Trailer'} {...SAVE_LABELS} onClose={onClose}>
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
