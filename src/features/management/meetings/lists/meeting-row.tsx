import type { RecordOf } from '@core/store/record-types';
import { markdownText } from '@lib/markup/markdown-text';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { Badge } from '@ui/badges/badge';
import { ListItem } from '@ui/lists/list-item';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { meetingLink } from './meeting-link';

interface Props {
  meeting: RecordOf<'meeting'>;
  /** True in a user's own list. Load its meetings with their organization and plans. */
  isOfUser?: boolean;
  showsDescription?: boolean;
}

export const MeetingRow = observer(function MeetingRow({ meeting, isOfUser, showsDescription }: Props) {
  const formatWhen = useFormatWhen();
  const zone = { timeZone: meeting.goodEnoughTimeZoneId };

  const facts = [
    meeting.startAt ? formatWhen(meeting.startAt, zone) : 'No time set',
    meeting.organizer?.name,
    isOfUser ? meeting.organization?.companyName : null,
  ];

  const plans = isOfUser ? meeting.sortedSafetyMeetingJobProductionPlans : [];

  return (
    <ListItem
      link={meetingLink(meeting)}
      icon="meeting"
      title={meeting.subject || 'Untitled'}
      subtitle={<Facts of={facts} />}
      aside={
        plans[0] &&
        (plans.every(isCalledOff) ? (
          <StatusBadge status={plans[0].status} />
        ) : (
          <Badge icon="shield">Safety</Badge>
        ))
      }
    >
      {showsDescription && meeting.description && (
        <p className="line-clamp-2 text-sm wrap-anywhere">{markdownText(meeting.description)}</p>
      )}
    </ListItem>
  );
});
