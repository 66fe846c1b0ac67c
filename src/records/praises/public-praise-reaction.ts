import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

export class PublicPraiseReaction extends record('public-praise-reaction', {
  publicPraise: belongsTo('public-praise'),
  createdBy: belongsTo('user'),
  reactionClassification: belongsTo('reaction-classification'),
}) {}
