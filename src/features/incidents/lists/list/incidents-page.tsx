import { useService } from '@core/services/use-service';
import { AlsoWaiting } from '@features/record-controls/also-waiting/also-waiting';
import { addDays } from '@lib/dates/day';
import { readersZone } from '@lib/dates/zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { Clock } from '@platform/clock/clock';
import type { ReportIncident } from '@records/incidents/report/report-incidents';
import { withoutAbandoned } from '@records/incidents/without-abandoned';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { ListFilters } from '@ui/filters/list-filters';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { type IncidentsScreen, LoadedIncidents } from '../filters/incidents-screen';
import { narrowIncidents } from '../filters/narrowing';
import { type IncidentScope, useIncidents } from '../incident-query';
import { IncidentsSummaryTable } from '../summary/incidents-summary-table';
import { parseSummaryFilters, selectIncidents, toggleSummaryFilter } from '../summary/summary-filters';
import { SelectableIncidents } from './selectable-incidents';

interface Props {
  title: string;
  screen: IncidentsScreen;
  scope: IncidentScope;
  actions?: ReactNode;
  /** Another filter for the filter bar, and the test that its incidents must pass. */
  extraFilter?: { control: ReactNode; test: (incident: ReportIncident) => boolean };
}

/** Shows the incidents of a period, with filters and a summary. */
export const IncidentsPage = observer(function IncidentsPage({
  title,
  screen,
  scope,
  actions,
  extraFilter,
}: Props) {
  const zone = readersZone(useService(Clock));
  const [arrived, setArrived] = useState<readonly ReportIncident[]>();
  const loading = useIncidents(screen.period, { ...screen.filter, ...scope }, setArrived);
  const { isComputing, errors, retry } = loading;
  // Leaves out incidents that were loaded for other days. The user could mistake them for these, and change their status.
  const latest = isComputing ? arrived : errors.length > 0 ? undefined : loading.value;
  const loaded = latest && withoutAbandoned(latest);

  const narrowed = narrowIncidents(loaded ?? [], screen).filter((each) => extraFilter?.test(each) ?? true);
  const cells = parseSummaryFilters(screen.summaryFilters);

  return (
    <PageLayout
      title={title}
      icon="incident"
      width="full"
      isLoading={isComputing && !loading.isLoading}
      actions={actions}
      toolbar={
        <LoadedIncidents value={loaded}>
          <ListFilters screen={screen} shownCount={3}>
            {extraFilter?.control}
          </ListFilters>
        </LoadedIncidents>
      }
    >
      <AlsoWaiting
        noun="older open incident"
        of={['incidents', 'start-at']}
        filter={{
          status: 'open',
          has_parent: false,
          'start-on-max': addDays(screen.period.startOn, -1),
          ...scope,
        }}
        zone={zone}
        onShow={(earliestDay) => {
          // Begins one day earlier, because further west the incident started on the day before.
          screen.lookFurtherBack(addDays(earliestDay, -1));
          screen.changeParam('summaryFilters', toggleSummaryFilter([], [['status', 'open'], null]));
        }}
      />
      <LoadedItems
        from={{ value: loaded, isLoading: isComputing, errors, retry }}
        items={sortByDescending(narrowed, ({ startAt }) => startAt?.getTime())}
        empty={{
          icon: 'incident',
          title: loaded?.length ? 'No incidents match these filters' : 'No incidents on these days',
          action: !screen.isFiltered && (
            <Btn onClick={() => screen.lookFurtherBack()}>Show the Last 31 Days</Btn>
          ),
        }}
      >
        {(incidents) => (
          <div className="flex flex-col gap-4">
            {isComputing ? (
              <Card title="Summary" isLoading />
            ) : (
              <IncidentsSummaryTable
                incidents={incidents}
                selected={cells}
                onPress={(cell) => screen.changeParam('summaryFilters', toggleSummaryFilter(cells, cell))}
              />
            )}
            <SelectableIncidents
              incidents={selectIncidents(incidents, cells)}
              actions={
                cells.length > 0 && (
                  <Btn size="sm" onClick={() => screen.changeParam('summaryFilters', null)}>
                    Show All
                  </Btn>
                )
              }
            />
          </div>
        )}
      </LoadedItems>
    </PageLayout>
  );
});
