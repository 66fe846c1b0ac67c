import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { validDay } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { DateStepper } from '@ui/dates/date-stepper';
import { useToday } from '@ui/dates/use-today';
import { useNow } from '@ui/motion/use-now';
import { PageLayout } from '@ui/page/page-layout';
import { FailedPart } from '@ui/states/failed-part';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useHidden } from '../display-settings';
import { GroupCard } from '../drivers/group-card';
import { LiveStatus, type LiveStatusProps } from '../live-status';
import { DriversPanel } from '../panel/drivers-panel';
import { StatusBoard } from '../status-board';
import { StatusToolbar } from '../toolbar/status-toolbar';
import { Totals } from '../totals';
import { Undriven } from '../undriven';
import {
  BranchStatusRoute,
  CustomerStatusRoute,
  type DriverDayStatusScreen,
  TruckerStatusRoute,
} from './driver-day-status.route';

export const BranchStatusView = routeView(BranchStatusRoute, ({ route, screen }) => (
  <DriverDayStatus screen={screen} organizationModelName="broker" organizationId={route.param('branch_id')} />
));

export const CustomerStatusView = routeView(CustomerStatusRoute, ({ route, screen }) => (
  <DriverDayStatus
    screen={screen}
    organizationModelName="customer"
    organizationId={route.param('customer_id')}
  />
));

export const TruckerStatusView = routeView(TruckerStatusRoute, ({ route, screen }) => (
  <DriverDayStatus
    screen={screen}
    organizationModelName="trucker"
    organizationId={route.param('trucker_id')}
  />
));

type Props = Omit<LiveStatusProps, 'day'> & { screen: DriverDayStatusScreen };

const DriverDayStatus = observer(function DriverDayStatus({ screen, ...organization }: Props) {
  const { branchTimeZoneId: timeZoneId } = useService(NavHierarchy);
  // Shows the new day after midnight, because the page may hang on a wall.
  useNow();
  const today = useToday(timeZoneId);
  const day = validDay(screen.startOn) ?? today;

  const status = useViewState(LiveStatus, { ...organization, day });
  const board = useViewState(StatusBoard, { status, screen });
  const isPanelHidden = useHidden('isHidingRightPanel');

  const empty =
    status.dayShifts.length > 0
      ? { title: 'No drivers match' }
      : { title: 'Nobody drives on this day', description: 'Shifts show here once they have a driver.' };

  return (
    <PageLayout
      title="Driver Day Status"
      subtitle={formatDay(day, 'dddd, MMMM D')}
      icon="driver-day"
      width="full"
      actions={
        <>
          <DateStepper
            value={day}
            // The address leaves out today, so that tomorrow the open page shows the new day.
            onChange={(to) => (screen.startOn = to === today ? '' : to)}
            timeZoneId={timeZoneId}
          />
          <Btn
            icon="refresh"
            aria-label="Refresh"
            isPending={status.refreshTask.isRunning}
            onClick={() => status.refreshTask.start()}
          />
        </>
      }
      toolbar={<StatusToolbar board={board} />}
    >
      <LoadedItems
        from={status.shifts}
        items={[...board.shifts, ...(board.calledOffEntry?.shifts ?? [])]}
        empty={{ icon: 'driver-day', ...empty }}
      >
        {() => (
          <div
            className={
              isPanelHidden
                ? undefined
                : 'grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,3fr)_minmax(0,2fr)]'
            }
          >
            <div className="grid min-w-0 grid-cols-1 gap-4">
              <Totals board={board} />
              <FailedPart heading="Tickets could not be loaded" from={status.tickets} />
              <FailedPart heading="Site events could not be loaded" from={status.siteEvents} />
              <Undriven board={board} />
              {board.groups.map((group) => (
                <GroupCard key={group.key} group={group} board={board} />
              ))}
            </div>
            {!isPanelHidden && <DriversPanel board={board} />}
          </div>
        )}
      </LoadedItems>
    </PageLayout>
  );
});
