import { useViewState } from '@core/views/use-view-state';
import { PercentageGroups } from '@features/plan-editing/revenue-items/percentage-groups';
import { QuantityInput } from '@features/plan-editing/revenue-items/quantity-input';
import { formatInUnit } from '@features/projects/figures/figure-formats';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatJobName } from '@lib/labels/job-labels';
import { formatKey } from '@lib/labels/key-labels';
import { formatPercentage } from '@lib/numbers/format-number';
import { joinDistinct, joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { formatStartTime } from '@records/plans/plan-start';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { DateInput } from '@ui/dates/date-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { FieldSet } from '@ui/inputs/field-set';
import { SearchInput } from '@ui/inputs/search-input';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { Switch } from '@ui/inputs/switch';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { AddPlanDraft, type AddPlanProps } from './add-plan-draft';

interface Props extends AddPlanProps {
  /** Gets true if the items that were to be planned along are planned, too. Plans of several days leave them out. */
  afterSave: (isPlannedAlong: boolean) => void;
  onCancel: () => void;
}

/** Plans a quantity of a revenue item, on one day or on several. */
export const AddPlanDialog = observer(function AddPlanDialog(props: Props) {
  const { projectRevenueItem: item, day, afterSave, onCancel } = props;
  const draft = useViewState(AddPlanDraft, props);
  const form = useForm({ model: draft, afterSubmit: () => afterSave(!draft.isShowingMultiDayOptions) });
  const unit = item.unitOfMeasure?.abbrLabel;
  const makesPlans = draft.isCreatingPlan || draft.isShowingMultiDayOptions;

  return (
    <FormDialog
      form={form}
      submitLabel={makesPlans ? 'Create' : 'Save'}
      title={`Plan ${item.name}`}
      // Names the phase, because an item in several phases is planned for the first one.
      description={joinPresent([formatDay(day, 'ddd, ll'), props.phaseItem.projectPhase?.name], ' · ')}
      size="lg"
      onClose={onCancel}
    >
      <PlanChoice form={form} draft={draft} />

      <FormGrid>
        {draft.form.item.bidQuantity !== null && (
          <SegmentedInput
            label="Enter"
            options={[
              { value: true, label: 'Share of the bid' },
              { value: false, label: 'Quantity' },
            ]}
            value={draft.isEnteringPercentage}
            onChange={draft.setIsEnteringPercentage}
          />
        )}
        {draft.isEnteringPercentage ? (
          <QuantityInput
            form={draft.form}
            {...form.field('percentage', { label: 'Share of the bid' })}
            hint={draft.quantity && formatInUnit(draft.quantity, item.unitOfMeasure)}
            suffix="%"
            onChange={draft.setQuantityFromPercentage}
          />
        ) : (
          <QuantityInput
            form={draft.form}
            {...form.field('quantity', { label: 'Quantity' })}
            hint={draft.percentage && `${formatPercentage(draft.form.share)} of the bid`}
            suffix={unit}
            onChange={draft.setQuantity}
          />
        )}
      </FormGrid>

      <PercentageGroups
        label="Already on that plan"
        groups={draft.percentageGroups}
        onChoose={(share) => draft.setQuantityFromPercentage(share * 100)}
      />

      {draft.additionalForms.length > 0 && (
        <FieldSet
          label={
            draft.isShowingMultiDayOptions ? 'Left out of plans for several days' : 'Planned along with it'
          }
        >
          <ul className="grid gap-1">
            {draft.additionalForms.map((each) => (
              <li key={each.item.id} className="flex justify-between gap-3">
                <span className="wrap-anywhere">{each.revenueItemLabel}</span>
                {!draft.isShowingMultiDayOptions && (
                  <span className="tabular-nums">
                    {formatInUnit(Number(each.quantity), each.item.projectRevenueItem?.unitOfMeasure)}
                  </span>
                )}
              </li>
            ))}
          </ul>
        </FieldSet>
      )}

      <Switch {...form.field('isShowingMultiDayOptions', { label: 'Plan several days' })} />
      {draft.isShowingMultiDayOptions && <MultiDayOptions form={form} draft={draft} />}
      {makesPlans && (
        <Checkbox
          {...form.field('skipCopyCrewRequirementsResource', {
            label: 'Leave the people and machines of the copied plan behind',
          })}
        />
      )}
    </FormDialog>
  );
});

interface PartProps {
  form: ReturnType<typeof useForm<AddPlanDraft>>;
  draft: AddPlanDraft;
}

const PlanChoice = observer(function PlanChoice({ form, draft }: PartProps) {
  const options = draft.fetchTemplateOptions;

  return (
    <FieldSet label="Plan" error={form.field('sourceId').error}>
      <div className="grid min-w-0 grow grid-cols-1 gap-3">
        <div className="flex flex-wrap items-center gap-2">
          <BtnGrp
            aria-label="Plan"
            size="sm"
            options={[
              { value: false, label: 'On this day' },
              { value: true, label: 'New plan' },
            ]}
            selected={draft.isCreatingPlan}
            onSelect={(isCreating: boolean) => {
              draft.isCreatingPlan = isCreating;
              draft.unsetJobProductionPlanOrTemplate();
            }}
          />
          <SearchInput
            label="Search plans"
            size="sm"
            value={draft.templateSearchQuery}
            onSearch={(query) => (draft.templateSearchQuery = query)}
          />
        </div>

        {draft.isCreatingPlan ? (
          <>
            <Choices
              label="Like an earlier plan"
              plans={draft.projectPlanOptions}
              nameOf={(plan) => joinPresent([formatDay(plan.startOn, 'MMM D'), nameWithStart(plan)], ' · ')}
              chosenId={draft.jobProductionPlanTemplateId}
              onChoose={draft.setJobProductionPlanTemplate}
            />
            <Loaded from={options} isInset={false}>
              {() => (
                <>
                  <Choices
                    label="From a template"
                    plans={draft.templateOptions}
                    nameOf={(plan) =>
                      joinDistinct(plan.templateName, formatJobName(plan), plan.customer?.companyName)
                    }
                    chosenId={draft.jobProductionPlanTemplateId}
                    onChoose={draft.setJobProductionPlanTemplate}
                  />
                  {draft.hasNothingToCopy && (
                    <p className="mt-3">
                      A new plan copies an earlier one. Make the project’s first plan on the branch’s page
                      “Plans”, and choose this project in it.
                    </p>
                  )}
                </>
              )}
            </Loaded>
          </>
        ) : (
          <Choices
            label="Plans of the project on this day"
            plans={draft.jobProductionPlansOnDay}
            nameOf={(plan) =>
              joinPresent(
                [nameWithStart(plan), plan.isPlanCancelledOrAbandoned && formatKey(plan.status)],
                ' · ',
              )
            }
            chosenId={draft.jobProductionPlanId}
            onChoose={draft.setJobProductionPlan}
          />
        )}
      </div>
    </FieldSet>
  );
});

type Plan = AddPlanDraft['templateOptions'][number];

/** A job can have two plans on one day, by day and by night, or for two crews. */
const nameWithStart = (plan: Plan) => joinPresent([formatJobName(plan), formatStartTime(plan)], ' · ');

const Choices = observer(function Choices(props: {
  label: string;
  plans: readonly Plan[];
  nameOf: (plan: Plan) => ReactNode;
  chosenId: string | null;
  onChoose: (id: string) => void;
}) {
  return (
    <div>
      <p className="mb-1 text-xs text-ink-subtle">{props.label}</p>
      {props.plans.length === 0 && <p className="text-ink-muted">None</p>}
      <div className="flex flex-wrap gap-2">
        {props.plans.map((plan) => (
          <BtnToggle
            key={plan.id}
            size="sm"
            className="h-auto min-h-control-sm py-1 text-left whitespace-normal"
            isActive={plan.id === props.chosenId}
            onClick={() => props.onChoose(plan.id)}
          >
            {/* On a phone, a long name takes two lines. Its last words are needed, because they name the customer. */}
            <span className="min-w-0 wrap-anywhere">{props.nameOf(plan)}</span>
          </BtnToggle>
        ))}
      </div>
    </div>
  );
});

const MultiDayOptions = observer(function MultiDayOptions({ form, draft }: PartProps) {
  const { days, quantity, unplannedQuantity } = draft;
  const nameOf = (day: Day) =>
    `${formatDay(day, 'ddd, MMM D')}${draft.makesSecondPlanOn(day) ? ' (a second plan)' : ''}`;
  const inUnit = (amount: number) => formatInUnit(amount, draft.props.projectRevenueItem.unitOfMeasure);

  return (
    <>
      <FormGrid>
        <DateInput {...form.field('startDate', { label: 'First day' })} tense="upcoming" />
        <DateInput
          {...form.field('endDate', { label: 'Last day' })}
          tense="upcoming"
          onChange={(day) => (draft.chosenEndDate = day)}
        />
        <Checkbox {...form.field('skipSaturdays', { label: 'Leave out Saturdays' })} />
        <Checkbox {...form.field('skipSundays', { label: 'Leave out Sundays' })} />
      </FormGrid>
      <p aria-label="Days to plan" className="text-ink-muted">
        {days.length === 0
          ? 'No days yet. Choose the last day, or enter how much is planned each day.'
          : `${countOf(days.length, 'plan')}: ${days.map(nameOf).join('; ')}`}
      </p>
      {days.length > 0 && quantity !== null && (
        <p className="text-ink-muted">
          {joinPresent(
            [
              `${inUnit(quantity * days.length)} in all.`,
              unplannedQuantity !== null &&
                (unplannedQuantity > 0
                  ? `The bid has ${inUnit(unplannedQuantity)} that are not planned yet.`
                  : 'All of the bid is planned already.'),
            ],
            ' ',
          )}
        </p>
      )}
    </>
  );
});
