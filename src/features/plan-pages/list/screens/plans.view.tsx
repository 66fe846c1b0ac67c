import { derived } from '@core/reactive/derived';
import { routeView } from '@core/router/route-view';
import { RefreshWhileShown } from '@data/polling/refresh-while-shown';
import { takesPartInManeuvers } from '@features/lineups/truck-moves/plan-with-maneuvers';
import { BroadcastToPlans } from '@features/plans/broadcasts/broadcast-to-plans';
import { MaterialTypeSelectionSaver } from '@features/plans/lineups/material-type-selection-saver';
import { planningBoardLink } from '@features/plans/navigation/day-links';
import { NewPlanBtn } from '@features/plans/navigation/new-plan-btn';
import { TourTarget } from '@features/shell/tours/tour-target';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { useMedia } from '@ui/layout/use-media';
import { LoadingRows } from '@ui/loading/loading-rows';
import { onDemand } from '@ui/loading/on-demand';
import { Dialog } from '@ui/overlays/dialog';
import { MenuItem } from '@ui/overlays/menu';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { canTrucksBeMoved } from '../can-trucks-be-moved';
import { DayControls } from '../day-controls';
import { PlanFiltersContext } from '../filters/filter-inputs';
import { ListMode } from '../list-mode';
import { ListModeBar } from '../list-mode-bar';
import { ListSettings } from '../list-settings';
import { PlanDays } from '../rows/plan-days';
import { PlansRoute } from './plans.route';

const TruckMovesPanel = onDemand(
  async () => (await import('@features/lineups/truck-moves/truck-moves-dialog')).TruckMovesPanel,
);

/** The plans of a large company take seconds to load. */
const REFRESH_MS = 5 * 60_000;

// These are components of their own, so that a load redraws only them. Otherwise it would redraw the page with its many filters.

const ReloadBtn = observer(function ReloadBtn({ route }: { route: PlansRoute }) {
  return (
    <Btn icon="refresh" aria-label="Reload" isPending={route.modelTask.isRunning} onClick={route.reload} />
  );
});

const MessageListedPlans = observer(function MessageListedPlans({
  route,
  onClick,
}: {
  route: PlansRoute;
  onClick: () => void;
}) {
  // Waits for all plans. Otherwise, some crews would not read that there is no work today.
  const isDisabled = route.isIncomplete || route.list.startingPlans.length === 0;

  return (
    <MenuItem icon="bullhorn" isDisabled={isDisabled} onClick={onClick}>
      Message Listed Plans
    </MenuItem>
  );
});

const PlanRows = observer(function PlanRows({ route, mode }: { route: PlansRoute; mode: ListMode }) {
  const { screen, list, modelTask, isIncomplete } = route;
  const { scope } = screen;
  const isPhone = useMedia().isXs;

  return (
    <>
      <ListModeBar mode={mode} plans={list.filters.filteredJobProductionPlans} onChanged={route.reload} />

      <TourTarget abbreviation="plan-rows">
        <LoadedItems
          from={modelTask}
          items={list.plansByDate}
          showsHeld
          empty={emptyOrNoMatches(screen, {
            icon: 'job-production-plan',
            title: scope.endOn ? 'No plans on these days' : 'No plans on this day',
            description: 'A plan is one day of a job: what is hauled, from where, and by how many trucks.',
          })}
        >
          {(days) => (
            <>
              <PlanDays
                days={days}
                isIncomplete={isIncomplete}
                mode={mode}
                showsCustomer={scope.organizationModelName === 'broker'}
                rowLimit={route.screensDrawn * (isPhone ? 8 : 20)}
                onReachEnd={route.showMoreRows}
              />
              {isIncomplete && modelTask.isLoading && <LoadingRows count={2} />}
            </>
          )}
        </LoadedItems>
      </TourTarget>
    </>
  );
});

const PlansPage = observer(function PlansPage({ route }: { route: PlansRoute }) {
  const { screen, list, modelTask } = route;
  const { scope } = screen;
  const [mode] = useState(() => new ListMode());
  const [isMovingTrucks, setMovingTrucks] = useState(false);
  const [isBroadcasting, setBroadcasting] = useState(false);

  // On a phone the days take a line of their own, and the buttons fit beside the title.
  const isPhone = useMedia().isXs;
  const dayControls = (
    <TourTarget abbreviation="plan-days">
      <DayControls scope={scope} onChange={screen.setDateRange} />
    </TourTarget>
  );

  return (
    <PageLayout
      title="Plans"
      icon="job-production-plan"
      width="full"
      subtitle={
        scope.search &&
        modelTask.isLoaded &&
        derived(() => `${countOf(list.filters.filteredJobProductionPlans.length, 'plan')} found`)
      }
      actions={
        <>
          {!isPhone && (
            <>
              {dayControls}
              <ReloadBtn route={route} />
            </>
          )}
          <TourTarget abbreviation="click:plan-settings">
            <ListSettings />
          </TourTarget>
          <TourTarget abbreviation="new-plan">
            <NewPlanBtn day={scope.startOn} />
          </TourTarget>
        </>
      }
      tabs={isPhone && <div className="flex gap-2">{dayControls}</div>}
      menu={
        <>
          {isPhone && (
            <MenuItem icon="refresh" onClick={route.reload}>
              Reload
            </MenuItem>
          )}
          <MenuItem icon="calendar-days" link={planningBoardLink(scope.startOn, scope.endOn)}>
            Show on Planning Board
          </MenuItem>
          <MenuItem icon="list-check" onClick={() => mode.enter('bulk-change')}>
            Change Several Plans
          </MenuItem>
          <MenuItem icon="flask" onClick={() => mode.enter('quality-control')}>
            Manage Quality Control
          </MenuItem>
          <MessageListedPlans route={route} onClick={() => setBroadcasting(true)} />
          {canTrucksBeMoved(route, scope, mode) && (
            <MenuItem icon="truck" onClick={() => setMovingTrucks(true)}>
              Move Trucks
            </MenuItem>
          )}
        </>
      }
      toolbar={
        <TourTarget abbreviation="plan-filters">
          <PlanFiltersContext value={list.filters}>
            <ListFilters screen={screen}>
              <MaterialTypeSelectionSaver
                selectedMaterialTypes={list.filters.selections.selected('materialTypes')}
              />
            </ListFilters>
          </PlanFiltersContext>
        </TourTarget>
      }
    >
      <PlanRows route={route} mode={mode} />
      {/* While the user changes or messages several plans, the list keeps those that they have read. */}
      {!mode.isBulkChanging && !isBroadcasting && !isMovingTrucks && (
        <RefreshWhileShown load={modelTask} every={REFRESH_MS} />
      )}

      {isBroadcasting && (
        <BroadcastToPlans
          planIds={list.startingPlans.map(({ id }) => id)}
          onClose={() => setBroadcasting(false)}
        />
      )}

      {isMovingTrucks && (
        <Dialog size="lg" title="Move Trucks" onClose={() => setMovingTrucks(false)}>
          {/* Waits for all plans. Otherwise, the order of the moves could change while the user clicks. */}
          <Loaded from={modelTask}>
            {() => (
              <TruckMovesPanel
                plans={list.jobProductionPlans.filter(takesPartInManeuvers)}
                afterMove={route.reload}
              />
            )}
          </Loaded>
        </Dialog>
      )}
    </PageLayout>
  );
});

export const PlansView = routeView(PlansRoute, ({ route }) => <PlansPage route={route} />);
