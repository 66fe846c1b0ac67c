import { routeView } from '@core/router/route-view';
import { useRefreshWhileShown, WHEN_USER_RETURNS } from '@data/polling/use-refresh-while-shown';
import { dayOf, daysBetween } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { groupToMap } from '@lib/lists/group-by';
import { zoneOf } from '@records/zones/zone-of';
import { BRANCH } from '@session/navigation/perspectives';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell } from '@ui/cards/card-cells';
import { BarChart } from '@ui/charts/bar-chart';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { WITHOUT_FILTERS } from '../filters/incidents-screen';
import { incidentScopeOf, useIncidents } from '../incident-query';
import { IncidentsSummaryTable } from '../summary/incidents-summary-table';
import { meets, toggleSummaryFilter } from '../summary/summary-filters';
import { IncidentsSummaryRoute } from './incident-lists.route';

export const IncidentsSummaryView = routeView(IncidentsSummaryRoute, ({ route, screen }) => {
  const { startOn, endOn } = screen.period;
  const load = useIncidents(screen.period, incidentScopeOf(route));
  useRefreshWhileShown(load, { every: WHEN_USER_RETURNS });
  const loading = load.current;

  const byDay = groupToMap(
    loading.value,
    (incident) => incident.startAt && dayOf(incident.startAt, zoneOf(incident)),
  );

  return (
    <ReportPage
      title="Incidents Summary"
      subtitle="What went wrong, by kind and severity"
      icon="incident"
      toolbar={<ListFilters screen={screen} />}
      from={loading}
      isEmpty={(incidents) => incidents.length === 0}
      empty={{ icon: 'incident', title: 'No incidents on these days' }}
    >
      {(incidents) => (
        <>
          <Figures>
            <CardCell label="Incidents">{incidents.length}</CardCell>
            <CardCell label="Open">{incidents.filter(({ status }) => status === 'open').length}</CardCell>
            <CardCell label="Unassigned">{incidents.filter(({ assigneeId }) => !assigneeId).length}</CardCell>
            <CardCell label="Stopped work">
              {incidents.filter((each) => meets(each, ['didStopWork', true])).length}
            </CardCell>
          </Figures>

          {startOn < endOn && (
            <Card title="By Day">
              <CardBody>
                <BarChart
                  items={daysBetween(startOn, endOn)}
                  nameOf={(day) => formatDay(day, 'MMM D')}
                  xLabel="Day"
                  yLabel="Incidents"
                  series={[
                    { label: 'Incidents', color: 'blue', value: (day) => byDay.get(day)?.length ?? 0 },
                  ]}
                />
              </CardBody>
            </Card>
          )}

          <IncidentsSummaryTable
            incidents={incidents}
            onPress={(cell) =>
              route.transitionTo(`${BRANCH}.monitor.incidents-report`, {
                query: {
                  ...WITHOUT_FILTERS,
                  startOnMin: startOn,
                  startOnMax: endOn,
                  filters: toggleSummaryFilter([], cell),
                },
              })
            }
          />
        </>
      )}
    </ReportPage>
  );
});
