import { belongsTo, boolean, dateTime, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A question to the assistant. The answer arrives some seconds later. */
export class Question extends record('question', {
  content: string,
  /** "link" if a link opened the assistant with this question. */
  source: string,
  motivation: string,
  motivationGuess: string({ readOnly: true }),
  isPublic: boolean,
  isPublicToOrganizationChildren: boolean,
  ignoreOrganizationScopedNewsletters: boolean,
  isTriaged: boolean,
  /** Save this as true to get a new answer. */
  recreateAnswer: boolean({ sent: 'whenSet' }),
  triagedAt: dateTime({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),

  askedBy: belongsTo('user'),
  createdBy: belongsTo('user'),
  assignedTo: belongsTo('user'),
  publicOrganizationScope: belongsTo('organization', { polymorphic: true }),
  /** The newest answer. */
  answer: belongsTo('answer', { inverse: 'question', readOnly: true }),
  answers: hasMany('answer', { readOnly: true }),
}) {}
