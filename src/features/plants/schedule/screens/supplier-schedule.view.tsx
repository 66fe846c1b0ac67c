import { routeView } from '@core/router/route-view';
import { sortBy } from '@lib/lists/sort-by';
import { PageLayout } from '@ui/page/page-layout';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { Loaded } from '@ui/states/loaded';
import { Schedule } from '../schedule';
import { ScheduleControls } from '../schedule-controls';
import { SupplierScheduleRoute } from './schedule.route';

export const SupplierScheduleView = routeView(SupplierScheduleRoute, ({ screen, modelTask }) => {
  const sites = sortBy(modelTask.value, 'name');

  return (
    <PageLayout
      title="Schedule"
      subtitle="What the plans need from each site, day by day"
      icon="calendar-days"
      width="full"
      toolbar={
        <ScheduleControls screen={screen}>
          <Select
            label="Material site"
            isLabelHidden
            isClearable
            blankLabel="All sites"
            className="w-full sm:w-56"
            options={idOptions(sites, 'name')}
            value={screen.materialSiteId || null}
            onChange={(id: string | null) => (screen.materialSiteId = id ?? '')}
          />
        </ScheduleControls>
      }
    >
      <Loaded from={modelTask}>
        {(all) => (
          <Schedule
            // With the key, other days and sites get a new schedule. Otherwise they would look free until they are loaded.
            key={`${screen.days.startOn} ${screen.days.endOn} ${screen.materialSiteId}`}
            {...screen.days}
            sites={all.filter(({ id }) => !screen.materialSiteId || id === screen.materialSiteId)}
            isShowingSegments={screen.isShowingSegments}
            isShowingSummaryTables={screen.isShowingSummaryTables}
          />
        )}
      </Loaded>
    </PageLayout>
  );
});
