import { routeView } from '@core/router/route-view';
import { useComputedTask } from '@core/views/use-computed-task';
import { RefreshWhileShown } from '@data/polling/refresh-while-shown';
import { WHEN_USER_RETURNS } from '@data/polling/use-refresh-while-shown';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { formatDay } from '@lib/dates/format-in-zone';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell } from '@ui/cards/card-cells';
import { BarChart } from '@ui/charts/bar-chart';
import { ListFilters } from '@ui/filters/list-filters';
import { useNow } from '@ui/motion/use-now';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { FailedPart } from '@ui/states/failed-part';
import { loadIncidents, loadPlans } from '../load-starts';
import { type PlanStart, plansFrom, startedOf } from '../starts';
import { StartsTable } from '../starts-table';
import { OnTimeStartsRoute } from './on-time-starts.route';

export const OnTimeStartsView = routeView(OnTimeStartsRoute, ({ route, screen }) => {
  const plans = useComputedTask(
    { ...screen.period, filter: { ...screen.filter, ...monitoredFilter(screen.params) } },
    (request) => loadPlans(route, request),
  );
  const planIds = plans.value?.data.map(({ id }) => id) ?? [];
  const loading = useComputedTask(planIds, (ids) => loadIncidents(route, ids));
  const incidents = loading.current;

  return (
    <ReportPage
      title="On-Time Starts"
      subtitle="Which plans began at the time that was planned"
      icon="clock"
      width="full"
      toolbar={<ListFilters screen={screen} />}
      from={plans}
      isEmpty={({ data }) => data.length === 0}
      empty={{ title: 'No plans in these days', description: 'Approved and complete plans show here.' }}
    >
      {(loaded) => (
        <>
          {/* A plan turns to "On time" by the clock. An incident may have been reported since the page was opened. */}
          {screen.period.endOn >= route.use(NavHierarchy).today && (
            <RefreshWhileShown load={loading} every={WHEN_USER_RETURNS} />
          )}
          <FailedPart heading="Which plans were held up could not be loaded" from={incidents} />
          <Report plans={plansFrom(loaded, incidents.value)} isLoading={incidents.isLoading} />
        </>
      )}
    </ReportPage>
  );
});

function Report({ plans, isLoading }: { plans: readonly PlanStart[]; isLoading: boolean }) {
  const now = useNow();
  const countOf = (started: ReturnType<typeof startedOf>, among = plans) =>
    among.filter((plan) => startedOf(plan, now) === started).length;
  const [late, onTime, notStarted] = [countOf('Late'), countOf('On time'), countOf('Not started')];
  const areKnown = plans.every(({ isHeldUp }) => isHeldUp !== undefined);
  const dates = sortBy([...groupToMap(plans, ({ startOn }) => startOn)], ([day]) => day);

  return (
    <>
      <Figures>
        <CardCell label="Started on Time" tone={late > 0 ? 'orange' : undefined} isLoading={isLoading}>
          {late + onTime > 0 && formatNumber(onTime / (late + onTime), { format: '0%' })}
        </CardCell>
        <CardCell label="Late Starts" isLoading={isLoading}>
          {areKnown && late}
        </CardCell>
        <CardCell label="Plans" hint={notStarted > 0 && `${notStarted} not started`}>
          {plans.length}
        </CardCell>
        <CardCell label="Jobs">{uniq(plans.map(({ jobNumber }) => jobNumber)).length}</CardCell>
      </Figures>
      {areKnown && dates.length > 1 && (
        <Card title="Starts by Day">
          <CardBody>
            <BarChart
              items={dates}
              nameOf={([day]) => formatDay(day, 'MMM D')}
              xLabel="Day"
              yLabel="plans"
              series={[
                { label: 'Plans', color: 'grey-light', value: ([, ofDay]) => ofDay.length },
                {
                  label: 'Late Starts',
                  color: 'orange',
                  value: ([, ofDay]) => countOf('Late', ofDay),
                },
              ]}
            />
          </CardBody>
        </Card>
      )}
      <StartsTable plans={plans} />
    </>
  );
}
