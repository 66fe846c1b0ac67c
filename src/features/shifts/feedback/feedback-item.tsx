import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { ListItem, type ListItemProps } from '@ui/lists/list-item';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { Rating } from './rating';

export type Feedback = RecordOf<'shift-feedback'>;

export function useCanDeleteFeedback(): boolean {
  return useService(SessionUser).resolve(['isMemberOfBranch', 'isMemberOfCustomer', 'isManagerOfTrucker']);
}

export function authorOf(feedback: {
  createdByBot: boolean | null | undefined;
  createdBy: { name: string | null | undefined } | null;
}) {
  return feedback.createdByBot ? 'Automatic' : feedback.createdBy?.name;
}

interface Props extends Pick<ListItemProps, 'link'> {
  feedback: Feedback;
  /** Whether to name the shift. Needed in a list with feedback on several shifts. */
  namesShift?: boolean;
}

export const FeedbackItem = observer(function FeedbackItem({ feedback, namesShift, link }: Props) {
  const formatWhen = useFormatWhen();
  const { tenderJobScheduleShift: shift, note, correctiveAction } = feedback;

  const shiftFacts = namesShift
    ? [
        shift && `Shift of ${formatWhen(shift.startAt, { timeZone: zoneOf(shift), isDayOnly: true })}`,
        feedback.trucker?.companyName,
        feedback.trailer?.number && `Trailer ${feedback.trailer.number}`,
      ]
    : [formatWhen(feedback.createdAt)];

  return (
    <ListItem
      link={link}
      leading={<Rating rating={feedback.rating} />}
      title={feedback.reason?.name ?? 'No reason given'}
      subtitle={<Facts of={[...shiftFacts, authorOf(feedback)]} />}
    >
      {note && <p className="wrap-anywhere whitespace-pre-line">{note}</p>}
      {correctiveAction && <p className="wrap-anywhere text-ink-muted">Next time: {correctiveAction}</p>}
    </ListItem>
  );
});
