import { Server } from '@data/server/server';
import { TieReleaseButton } from '@features/lineups/releases/tie-release-button';
import { useFormatShiftStart } from '@features/shifts/plan-shifts/use-format-shift-start';
import { PlannedShiftItem } from '@features/shifts/rows/planned-shift-item';
import { minutesBetween } from '@lib/dates/instant';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { ViewShift } from '@records/lineup-view/shift';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { Checkbox } from '@ui/inputs/checkbox';
import { MenuItem, MenuSeparator } from '@ui/overlays/menu';
import { SelectBox } from '@ui/selection/select-box';
import { observer } from 'mobx-react-lite';
import { AwayMarks } from './away-marks';
import type { PlanShiftsPanelState, ShiftDialog } from './plan-shifts-panel-state';

const LIVE_MINUTES = 5;

interface Props {
  shift: ViewShift;
  panel: PlanShiftsPanelState;
}

export const ShiftRow = observer(function ShiftRow({ shift, panel }: Props) {
  const timeZone = zoneOf(panel.plan);
  const start = useFormatShiftStart(panel.plan)(shift.startAt);
  const linedUp = shift.lineupJobScheduleShift;
  const isSelecting = !!panel.selectedBulkAction;
  const hasOwnClass =
    linedUp?.trailerClassificationId && linedUp.trailerClassificationId !== shift.trailerClassificationId;

  return (
    <PlannedShiftItem
      shift={shift}
      start={start}
      timeZoneId={timeZone}
      fact={hasOwnClass ? `Lined up as ${linedUp.trailerClassification?.name ?? 'another class'}` : null}
      leading={
        isSelecting && <SelectBox selection={panel.selection} item={shift} name={`the ${start} shift`} />
      }
      onClick={() =>
        isSelecting ? panel.selection.toggle(shift) : (panel.dialog = { kind: 'details', shift })
      }
      actions={
        <>
          <AwayMarks shift={shift} timeZoneId={timeZone} />
          {!isSelecting && <DispatcherStep shift={shift} panel={panel} />}
        </>
      }
      menu={<ShiftMenu shift={shift} panel={panel} />}
    />
  );
});

/** Shows whether the phone of a driver who should be under way still sends positions. */
const MovementMark = observer(function MovementMark({ shift, panel }: Props) {
  const seenAt = panel.driversSeenAt.value?.get(shift.driverId ?? '');
  if (!seenAt || !panel.isUnderWay(shift)) return null;

  const isLive = minutesBetween(seenAt, panel.use(Server).now()) < LIVE_MINUTES;
  return (
    <Badge tone={isLive ? 'green' : undefined}>
      {isLive ? 'On the move' : `Seen ${panel.use(DateTimeFormatter).fromNow(seenAt)}`}
    </Badge>
  );
});

/** Shows the next step that the dispatcher has to take for the shift. */
const DispatcherStep = observer(function DispatcherStep({ shift, panel }: Props) {
  const linedUp = shift.lineupJobScheduleShift;
  const workingShiftId = shift.acceptedBrokerTenderJobScheduleShiftId;

  if (shift.isAccepted)
    return (
      <>
        {workingShiftId && <TieReleaseButton shift={shift} workingShiftId={workingShiftId} />}
        <MovementMark shift={shift} panel={panel} />
        {shift.hasAcknowledgement && <Badge tone="green">Acknowledged</Badge>}
        {!shift.hasDriver && (
          <Btn size="sm" icon="driver" onClick={() => (panel.dialog = { kind: 'driver', shift })}>
            Choose Driver
          </Btn>
        )}
      </>
    );

  if (shift.isReadyForNewOffer)
    return (
      <ClickTaskButton
        size="sm"
        icon="paper-plane"
        aria-label={`Offer again, to ${linedUp?.trucker?.companyName ?? 'the trucker'}`}
        onClick={() => panel.offerAgainTask.perform(shift)}
      >
        Offer Again
      </ClickTaskButton>
    );

  if (shift.needsTrucker)
    return (
      <Btn size="sm" icon="trucker" onClick={() => (panel.dialog = { kind: 'assign', shifts: [shift] })}>
        Assign
      </Btn>
    );

  return shift.isDispatched || !linedUp ? null : (
    <div className="contents print:hidden">
      <Checkbox
        label="Ready"
        hint={!panel.plan.isApproved && 'Plan not approved'}
        value={linedUp.isReadyToDispatch}
        onChange={(isReady) => panel.setReadyTask.start(linedUp, isReady)}
      />
    </div>
  );
});

const ShiftMenu = observer(function ShiftMenu({ shift, panel }: Props) {
  const linedUp = shift.lineupJobScheduleShift;
  const open = (kind: ShiftDialog) => () => (panel.dialog = { kind, shift });

  return (
    <>
      <MenuItem icon="trucker" onClick={() => (panel.dialog = { kind: 'assign', shifts: [shift] })}>
        Assign Trucker
      </MenuItem>
      {shift.needsNewOffer && linedUp?.truckerId && (
        <MenuItem icon="paper-plane" onClick={() => panel.offerAgainTask.start(shift)}>
          Offer Again
        </MenuItem>
      )}
      <MenuItem
        icon="driver"
        isDisabled={!shift.isAccepted && !shift.isAssignedALineup}
        onClick={open('driver')}
      >
        Choose Driver
      </MenuItem>
      {!shift.isAccepted && (
        <MenuItem icon="driver" onClick={open('move-driver')}>
          Move a Driver Here
        </MenuItem>
      )}
      <MenuItem icon="trailer" isDisabled={!shift.isAccepted} onClick={open('trailer')}>
        Choose Trailer
      </MenuItem>
      <MenuItem icon="edit" onClick={open('edit')}>
        Edit Shift
      </MenuItem>
      <MenuSeparator />
      {linedUp?.meta.can_delete && (
        <MenuItem icon="lineup" isDestructive onClick={() => panel.deleteLineupShiftTask.start(shift)}>
          Take Off Lineup
        </MenuItem>
      )}
      <MenuItem icon="ban" isDestructive onClick={open('cancel')}>
        Cancel Shift or Tender
      </MenuItem>
    </>
  );
});
