import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import type { BoardOwner } from '@features/shift-pages/boards/board-owner';
import { CheckInSummary } from '@features/shifts/check-in/check-in-summary';
import { addDays, validDay } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { toggled } from '@lib/lists/membership';
import { countOf } from '@lib/text/pluralize';
import { Page } from '@platform/page/page';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { BtnWell } from '@ui/buttons/btn-well';
import { Card } from '@ui/cards/card';
import { SearchInput } from '@ui/inputs/search-input';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { ActiveBoard } from '../active-board';
import { ActiveShiftRow } from '../active-shift-row';
import type { ActiveShift } from '../records/active-shifts';
import { SelectedShift } from '../selected-shift';
import { ShiftMap } from '../shift-map';
import {
  type ActiveShiftsScreen,
  BranchActiveRoute,
  CustomerActiveRoute,
  TruckerActiveRoute,
} from './active-shifts.route';

const GROUPINGS = [
  ['isGroupingByCustomer', 'Customer', 'Group By Customer', 'customer'],
  ['isGroupingByTrucker', 'Trucker', 'Group By Trucker', 'trucker'],
  ['isGroupingByMaterialSite', 'Material Site', 'Group By MaterialSite', 'material-site'],
  ['isGroupingByJobProductionPlan', 'Job', 'Group By Job', 'job-production-plan'],
] as const;

const VIEWS = [
  ['isRejectingCheckedIn', 'Not Checked-in', 'Not Checked-in', 'clock'],
  ['isShowingDriverMovements', 'Movement', 'Driver Movement', 'route'],
] as const;

const PLAN_VIEWS = [
  { value: 'details', label: 'Job Details' },
  { value: 'map', label: 'Map' },
] as const;

export const BranchActiveView = routeView(BranchActiveRoute, ({ route, screen }) => (
  <ActiveShifts screen={screen} organizationModelName="broker" organizationId={route.param('branch_id')} />
));

export const CustomerActiveView = routeView(CustomerActiveRoute, ({ route, screen }) => (
  <ActiveShifts
    screen={screen}
    organizationModelName="customer"
    organizationId={route.param('customer_id')}
  />
));

export const TruckerActiveView = routeView(TruckerActiveRoute, ({ route, screen }) => (
  <ActiveShifts screen={screen} organizationModelName="trucker" organizationId={route.param('trucker_id')} />
));

const ActiveShifts = observer(function ActiveShifts({
  screen,
  ...owner
}: BoardOwner & { screen: ActiveShiftsScreen }) {
  const today = useService(NavHierarchy).today;
  const chosenOn = validDay(screen.date ?? screen.activeShiftsDateMin);
  const startDateMin = chosenOn ?? today;
  const startDateMax = validDay(screen.date ?? screen.activeShiftsDateMax) ?? today;

  const board = useViewState(ActiveBoard, {
    ...owner,
    startDateMin,
    startDateMax,
    showsUnderWay: !chosenOn,
  });
  const page = useService(Page);
  // While the page is visible, this goes on although nobody touches it, because dispatch may read from a second screen who is missing.
  const isGated = () => page.isHidden;
  useRefreshWhileShown(board.load, { isGated });
  useRefreshWhileShown(board.earlier, { isGated });

  function setDay(day: string) {
    const inAddress = day === today ? '' : day;

    screen.date = null;
    screen.activeShiftsDateMin = inAddress;
    screen.activeShiftsDateMax = inAddress;
  }

  const empty =
    board.shifts.length > 0
      ? { title: 'No shifts match' }
      : {
          title: 'No active shifts',
          description: 'Managed shifts show here once a trucker has accepted them.',
        };

  return (
    <PageLayout
      title="Active Shifts"
      subtitle={formatDay(startDateMin, 'dddd, MMMM D')}
      icon="job-schedule-shift"
      width="full"
      actions={
        <>
          <BtnGrp
            aria-label="Day"
            options={[
              { value: today, label: 'Today' },
              { value: addDays(today, -1), label: 'Yesterday' },
            ]}
            selected={startDateMin}
            onSelect={setDay}
          />
          <Btn
            icon="refresh"
            aria-label="Refresh"
            isPending={board.refreshTask.isRunning}
            onClick={() => board.refreshTask.start()}
          />
        </>
      }
      toolbar={<Toolbar board={board} />}
    >
      <LoadedItems
        from={board.load}
        items={board.filteredShifts}
        empty={{ icon: 'job-schedule-shift', ...empty }}
      >
        {() => (
          <div className="grid grid-cols-1 gap-4">
            {board.selectedPlanInfoView === 'map' && <ShiftMap board={board} />}
            {board.groups.map(([title, shifts]) => (
              <Group key={title} {...{ board, title, shifts }} />
            ))}
          </div>
        )}
      </LoadedItems>

      {board.selectedShift && <SelectedShift shift={board.selectedShift} board={board} />}
    </PageLayout>
  );
});

const Toolbar = observer(function Toolbar({ board }: { board: ActiveBoard }) {
  return (
    <div className="flex w-full flex-wrap items-center gap-2">
      <SearchInput
        className="min-w-56 flex-1 max-sm:basis-full"
        placeholder="Driver, trailer, tractor or trucker"
        value={board.searchQuery}
        onSearch={(text) => (board.searchQuery = text)}
      />
      <BtnWell size="sm" isOneLineOnPhone>
        <span className="text-xs text-ink-muted">Group by</span>
        <Toggles board={board} of={GROUPINGS} />
        <span className="text-xs text-ink-muted">Show</span>
        <Toggles board={board} of={VIEWS} />
        <BtnGrp
          aria-label="Plan information"
          size="sm"
          options={PLAN_VIEWS}
          enableUnselection
          selected={board.selectedPlanInfoView}
          onSelect={board.setSelectedPlanView}
        />
      </BtnWell>
    </div>
  );
});

interface TogglesProps {
  board: ActiveBoard;
  of: typeof GROUPINGS | typeof VIEWS;
}

const Toggles = observer(function Toggles({ board, of }: TogglesProps) {
  return of.map(([key, title, tooltip, icon]) => (
    <BtnToggle
      key={key}
      size="sm"
      icon={icon}
      tooltip={tooltip}
      activeIcon="check"
      isActive={board.isOn(key)}
      onClick={() => (board.toggles = toggled(board.toggles, key))}
    >
      {title}
    </BtnToggle>
  ));
});

interface GroupProps {
  board: ActiveBoard;
  /** Empty if the shifts are not grouped. */
  title: string;
  shifts: readonly ActiveShift[];
}

const Group = observer(function Group({ board, title, shifts }: GroupProps) {
  const checkIns = shifts.map(({ startAt, readyToWork }) => ({
    startAt,
    acceptedBrokerTenderJobScheduleShift: { readyToWorkServiceEvent: readyToWork },
  }));

  return (
    <Card title={title || countOf(shifts.length, 'shift')} subtitle={<CheckInSummary shifts={checkIns} />}>
      <ul aria-label={title || 'Shifts'} className="divide-y">
        {shifts.map((shift) => (
          <ActiveShiftRow key={shift.id} shift={shift} board={board} />
        ))}
      </ul>
    </Card>
  );
});
