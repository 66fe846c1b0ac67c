import { refusal } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { LineupTruckers } from '@features/lineups/truckers/lineup-truckers';
import { assignmentOf } from '@features/shifts/rows/assignment-of';
import { getBrokerTenders, getCustomerTenders } from '@features/shifts/tenders/tenders-of';
import { formatJobName } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { ViewShift } from '@records/lineup-view/shift';
import { warningOfUnpaidWork } from '@records/shifts/unpaid-work';
import { zoneOf } from '@records/zones/zone-of';
import { AlertBox } from '@ui/alerts/alert-box';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { RadioGroup } from '@ui/inputs/radio-group';
import { Dialog } from '@ui/overlays/dialog';
import { LoadingDialog } from '@ui/overlays/loading-dialog';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { FULL_SHIFT_INCLUDES, useFullShift } from '../full-shift';
import type { PlanShiftsPanelState } from '../plan-shifts-panel-state';
import { CANCELLATIONS } from './cancellations';

const TITLE = 'Cancel Shift or Tender';

export const ShiftCancellationDialog = observer(function ShiftCancellationDialog({
  panel,
  listed,
}: Pick<Props, 'panel' | 'listed'>) {
  const shift = useFullShift(listed.id);
  // The form waits for its warning, so that nobody confirms before reading it.
  const warning = useComputedTask(listed.id, (id) => warningOfUnpaidWork(panel, [id]));
  useRefreshWhileShown(warning);

  return warning.isLoaded && shift.value ? (
    <CancellationForm panel={panel} listed={listed} shift={shift.value} warning={warning.value} />
  ) : (
    <LoadingDialog title={TITLE} from={shift.value ? warning : shift} onClose={panel.closeDialog} />
  );
});

const choicesFor = (shift: Props['shift']) => CANCELLATIONS.filter(({ isOffered }) => isOffered(shift));

interface Props {
  panel: PlanShiftsPanelState;
  /** The shift as its row shows it. */
  listed: ViewShift;
  shift: RecordOf<'job-schedule-shift'>;
  warning?: string;
}

const CancellationForm = observer(function CancellationForm({ panel, listed, shift, warning }: Props) {
  const formatWhen = useFormatWhen();
  // Set when the dialog opens, so that the choices do not change during a cancellation.
  const [choices, setChoices] = useState(() => choicesFor(shift));
  const [holderId, setHolderId] = useState(shift.acceptedTruckerId);

  /**
   * Fails if the shift has another trucker than the dialog shows. The user would otherwise cancel a shift that a trucker has just accepted.
   */
  function* expectHolderAsShown(): Flow {
    yield* shift.reload({ include: FULL_SHIFT_INCLUDES });
    const { acceptedTruckerId } = shift;
    if (acceptedTruckerId === holderId) return;

    setHolderId(acceptedTruckerId);
    setChoices(choicesFor(shift));
    form.model.selectedCancellation = undefined;
    const change = acceptedTruckerId
      ? 'A trucker has accepted this shift meanwhile'
      : 'This shift no longer has its trucker';
    throw refusal(`${change}. Choose again what to cancel.`);
  }

  const form = useForm({
    model: useFormValues({ selectedCancellation: choices[0]?.label }),
    rules: () => ({ selectedCancellation: validates.presence() }),
    *submit({ selectedCancellation }): Flow {
      const choice = choices.find(({ label }) => label === selectedCancellation);
      yield* expectHolderAsShown();
      if (choice) yield* choice.carryOut(shift);
    },
    afterSubmit: panel.finish,
  });

  if (choices.length === 0)
    return (
      <Dialog title={TITLE} onClose={panel.closeDialog}>
        This shift has a time card, so it can no longer be cancelled.
      </Dialog>
    );

  return (
    <FormDialog
      form={form}
      title={TITLE}
      description={joinPresent(
        [
          formatJobName(panel.plan),
          formatWhen(shift.startAt, { timeZone: zoneOf(shift) }),
          assignmentOf(listed),
        ],
        ' · ',
      )}
      submitLabel="Confirm Cancellation"
      submittingLabel="Cancelling"
      cancelLabel="Keep"
      isDestructive
      onClose={panel.finish}
    >
      <RadioGroup
        {...form.field('selectedCancellation', { label: 'What to cancel' })}
        options={choices.map(({ label, description }) => ({ value: label, label, description }))}
      />
      {warning && <AlertBox>{warning}</AlertBox>}
      <DirectTruckerNote panel={panel} shift={shift} />
    </FormDialog>
  );
});

const DirectTruckerNote = observer(function DirectTruckerNote({
  panel,
  shift,
}: Pick<Props, 'panel' | 'shift'>) {
  const directTruckers = useComputedTask(panel.props.branchId, function* (branchId) {
    return (yield* panel.use(LineupTruckers).fetchTruckersForBroker.perform(branchId))?.directTruckers;
  });

  const isDirect = [...getBrokerTenders(shift), ...getCustomerTenders(shift)].some(
    ({ seller }) =>
      seller?.isA('trucker') &&
      directTruckers.value?.some(
        (link) => link.customerId === panel.plan.customerId && link.truckerId === seller.id,
      ),
  );

  return isDirect ? <AlertBox>This shift went to one of the customer's own truckers.</AlertBox> : null;
});
