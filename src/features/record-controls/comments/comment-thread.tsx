import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CommentEntry } from './comment-entry';
import { CommentForm, type CommentFormProps } from './comment-form';
import { type CommentsPollerProps, useComments } from './comments-poller';

interface Props extends CommentFormProps, Omit<CommentsPollerProps, 'commentable'> {
  title?: string;
  teamMemberNames?: readonly string[];
  isReadOnly?: boolean;
  /** Shows only the newest comment until the user asks for all. */
  isCollapsed?: boolean;
}

/** Shows a record's comments in a card. New comments appear by themselves. */
export const CommentThread = observer(function CommentThread(props: Props) {
  const {
    on: commentable,
    modelName,
    refreshInterval,
    title = 'Comments',
    teamMemberNames,
    isReadOnly,
  } = props;
  const comments = useComments({ commentable, modelName, refreshInterval });
  const [isShowingAll, setShowingAll] = useState(!props.isCollapsed);
  const [editedId, setEditedId] = useState<string>();
  const visible = comments.value.filter((comment) => comment.isVisible);
  // A comment that is being edited stays visible when a newer one arrives.
  const shown = isShowingAll ? visible : visible.slice(visible.findIndex(({ id }) => id === editedId));

  return (
    <Card
      title={title}
      icon="comment"
      actions={
        shown.length < visible.length && (
          <Btn size="sm" onClick={() => setShowingAll(true)}>{`Show All ${visible.length}`}</Btn>
        )
      }
    >
      <LoadedList
        aria-label={title}
        from={comments}
        items={shown}
        empty={{ title: 'No comments yet', isCompact: true }}
      >
        {(comment) => (
          <CommentEntry
            {...{ comment, teamMemberNames }}
            onEdit={() => setEditedId(editedId ?? comment.id)}
          />
        )}
      </LoadedList>

      {!isReadOnly && (
        <CardBody className="print:hidden">
          <CommentForm key={commentable.clientId} {...props} />
        </CardBody>
      )}
    </Card>
  );
});
