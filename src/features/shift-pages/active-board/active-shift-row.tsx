import { derived } from '@core/reactive/derived';
import { useService } from '@core/services/use-service';
import { DriverMovementChart } from '@features/driver-movement/chart/driver-movement-chart';
import { useDriverMovement } from '@features/driver-movement/tracks/use-driver-movement';
import { SetbackBadge } from '@features/plans/status/setback-badge';
import { formatJobLabel } from '@lib/labels/job-labels';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { useNow } from '@ui/motion/use-now';
import { NearView } from '@ui/scrolling/near-view';
import { Loaded } from '@ui/states/loaded';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { LoadCount } from '../boards/load-count';
import type { ActiveBoard } from './active-board';
import type { ActiveShift } from './records/active-shifts';

interface Props {
  shift: ActiveShift;
  board: ActiveBoard;
}

export const ActiveShiftRow = observer(function ActiveShiftRow({ shift, board }: Props) {
  return (
    <NearView as="li" height={56} placeholder={shift.acceptedDriver?.name ?? 'No driver'}>
      <Summary shift={shift} board={board} />
      {board.isOn('isShowingDriverMovements') && shift.readyToWorkAt && <Movement shift={shift} />}
    </NearView>
  );
});

const Summary = observer(function Summary({ shift, board }: Props) {
  const { formatEnd } = useService(DateTimeFormatter);
  const { acceptedDriver: driver, jobProductionPlan: plan } = shift;
  const isSelected = derived(() => board.selectedShiftId === shift.id);

  return (
    <button
      type="button"
      aria-pressed={isSelected}
      className={cn(
        'grid w-full cursor-pointer grid-cols-[4.5rem_minmax(0,1fr)] items-center gap-x-3 gap-y-1 px-gutter py-2 text-left focus-inset hover:bg-hover',
        'md:grid-cols-[4.5rem_repeat(3,minmax(0,1fr))]',
        isSelected && 'bg-accent-soft',
      )}
      onClick={() => (board.selectedShiftId = isSelected ? null : shift.id)}
    >
      <span className="font-semibold tabular-nums">
        {formatEnd(board.props.startDateMax, shift.startAt, { timeZone: zoneOf(shift) })}
      </span>

      <span>
        <span className={cn('block truncate font-medium', !driver && 'text-warning-ink')}>
          {driver?.name ?? 'No driver'}
        </span>
        <span className="block text-xs text-ink-muted">
          <Facts
            of={[
              shift.acceptedShiftTruckerCompanyName,
              shift.acceptedShiftTrailerNumber,
              driver?.isNewDriver ? 'New driver' : null,
            ]}
          />
        </span>
      </span>

      <span className="max-md:col-start-2">
        <span className="block truncate">{formatJobLabel(plan)}</span>
        {board.selectedPlanInfoView === 'details' && (
          <span className="block text-xs text-ink-muted">
            <Facts
              of={[
                shift.customer?.companyName,
                shift.materialSite?.name,
                plan?.jobSite?.name,
                plan?.planner?.name,
              ]}
            />
          </span>
        )}
      </span>

      <span className="flex flex-wrap items-center gap-x-2 gap-y-1 max-md:col-start-2">
        <Arrival shift={shift} />
        <SetbackBadge plan={plan} />
        {shift.acceptedBrokerShift?.isDown && <Badge tone="red">Down</Badge>}
        {shift.timeCardStatusStatus && <StatusBadge status={shift.timeCardStatusStatus} />}
        <LoadCount
          counts={board.tickets}
          workingShiftId={shift.acceptedBrokerShift?.id}
          expectedLoads={shift.expectedMaterialTransactionCount}
        />
      </span>
    </button>
  );
});

const Arrival = observer(function Arrival({ shift }: Pick<Props, 'shift'>) {
  const formatDateTime = useFormatDateTime();
  const now = useNow();
  const { readyToWorkAt, startAt, acceptedBrokerShift: working } = shift;
  const timeOf = (at: Date) => formatDateTime(at, 'LT', { timeZone: zoneOf(shift) });

  if (readyToWorkAt)
    return shift.isOnTime ? (
      <Badge icon="check">Checked in {timeOf(readyToWorkAt)}</Badge>
    ) : (
      <Badge tone="orange">Checked in late, {timeOf(readyToWorkAt)}</Badge>
    );

  const expectedAt = working?.expectedTimeOfArrival?.expectedAt;
  const isUnacknowledged =
    shift.acceptedDriver &&
    shift.acceptedTrucker?.manageDriverAssignmentAcknowledgement &&
    working?.currentDriverAssignmentAcknowledgements.length === 0;

  return (
    <>
      {startAt && startAt < now ? (
        <Badge tone="red">Not checked in</Badge>
      ) : (
        isUnacknowledged && <Badge tone="yellow">Not acknowledged</Badge>
      )}
      {expectedAt && <Badge>Expected {timeOf(expectedAt)}</Badge>}
    </>
  );
});

const Movement = observer(function Movement({ shift }: Pick<Props, 'shift'>) {
  const load = useDriverMovement({
    planId: shift.jobProductionPlan?.id,
    driverId: shift.acceptedDriverId,
    shiftId: shift.acceptedBrokerShift?.id,
    include: ['job-production-plan', 'job-production-plan.job-production-plan-material-sites.material-site'],
  });
  const none = <p className="text-xs text-ink-muted">No positions have been recorded.</p>;

  return (
    <div className="px-gutter pb-3">
      <Loaded from={load}>
        {(movement) =>
          movement.relativeLocationValues.length > 0 ? (
            <DriverMovementChart movement={movement} isReadOnly />
          ) : (
            none
          )
        }
      </Loaded>
    </div>
  );
});
