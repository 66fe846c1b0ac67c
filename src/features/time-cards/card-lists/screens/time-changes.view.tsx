import { routeView } from '@core/router/route-view';
import { RefreshWhileShown } from '@data/polling/refresh-while-shown';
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
import type { RowSelection } from '@ui/selection/row-selection';
import { SelectBox } from '@ui/selection/select-box';
import { useRowSelection } from '@ui/selection/use-row-selection';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { ProcessTimeChanges } from '../process-time-changes';
import { timeCardLink } from '../time-card-link';
import { TimeChangesRoute } from './time-changes.route';

export const TimeChangesView = routeView(TimeChangesRoute, ({ screen, modelTask }) => {
  const selection = useRowSelection<TimeCardTimeChange>();
  const waiting = (modelTask.value ?? []).filter(({ isProcessed }) => !isProcessed);

  return (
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
      {/* While changes wait, no others join them. Otherwise, "Select all" would apply some that the user has not read. */}
      {waiting.length > 0 ? (
        <ProcessTimeChanges {...{ waiting, selection }} afterProcessing={modelTask.reload} />
      ) : (
        <RefreshWhileShown load={modelTask} every={5 * 60_000} />
      )}
      <LoadedList
        aria-label="Time changes"
        from={modelTask}
        empty={emptyOrNoMatches(screen, {
          icon: 'clock',
          title: screen.showAll ? 'No times have been changed' : 'No change is waiting to be processed',
        })}
      >
        {(change) => <ChangeOfCard change={change} selection={selection} />}
      </LoadedList>
    </PageLayout>
  );
});

const ChangeOfCard = observer(function ChangeOfCard({
  change,
  selection,
}: {
  change: TimeCardTimeChange;
  selection: RowSelection<TimeCardTimeChange>;
}) {
  const formatDateTime = useFormatDateTime();
  const card = change.timeCard;
  const timeOn = (at: Maybe<Date>, format = 'lll') =>
    formatDateTime(at, format, { timeZone: zoneOf(card ?? change) });
  const before = timesBefore(change, card);
  const title = joinPresent([card?.driver?.name, card?.trucker?.companyName], ' · ') || 'Time card';

  return (
    <ListItem
      link={card ? timeCardLink(card) : undefined}
      leading={!change.isProcessed && <SelectBox selection={selection} item={change} name={title} />}
      title={title}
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
