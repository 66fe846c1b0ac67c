import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { useViewState } from '@core/views/use-view-state';
import { ShiftFeedbackReasons } from '@features/shifts/feedback/shift-feedback-reasons';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { sortByDescending } from '@lib/lists/sort-by';
import { toNumber } from '@lib/numbers/parse-number';
import { isBlank } from '@lib/values/presence';
import type { ServiceTypeUnitOfMeasureQuantityItem } from '@records/time-cards/service-type-unit-of-measure-quantity-item';
import type { TimeCardPreApproval } from '@records/time-cards/time-card-pre-approval';
import { Form } from '@ui/forms/form';
import type { FormController } from '@ui/forms/form-controller';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { RecordSelect } from '@ui/selects/record-select';
import { FailedPart } from '@ui/states/failed-part';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { PreApprovalEntry } from './pre-approval-entry';
import { PreApprovalTimes } from './pre-approval-times';
import { checkMaterials, materialTypesOf, QuantityMaterial } from './quantity-material';

interface Props {
  /** The id of the working shift. */
  shiftId: string;
  /** Without buttons, Enter saves the form. */
  showButtons?: boolean;
  /** Leaves out the field for the end, for a shift that goes on. */
  isHidingEndAt?: boolean;
  afterSave: () => void;
  onCancel: () => void;
}

/** Creates or edits a shift's pre-approval. It loads its data itself, and asks the server whether the user may do this. */
export const PreApprovalForm = observer(function PreApprovalForm({ shiftId, ...callbacks }: Props) {
  const entry = useViewState(PreApprovalEntry, { shiftId });
  const { loaded } = entry;

  if (loaded.errors.length > 0)
    return <FailedPart heading="Error creating time card pre-approval" from={loaded} />;

  return (
    <Loaded from={loaded}>
      {({ preApproval }) =>
        preApproval && entry.shift ? (
          <Fields {...callbacks} entry={entry} shift={entry.shift} preApproval={preApproval} />
        ) : (
          <p>You do not have permission to pre-approve a time card</p>
        )
      }
    </Loaded>
  );
});

interface FieldsProps extends Omit<Props, 'shiftId'>, ShiftProps {
  entry: PreApprovalEntry;
  preApproval: TimeCardPreApproval;
}

const Fields = observer(function Fields({
  entry,
  shift,
  preApproval,
  showButtons = true,
  isHidingEndAt,
  afterSave,
  onCancel,
}: FieldsProps) {
  const reasons = useService(ShiftFeedbackReasons).all;
  const items = preApproval.maximumQuantitiesAttributes;
  const materialTypes = materialTypesOf(preApproval);

  const form = useForm({
    model: preApproval,
    relationLabels: { maximumQuantitiesAttributes: 'Service Type Unit Of Measures' },
    rules: () => ({
      maximumQuantitiesAttributes: validates.inline(
        () => entry.hasSameMaximums(preApproval) || checkMaterials(preApproval),
      ),
      explicitEndAt: validates.inline(() => {
        const { explicitStartAt: start, explicitEndAt: end } = preApproval;
        if (start && end && end <= start) return 'The end must be after the start.';

        return (
          !entry.isDownTimePreventingFormSubmission ||
          'The truck is still down: end its incident, or pre-approve anyway.'
        );
      }),
    }),
    beforeValidate() {
      for (const item of items)
        if (item.serviceTypeUnitOfMeasure?.isTransportationHeldHour && isBlank(item.quantity))
          item.quantity = 0;
    },
    submit: () => entry.save(preApproval),
    afterSubmit: afterSave,
  });

  return (
    <Form
      form={form}
      label="Pre-approval"
      submitLabel={form.isCreating ? 'Pre-approve' : 'Update'}
      onCancel={onCancel}
      footer={showButtons ? undefined : null}
    >
      <PreApprovalTimes {...{ form, entry, shift, isHidingEndAt }} afterWorkStart={onCancel} />

      {items.length > 0 && (
        <FormSection title="Maximum quantities" columns={2}>
          {items.map((item) => (
            <MaximumQuantity
              key={`${item.service_type_unit_of_measure_id ?? ''}/${items.indexOf(item)}`}
              {...{ form, item, materialTypes }}
            />
          ))}
          <Checkbox
            {...form.field('skipQuantityValidation', { label: 'Do not check the quantities' })}
            className="col-span-full"
          />
        </FormSection>
      )}

      <FormSection title="Submission" columns={2}>
        <div className="grid content-start gap-3">
          <Checkbox
            {...form.field('shouldAutomaticallyCreateAndSubmit', {
              label: 'Create and submit the card automatically',
            })}
          />
          {preApproval.shouldAutomaticallyCreateAndSubmit && (
            <Checkbox
              {...form.field('delayAutomaticSubmissionAfterHours', {
                label: 'Hold it back after working hours',
              })}
            />
          )}
          {((!preApproval.isNew && entry.timeCard?.isSubmitted) || entry.owesSubmission) && (
            <Checkbox
              {...form.fieldOf(entry, 'updatePreApprovalOfSubmittedTimecard', {
                label: 'Apply this to the submitted card',
              })}
              isDisabled={form.isSubmitting || entry.owesSubmission}
              hint="The card is taken back and submitted again."
            />
          )}
        </div>
        <NumberInput
          {...form.field('automaticSubmissionDelayMinutes', { label: 'Submit after' })}
          suffix="minutes"
        />
        <TextArea {...form.field('note')} className="col-span-full" />
      </FormSection>

      <FormSection title="Feedback to the trucker" columns={2}>
        <RecordSelect<RecordOf<'shift-feedback-reason'>>
          {...form.fieldOf(entry, 'feedbackReason', { label: 'Feedback' })}
          {...loadingProps(reasons)}
          records={sortByDescending(
            reasons.value?.filter(({ hasBot }) => !hasBot),
            'isLove',
          )}
          labelOf="name"
          blankLabel="None"
          isClearable
        />
        {entry.feedbackReason && <TextInput {...form.fieldOf(entry, 'feedbackNote')} />}
      </FormSection>
    </Form>
  );
});

/** The maximum of one billable unit. A maximum of material also names one of the job's materials. */
const MaximumQuantity = observer(function MaximumQuantity({
  form,
  item,
  materialTypes,
}: {
  form: FormController<TimeCardPreApproval, void>;
  item: ServiceTypeUnitOfMeasureQuantityItem;
  materialTypes: readonly RecordOf<'material-type'>[];
}) {
  const unit = item.serviceTypeUnitOfMeasure;

  return (
    <div className="grid min-w-0 grid-cols-1 content-start gap-2">
      <NumberInput
        {...form.fieldOf(item, 'quantity', { label: unit?.label || 'Quantity' })}
        value={toNumber(item.quantity)}
      />
      <QuantityMaterial {...{ item, materialTypes }} isDisabled={form.isSubmitting} />
    </div>
  );
});
