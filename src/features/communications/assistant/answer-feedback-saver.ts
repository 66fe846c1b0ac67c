import type { WritableValues } from '@core/reactive/assign';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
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

      if (answer.isA('answer'))
        yield* saveValues(answer.feedback ?? store.create('answer-feedback', { answer }), values);
      else
        yield* saveValues(
          answer.feedback ?? store.create('triage-management-system.answer-feedback', { answer }),
          values,
        );
    },
  );
}
