import { derived } from '@core/reactive/derived';
import { Link } from '@core/router/link';
import { useService } from '@core/services/use-service';
import { MovementSettings } from '@features/equipment/dispatching/movement-settings';
import { tripLink } from '@features/equipment/dispatching/trip-link';
import type { Trip } from '@features/equipment/dispatching/trip-plan';
import { movementsOn } from '@features/equipment/trips/trip-moves';
import { awaitsConfirmation, isComplete, stageOf } from '@features/equipment/trips/trip-stage';
import { planLink } from '@features/plans/navigation/plan-link';
import { formatDay } from '@lib/dates/format-in-zone';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Draggable, DragHandle } from '@ui/drag/draggable';
import { DropTarget } from '@ui/drag/drop-target';
import { Checkbox } from '@ui/inputs/checkbox';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { Facts } from '@ui/text/facts';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type Cargo, titleOf } from '../board';
import { useBoard } from '../board-context';
import { Outdated } from './outdated';
import { TripDistance } from './trip-distance';

interface Props {
  trip: Trip;
}

export const TripCard = observer(function TripCard({ trip, dragId }: Props & { dragId: string }) {
  const board = useBoard();
  const { timeZoneId: timeZone } = useService(NavHierarchy);
  const isShowingDistance = useService(MovementSettings).isOn('isShowingTripDistanceMetrics');
  const formatDateTime = useFormatDateTime();

  const title = titleOf(trip);
  const stage = stageOf(trip);
  const isSelected = derived(() => board.isSelected(trip));
  const entry = board.entryFor(trip);
  const done = trip.stops.filter(({ isCompleted }) => isCompleted).length;

  return (
    <Draggable drag={board.drag} dragId={dragId} cargo={(): Cargo => ({ kind: 'trip', trip })}>
      <DropTarget
        drag={board.drag}
        offer={(cargo) => board.drops.onTrip(cargo, trip)}
        showsWhenReady
        data-trip-id={trip.id}
        className={cn(
          'relative grid grid-cols-1 gap-1 rounded-control border bg-surface px-2.5 py-2 text-xs shadow-control hover:border-line-strong',
          isSelected && 'ring-2 ring-accent',
        )}
      >
        <div className="flex items-start gap-2">
          <Checkbox
            label={`Select ${title}`}
            isLabelHidden
            className="mt-0.5 shrink-0"
            isDisabled={isComplete(trip)}
            value={isSelected}
            onChange={() => board.toggleSelected(trip)}
          />
          <Link
            {...tripLink(trip)}
            className="grow text-[0.8125rem] font-medium wrap-anywhere hover:underline"
          >
            {title}
          </Link>
          <div className="-mt-1 -mr-1.5 flex shrink-0 items-center">
            <DragHandle label={title} />
            <TripMenu trip={trip} title={title} />
          </div>
        </div>

        <div className="flex flex-wrap items-center gap-x-2 gap-y-1 text-ink-muted">
          <Badge size="xs" tone={stage.tone} icon={stage.icon}>
            {stage.label}
          </Badge>
          <Facts
            of={[
              formatDateTime(trip.effectiveTripDate, 'ddd LT', { timeZone }),
              trip.jobNumber,
              done > 0 && `${done} of ${countOf(trip.stops.length, 'stop')} done`,
              isShowingDistance && <TripDistance key="distance" trip={trip} />,
            ]}
          />
        </div>
        {(entry || trip.draftDriver || trip.trucker) && (
          <div className="wrap-anywhere">
            <Facts
              of={
                entry
                  ? [entry.driver.name, entry.trailer?.number, entry.trucker?.companyName]
                  : [
                      trip.draftDriver?.name && `Proposed: ${trip.draftDriver.name}`,
                      trip.draftTrailer?.number,
                      trip.trucker?.companyName,
                    ]
              }
            />
          </div>
        )}
        {trip.otherDayOfMachines && !isComplete(trip) && (
          <p data-tone="red" className="font-medium text-tone-ink">
            Its machines are due on {formatDay(trip.otherDayOfMachines, 'ddd, MMM D')}
          </p>
        )}
        <TripAbsences trip={trip} />
        {movementsOn(trip).map((movement) => (
          <Outdated key={movement.id} movement={movement} />
        ))}
      </DropTarget>
    </Draggable>
  );
});

/** Names a driver or a truck that will not come. A component of its own, so that a refresh of the absences redraws no cards. */
const TripAbsences = observer(function TripAbsences({ trip }: Props) {
  const texts = useBoard().absences.textsOfTrip(trip);

  return texts.map((text) => (
    <p key={text} data-tone="red" className="font-medium wrap-anywhere text-tone-ink">
      {text}
    </p>
  ));
});

const TripMenu = observer(function TripMenu({ trip, title }: Props & { title: string }) {
  return (
    <Menu
      trigger={
        <Btn size="xs" variant="ghost" icon="ellipsis-h" aria-label={`Actions for ${title}`} tooltip="" />
      }
    >
      <TripItems trip={trip} />
    </Menu>
  );
});

const TripItems = observer(function TripItems({ trip }: Props) {
  const { openDialog, tasks } = useBoard();
  const { jobProductionPlan: plan } = trip;

  return (
    <>
      {trip.shift ? (
        <MenuItem icon="driver" onClick={() => openDialog({ kind: 'assign-trip', trip })}>
          Change Driver…
        </MenuItem>
      ) : (
        <MenuItem
          icon="arrow-right"
          isDisabled={trip.meta.valid_for_dispatch === false}
          onClick={() => openDialog({ kind: 'dispatch', trips: [trip] })}
        >
          Dispatch…
        </MenuItem>
      )}
      {awaitsConfirmation(trip) && (
        <MenuItem icon="check" onClick={() => trip.confirmDraftAssignmentTask.start()}>
          Confirm Draft
        </MenuItem>
      )}
      <MenuItem icon="edit" onClick={() => openDialog({ kind: 'edit-trip', trip })}>
        Edit…
      </MenuItem>
      <MenuItem icon="refresh" onClick={() => openDialog({ kind: 'reverse-trip', trip })}>
        Make Reverse Trip…
      </MenuItem>
      {plan && (
        <MenuItem icon="job-production-plan" link={planLink(plan)}>
          Open Plan
        </MenuItem>
      )}
      <MenuItem icon="ban" isDestructive onClick={() => tasks.askToCancelTask.start(trip)}>
        Cancel Trip
      </MenuItem>
    </>
  );
});
