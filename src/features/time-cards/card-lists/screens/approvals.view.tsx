import { routeView } from '@core/router/route-view';
import { sortByDate } from '@lib/dates/compare-dates';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { TimeCard } from '@records/time-cards/time-card';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { timeCardLink } from '../time-card-link';
import { ApprovalsRoute } from './approvals.route';

export const ApprovalsView = routeView(ApprovalsRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Time Card Approvals"
    subtitle="Who approved which time card, and when"
    icon="clipboard-check"
    toolbar={<ListFilters screen={screen} />}
  >
    <LoadedList
      aria-label="Approved time cards"
      from={modelTask}
      empty={emptyOrNoMatches(screen, { icon: 'time-card', title: 'No time card has been approved yet' })}
    >
      {(card) => <ApprovedCard card={card} />}
    </LoadedList>
  </PageLayout>
));

const ApprovedCard = observer(function ApprovedCard({ card }: { card: TimeCard }) {
  const formatWhen = useFormatWhen();
  const timeZone = zoneOf(card);
  const approvals = sortByDate(
    card.timeCardStatusChanges.filter(({ status }) => status === 'approved'),
    'changedAt',
  );
  const last = approvals.at(-1);

  return (
    <ListItem
      link={timeCardLink(card)}
      title={joinPresent([card.driver?.name, formatWhen(card.startAt, { timeZone, isDayOnly: true })], ' · ')}
      subtitle={
        <Facts
          of={[
            card.trucker?.companyName,
            card.customer?.companyName,
            `${formatNumber(card.totalHours ?? 0, { precision: 2 })} hours`,
          ]}
        />
      }
      aside={
        <>
          {approvals.length > 1 && <Badge tone="yellow">Approved {approvals.length} times</Badge>}
          {joinPresent([last?.changedBy?.name, formatWhen(last?.changedAt, { timeZone })], ' · ')}
        </>
      }
    />
  );
});
