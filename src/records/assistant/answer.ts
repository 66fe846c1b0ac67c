import { belongsTo, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { isPresent } from '@lib/values/presence';

export class Answer extends record('answer', {
  /** Blank until the server has written the answer. */
  content: string,
  prompt: string,
  question: belongsTo('question'),
  feedback: belongsTo('answer-feedback', { inverse: 'answer' }),
  relatedContents: hasMany('answer-related-content'),
}) {
  get isCorrected(): boolean {
    return isPresent(this.feedback?.betterContent);
  }
}
