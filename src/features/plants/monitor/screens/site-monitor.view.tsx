import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { MaterialSiteRoute } from '@features/materials/sites/material-site.route';
import { NightJobs } from '@features/plans/summary/night-jobs';
import { joinPresent } from '@lib/text/join';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { DateStepper } from '@ui/dates/date-stepper';
import { Switch } from '@ui/inputs/switch';
import { useMedia } from '@ui/layout/use-media';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import { PageLayout } from '@ui/page/page-layout';
import { Select } from '@ui/selects/select';
import { Loaded } from '@ui/states/loaded';
import { useState } from 'react';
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
  const { id, modelTask } = useRoute(MaterialSiteRoute);
  const isPhone = useMedia().isXs;
  const [isCompact, setIsCompact] = useState(true);
  const shownDirection =
    screen.isShowingInbound !== screen.isShowingOutbound &&
    (screen.isShowingInbound ? 'Inbound' : 'Outbound');
  const [baseMaterials, setBaseMaterials] = useState<readonly string[]>([]);

  const directions = (
    <BtnGrp
      aria-label="Directions"
      multipleChoice
      options={DIRECTIONS}
      selected={[screen.isShowingInbound && 'in', screen.isShowingOutbound && 'out'].filter(
        (direction) => direction !== false,
      )}
      onSelect={(chosen) => {
        screen.isShowingInbound = chosen.includes('in');
        screen.isShowingOutbound = chosen.includes('out');
      }}
    />
  );
  const look = (
    <>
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
      <Select
        label="Base material"
        isLabelHidden
        isClearable
        blankLabel="All materials"
        className="w-full sm:w-48"
        options={baseMaterials.map((name) => ({ value: name, label: name }))}
        value={screen.baseMaterial || null}
        selectedLabel={screen.baseMaterial}
        onChange={(name: string | null) => (screen.baseMaterial = name ?? '')}
      />
      <Switch label="Compact" value={isCompact} onChange={setIsCompact} />
    </>
  );

  return (
    <PageLayout
      title={modelTask.value?.name ?? 'Monitor Site'}
      icon="monitor"
      width="full"
      toolbar={
        <>
          <DateStepper
            value={screen.day}
            timeZoneId={modelTask.value && zoneOf(modelTask.value)}
            onChange={screen.showDay}
          />
          {isPhone ? (
            <PopoverPanel
              aria-label="What to show"
              trigger={
                <Btn icon="sliders" className="min-w-0 shrink">
                  {joinPresent([shownDirection, screen.baseMaterial], ' · ') || 'Show'}
                </Btn>
              }
            >
              <div className="flex flex-col items-start gap-3">
                {directions}
                {look}
              </div>
            </PopoverPanel>
          ) : (
            <>
              {directions}
              {look}
            </>
          )}
        </>
      }
    >
      <NightJobs planFilter={{ 'material-site': id }} day={screen.day} onShow={screen.showDay} />
      <Loaded from={modelTask}>
        {(site) => (
          <SiteMonitor
            // With the key, another day gets a new monitor. Otherwise it would keep the selection of the former day.
            key={`${site.id}-${screen.day}`}
            site={site}
            date={screen.day}
            gridBy={screen.gridBy === 'material-type' ? 'material-type' : 'job-production-plan'}
            baseMaterial={screen.baseMaterial}
            isShowingInbound={screen.isShowingInbound}
            isShowingOutbound={screen.isShowingOutbound}
            isShowingProductionRate={screen.isShowingProductionRate}
            isCompact={isCompact}
            selectedTab={screen.selectedTab}
            onSelectTab={(tab) => (screen.selectedTab = tab)}
            onBaseMaterials={setBaseMaterials}
          />
        )}
      </Loaded>
    </PageLayout>
  );
});
