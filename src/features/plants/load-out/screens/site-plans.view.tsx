import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { useViewState } from '@core/views/use-view-state';
import { MaterialSiteRoute } from '@features/materials/sites/material-site.route';
import { NightJobs } from '@features/plans/summary/night-jobs';
import { QualityRequirements } from '@features/plants/monitor/tabs/quality-requirements';
import type { Day } from '@lib/dates/day';
import type { MaterialSite } from '@records/sites/material-site';
import { zoneOf } from '@records/zones/zone-of';
import { DateStepper } from '@ui/dates/date-stepper';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { CheckInRundown } from '../check-in-rundown';
import { DayRawMaterials } from '../day-raw-materials';
import { DayTimes } from '../day-times';
import { LoadOutCard } from '../load-out-card';
import { PeriodChoice, periodStarting } from '../period-choice';
import { PlanMaterials } from '../plan-materials';
import { SitePlansRoute } from './site-plans.route';

export const SitePlansView = routeView(SitePlansRoute, ({ screen }) => (
  <PageLayout
    title="Plant Production Plan"
    subtitle="The day's loads, job by job. Tons that leave the plant have a minus."
    icon="job-production-plan"
    width="full"
    toolbar={<DateStepper value={screen.day} onChange={screen.showDay} />}
  >
    <NightJobs
      planFilter={{ 'material-site': useRoute(MaterialSiteRoute).id }}
      day={screen.day}
      onShow={screen.showDay}
    />
    <Loaded from={useRoute(MaterialSiteRoute).modelTask}>
      {(site) => (
        <SitePlans
          key={`${site.id}-${screen.day}`}
          site={site}
          day={screen.day}
          start={screen.selectedDayTime}
          onSelectStart={(start) => (screen.selectedDayTime = start)}
        />
      )}
    </Loaded>
  </PageLayout>
));

interface Props {
  site: MaterialSite;
  day: Day;
  start: string;
  onSelectStart: (start: string) => void;
}

const SitePlans = observer(function SitePlans({ site, day, start, onSelectStart }: Props) {
  const times = useViewState(DayTimes);
  const timeZoneId = zoneOf(site);

  return (
    <LoadOutCard
      title="Load-Out"
      {...{ site, day, times }}
      period={periodStarting(times.periods, start, timeZoneId)}
      actions={
        <PeriodChoice periods={times.periods} {...{ timeZoneId }} selected={start} onSelect={onSelectStart} />
      }
    >
      {(loadOut, jobs) => (
        <>
          <PlanMaterials {...{ loadOut, jobs }} />
          <QualityRequirements plans={jobs.map(({ plan }) => plan)} materialSiteId={site.id} />
          <CheckInRundown {...{ site, day }} />
          <DayRawMaterials materialSiteId={site.id} day={day} />
        </>
      )}
    </LoadOutCard>
  );
});
