import { belongsTo, dateTime, hasMany, meta, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class PublicPraise extends record(
  'public-praise',
  {
    description: string,
    createdAt: dateTime({ readOnly: true }),
    organization: belongsTo('organization', { polymorphic: true }),
    givenBy: belongsTo('user'),
    recipients: hasMany('user'),
    cultureValues: hasMany('culture-value'),
    publicPraiseReactions: hasMany('public-praise-reaction', { inverse: 'publicPraise' }),
    meta: meta<{ current_user_can_update: boolean; current_user_can_destroy: boolean }>(),
  },
  {
    is: ['attachable', 'commentable'],
  },
) {}
