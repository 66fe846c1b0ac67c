import type { WritableValues } from '@core/reactive/assign';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { orIfRefused } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';

export type ScoredAnswer = RecordOf<'answer'> | RecordOf<'triage-management-system.answer'>;
type FeedbackValues = Pick<WritableValues<RecordOf<'answer-feedback'>>, 'score' | 'notes' | 'betterContent'>;

/** Saves the feedback on an answer. The saves take turns, so that a score and a text go into one feedback. */
export class AnswerFeedbackSaver extends Service {
  readonly saveTask = task(
    this as AnswerFeedbackSaver,
    { policy: 'enqueue' },
    function* (answer: ScoredAnswer, values: FeedbackValues): Flow {
      const store = this.use(Store);
      // A colleague may have added feedback since the page was loaded. A second one would replace it.
      const feedback = answer.feedback ?? (yield* orIfRefused(answer.reloadRelationship('feedback'), null));

      if (feedback) yield* saveValues(feedback, values);
      else if (answer.isA('answer')) yield* saveValues(store.create('answer-feedback', { answer }), values);
      else yield* saveValues(store.create('triage-management-system.answer-feedback', { answer }), values);
    },
  );
}
