import { namedStorage } from './named-storage';

export class CommentsTrackingStorage extends namedStorage('comments-tracking', {
  lastSeenCommentsAt: null,
  seenCommentIds: [],
}) {}
