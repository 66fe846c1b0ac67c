import { useViewState } from '@core/views/use-view-state';
import { CommentEntry } from '@features/record-controls/comments/comment-entry';
import { CommentForm } from '@features/record-controls/comments/comment-form';
import { sortByDate } from '@lib/dates/compare-dates';
import { uniqBy } from '@lib/lists/uniq';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { ServerErrors } from '@ui/errors/server-errors';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { useHasBeen } from '@ui/motion/use-has-been';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { DayProps } from '../active-day';
import type { DriverDay } from '../records/active-driver-day';
import { ActiveDriverCommentsPoller } from './active-driver-comments-poller';

const COMMENTS_AT_FIRST = 3;

/** Shows the plans' broadcasts, and the messages between the driver and dispatch. */
export const MessagesCard = observer(function MessagesCard({ day }: DayProps) {
  const { comments } = useViewState(ActiveDriverCommentsPoller, { day });
  const formatWhen = useFormatWhen();
  const [isShowingAll, setIsShowingAll] = useState(false);
  const hasHadComments = useHasBeen(comments.length > 0);

  const { broadcastMessages, driverDays, fetchCommentsForDriverDaysTask: fetching } = day;
  const shown = isShowingAll ? comments : comments.slice(-COMMENTS_AT_FIRST);
  const messages = sortByDate([...broadcastMessages, ...shown], 'createdAt');
  // Each trucker's office reads only its own messages. So a message that the driver has begun stays with the same office.
  const [writingTo, setWritingTo] = useState<DriverDay | null>(null);
  const openDayId = day.value?.[0]?.truckerShiftSetId;
  const recipient = writingTo ?? driverDays.find(({ id }) => id === openDayId) ?? driverDays.at(0);

  const offices = uniqBy(driverDays, 'truckerId');

  return (
    <Card>
      <CardSection
        title="Messages"
        summary={broadcastMessages.length + comments.length || undefined}
        isInitiallyOpen={hasHadComments}
      >
        {shown.length < comments.length && (
          <CardBody className="py-2">
            <Btn size="sm" variant="ghost" onClick={() => setIsShowingAll(true)}>
              Show {comments.length - shown.length} Earlier
            </Btn>
          </CardBody>
        )}
        {messages.length > 0 && (
          <List aria-label="Messages">
            {messages.map((each) =>
              each.isA('comment') ? (
                <CommentEntry key={each.clientId} comment={each} />
              ) : (
                <ListItem
                  key={each.clientId}
                  icon="comment"
                  subtitle={<Facts of={['Broadcast', each.createdBy?.name, formatWhen(each.createdAt)]} />}
                >
                  <p className="whitespace-pre-line">{each.message}</p>
                </ListItem>
              ),
            )}
          </List>
        )}
        {recipient && (
          <CardBody className="grid gap-3">
            {offices.length > 1 && (
              <SegmentedInput
                label="To"
                options={offices.map(({ truckerId, trucker }) => ({
                  value: truckerId,
                  label: trucker?.companyName ?? 'Dispatch',
                }))}
                value={recipient.truckerId}
                onChange={(id) => setWritingTo(driverDays.find(({ truckerId }) => truckerId === id) ?? null)}
              />
            )}
            <CommentForm
              on={recipient}
              onWrite={() => setWritingTo(recipient)}
              afterSave={() => setWritingTo(null)}
            />
          </CardBody>
        )}
      </CardSection>
      <ServerErrors
        heading="Comments could not be loaded"
        errors={fetching.serverErrors}
        onRetry={fetching.start}
        className="m-gutter"
      />
    </Card>
  );
});
