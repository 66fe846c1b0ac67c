import { errorObjectsOf } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { ShiftDriverMovement } from '@features/driver-movement/shift-movement/shift-driver-movement';
import { ShiftCanceller } from '@features/shifts/cancelling/shift-canceller';
import { formatJobLabel } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { warningOfUnpaidWork } from '@records/shifts/unpaid-work';
import { isTooSoon } from '@records/user-locations/user-location-request';
import { zoneOf } from '@records/zones/zone-of';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { BtnHref } from '@ui/buttons/btn-href';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { Switch } from '@ui/inputs/switch';
import { Confirm } from '@ui/overlays/confirm';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { ShiftDetails } from '../tender-shifts/shift-details';
import type { ActiveBoard } from './active-board';
import type { ActiveShift } from './records/active-shifts';

interface Props {
  shift: ActiveShift;
  board: ActiveBoard;
}

export const SelectedShift = observer(function SelectedShift({ shift, board }: Props) {
  const formatWhen = useFormatWhen();
  const viewer = useService(SessionUser);
  const { isMemberOfBranch, isManagerOfCustomer } = viewer;
  const { acceptedDriver: driver, acceptedBrokerShift: working } = shift;
  const { mobileNumber, mobileNumberFormatted } = viewer.contactsOf(driver, shift.acceptedTruckerId);

  const isCustomers = board.props.organizationModelName === 'customer';

  return (
    <Dialog
      title={formatJobLabel(shift.jobProductionPlan) || 'Shift'}
      description={formatWhen(shift.startAt, { timeZone: zoneOf(shift) })}
      placement="side"
      size="lg"
      onClose={() => (board.selectedShiftId = null)}
    >
      <div className="grid grid-cols-1 gap-4">
        <div className="flex flex-wrap gap-2">
          <BtnLinkTo {...pageOf(shift, isCustomers)}>Open Shift</BtnLinkTo>
          {mobileNumber && (
            <BtnHref href={`tel:${mobileNumber}`} icon="phone">
              {mobileNumberFormatted ?? mobileNumber}
            </BtnHref>
          )}
          {driver?.hasDevice && <RequestLocation userId={driver.id} />}
          {(isMemberOfBranch || isManagerOfCustomer) && !shift.timeCardStatusStatus && (
            <CancelShift key={shift.id} shift={shift} board={board} />
          )}
        </div>

        <ShiftDetails
          plannedShiftId={shift.id}
          showTrucker={board.props.organizationModelName !== 'trucker'}
          afterChange={board.reload}
        />
        {isMemberOfBranch && working && <TicketSwitch workingShiftId={working.id} />}

        {driver && shift.readyToWorkAt && (
          <Card title="Driver Movement">
            <ShiftDriverMovement
              planId={shift.jobProductionPlan?.id}
              driverId={driver.id}
              tenderJobScheduleShiftId={working?.id}
              isReadOnly
            />
          </Card>
        )}
      </div>
    </Dialog>
  );
});

function pageOf(shift: ActiveShift, isCustomers: boolean) {
  const [to, params] = isCustomers
    ? ([
        `${CUSTOMER}.shifts.show`,
        { shift_id: shift.acceptedCustomerTenderJobScheduleShiftId ?? '' },
      ] as const)
    : ([
        `${TRUCKER}.shifts.show`,
        { trucker_id: shift.acceptedTruckerId ?? '', shift_id: shift.acceptedBrokerShift?.id ?? '' },
      ] as const);

  return { to, params };
}

const RequestLocation = observer(function RequestLocation({ userId }: { userId: string }) {
  const store = useService(Store);
  const flash = useService(FlashMessages);

  const requestTask = useTask({ policy: 'drop' }, function* (): Flow {
    try {
      yield* saveValues(store.create('user-location-request', { userId }));
      flash.success('User location requested.');
    } catch (failure) {
      flash.error(
        isTooSoon(errorObjectsOf(failure))
          ? 'A location request was sent to this user recently.'
          : 'There was a problem requesting the user location.',
      );
    }
  });

  return (
    <Btn isPending={requestTask.isRunning} onClick={() => requestTask.start()}>
      Request Location
    </Btn>
  );
});

const CancelShift = observer(function CancelShift({ shift, board }: Props) {
  const cancelTask = useTask({ policy: 'drop' }, function* (): Flow {
    const { app } = board;
    // Since the board was loaded, a colleague may have given the shift to another trucker.
    const planned = yield* app.use(Store).find('job-schedule-shift', shift.id, {
      include: 'accepted-trucker,accepted-driver',
      reload: true,
    });
    const isConfirmed = yield* app.use(Confirm).ask({
      title: 'Cancel this shift?',
      message: joinPresent(
        [
          `${planned.acceptedTrucker?.companyName ?? 'Its trucker'}, ${planned.acceptedDriver?.name ?? 'no driver yet'}.`,
          yield* warningOfUnpaidWork(app, [shift.id]),
        ],
        ' ',
      ),
      confirmLabel: 'Cancel Shift',
      cancelLabel: 'Keep Shift',
      isDestructive: true,
    });
    if (!isConfirmed) return;

    // Goes on if the user closes the shift, so that the board reloads without it.
    yield* toTheEnd(board, function* (): Flow {
      if (!(yield* app.use(ShiftCanceller).cancelJobScheduleShiftTask.perform(planned))) return;

      board.reload();
      if (board.selectedShiftId === shift.id) board.selectedShiftId = null;
    });
  });

  return (
    <Btn tone="red" isPending={cancelTask.isRunning} onClick={() => cancelTask.start()}>
      Cancel Shift
    </Btn>
  );
});

const TicketSwitch = observer(function TicketSwitch({ workingShiftId }: { workingShiftId: string }) {
  const store = useService(Store);
  const { value: shift } = useComputedTask(workingShiftId, (id) =>
    store.find('tender-job-schedule-shift', id),
  );
  const saveTask = useTask({}, function* (truckerCanCreateMaterialTransactions: boolean): Flow {
    if (shift) yield* trySave(shift, { truckerCanCreateMaterialTransactions });
  });

  return (
    shift && (
      <Switch
        label="The trucker can create tickets"
        value={shift.truckerCanCreateMaterialTransactions}
        onChange={saveTask.start}
      />
    )
  );
});
