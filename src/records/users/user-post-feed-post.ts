import { belongsTo, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** An entry of a user's notification feed. */
export class UserPostFeedPost extends record('user-post-feed-post', {
  createdAt: string({ readOnly: true }),
  updatedAt: string({ readOnly: true }),
  feedAt: string,
  score: number,
  user: belongsTo('user', { sync: true }),
  post: belongsTo('post', { sync: true }),
}) {}
