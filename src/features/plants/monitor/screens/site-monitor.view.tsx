import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { MaterialSiteRoute } from '@features/materials/sites/material-site.route';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { DateStepper } from '@ui/dates/date-stepper';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { SiteMonitor } from '../site-monitor';
import { SiteMonitorRoute } from './site-monitor.route';

const DIRECTIONS = [
  { value: 'in', label: 'Inbound' },
  { value: 'out', label: 'Outbound' },
];

const GROUPINGS = [
  { value: 'job-production-plan', label: 'By Plan' },
  { value: 'material-type', label: 'By Material' },
];

const STATISTICS = [
  { value: true, label: 'Production Rate' },
  { value: false, label: 'Trucking Frequency' },
];

export const SiteMonitorView = routeView(SiteMonitorRoute, ({ screen }) => {
  const { modelTask } = useRoute(MaterialSiteRoute);

  return (
    <PageLayout
      title={modelTask.value?.name ?? 'Monitor Site'}
      icon="monitor"
      width="full"
      toolbar={
        <>
          <DateStepper
            value={screen.day}
            timeZoneId={modelTask.value?.addressTimeZoneId ?? undefined}
            onChange={(day) => (screen.selectedDate = day)}
          />
          <BtnGrp
            aria-label="Directions"
            multipleChoice
            options={DIRECTIONS}
            selected={[screen.isShowingInbound && 'in', screen.isShowingOutbound && 'out'].filter(
              (direction) => direction !== false,
            )}
            onSelect={(directions) => {
              screen.isShowingInbound = directions.includes('in');
              screen.isShowingOutbound = directions.includes('out');
            }}
          />
          <BtnGrp
            aria-label="Charts"
            options={GROUPINGS}
            selected={screen.gridBy}
            onSelect={(gridBy: string) => (screen.gridBy = gridBy)}
          />
          <BtnGrp
            aria-label="Statistic"
            options={STATISTICS}
            selected={screen.isShowingProductionRate}
            onSelect={(isShowingRate: boolean) => (screen.isShowingProductionRate = isShowingRate)}
          />
        </>
      }
    >
      <Loaded from={modelTask}>
        {(site) => (
          <SiteMonitor
            // Another day starts anew.
            key={`${site.id}-${screen.day}`}
            site={site}
            date={screen.day}
            gridBy={screen.gridBy === 'material-type' ? 'material-type' : 'job-production-plan'}
            baseMaterial={screen.baseMaterial}
            isShowingInbound={screen.isShowingInbound}
            isShowingOutbound={screen.isShowingOutbound}
            isShowingProductionRate={screen.isShowingProductionRate}
            selectedTab={screen.selectedTab}
            onSelectTab={(tab) => (screen.selectedTab = tab)}
            onSelectBaseMaterial={(name) => (screen.baseMaterial = name)}
          />
        )}
      </Loaded>
    </PageLayout>
  );
});
