import { RecipientNames } from '@features/plans/broadcasts/recipient-names';
import { CommentEntry } from '@features/record-controls/comments/comment-entry';
import { colorForStatus } from '@lib/colors/status-colors';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import type { Zone } from '@lib/dates/zone';
import { formatKey } from '@lib/labels/key-labels';
import { formatCurrency } from '@lib/numbers/format-number';
import { capitalize, humanize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { useFormatDateTime, useFormatWhen } from '@platform/time/use-format-date-time';
import type { BroadcastRecipient } from '@records/plans/messages/broadcast-recipient';
import { CircleIcon } from '@ui/badges/circle-icon';
import type { IconSource } from '@ui/icons/icon';
import { ListItem } from '@ui/lists/list-item';
import { TextLink } from '@ui/navigation/text-link';
import { StatusRemark } from '@ui/status/status-change-display';
import type { Tone } from '@ui/theme/tone';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { FeedItem, SubjectChange } from './activity-feed-state';
import { type FeedIncident, FeedLiabilityIncident, FeedSegment, FeedShift } from './records/activity-feed';
import { changedFieldsOf } from './version-change';

const EVENTS: Record<string, string> = { create: 'added', destroy: 'removed' };

interface FeedEntryProps {
  item: FeedItem;
  timeZoneId: Zone;
  recipients: readonly BroadcastRecipient[];
}

export const FeedEntry = observer(function FeedEntry({ item, timeZoneId, recipients }: FeedEntryProps) {
  const when = { at: item.at, timeZoneId };

  switch (item.kind) {
    case 'comment':
      return <CommentEntry comment={item.comment} timeZone={timeZoneId} />;

    case 'status': {
      const { status, changedBy, jobProductionPlanCancellationReasonType: reason } = item.change;

      return (
        <Entry
          {...when}
          icon="flag"
          tone={colorForStatus(status)}
          title={formatKey(status)}
          by={changedBy?.name}
        >
          {reason && <p>Reason: {reason.name}</p>}
          <StatusRemark of={item.change} />
        </Entry>
      );
    }

    case 'broadcast':
      return (
        <Entry {...when} icon="bullhorn" tone="accent" title="Broadcast" by={item.message.createdBy?.name}>
          <p className="whitespace-pre-line">{item.message.message}</p>
          <RecipientNames userIds={item.message.userIds} recipients={recipients} />
        </Entry>
      );

    case 'incident':
      return (
        <Entry
          {...when}
          icon="incident"
          tone="orange"
          title={
            <TextLink
              to="~job-production-plans.show.incidents.show"
              params={{ incident_id: item.incident.id }}
            >
              {humanize(item.incident.fullModelName)}
            </TextLink>
          }
        >
          <p>{factsOf(item.incident)}</p>
        </Entry>
      );

    case 'version':
      return (
        <Entry
          {...when}
          icon="edit"
          tone="grey"
          title={<ChangedPart change={item.change} timeZone={timeZoneId} />}
          by={item.change.user?.name ?? 'Automatic'}
        >
          <ChangedFields change={item.change} timeZoneId={timeZoneId} />
        </Entry>
      );
  }
});

interface EntryProps {
  icon: IconSource;
  tone: Tone | undefined;
  title: ReactNode;
  by?: Maybe<string>;
  at: Maybe<Date>;
  timeZoneId: Zone;
  children: ReactNode;
}

function Entry({ icon, tone, title, by, at, timeZoneId, children }: EntryProps) {
  const formatWhen = useFormatWhen();

  return (
    <ListItem
      className="items-start"
      leading={<CircleIcon icon={icon} tone={tone} size="sm" />}
      title={title}
      subtitle={joinPresent([by, formatWhen(at, { timeZone: timeZoneId })], ' · ')}
    >
      <div className="mt-1 grid grid-cols-1 gap-1 wrap-break-word text-ink empty:hidden">{children}</div>
    </ListItem>
  );
}

/** "Plan changed", "Shift changed: 7:00 AM", "Segment added: Wedge". */
const ChangedPart = observer(function ChangedPart({
  change,
  timeZone,
}: {
  change: SubjectChange;
  timeZone: Zone;
}) {
  const formatDateTime = useFormatDateTime();
  const { subject, event, part } = change;
  const name =
    part instanceof FeedShift
      ? formatDateTime(part.startAt, 'LT', { timeZone })
      : part instanceof FeedSegment
        ? part.description
        : part?.displayName;

  return joinPresent([`${capitalize(subject)} ${EVENTS[event ?? ''] ?? 'changed'}`, name], ': ');
});

function ChangedFields({ change, timeZoneId }: { change: SubjectChange; timeZoneId: Zone }) {
  const formatWhen = useFormatWhen();
  const format = (at: string) => formatWhen(at, { timeZone: timeZoneId });

  return changedFieldsOf(change, format).map(({ label, before, after }) => (
    <p key={label} className="text-xs">
      <span className="text-ink-muted">{label}:</span>{' '}
      {before && <del className="text-ink-subtle">{before}</del>} {after || 'cleared'}
    </p>
  ));
}

function factsOf(incident: FeedIncident): string {
  const { kind, durationMinutes, assignee } = incident;
  const dollars = incident instanceof FeedLiabilityIncident ? incident.netImpactDollars : null;

  return joinPresent(
    [
      humanize(kind),
      durationMinutes ? formatHoursMinutes(durationMinutes) : null,
      formatCurrency(dollars),
      assignee?.name && `assigned to ${assignee.name}`,
    ],
    ' · ',
  );
}
