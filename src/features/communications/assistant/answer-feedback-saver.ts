import { ServerError } from '@core/errors/server-error';
import type { WritableValues } from '@core/reactive/assign';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { orIfRefused } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { overtakenError } from '@data/store/overtaken';
import { Store } from '@data/store/store';
import { isPresent } from '@lib/values/presence';

export type ScoredAnswer = RecordOf<'answer'> | RecordOf<'triage-management-system.answer'>;
type Feedback = NonNullable<ScoredAnswer['feedback']>;
type FeedbackValues = Pick<WritableValues<RecordOf<'answer-feedback'>>, (typeof FIELDS)[number]>;

const FIELDS = ['score', 'notes', 'betterContent'] as const;

/** Saves the feedback on an answer. The saves take turns, so that a score and a text go into one feedback. */
export class AnswerFeedbackSaver extends Service {
  readonly saveTask = task(
    this as AnswerFeedbackSaver,
    { policy: 'enqueue' },
    function* (answer: ScoredAnswer, values: FeedbackValues): Flow {
      const store = this.use(Store);
      const feedback = answer.feedback ?? (yield* this.findAdded(answer, values));

      if (feedback) yield* saveValues(feedback, values);
      else if (answer.isA('answer')) yield* saveValues(store.create('answer-feedback', { answer }), values);
      else yield* saveValues(store.create('triage-management-system.answer-feedback', { answer }), values);
    },
  );

  /**
   * Finds the feedback that was added since the page was loaded, because a second one would replace it. If a colleague has given
   * another score or text, this fails, so that the user sees theirs first. An equal one is the user's own, from a save whose
   * response was lost.
   */
  private *findAdded(answer: ScoredAnswer, values: FeedbackValues): Flow<Feedback | null> {
    const added: Feedback | null = yield* orIfRefused(answer.reloadRelationship('feedback'), null);
    if (!added) return null;

    const errors = FIELDS.flatMap((name) => {
      const field = added.recordSchema.fields.get(name);
      const theirs = added[name];
      const isOther = name in values && isPresent(theirs) && theirs !== values[name];
      return field && isOther ? overtakenError(field, String(theirs)) : [];
    });
    if (errors.length > 0) throw new ServerError(errors);

    return added;
  }
}
