import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { NightJobs } from '@features/plans/summary/night-jobs';
import type { BoardOwner } from '@features/shift-pages/boards/board-owner';
import { OpenOffers } from '@features/shifts/offered-tenders/open-offers';
import type { Day } from '@lib/dates/day';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BtnWell } from '@ui/buttons/btn-well';
import { DateStepper } from '@ui/dates/date-stepper';
import { Switch } from '@ui/inputs/switch';
import { PageLayout } from '@ui/page/page-layout';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { type Hiding, Scoreboard } from '../scoreboard';
import { ScoreboardTable } from '../scoreboard-table';
import { BranchScoreboardRoute, type ScoreboardScreen, TruckerScoreboardRoute } from './scoreboard.route';

const SWITCHES = [
  ['isHidingCompleted', 'Hide Completed'],
  ['isHidingAssigned', 'Hide Assigned'],
  ['isHidingTransactions', 'Hide With Tickets'],
  ['isHidingUnmanaged', 'Hide Unmanaged'],
] as const;

export const BranchScoreboardView = routeView(BranchScoreboardRoute, ({ route, screen }) => (
  <ScoreboardPage screen={screen} organizationModelName="broker" organizationId={route.param('branch_id')} />
));

export const TruckerScoreboardView = routeView(TruckerScoreboardRoute, ({ route, screen }) => (
  <ScoreboardPage
    screen={screen}
    organizationModelName="trucker"
    organizationId={route.param('trucker_id')}
  />
));

interface Props extends BoardOwner {
  screen: ScoreboardScreen & Hiding;
}

const ScoreboardPage = observer(function ScoreboardPage({ screen, ...owner }: Props) {
  const nav = useService(NavHierarchy);
  const date = nav.dayOrToday(screen.date);
  const board = useViewState(Scoreboard, { ...owner, date, hiding: screen });
  useRefreshWhileShown(board.load, { every: 5 * 60_000 });

  const showDay = (day: Day) => (screen.date = nav.unlessToday(day, screen.date));

  const selects = [
    ['selectedDriver', 'Driver', idOptions(board.drivers, 'name')],
    ['selectedPlan', 'Plan', idOptions(board.plans, ({ jobName }) => jobName ?? 'Unnamed plan')],
    ['selectedBusinessUnit', 'Business unit', idOptions(board.businessUnits, 'companyName')],
  ] as const;

  const toolbar = (
    <div className="grid w-full grid-cols-1 gap-3">
      <BtnWell size="sm" isOneLineOnPhone>
        <DateStepper value={date} onChange={showDay} />
        {SWITCHES.filter(([key]) => key in screen).map(([key, label]) => (
          <Switch key={key} label={label} value={!!screen[key]} onChange={(isOn) => (screen[key] = isOn)} />
        ))}
      </BtnWell>
      <div className="grid max-w-3xl grid-cols-3 gap-2">
        {selects.map(([key, label, options]) => (
          <Select
            key={key}
            label={label}
            isClearable
            blankLabel="Any"
            options={options}
            value={board[key]}
            selectedLabel="None on this day"
            onChange={(id) => (board[key] = id)}
          />
        ))}
      </div>
    </div>
  );

  return (
    <PageLayout
      title="Shift Scoreboard"
      subtitle="How far each accepted shift of the day has come"
      icon="report"
      width="full"
      toolbar={toolbar}
    >
      {owner.organizationModelName === 'broker' && (
        <NightJobs planFilter={{ broker: owner.organizationId }} day={date} onShow={showDay} />
      )}
      <LoadedItems
        from={board.load}
        items={board.sortedShifts}
        empty={{
          icon: 'job-schedule-shift',
          title: board.shifts.length > 0 ? 'No shifts match' : 'No accepted shifts on this day',
        }}
      >
        {(shifts) => <ScoreboardTable board={board} shifts={shifts} />}
      </LoadedItems>

      {owner.organizationModelName === 'trucker' && (
        <OpenOffers truckerId={owner.organizationId} afterSave={board.load.reloadAll} />
      )}
    </PageLayout>
  );
});
