import { belongsTo, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

/** Says that a user has finished or skipped a tour. */
export class UserUiTour extends record('user-ui-tour', {
  completedAt: dateTime,
  skippedAt: dateTime,
  user: belongsTo('user', { inverse: 'userUiTours' }),
  uiTour: belongsTo('ui-tour'),
}) {}
