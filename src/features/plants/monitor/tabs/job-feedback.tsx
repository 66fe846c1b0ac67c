import { authorOf } from '@features/shifts/feedback/feedback-item';
import { Rating } from '@features/shifts/feedback/rating';
import type { Zone } from '@lib/dates/zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { EmptyState } from '@ui/states/empty-state';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { type SiteShift, truckNameOf } from './site-shift-item';

interface Props {
  shifts: readonly SiteShift[];
  timeZoneId: Zone;
}

/** Lists the feedback on a job's trucks, latest first. */
export const JobFeedback = observer(function JobFeedback({ shifts, timeZoneId }: Props) {
  const formatDateTime = useFormatDateTime();
  const rated = shifts.flatMap((shift) => shift.shiftFeedbacks.map((feedback) => ({ shift, feedback })));
  if (rated.length === 0) return <EmptyState isCompact title="No feedback yet" />;

  return (
    <List aria-label="Feedback" size="sm">
      {sortByDescending(rated, ({ feedback }) => feedback.createdAt).map(({ shift, feedback }) => (
        <ListItem
          key={feedback.id}
          leading={<Rating rating={feedback.rating} />}
          title={feedback.reason?.name ?? 'No reason given'}
          subtitle={
            <Facts
              of={[
                truckNameOf(shift),
                formatDateTime(feedback.createdAt, 'LT', { timeZone: timeZoneId }),
                authorOf(feedback),
              ]}
            />
          }
        >
          {feedback.note && <p className="wrap-anywhere whitespace-pre-line">{feedback.note}</p>}
        </ListItem>
      ))}
    </List>
  );
});
