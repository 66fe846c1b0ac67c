import type { RecordOf } from '@core/store/record-types';
import { useTask } from '@core/views/use-task';
import { sortByDate } from '@lib/dates/compare-dates';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { ListSection } from '@ui/lists/list-section';
import { MenuItem } from '@ui/overlays/menu';
import { EmptyState } from '@ui/states/empty-state';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CheckInSummary } from '../check-in/check-in-summary';
import { RescheduleShiftDialog } from '../editing/reschedule-shift-dialog';
import { SplitShiftDialog } from '../editing/split-shift-dialog';
import { StartSiteDialog } from '../editing/start-site-dialog';
import type { Shift, ShiftProps } from '../frame/shift';
import { ShiftPlaces } from '../places/shift-places';
import { ShiftProgressBadge } from '../progress/shift-progress-badge';
import { FlexibleLabel } from '../rows/flexible-label';
import { TrailerNumber } from '../rows/trailer-number';
import { TripStopsCard } from '../stops/trip-stops';
import { OvertimeStartDialog } from './overtime-start-dialog';
import { shiftsByStartTime } from './shifts-by-start-time';

interface Props {
  tender: RecordOf<'tender'>;
  perspective: 'customers' | 'truckers';
  /** Opens a planned shift's arrival, feedback and time card. Without it, the rows have no such button. */
  onShowDetails?: (plannedShiftId: string) => void;
}

/** The body of a tender's page: its shifts, the stops of an equipment move, and the map. */
export const TenderShiftDetails = observer(function TenderShiftDetails({
  tender,
  perspective,
  onShowDetails,
}: Props) {
  const shifts = sortByDate(tender.tenderJobScheduleShifts, 'startAt');
  const groups = shiftsByStartTime(shifts);
  const tripId = tender.job?.jobProductionPlan?.equipmentMovementTripId;
  const planned = compact(
    shifts.filter(({ cancelledAt }) => !cancelledAt).map((shift) => shift.jobScheduleShift),
  );

  const itemOf = (shift: Shift) => (
    <TenderShiftItem key={shift.id} {...{ shift, tender, perspective, onShowDetails }} />
  );

  return (
    <>
      <Card title="Shifts" actions={tender.isAccepted && <CheckInSummary shifts={planned} />}>
        {tender.job?.dispatchInstructions && (
          <CardRow label="Instructions for the job">
            <span className="whitespace-pre-line">{tender.job.dispatchInstructions}</span>
          </CardRow>
        )}
        {shifts.length === 0 && <EmptyState isCompact title="This tender has no shifts" />}
        <List>
          {groups.length === shifts.length
            ? shifts.map(itemOf)
            : groups.map((group) => (
                <ListSection
                  key={group.time}
                  title={group.time}
                  summary={countOf(group.shifts.length, 'shift')}
                >
                  {group.shifts.map(itemOf)}
                </ListSection>
              ))}
        </List>
      </Card>

      {tripId ? <TripStopsCard tripId={tripId} /> : tender.job && <ShiftPlaces job={tender.job} />}
    </>
  );
});

const TenderShiftItem = observer(function TenderShiftItem({
  shift,
  tender,
  perspective,
  onShowDetails,
}: Props & ShiftProps) {
  const formatWhen = useFormatWhen();
  const [form, setForm] = useState<'split' | 'reschedule' | 'start site' | 'overtime'>();
  const onClose = () => setForm(undefined);

  const { jobScheduleShift: planned, brokerShift: worked } = shift;
  const loads = planned?.expectedMaterialTransactionCount;
  const isTruckerPerspective = perspective === 'truckers';

  const afterSplitTask = useTask(function* () {
    if (planned) yield* planned.reload();
    yield* tender.reloadHasManyTask.perform('tenderJobScheduleShifts');
  });

  const afterRescheduleTask = useTask(function* () {
    if (planned) yield* planned.reload();
    for (const offer of new Set(compact([worked, shift]))) yield* offer.reload();
  });

  return (
    <ListItem
      link={tender.isAccepted ? { to: '~shifts.show', params: { shift_id: shift.id } } : undefined}
      title={formatWhen(shift.startAt, { timeZone: zoneOf(shift) })}
      subtitle={
        <Facts
          of={[
            planned?.startSite?.name,
            shift.requestedTrailerClassification?.name,
            loads ? countOf(loads, 'load') : null,
            shift.hoursAfterWhichOvertimeApplies
              ? `Overtime after ${countOf(shift.hoursAfterWhichOvertimeApplies, 'hour')}`
              : null,
          ]}
        />
      }
      aside={
        <>
          {planned?.isFlexible && <FlexibleLabel />}
          {planned?.isManaged === false && <Badge>Unmanaged</Badge>}
          {shift.cancelledAt ? <StatusBadge status="cancelled" /> : worked?.driver?.name}
          <TrailerNumber trailer={worked?.trailer?.number} tractor={worked?.tractor?.number} />
          {worked && tender.isAccepted && !shift.cancelledAt && <ShiftProgressBadge shift={worked} />}
        </>
      }
      menu={
        !shift.cancelledAt &&
        (!isTruckerPerspective || tender.isAccepted) && (
          <>
            {planned && worked && onShowDetails && (
              <MenuItem icon="time-card" onClick={() => onShowDetails(planned.id)}>
                Details and Time Card
              </MenuItem>
            )}
            <MenuItem icon="layers" onClick={() => setForm('split')}>
              Split
            </MenuItem>
            <MenuItem
              icon="calendar-clock"
              isDisabled={isTruckerPerspective && !planned?.isFlexible}
              onClick={() => setForm('reschedule')}
            >
              Reschedule
            </MenuItem>
            {planned && !isTruckerPerspective && (
              <MenuItem icon="location-arrow" onClick={() => setForm('start site')}>
                Change Start Site
              </MenuItem>
            )}
            <MenuItem icon="hour" onClick={() => setForm('overtime')}>
              Overtime
            </MenuItem>
          </>
        )
      }
    >
      {planned?.dispatchInstructions && (
        <p className="wrap-anywhere text-ink-muted">{planned.dispatchInstructions}</p>
      )}

      {planned && form === 'split' && (
        <SplitShiftDialog shift={planned} afterSave={afterSplitTask.start} onClose={onClose} />
      )}
      {planned && form === 'reschedule' && (
        <RescheduleShiftDialog shift={planned} afterSave={afterRescheduleTask.start} onClose={onClose} />
      )}
      {planned && form === 'start site' && (
        <StartSiteDialog
          shift={planned}
          sites={[tender.job?.jobSite, ...(tender.job?.materialSites ?? [])]}
          afterSave={afterRescheduleTask.start}
          onClose={onClose}
        />
      )}
      {form === 'overtime' && (
        <OvertimeStartDialog
          shift={shift}
          others={tender.tenderJobScheduleShifts.filter((other) => other !== shift && !other.cancelledAt)}
          onClose={onClose}
        />
      )}
    </ListItem>
  );
});
