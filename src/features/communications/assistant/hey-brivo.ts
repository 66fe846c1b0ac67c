import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';

type Question = RecordOf<'question'>;

const ADDRESS = /^\s*hey\s+brivo\b[\s,.!:]*/i;

/**
 * Returns the question in a text such as "Hey Brivo, where is my truck?". If the text begins with other words, this returns
 * undefined.
 */
export function questionTo(text: string): string | undefined {
  return ADDRESS.test(text) ? text.replace(ADDRESS, '') : undefined;
}

/** The questions, in the order in which they were asked. */
export class HeyBrivo extends Service {
  /** In the order in which they were asked. */
  @tracked accessor questions: readonly Question[] = [];
  @tracked accessor currentQuestion: Question | null = null;
  @tracked accessor publicQuestions: readonly Question[] = [];
  private arePublicQuestionsLoaded = false;

  /** Adds a question to the talk once it is saved, even if the user has left the page with the field by then. */
  readonly addOnceSaved = task(this as HeyBrivo, function* (saving: Run<Question>): Flow<Question> {
    const question = yield* saving;

    this.currentQuestion = question;
    this.questions = [...this.questions, question];
    return question;
  });

  /** The field works without the examples, so a failure shows no notice. */
  readonly fetchPublicQuestions = task(
    this as HeyBrivo,
    { policy: 'drop', captureErrors: true },
    function* (): Flow {
      if (this.arePublicQuestionsLoaded) return;

      this.publicQuestions = yield* this.use(QueryAll).perform('question', {
        sort: '-created-at',
        filter: { is_public: true },
        include: 'asked-by,created-by,assigned-to',
        page: { limit: 10 },
        loadSinglePage: true,
      });
      this.arePublicQuestionsLoaded = true;
    },
  );
}
