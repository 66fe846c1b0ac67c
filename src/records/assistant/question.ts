import { belongsTo, boolean, dateTime, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Asked of the assistant, which answers a little later. */
export class Question extends record('question', {
  content: string,
  /** "link" for a question that was made from a link. */
  source: string,
  motivation: string,
  motivationGuess: string({ readOnly: true }),
  isPublic: boolean,
  isPublicToOrganizationChildren: boolean,
  ignoreOrganizationScopedNewsletters: boolean,
  isTriaged: boolean,
  /** Set and saved to ask for a new answer. */
  recreateAnswer: boolean({ sent: 'whenSet' }),
  triagedAt: dateTime({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),

  askedBy: belongsTo('user'),
  createdBy: belongsTo('user'),
  assignedTo: belongsTo('user'),
  publicOrganizationScope: belongsTo('organization', { polymorphic: true }),
  /** The current one of its answers. */
  answer: belongsTo('answer', { inverse: 'question', readOnly: true }),
  answers: hasMany('answer', { readOnly: true }),
}) {}
