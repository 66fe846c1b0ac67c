import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { RefreshWhileShown } from '@data/polling/refresh-while-shown';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { MOST_HOURS_LATE } from '@features/plans/summary/use-still-going-on';
import { LeftOutNotice } from '@features/record-controls/also-waiting/left-out-notice';
import { OpenOffers } from '@features/shifts/offered-tenders/open-offers';
import { TruckerOfferedTenders } from '@features/shifts/offered-tenders/trucker-offered-tenders';
import { isBefore } from '@lib/dates/compare-dates';
import { addDays } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import { countOf } from '@lib/text/pluralize';
import { Clock } from '@platform/clock/clock';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { DragLayer } from '@ui/drag/drag-layer';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { Board } from '../board';
import { BoardContext, useBoard } from '../board-context';
import { BoardToolbar } from '../board-toolbar';
import { JobShifts } from '../cards/job-shifts';
import { BoardDialogs } from '../panels/board-dialogs';
import { SidePanel } from '../panels/side-panel';
import { AssignmentStatusCard } from '../status/assignment-status-card';
import { ManagementRoute } from './management.route';

/** Drivers and trailers change less often than shifts, so they are loaded less often. */
const FLEET_MS = 5 * 60_000;

export const ManagementView = routeView(ManagementRoute, ({ route, screen }) => {
  const truckerId = route.param('trucker_id');
  const board = useViewState(Board, { truckerId, screen });
  useRefreshWhileShown(board.shifts.load);
  const { drivers, trailers, releases, nightShifts } = board.fleet;
  const openedLists = Object.entries({ drivers, trailers, releases, nightShifts }).filter(
    ([, { task }]) => task.last,
  );
  const shiftCount = board.shifts.filtered.length;

  return (
    <BoardContext value={board}>
      {openedLists.map(([name, list]) => (
        <RefreshWhileShown key={name} load={list} every={FLEET_MS} />
      ))}
      <PageLayout
        title="Shift Management"
        subtitle={
          shiftCount > 0 &&
          `${countOf(shiftCount, 'shift')} for ${countOf(board.shifts.totalCustomerCount, 'customer')}`
        }
        icon="driver"
        width="full"
        toolbar={<BoardToolbar />}
        actions={
          <>
            <BtnToggle
              isActive={screen.isOfferedTendersCardExpanded}
              onClick={() => (screen.isOfferedTendersCardExpanded = !screen.isOfferedTendersCardExpanded)}
            >
              Open Offers
            </BtnToggle>
            <Btn variant="primary" isDisabled={!board.shifts.load.value} onClick={board.quickAssign.start}>
              Quick Assign
            </Btn>
          </>
        }
      >
        <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,1fr)_21rem]">
          <div className="grid grid-cols-1 gap-4">
            {board.isOn('isDraftAssigning') && (
              <AlertBox>Drivers and trailers are assigned as drafts, until you confirm them.</AlertBox>
            )}
            {screen.isOfferedTendersCardExpanded && <Offers />}
            <AssignmentStatusCard
              truckerId={truckerId}
              isExpanded={screen.isAssignmentStatusCardExpanded}
              onToggle={(isExpanded) => (screen.isAssignmentStatusCardExpanded = isExpanded)}
            />
            <NightShifts />
            <Groups />
          </div>
          <SidePanel />
        </div>
      </PageLayout>

      <BoardDialogs />
      <DragLayer drag={board.drag} />
    </BoardContext>
  );
});

const Offers = observer(function Offers() {
  const board = useBoard();
  const { truckerId } = board.props;
  const { allOfferedTenders, fetchOfferedTendersTask } = board.app.use(TruckerOfferedTenders);
  const hasNone =
    fetchOfferedTendersTask.lastSuccessful && !allOfferedTenders.some((each) => each.truckerId === truckerId);

  return (
    <>
      <OpenOffers truckerId={truckerId} afterSave={board.shifts.load.reloadAll} />
      {hasNone && <AlertBox>No offer is waiting for an answer.</AlertBox>}
    </>
  );
});

/** Links to last night's shifts while some of them are still going on. */
const NightShifts = observer(function NightShifts() {
  const board = useBoard();
  const now = useService(Clock).now();
  const { today } = useService(NavHierarchy);
  const atWork = (board.fleet.nightShifts.current.value ?? []).filter(
    ({ endAt, timeCards }) =>
      !timeCards.some((card) => card.endAt) && isBefore(now, endAt && addHours(endAt, MOST_HOURS_LATE)),
  );

  return (
    board.day === today &&
    atWork.length > 0 && (
      <LeftOutNotice onShow={() => board.showDay(addDays(today, -1))}>
        Still going on from the night before: {countOf(atWork.length, 'shift')}.
      </LeftOutNotice>
    )
  );
});

const Groups = observer(function Groups() {
  const { load, all, groups, filtered } = useBoard().shifts;

  const empty =
    all.length > 0
      ? { title: 'No shifts match', description: `The filters hide ${countOf(all.length, 'shift')}.` }
      : { title: 'No shifts on this day', description: 'Shifts show here once their tender is accepted.' };

  return (
    <LoadedItems from={load} items={filtered} empty={{ icon: 'job-schedule-shift', ...empty }}>
      {() => (
        <div className="grid grid-cols-1 gap-4">
          {groups.map((group) => (
            <JobShifts key={group.jobId} {...group} />
          ))}
        </div>
      )}
    </LoadedItems>
  );
});
