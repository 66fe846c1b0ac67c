import { routeView } from '@core/router/route-view';
import { useViewState } from '@core/views/use-view-state';
import { NightJobs } from '@features/plans/summary/night-jobs';
import { Btn } from '@ui/buttons/btn';
import { DateStepper } from '@ui/dates/date-stepper';
import { ListFilters } from '@ui/filters/list-filters';
import { List } from '@ui/lists/list';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { LocatorPlanItem } from '../locator-plan-item';
import { MovableTrucksCard } from '../movable-trucks-card';
import { SitesMap } from '../sites-map';
import { TruckMover } from '../truck-mover';
import { JobsLocatorRoute } from './jobs-locator.route';

/** The user may have chosen a plan far down the list, so the page scrolls to its trucks. */
function scrollToTrucks(card: HTMLElement | null): void {
  card?.scrollIntoView?.({ behavior: 'smooth', block: 'start' });
}

export const JobsLocatorView = routeView(JobsLocatorRoute, ({ route, screen, modelTask }) => {
  const mover = useViewState(TruckMover, {
    day: screen.day,
    plans: modelTask.value ?? [],
    setTrailerClassificationsOnPlanSelect: (ids: string) => (screen.trailerClassifications = ids),
    reloadPlans: modelTask.reload,
    refreshPlans() {
      modelTask.reload();
      return modelTask.wait();
    },
  });
  const { truckReceiverPlan: receiver } = mover;

  return (
    <PageLayout
      title="Jobs Locator"
      subtitle="The day's jobs on a map, to see which trucks could help out where"
      icon="map"
      width="full"
      actions={
        <>
          <DateStepper value={screen.day} onChange={screen.chooseDay} />
          <Btn
            icon="refresh"
            aria-label="Reload"
            isPending={modelTask.isRunning}
            onClick={modelTask.reload}
          />
        </>
      }
      toolbar={<ListFilters screen={screen} />}
    >
      <NightJobs
        planFilter={{ broker: route.param('branch_id') }}
        day={screen.day}
        onShow={screen.chooseDay}
      />
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,3fr)_minmax(0,2fr)]">
        <div className="grid grid-cols-1 gap-4">
          {receiver && (
            <div key={receiver.id} ref={scrollToTrucks} className="scroll-mt-20">
              <MovableTrucksCard
                mover={mover}
                plans={modelTask}
                receiver={receiver}
                afterMove={modelTask.reload}
              />
            </div>
          )}
          <LoadedItems
            from={modelTask}
            items={mover.filteredPlans}
            empty={{
              icon: 'job-production-plan',
              title: 'No approved plans on this day',
              description: 'Choose another day, or other trailers.',
            }}
          >
            {(plans) => (
              <List aria-label="Plans">
                {plans.map((plan) => (
                  <LocatorPlanItem
                    key={plan.id}
                    plan={plan}
                    isReceiver={plan === receiver}
                    onPick={() => mover.setTruckReceiverPlan(plan.id)}
                  />
                ))}
              </List>
            )}
          </LoadedItems>
        </div>

        <SitesMap plans={mover.filteredPlans} />
      </div>
    </PageLayout>
  );
});
