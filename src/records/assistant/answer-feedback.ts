import { belongsTo, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class AnswerFeedback extends record('answer-feedback', {
  score: number,
  notes: string,
  betterContent: string,
  answer: belongsTo('answer'),
}) {}
