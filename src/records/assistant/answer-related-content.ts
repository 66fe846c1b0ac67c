import { belongsTo, number } from '@core/store/fields';
import { record } from '@data/records/record';

export class AnswerRelatedContent extends record('answer-related-content', {
  similarity: number,
  relatedContent: belongsTo('related-content', { polymorphic: true }),
}) {}
