import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { formatDay } from '@lib/dates/format-in-zone';
import type { TimeOfDay } from '@lib/dates/time-of-day';
import { toggled } from '@lib/lists/membership';
import { joinPresent } from '@lib/text/join';
import { MobilizationMethods } from '@records/equipment/mobilization-methods';
import { TimeOfDayInput } from '@ui/dates/time-of-day-input';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';
import { BulkAssignment } from './bulk-assignment';
import { BulkDialog } from './bulk-dialog';
import { firstStartOf } from './plan-times';
import { ResourceSelect } from './resource-select';

interface Props {
  plans: readonly CrewPlan[];
  onClose: () => void;
}

export const AssignResourceForm = observer(function AssignResourceForm({ plans, onClose }: Props) {
  const form = useViewState(BulkAssignment, { board: useCrewBoard(), plans });
  const methods = useService(MobilizationMethods);
  const { resource, suitablePlans, plansToChange, requirements, timeHints, shownValues } = form;
  const firstStart = firstStartOf(plans);
  const nobodyLeft =
    suitablePlans.length === 0
      ? `${resource?.nickname ?? 'This resource'} is on all of these plans`
      : plansToChange.length === 0 && 'Choose at least one plan';

  return (
    <BulkDialog
      title="Assign Laborer or Equipment"
      selected={plans}
      plans={plansToChange}
      missing={resource ? nobodyLeft : 'Choose whom or what to assign'}
      change={form.assign}
      onClose={onClose}
    >
      <ResourceSelect plans={plans} value={resource} onChange={(chosen) => (form.resource = chosen)} />
      <FailedPart from={requirements} />

      {resource && (
        <>
          {form.replaceable.length > 0 && (
            <MultiSelect<string>
              label="In place of"
              options={form.replaceable}
              value={form.selectedResourceIdsToReplace}
              onChange={(ids) => (form.selectedResourceIdsToReplace = ids)}
            />
          )}
          {plans.length > 1 && suitablePlans.length > 0 && (
            <fieldset aria-label="Plans" className="grid grid-cols-1 gap-2 sm:max-h-48 sm:overflow-y-auto">
              {suitablePlans.map((plan) => (
                <Checkbox
                  key={plan.id}
                  label={joinPresent([plan.label, formatDay(plan.startOn, 'ddd, MMM D')], ', ')}
                  hint={form.placeOn(plan)}
                  value={plansToChange.includes(plan)}
                  onChange={() => (form.plansLeftOut = toggled(form.plansLeftOut, plan))}
                />
              ))}
            </fieldset>
          )}
          <div className="grid gap-4 sm:grid-cols-2">
            <TimeOfDayInput
              label="Start"
              hint={timeHints.start}
              near={firstStart}
              isClearable={!!form.startTime}
              value={shownValues.startTime}
              onChange={(time: TimeOfDay | null) => (form.startTime = time)}
            />
            <TimeOfDayInput
              label="End"
              hint={timeHints.end}
              workStart={shownValues.startTime ?? firstStart}
              firstBlankHour={12}
              isClearable={!!form.endTime}
              value={shownValues.endTime}
              onChange={(time: TimeOfDay | null) => (form.endTime = time)}
            />
            <Select<string>
              label="Mobilization method"
              {...loadingProps(methods.metadata)}
              isClearable
              blankLabel="Default"
              options={keyOptions(methods.options)}
              value={shownValues.mobilizationMethod}
              onChange={(method) => (form.mobilizationMethod = method)}
            />
            <TextInput label="Note" value={form.note} onChange={(note) => (form.note = note)} />
          </div>
          <Checkbox
            label="Refuse double bookings"
            value={shownValues.isValidatingOverlapping}
            onChange={(isOn) => (form.isValidatingOverlapping = isOn)}
          />
          <Checkbox
            label={`Leave plans alone that have ${resource.nickname ?? 'this resource'} already`}
            value={form.shouldMatchingAssignmentRetainValues}
            onChange={(isOn) => (form.shouldMatchingAssignmentRetainValues = isOn)}
          />
          <Checkbox
            label="Open requirements keep their own times and notes"
            value={form.shouldEmptyAssignmentRetainValues}
            onChange={(isOn) => (form.shouldEmptyAssignmentRetainValues = isOn)}
          />
        </>
      )}
    </BulkDialog>
  );
});
