import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { mapLoadable } from '@core/tasks/loadable';
import { useViewState } from '@core/views/use-view-state';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { SetbackBadge } from '@features/plans/status/setback-badge';
import { NightJobs } from '@features/plans/summary/night-jobs';
import { sortByDate } from '@lib/dates/compare-dates';
import type { Day } from '@lib/dates/day';
import { formatJobName } from '@lib/labels/job-labels';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { getForemenFromContacts } from '@records/jobs/contact';
import { firstTruckAt } from '@records/plans/plan-start';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import { Card } from '@ui/cards/card';
import { DateStepper } from '@ui/dates/date-stepper';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { PageLayout } from '@ui/page/page-layout';
import { MultiSelect } from '@ui/selects/multi-select';
import { idOptions } from '@ui/selects/option';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DayTimes } from '../day-times';
import { LoadOutCard } from '../load-out-card';
import { PeriodChoice, periodStarting } from '../period-choice';
import { type SiteDayPlans, SupplierPlansRoute } from './supplier-plans.route';

export const SupplierPlansView = routeView(SupplierPlansRoute, ({ screen, modelTask }) => {
  useRefreshWhileShown(modelTask);
  const supplier = useRoute(MaterialSupplierRoute).modelTask.value;
  const siteIds = (supplier?.materialSites ?? []).filter((site) => site.isActive).map(({ id }) => id);
  const day = modelTask.value?.day ?? screen.day;

  return (
    <PageLayout
      title="Plans"
      icon="job-production-plan"
      width="full"
      toolbar={<DateStepper value={day} onChange={screen.showDay} />}
    >
      <NightJobs
        // Without sites, the filter would be blank, and find the plans of all suppliers.
        planFilter={siteIds.length > 0 ? { 'material-site': siteIds.join(',') } : null}
        day={day}
        onShow={screen.showDay}
      />
      <LoadedItems
        from={mapLoadable(modelTask, ({ siteDays }) => siteDays)}
        empty={{
          icon: 'job-production-plan',
          title: 'No plans on this day',
          description: "Plans show here once they name one of the supplier's active sites.",
        }}
      >
        {(siteDays) => <SupplierDay key={day} day={day} siteDays={siteDays} />}
      </LoadedItems>
    </PageLayout>
  );
});

interface Props {
  day: Day;
  siteDays: readonly SiteDayPlans[];
}

/**
 * Shows the load-out and the plans of each site, with the same hours on all charts. The user can limit them to some foremen's
 * plans.
 */
const SupplierDay = observer(function SupplierDay({ day, siteDays }: Props) {
  const nav = useService(NavHierarchy);
  const formatDateTime = useFormatDateTime();
  const times = useViewState(DayTimes);
  const [start, setStart] = useState('');
  const [foremanIds, setForemanIds] = useState<readonly string[]>([]);
  const timeZoneId = zoneOf(siteDays[0]?.site ?? nav);

  const foremen = foremenOf(siteDays.flatMap(({ plans }) => plans));
  const isLimited = foremanIds.length > 0;
  const shown = siteDays
    .map(({ site, plans }) => ({
      site,
      plans: plans.filter(
        (plan) => !isLimited || foremenOf([plan]).some(({ id }) => foremanIds.includes(id)),
      ),
    }))
    .filter(({ plans }) => plans.length > 0);

  return (
    <div className="flex flex-col gap-4">
      <div className="flex flex-wrap items-center gap-2 empty:hidden">
        <PeriodChoice periods={times.periods} {...{ timeZoneId }} selected={start} onSelect={setStart} />
        {foremen.length > 1 && (
          <MultiSelect<string>
            label="Foremen"
            isLabelHidden
            blankLabel="All foremen"
            className="w-full sm:w-60"
            options={idOptions(foremen, 'name')}
            value={foremanIds}
            onChange={setForemanIds}
          />
        )}
      </div>

      {shown.map(({ site, plans }) => (
        <section key={site.id} aria-label={site.name ?? undefined} className="flex min-w-0 flex-col gap-4">
          <LoadOutCard
            title={joinPresent(['Load-Out at', site.name])}
            {...{ site, day, times }}
            period={periodStarting(times.periods, start, timeZoneId)}
            planIds={isLimited ? plans.map(({ id }) => id) : undefined}
          />
          <Card title={site.name} subtitle={countOf(plans.length, 'plan')}>
            <List>
              {sortByDate(plans, firstTruckAt).map((plan) => (
                <ListItem
                  key={plan.id}
                  title={formatJobName(plan)}
                  subtitle={
                    <Facts
                      of={[
                        formatDateTime(firstTruckAt(plan), 'LT', { timeZone: zoneOf(plan) }),
                        plan.customer?.companyName,
                      ]}
                    />
                  }
                  aside={
                    <>
                      <SetbackBadge plan={plan} />
                      <StatusBadge status={plan.status} />
                    </>
                  }
                />
              ))}
            </List>
          </Card>
        </section>
      ))}
    </div>
  );
});

function foremenOf(plans: SiteDayPlans['plans']) {
  const foremen = plans
    .flatMap(({ contacts }) => getForemenFromContacts(contacts))
    .map(({ user_id, name }) => ({ id: String(user_id), name }));

  return sortBy(uniqBy(foremen, 'id'), 'name');
}
