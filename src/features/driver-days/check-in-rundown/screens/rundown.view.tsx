import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { formatDay } from '@lib/dates/format-in-zone';
import { Page } from '@platform/page/page';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { useNow } from '@ui/motion/use-now';
import { PageLayout } from '@ui/page/page-layout';
import { FailedPart } from '@ui/states/failed-part';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { RundownDetails } from '../rundown-details';
import { RundownList } from '../rundown-list';
import { AdminRundownRoute, RundownRoute } from './rundown.route';

export const RundownView = routeView(RundownRoute, ({ route }) => <Rundown route={route} />);
// Refreshes less often, because the shifts of all organizations take long to load.
export const AdminRundownView = routeView(AdminRundownRoute, ({ route }) => (
  <Rundown route={route} refreshEvery={10 * 60_000} />
));

interface Props {
  route: RundownRoute;
  refreshEvery?: number;
}

const Rundown = observer(function Rundown({ route, refreshEvery }: Props) {
  const { screen, modelTask, lastNight, shifts: listed } = route;
  const details = useService(RundownDetails);
  const now = useNow();
  const page = useService(Page);
  // Without a refresh, a driver who has checked in meanwhile would still count as missing. While the page is visible, this goes on
  // although nobody touches it, because dispatch may read it from a second screen.
  const isGated = () => page.isHidden;
  useRefreshWhileShown(modelTask, { every: refreshEvery, isGated });
  useRefreshWhileShown(lastNight, { every: refreshEvery, isGated });

  const shifts = listed.filter((shift) => screen.matches(shift));
  const checkedIn = listed.filter(({ readyToWork }) => readyToWork);
  const driven = listed.filter(({ acceptedDriverId }) => acceptedDriverId);
  const overdue = driven.filter((shift) => shift.isOverdueAt(now));
  const undrivenCount = listed.length - driven.length;

  const detailed = useComputedTask(
    shifts.map(({ id }) => id),
    function* (ids) {
      return ids.length > 0 ? yield* details.load(ids) : [];
    },
  );

  function refresh() {
    modelTask.reload();
    lastNight.retry();
    details.forget();
    detailed.retry();
  }

  return (
    <PageLayout
      title="Check-In Rundown"
      subtitle={formatDay(screen.startDate, 'dddd, MMMM D')}
      icon="clock"
      toolbar={<ListFilters screen={screen} />}
      actions={<Btn icon="refresh" aria-label="Refresh" isPending={modelTask.isLoading} onClick={refresh} />}
    >
      <FailedPart heading="Last night's shifts could not be loaded" from={lastNight} beside={modelTask} />
      <LoadedItems
        from={modelTask}
        items={shifts}
        empty={emptyOrNoMatches(screen, { icon: 'job-schedule-shift', title: 'No shifts on this day' })}
      >
        {() => (
          <div className="grid grid-cols-1 gap-4">
            <Card shouldAnimate={false}>
              <CardCells>
                <CardCell label="Checked in" hint={`of ${listed.length} shifts`}>
                  {checkedIn.length}
                </CardCell>
                <CardCell
                  label="Not checked in"
                  tone={overdue.length > 0 ? 'red' : undefined}
                  hint="after their start"
                >
                  {overdue.length}
                </CardCell>
                <CardCell label="Without a driver" tone={undrivenCount > 0 ? 'yellow' : undefined}>
                  {undrivenCount}
                </CardCell>
              </CardCells>
            </Card>
            <FailedPart heading="The jobs could not be loaded" from={detailed} />
            <RundownList shifts={shifts} day={route.day} now={now} />
          </div>
        )}
      </LoadedItems>
    </PageLayout>
  );
});
