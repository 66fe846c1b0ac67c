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

/** The talk with the assistant since the application started, and the public questions that serve as examples. */
export class HeyBrivo extends Service {
  /** In the order in which they were asked. */
  @tracked accessor questions: readonly Question[] = [];
  @tracked accessor currentQuestion: Question | null = null;
  @tracked accessor publicQuestions: readonly Question[] = [];
  private arePublicQuestionsLoaded = false;

  /** A question joins the talk even if its field has gone by then, since the same text is not asked again. */
  readonly addOnceSaved = task(this as HeyBrivo, function* (saving: Run<Question>): Flow<Question> {
    const question = yield* saving;

    this.currentQuestion = question;
    this.questions = [...this.questions, question];
    return question;
  });

  /** Only examples: without them the field is merely blank, so a failure is not worth a notice. */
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
