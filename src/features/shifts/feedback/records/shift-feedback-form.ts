import { lazy } from '@core/reactive/lazy';
import { belongsTo } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { lightCopy } from '@data/records/record';

/** The light copy that the feedback form edits. It has only the id of its shift. */
export class FeedbackFormFeedback extends lightCopy(
  'shift-feedback.form',
  'shift-feedback',
  ['rating', 'note'],
  {
    reason: belongsTo('shift-feedback-reason', { sync: true }),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true }),
    createdBy: belongsTo('user', { sync: true }),
  },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      reasonId: validates.presence(),
      rating: validates.presence(),
      tenderJobScheduleShiftId: validates.presence(),
    }));
  }

  /** Each reason proposes a rating, which the user can change. */
  chooseReason({ id, defaultRating }: FeedbackFormReason): void {
    this.reasonId = id;
    this.rating = defaultRating;
  }
}

export class FeedbackFormReason extends lightCopy('shift-feedback.form', 'shift-feedback-reason', [
  'kind',
  'name',
  'defaultRating',
  'hasBot',
]) {}

export class FeedbackFormShift extends lightCopy('shift-feedback.form', 'tender-job-schedule-shift') {}

export class FeedbackFormUser extends lightCopy('shift-feedback.form', 'user') {}
