import { useViewState } from '@core/views/use-view-state';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { formatNumber } from '@lib/numbers/format-number';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { Tabs } from '@ui/navigation/tabs';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { DayCharts } from './chart/day-charts';
import { SiteDay, type SiteDayProps } from './site-day';
import { HourlyTab } from './tabs/hourly-tab';
import { IncidentsTab } from './tabs/incidents-tab';
import { JobsTab } from './tabs/jobs-tab';
import { MaterialsTab } from './tabs/materials-tab';
import { RatesTab } from './tabs/rates-tab';
import { TicketsTab } from './tabs/tickets-tab';

interface Props extends SiteDayProps {
  isShowingProductionRate: boolean;
  isCompact: boolean;
  selectedTab: string;
  onSelectTab: (tab: string) => void;
}

type TabKey =
  | 'jobs'
  | 'materials'
  | 'hourly'
  | 'incidents'
  | 'transaction-rate-summary'
  | 'transactions-summary';

/** Shows a site's day while it is going on. While somebody is looking at the page, it loads the changes each minute. */
export const SiteMonitor = observer(function SiteMonitor(props: Props) {
  const day = useViewState(SiteDay, props);
  const formatWhen = useFormatWhen();
  const { isCompact } = props;
  useRefreshWhileShown(day.load);
  useRefreshWhileShown(day.jobs);

  const tabs: Record<TabKey, { label: string; count?: number; content: () => ReactNode }> = {
    jobs: { label: 'Jobs', content: () => <JobsTab {...{ day, isCompact }} /> },
    materials: { label: 'Materials', content: () => <MaterialsTab day={day} /> },
    hourly: { label: 'Hourly', content: () => <HourlyTab day={day} /> },
    incidents: {
      label: 'Incidents',
      count: day.incidents.length,
      content: () => <IncidentsTab day={day} />,
    },
    'transaction-rate-summary': {
      label: 'Transaction Rates',
      content: () => <RatesTab day={day} />,
    },
    'transactions-summary': { label: 'Tickets', content: () => <TicketsTab day={day} /> },
  };
  const keys = Object.keys(tabs) as TabKey[];
  const selected = keys.find((key) => key === props.selectedTab) ?? 'jobs';

  return (
    <Loaded from={day}>
      {() => (
        <>
          <p className="text-ink-muted">
            {day.isLoading
              ? 'Loading…'
              : day.load.value && `Updated ${formatWhen(day.load.value, { timeZone: day.timeZoneId })}`}
          </p>
          <Figures day={day} />
          <DayCharts day={day} isShowingProductionRate={props.isShowingProductionRate} />
          <Tabs
            aria-label="Details of the day"
            tabs={keys.map((id) => ({ id, label: tabs[id].label, count: tabs[id].count }))}
            selected={selected}
            onSelect={props.onSelectTab}
          >
            {tabs[selected].content()}
          </Tabs>
        </>
      )}
    </Loaded>
  );
});

const Figures = observer(function Figures({ day }: { day: SiteDay }) {
  const { movements, tickets } = day;
  const outbound = movements.filter((movement) => day.isOutboundMovement(movement));
  const inbound = movements.filter((movement) => !day.isOutboundMovement(movement));
  const left = tickets.filter((ticket) => day.isOutboundTicket(ticket));
  const arrived = tickets.filter((ticket) => !day.isOutboundTicket(ticket));
  // Some plans have no single loads. They count with the materials in `day.jobs`, so that must be loaded, too.
  const isLoading = day.isLoading || day.jobs.isLoading;
  const loads = sumBy(movements, 'loads');
  const areLoadsKnown = movements.every((movement) => movement.loads !== null);
  const tons = (value: number) => `${formatNumber(value, { precision: 0 })} tons`;
  const planned = (moved: typeof movements) =>
    `of ${tons(sumBy(moved, ({ quantity }) => toNumber(quantity) ?? 0))} planned`;

  return (
    <Card shouldAnimate={false}>
      <CardCells>
        <CardCell isLoading={isLoading} label="Hauled out" hint={planned(outbound)}>
          {tons(sumBy(left, 'tons'))}
        </CardCell>
        <CardCell isLoading={isLoading} label="Hauled in" hint={planned(inbound)}>
          {tons(sumBy(arrived, 'tons'))}
        </CardCell>
        <CardCell
          isLoading={isLoading}
          label="Loads"
          hint={areLoadsKnown ? `of ${loads} planned` : `of at least ${loads} planned`}
        >
          {tickets.length}
        </CardCell>
        <CardCell
          isLoading={day.isLoading && day.incidents.length === 0}
          label="Incidents"
          tone={day.incidents.length > 0 ? 'orange' : undefined}
        >
          {day.incidents.length}
        </CardCell>
      </CardCells>
    </Card>
  );
});
