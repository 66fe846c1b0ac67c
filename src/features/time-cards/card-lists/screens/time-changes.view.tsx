import { routeView } from '@core/router/route-view';
import { describeTimeChange, timesBefore } from '@features/time-cards/card-actions/time-changes';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { TimeCardTimeChange } from '@records/time-cards/time-card-time-change';
import { zoneOf } from '@records/zones/zone-of';
import { Badge } from '@ui/badges/badge';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { Switch } from '@ui/inputs/switch';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { timeCardLink } from '../time-card-link';
import { TimeChangesRoute } from './time-changes.route';

export const TimeChangesView = routeView(TimeChangesRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Time Card Time Changes"
    subtitle="Times that somebody corrected on a time card"
    icon="clock"
    toolbar={<ListFilters screen={screen} />}
    actions={
      <Switch
        label="Show processed changes"
        value={screen.showAll}
        onChange={(isOn) => (screen.showAll = isOn)}
      />
    }
  >
    <LoadedList
      aria-label="Time changes"
      from={modelTask}
      empty={emptyOrNoMatches(screen, {
        icon: 'clock',
        title: screen.showAll ? 'No times have been changed' : 'No change is waiting to be processed',
      })}
    >
      {(change) => <ChangeOfCard change={change} />}
    </LoadedList>
  </PageLayout>
));

const ChangeOfCard = observer(function ChangeOfCard({ change }: { change: TimeCardTimeChange }) {
  const formatDateTime = useFormatDateTime();
  const card = change.timeCard;
  const timeOn = (at: Maybe<Date>, format = 'lll') =>
    formatDateTime(at, format, { timeZone: zoneOf(card ?? change) });
  const before = timesBefore(change, card);

  return (
    <ListItem
      link={card ? timeCardLink(card) : undefined}
      title={joinPresent([card?.driver?.name, card?.trucker?.companyName], ' · ') || 'Time card'}
      subtitle={joinPresent(
        [timeOn(before.startAt, 'ddd, ll'), describeTimeChange(change.timeChangesAttributes, timeOn, before)],
        ' · ',
      )}
      aside={
        <>
          {!change.isProcessed && <Badge>Not processed</Badge>}
          <StatusBadge status={card?.status} />
        </>
      }
    >
      <p className="wrap-anywhere text-ink-muted">
        {joinPresent([change.comment, change.createdBy?.name, timeOn(change.createdAt)], ' · ')}
      </p>
    </ListItem>
  );
});
