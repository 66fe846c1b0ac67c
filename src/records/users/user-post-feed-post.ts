import { belongsTo, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** An entry in a user's list of notifications. */
export class UserPostFeedPost extends record('user-post-feed-post', {
  createdAt: string({ readOnly: true }),
  updatedAt: string({ readOnly: true }),
  feedAt: string,
  score: number,
  user: belongsTo('user', { sync: true }),
  post: belongsTo('post', { sync: true }),
}) {}
