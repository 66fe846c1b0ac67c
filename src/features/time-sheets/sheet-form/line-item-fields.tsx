import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useTask } from '@core/views/use-task';
import { CraftClassPicker } from '@features/record-controls/pickers/classification-pickers';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { isSameInstant } from '@lib/dates/compare-dates';
import { dayOf } from '@lib/dates/day';
import { instantAt, timeOf } from '@lib/dates/time-of-day';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { LocalSettings } from '@platform/storage/local-settings';
import { CraftClassOptions } from '@records/crews/craft-class-options';
import { formatStartTime } from '@records/plans/plan-start';
import type { TimeSheet } from '@records/time-sheets/time-sheet';
import { DateTimeInput } from '@ui/dates/date-time-input';
import type { FormController } from '@ui/forms/form-controller';
import { FormGrid } from '@ui/forms/form-section';
import { Checkbox } from '@ui/inputs/checkbox';
import { HoursMinutesInput } from '@ui/inputs/hours-minutes-input';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { TimeSheetLineItemForm } from './line-item-form';
import { LineItemOptions } from './line-item-options';
import { EquipmentRequirementSelect, PlanCostCodeSelect } from './line-item-selects';
import { planIdAt } from './shift-hours';
import type { TimeSheetForm } from './time-sheet-form';

export const AS_DURATION_SETTING = 'isEnteringTimeSheetLineItemAsDuration';

const SUBJECT_TYPES: Record<string, string> = {
  'trucker-shift-set': 'DriverDay',
  'labor-requirement': 'LaborRequirement',
  'equipment-requirement': 'EquipmentRequirement',
};

/** The plans and cost items to which the hours of a sheet can be charged. */
export interface LineItemChoices {
  /** A crew has one plan; a driver's day may have several. */
  plans: readonly RecordOf<'job-production-plan'>[];
  brokerId?: Maybe<string>;
  /** Set for a driver's day, whose line items also take the trucker's cost codes. */
  truckerId?: Maybe<string>;
  costItems?: readonly RecordOf<'project-phase-cost-item'>[];
  /** Whether the project's cost items could not be loaded. */
  lacksCostItems?: boolean;
}

interface Props extends LineItemChoices {
  form: FormController<TimeSheetForm, TimeSheet>;
  item: TimeSheetLineItemForm;
}

export const LineItemFields = observer(function LineItemFields({
  form,
  item,
  plans,
  brokerId,
  truckerId,
  costItems = [],
}: Props) {
  const { subject, timeZoneId, startAt: sheetStartAt } = form.model;
  const isAsDuration = useService(LocalSettings).isOn(null, AS_DURATION_SETTING);
  const classifications = useService(LineItemOptions).classificationsFor(
    SUBJECT_TYPES[subject?.recordSchema.resource ?? ''],
  );
  const chargeTask = useTask({ policy: 'restartable' }, (id: string | null) =>
    item.setProjectCostClassification(id),
  );
  const driversDay = subject?.isA('trucker-shift-set') ? subject : undefined;
  const driversClasses = useService(CraftClassOptions).forBranch(driversDay ? brokerId : null, true).value;
  const planId = item.jobProductionPlanId ?? (driversDay ? planIdAt(driversDay, item) : plans[0]?.id);
  const end = form.fieldOf(item, 'endAt', { label: 'End' });
  const proposed = item.props.values.startAt ?? sheetStartAt;

  /** A new line begins where the one before it ends. If the user moves it to another day, it begins like the first day. */
  function setStartAt(at: Date) {
    const day = dayOf(at, timeZoneId);
    const isOnlyMoved =
      item.isNew &&
      isSameInstant(item.startAt, proposed) &&
      day !== dayOf(proposed, timeZoneId) &&
      timeOf(at, timeZoneId) === timeOf(proposed, timeZoneId);

    item.setStartAt(isOnlyMoved ? instantAt(day, timeOf(sheetStartAt, timeZoneId), timeZoneId) : at);
  }

  const charged = costItems.filter(
    (each) => each.projectCostClassificationId === item.projectCostClassificationId,
  );
  /** Returns the cost item of these hours if they have this cost code. Hours on a cost item without a code can have any code. */
  const costItemFor = (id: Maybe<string>) =>
    charged.find(({ costCodeId }) => costCodeId === id) ?? charged.find(({ costCodeId }) => !costCodeId);
  const costItem = costItemFor(item.costCodeId);
  const costCode = form.fieldOf(item, 'costCodeId', { label: 'Cost code' });

  /** Changes the cost code. Hours on a cost item that has the former code leave it. Otherwise, their cost would still go there. */
  function setCostCode(id: string | null) {
    if (costItem && !costItemFor(id)) item.projectCostClassificationId = null;
    costCode.onChange(id);
  }

  const breakInput = (
    <NumberInput
      {...form.fieldOf(item, 'breakMinutes', { label: 'Break' })}
      suffix="min"
      hint={item.props.downMinutes ? `The time card has ${item.props.downMinutes} min down` : undefined}
    />
  );

  return (
    <FormGrid>
      <DateTimeInput
        {...form.fieldOf(item, 'startAt', { label: 'Start' })}
        onChange={setStartAt}
        timeZoneId={timeZoneId}
        near={proposed}
      />
      {isAsDuration ? (
        <>
          {/* The break comes first, because it shortens a duration that is already there. */}
          {breakInput}
          <HoursMinutesInput
            {...end}
            label="Duration"
            unit="minutes"
            value={item.endAt ? item.minutes : null}
            onChange={item.setDuration}
          />
        </>
      ) : (
        <>
          <DateTimeInput {...end} timeZoneId={timeZoneId} startAt={item.startAt} />
          {breakInput}
        </>
      )}
      {plans.length > 1 && (
        <Select<string>
          {...form.fieldOf(item, 'explicitJobProductionPlanId', { label: 'Plan' })}
          isClearable
          blankLabel="The plan at the time"
          // A driver can work on two plans of a job on one day.
          options={plans.map((plan) => ({
            value: plan.id,
            label: joinPresent([plan.jobNumber, plan.jobName], ' '),
            description: formatStartTime(plan),
            isName: true,
          }))}
        />
      )}
      <PlanCostCodeSelect {...costCode} onChange={setCostCode} planId={planId} truckerId={truckerId} />
      {costItems.length > 0 && (
        <Select<string>
          label="Project cost item"
          isClearable
          isDisabled={form.isSubmitting}
          value={costItem?.id}
          onChange={(id) => chargeTask.start(id)}
          options={idOptions(costItems, ({ projectCostClassification, costCode }) =>
            joinPresent([projectCostClassification?.name, costCode?.code], ' · '),
          )}
        />
      )}
      <RecordPicker
        {...form.fieldOf(item, 'timeSheetLineItemClassificationId', { label: 'Classification' })}
        isClearable
        model="time-sheet-line-item-classification"
        from={classifications}
        labelOf="name"
      />
      {brokerId && !subject?.isA('equipment-requirement') && (
        <CraftClassPicker
          {...form.fieldOf(item, 'craftClassId', { label: 'Craft class' })}
          isClearable
          branchId={brokerId}
          // A branch that has marked no class for drivers offers them all.
          isDriversOnly={!!driversDay && driversClasses?.length !== 0}
        />
      )}
      {subject?.isA('labor-requirement') && (
        <EquipmentRequirementSelect
          {...form.fieldOf(item, 'equipmentRequirementId', { label: 'Equipment Requirement' })}
          planId={planId}
        />
      )}
      <TextInput {...form.fieldOf(item, 'description', { blankAsNull: true })} />
      {item.equipmentRequirementId && (
        <Checkbox
          {...form.fieldOf(item, 'autoCreatedEquipmentTimeSheet', {
            label: "Add these hours to the machine's time sheet",
          })}
          hint={
            item.mayLeaveMachineCopy
              ? 'If it has the former hours, tick this to correct them there, too.'
              : undefined
          }
          className="col-span-full"
        />
      )}
    </FormGrid>
  );
});
