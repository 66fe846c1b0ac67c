import { routeView } from '@core/router/route-view';
import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { EquipmentMovementTasks } from '@features/equipment/dispatching/equipment-movement-tasks';
import type { Trip } from '@features/equipment/dispatching/trip-plan';
import { planLink } from '@features/plans/navigation/plan-link';
import { TripStops } from '@features/shifts/stops/trip-stops';
import { formatEquipmentLabel } from '@lib/labels/equipment-labels';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { TextLink } from '@ui/navigation/text-link';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { PhoneLink } from '@ui/rights/phone-link';
import { EmptyState } from '@ui/states/empty-state';
import { Facts } from '@ui/text/facts';
import { useState } from 'react';
import { TripDialog } from '../trip-dialog';
import { movementsOn } from '../trip-moves';
import { awaitsConfirmation, stageOf } from '../trip-stage';
import { TripRoute } from './trip.route';

const BOARD = 'browse.branches.show.equipment-movement-requirements';

export const TripView = routeView(TripRoute, ({ modelTask }) => {
  const tasks = useService(EquipmentMovementTasks);
  const { timeZoneId: timeZone, today } = useService(NavHierarchy);
  const { formatWhen, formatEnd } = useService(DateTimeFormatter);
  const navigate = useNavigate();
  const [dialog, setDialog] = useState<'edit' | 'reverse' | null>(null);
  useRefreshWhileShown(modelTask);

  // Returns to the board after the trip is deleted, unless the user has gone to another page meanwhile.
  const cancelTask = useTask(function* (trip: Trip) {
    yield* tasks.askToCancelTask.performUnlinked(trip);
    if (trip.isDestroyed) navigate(BOARD, { replace: true });
  });

  return (
    <RecordPage
      from={modelTask}
      title="Trip"
      icon="equipment-movement"
      header={(trip) => {
        const stage = stageOf(trip);

        return {
          title: trip.computedTitle || `Trip ${trip.id}`,
          subtitle: formatWhen(trip.effectiveTripDate, { timeZone }),
          status: (
            <Badge tone={stage.tone} icon={stage.icon}>
              {stage.label}
            </Badge>
          ),
          actions: (
            <>
              {awaitsConfirmation(trip) && (
                <Btn variant="primary" icon="check" onClick={() => trip.confirmDraftAssignmentTask.start()}>
                  Confirm Draft
                </Btn>
              )}
              <Btn icon="edit" onClick={() => setDialog('edit')}>
                Edit
              </Btn>
            </>
          ),
          menu: (
            <>
              <MenuItem icon="refresh" onClick={() => setDialog('reverse')}>
                Make Reverse Trip…
              </MenuItem>
              <MenuItem icon="ban" isDestructive onClick={() => cancelTask.start(trip)}>
                Cancel Trip
              </MenuItem>
            </>
          ),
        };
      }}
    >
      {(trip) => (
        <>
          <Card title="Stops">
            {trip.stops.length > 0 ? (
              <TripStops trip={trip} canComplete canReopen />
            ) : (
              <EmptyState isCompact title="No stops yet. Edit the trip to add them." />
            )}
          </Card>

          <Card title="Machines">
            {movementsOn(trip).length === 0 && <EmptyState isCompact title="Nothing is on this trip yet" />}
            <List aria-label="Machines">
              {movementsOn(trip).map((movement) => (
                <ListItem
                  key={movement.id}
                  title={formatEquipmentLabel(movement.equipment)}
                  subtitle={
                    <Facts
                      of={[
                        `${movement.origin?.name ?? 'Not set'} to ${movement.destination?.name ?? 'Not set'}`,
                        movement.originAtMin &&
                          `${formatWhen(movement.originAtMin, { timeZone })} to ${formatEnd(movement.originAtMin, movement.destinationAtMax, { timeZone })}`,
                        movement.note,
                      ]}
                    />
                  }
                />
              ))}
            </List>
          </Card>

          <Card title="Dispatch">
            <CardRow label="Trucker">{trip.trucker?.companyName}</CardRow>
            <CardRow label="Driver">
              {trip.driver ? (
                <span className="flex flex-wrap gap-x-3 wrap-anywhere">
                  {trip.driver.name}
                  <PhoneLink person={trip.driver} truckerId={trip.trucker?.id} />
                </span>
              ) : (
                trip.draftDriver?.name && `${trip.draftDriver.name} (draft)`
              )}
            </CardRow>
            <CardRow label="Trailer">
              {trip.trailer?.number ?? (trip.draftTrailer?.number && `${trip.draftTrailer.number} (draft)`)}
            </CardRow>
            <CardRow label="Movement plan" valueIfBlank="Not dispatched yet">
              {trip.jobProductionPlan && (
                <TextLink {...planLink(trip.jobProductionPlan)}>
                  {trip.jobProductionPlan.formattedJobName}
                </TextLink>
              )}
            </CardRow>
          </Card>

          {dialog && trip.brokerId && (
            <TripDialog
              brokerId={trip.brokerId}
              day={trip.effectiveTripStartOn ?? today}
              {...(dialog === 'edit' ? { trip } : { tripToReverse: trip })}
              afterSave={({ id }) => navigate('~trips.show', { params: { trip_id: id } })}
              onClose={() => setDialog(null)}
            />
          )}
        </>
      )}
    </RecordPage>
  );
});
