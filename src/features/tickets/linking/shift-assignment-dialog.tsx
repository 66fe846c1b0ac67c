import { useViewState } from '@core/views/use-view-state';
import { capitalize } from '@lib/text/casing';
import { MATERIAL_TRANSACTION_SHIFT_SKEWED_AFTER_HOURS } from '@records/tickets/material-transaction';
import { Btn } from '@ui/buttons/btn';
import { BtnGrp, type BtnGrpOption } from '@ui/buttons/btn-grp';
import { ServerErrors } from '@ui/errors/server-errors';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { List } from '@ui/lists/list';
import { Dialog } from '@ui/overlays/dialog';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { AssignmentItem } from './assignment-item';
import { type LinkOption, nameOf, ShiftAssignment, type ShiftAssignmentProps } from './shift-assignment';
import { useShiftLabels } from './use-shift-labels';

interface PanelProps {
  state: ShiftAssignment;
}

/** The dialog that links tickets to a shift, and takes them off it. */
export const ShiftAssignmentDialog = observer(function ShiftAssignmentDialog({
  onClose,
  ...props
}: ShiftAssignmentProps & { onClose: () => void }) {
  const state = useViewState(ShiftAssignment, props);
  const { linkTask, unlinkShiftTask } = state;
  const isBusy = linkTask.isRunning || unlinkShiftTask.isRunning;

  return (
    <Dialog
      title="Link to a Shift"
      description={capitalize(nameOf(props.tickets))}
      staysOpen={isBusy}
      onClose={onClose}
      actions={
        <>
          <Btn isDisabled={isBusy} onClick={onClose}>
            Cancel
          </Btn>
          {props.tenderJobScheduleShiftId && (
            <Btn
              isDisabled={linkTask.isRunning}
              isPending={unlinkShiftTask.isRunning}
              onClick={unlinkShiftTask.start}
            >
              Unlink Shift
            </Btn>
          )}
          <Btn
            variant="primary"
            isDisabled={!state.selectedTenderJobScheduleShiftId || unlinkShiftTask.isRunning}
            isPending={linkTask.isRunning}
            onClick={linkTask.start}
          >
            Link to Shift
          </Btn>
        </>
      }
    >
      <div className="grid grid-cols-1 gap-4">
        <ShiftChoice state={state} />
        <Waivers state={state} />
        <TextArea
          label="Comment"
          value={state.comment}
          onChange={(comment) => (state.comment = comment)}
          isRequired={state.selectedOption === 'by_id'}
          error={state.commentError}
        />
        <ServerErrors errors={state.errors} />

        <FailedPart from={state.history} heading="Earlier links could not be loaded" />
        {state.assignments.length > 0 && (
          <List aria-label="Earlier links" size="xs" isInset>
            {state.assignments.map((assignment) => (
              <AssignmentItem key={assignment.id} assignment={assignment} />
            ))}
          </List>
        )}
      </div>
    </Dialog>
  );
});

const ShiftChoice = observer(function ShiftChoice({ state }: PanelProps) {
  const { labelOf, descriptionOf } = useShiftLabels();
  const { selectedOption, props } = state;
  const shifts = state.shiftOptions.current;
  const choice = { value: state.selectedTenderJobScheduleShiftId, onChange: state.selectShift };

  const options: BtnGrpOption<LinkOption>[] = [
    { value: 'suggested', label: 'Suggested' },
    ...(props.tenderJobScheduleShiftId ? [{ value: 'driver', label: 'Same driver' } as const] : []),
    ...(props.jobProductionPlanId ? [{ value: 'job', label: 'Same plan' } as const] : []),
    { value: 'by_id', label: 'By number' },
  ];

  return (
    <>
      <BtnGrp
        aria-label="Shifts to choose from"
        size="sm"
        enableUnselection
        options={options}
        selected={selectedOption}
        onSelect={state.onSelectOption}
      />

      {selectedOption === 'by_id' && <TextInput label="Shift number" {...choice} takesFocus />}
      {selectedOption && selectedOption !== 'by_id' && (
        <Select<string>
          label="Shift"
          {...choice}
          {...loadingProps(shifts)}
          options={(shifts.value ?? []).map((shift) => ({
            value: shift.id,
            label: labelOf(shift),
            description: descriptionOf(shift),
          }))}
        />
      )}
    </>
  );
});

/** Offers to skip the server's checks: each one that is going to fail, and all of them after a refusal. */
const Waivers = observer(function Waivers({ state }: PanelProps) {
  const { isAnyMaterialTransactionToAssignSkewed: isFarOff, currentShiftIsInvoiced: isInvoiced } = state;
  const wasRefused = state.errors.some(({ status }) => status === '422');

  return (
    <>
      {(isFarOff || wasRefused || state.skipMaterialTransactionShiftSkewValidation) && (
        <Checkbox
          label="Skip the check of the times"
          hint={
            isFarOff
              ? `The latest ticket is more than ${MATERIAL_TRANSACTION_SHIFT_SKEWED_AFTER_HOURS} hours from the start of this shift.`
              : undefined
          }
          value={state.skipMaterialTransactionShiftSkewValidation}
          onChange={(skips) => (state.skipMaterialTransactionShiftSkewValidation = skips)}
        />
      )}
      {(isInvoiced || wasRefused || state.enableLinkInvoiced) && (
        <Checkbox
          label="Link invoiced tickets too"
          hint="They are not moved at once: a request is made for them."
          value={state.enableLinkInvoiced}
          onChange={(isEnabled) => (state.enableLinkInvoiced = isEnabled)}
        />
      )}
    </>
  );
});
