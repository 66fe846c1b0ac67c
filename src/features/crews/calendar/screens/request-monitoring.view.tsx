import { useRoute } from '@core/router/use-route';
import { mapLoadable } from '@core/tasks/loadable';
import { useViewState } from '@core/views/use-view-state';
import { useRefreshWhileShown, WHEN_USER_RETURNS } from '@data/polling/use-refresh-while-shown';
import { CrewNav } from '@features/crews/navigation/crew-nav';
import { FilterControl } from '@ui/filters/filter-control';
import { Switch } from '@ui/inputs/switch';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CrewDemand } from '../monitor/crew-demand';
import { isException } from '../monitor/day-demand';
import { DemandTable } from '../monitor/demand-table';
import { CrewCalendarRoute } from './crew-calendar.route';

export const RequestMonitoringView = observer(function RequestMonitoringView() {
  const route = useRoute(CrewCalendarRoute);
  const { screen } = route;
  const customerId = route.param('customer_id');

  const demand = useViewState(CrewDemand, { screen, customerId });
  useRefreshWhileShown(demand.loadTask, { every: WHEN_USER_RETURNS });
  const [isShowingExceptionsOnly, setExceptionsOnly] = useState(false);
  const table = mapLoadable(demand.table, (rows) =>
    isShowingExceptionsOnly ? rows.filter(({ days }) => days.some(isException)) : rows,
  );

  return (
    <PageLayout
      title="Monitor"
      subtitle="What the plans ask for, against the crews that there are"
      icon="monitor"
      width="full"
      isLoading={demand.loadTask.isRunning}
      tabs={<CrewNav customerId={customerId} />}
      toolbar={
        <>
          <FilterControl screen={screen} name="startOn" place="bar" />
          <FilterControl screen={screen} name="crewType" place="bar" />
          <Switch label="Exceptions only" value={isShowingExceptionsOnly} onChange={setExceptionsOnly} />
        </>
      }
    >
      <LoadedItems
        from={table}
        empty={{
          icon: 'crew',
          title: isShowingExceptionsOnly ? 'No day is short of people or machines' : 'No crews yet',
          description: isShowingExceptionsOnly
            ? 'Nobody is away, and the plans ask for no more than there is.'
            : 'Add laborers and equipment, and see here whether they will do.',
        }}
      >
        {(rows) => <DemandTable rows={rows} days={demand.days} />}
      </LoadedItems>
    </PageLayout>
  );
});
