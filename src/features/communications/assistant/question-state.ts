import type { ErrorObject } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { isBlank } from '@lib/values/presence';
import { QUESTION_INCLUDES } from './question-includes';

type Question = RecordOf<'question'>;

const PASS = { every: 2000, isGated: false };
const ANSWER_QUERY = { include: 'feedback,related-contents,related-contents.related-content' };

/** A question, and the wait for its answer: the server links an answer first, and writes its text later. */
export class QuestionState extends ViewState<{ questionId: string }> implements Loadable<Question> {
  override setUp(): void {
    this.watch(() => this.props.questionId, this.waitTask.start);
  }

  get value(): Question | undefined {
    return this.use(Store).peek('question', this.props.questionId) ?? undefined;
  }

  get isLoading(): boolean {
    return this.waitTask.isRunning;
  }

  get errors(): readonly ErrorObject[] {
    return this.waitTask.serverErrors;
  }

  readonly retry = (): void => this.waitTask.start(this.props.questionId);

  private readonly waitTask = task(
    this as QuestionState,
    { policy: 'restartable', captureErrors: true },
    function* (questionId: string): Flow {
      if (!questionId) return;

      // If the first load fails, the user can try again. Later loads go on after a bad connection.
      let isGone = !this.value?.answer && !(yield* this.#load());
      yield* poll(this, { ...PASS, until: () => isGone || !!this.value?.answer }, function* () {
        isGone = !(yield* this.#load());
      });

      const answer = this.value?.answer;
      if (!answer) return;

      yield* poll(this, { ...PASS, until: () => !isBlank(answer.content) }, function* () {
        yield* answer.reload(ANSWER_QUERY);
        const { motivation, motivationGuess } = this.value ?? {};
        if (!motivation && !motivationGuess) yield* this.#load();
      });
    },
  );

  /** Asks for a new answer, and waits until it has taken the old one's place. */
  readonly recreateAnswerTask = task(this as QuestionState, { policy: 'drop' }, function* (): Flow {
    const question = this.value;
    if (!question) return;

    const earlierId = question.answerId;
    yield* saveValues(question, { recreateAnswer: true }, { include: QUESTION_INCLUDES });
    yield* poll(this, { ...PASS, until: () => question.answerId !== earlierId }, () =>
      this.#load(question.id),
    );

    this.retry();
  });

  *#load(id = this.props.questionId): Flow<Question | undefined> {
    const [question] = yield* this.use(QueryAll).perform('question', {
      filter: { id },
      include: QUESTION_INCLUDES,
    });

    return question;
  }
}
