import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { TruckersList } from '@features/lineups/truckers/truckers-list';
import { isBrokeredByDefault } from '@features/plans/lineups/customer-lineup-is-brokered';
import { formatJobName } from '@lib/labels/job-labels';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { TRAILER_CLASSIFICATION_EQUIVALENT_TYPES } from '@records/lineups/lineup-job-schedule-shift';
import { zoneOf } from '@records/zones/zone-of';
import { AlertBox } from '@ui/alerts/alert-box';
import { Card } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { LoadingDialog } from '@ui/overlays/loading-dialog';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions, keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { ShiftAssignment, type ShiftAssignmentProps } from './shift-assignment';

export const ShiftAssignmentDialog = observer(function ShiftAssignmentDialog(
  props: Omit<ShiftAssignmentProps, 'brokeredSettings'>,
) {
  const { panel, shifts } = props;
  const { customerId, defaultTruckerId } = panel.plan;
  const brokeredSettings = useComputedTask(customerId, function* (): Flow<boolean[]> {
    // The dialog proposes the plan's default trucker for these shifts, so the setting must fit that trucker.
    if (defaultTruckerId && !shifts.some((shift) => shift.isAssignedALineup))
      return [yield* isBrokeredByDefault(panel, customerId, defaultTruckerId)];

    const settings: boolean[] = [];
    for (const own of uniq(shifts.map((shift) => shift.lineupJobScheduleShift?.isBrokered)))
      settings.push(own ?? (yield* isBrokeredByDefault(panel, customerId)));
    return settings;
  });

  return brokeredSettings.value ? (
    <AssignmentForm {...props} brokeredSettings={brokeredSettings.value} />
  ) : (
    <LoadingDialog title="Assign" from={brokeredSettings} onClose={panel.closeDialog} />
  );
});

const EACH_AS_IT_IS = 'Each as it is';

/** While the shifts differ in a choice, its box is neither ticked nor empty. */
const undecidedProps = (value: boolean | undefined) =>
  value === undefined ? { isIndeterminate: true, hint: EACH_AS_IT_IS } : {};

const AssignmentForm = observer(function AssignmentForm(props: ShiftAssignmentProps) {
  const { panel, lineup, shifts } = props;
  const formatWhen = useFormatWhen();
  const assignment = useViewState(ShiftAssignment, props);
  const form = useForm({
    model: assignment,
    submit: () => assignment.save(),
    afterSubmit: (_, lineupShifts) => panel.afterSaveTask.start(lineupShifts),
  });

  const dispatchedCount = shifts.filter((shift) => shift.isDispatched && !shift.needsNewOffer).length;
  const equivalents = assignment.trailerEquivalencies.value ?? [];
  const classes = uniq(
    compact([
      ...panel.plan.jobs.flatMap((job) => job.trailerClassifications),
      ...shifts.flatMap((shift) => [
        shift.trailerClassification,
        shift.lineupJobScheduleShift?.trailerClassification,
      ]),
    ]),
  );

  return (
    <FormDialog
      form={form}
      size="lg"
      title={`Assign ${countOf(shifts.length, 'shift')}`}
      description={joinPresent(
        [
          formatJobName(panel.plan),
          shifts.length === 1 && formatWhen(shifts[0]?.startAt, { timeZone: zoneOf(panel.plan) }),
        ],
        ' · ',
      )}
      submitLabel="Assign"
      submittingLabel="Assigning"
      onClose={panel.closeDialog}
    >
      {dispatchedCount > 0 && (
        <AlertBox tone="yellow">
          {countOf(dispatchedCount, 'shift')} went out already. A change here does not change a tender.
        </AlertBox>
      )}

      <FormGrid>
        <Select
          {...form.field('truckerId')}
          {...loadingProps(assignment.truckers)}
          onChange={assignment.chooseTruckerTask.start}
          options={idOptions(sortBy(assignment.offeredTruckers, 'companyName'), 'companyName')}
          blankLabel={assignment.keepsEachTrucker ? EACH_AS_IT_IS : undefined}
          isClearable
        />
        <Select
          {...form.field('trailerClassificationId')}
          options={idOptions(sortBy(classes, 'name'), 'name')}
          blankLabel={assignment.areClassesMixed ? EACH_AS_IT_IS : undefined}
          emptyText="The plan names no kind of trailer"
          isClearable
        />
      </FormGrid>

      {equivalents.length > 0 && (
        <SegmentedInput
          {...form.field('trailerClassificationEquivalentType', { label: 'Equivalent classes apply as' })}
          hint={`The plan also accepts ${equivalents.map(({ name }) => name).join(', ')}.`}
          options={keyOptions(TRAILER_CLASSIFICATION_EQUIVALENT_TYPES)}
        />
      )}

      <div className="flex flex-wrap gap-x-6 gap-y-2">
        <Checkbox
          {...form.field('isReadyToDispatch')}
          {...undecidedProps(assignment.isReadyToDispatch)}
          {...(!panel.plan.isApproved && { hint: 'The plan is not approved yet.' })}
        />
        <Checkbox {...form.field('isBrokered')} {...undecidedProps(assignment.isBrokered)} />
        <Checkbox
          {...form.field('excludeFromLineupScenarios', { label: 'Leave out of scenarios' })}
          {...undecidedProps(assignment.excludeFromLineupScenarios)}
        />
      </div>

      <Card shouldAnimate={false}>
        <CardSection isInitiallyOpen={false} title="Compare Truckers" summary="Grades and recent work">
          <TruckersList
            lineup={lineup}
            branchId={panel.props.branchId}
            // Shifts differ in this only where the customer hires some truckers itself.
            isBrokered={assignment.isBrokered ?? false}
            onPick={(truckerId, isBrokered) => {
              assignment.truckerId = truckerId;
              assignment.isBrokered = isBrokered;
            }}
          />
        </CardSection>
      </Card>
    </FormDialog>
  );
});
