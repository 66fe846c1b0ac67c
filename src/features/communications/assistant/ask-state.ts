import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { pickByDate, sortByDate } from '@lib/dates/compare-dates';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { SessionUser } from '@session/user/session-user';
import { HeyBrivo } from './hey-brivo';

export interface AskFormProps {
  /** The text that is in the field at first. */
  content?: string;
  /** An earlier question, whose text must be changed before it is asked again. */
  question?: RecordOf<'question'>;
  afterSave?: (question: RecordOf<'question'>) => void;
}

const MIN_LENGTH = 6;
const EXAMPLE_MS = 3000;

const INCLUDE = [
  'asked-by',
  'answer',
  'answers',
  'answers.related-contents',
  'answers.related-contents.related-content',
].join(',');

export class AskState extends ViewState<AskFormProps> {
  @tracked private accessor typed: string | undefined;
  @tracked private accessor chosenAskerId: string | null = null;
  @tracked private accessor exampleIndex = 0;

  readonly #assistant = this.use(HeyBrivo);
  #asked: string | undefined;

  override setUp(): void {
    this.onDestroy(this.use(UnsavedWork).add(() => !!this.typed?.trim() && this.typed !== this.#asked));
    this.#assistant.fetchPublicQuestions.start();
    this.showExamplesTask.start();
  }

  get content(): string {
    return this.typed ?? (this.props.content || this.props.question?.content) ?? '';
  }

  set content(text: string) {
    this.typed = text;
  }

  get askerId(): string | null {
    return this.chosenAskerId ?? this.props.question?.askedById ?? this.use(SessionUser).userId;
  }

  set askerId(id: string | null) {
    this.chosenAskerId = id;
  }

  get isValid(): boolean {
    const { content } = this;
    return content.trim() !== '' && content.length >= MIN_LENGTH && content !== this.props.question?.content;
  }

  /** Continues the words "Hey Brivo,". */
  get placeholder(): string {
    const examples = sortByDate(this.#assistant.publicQuestions, 'createdAt');
    const text = examples[this.exampleIndex % examples.length]?.content ?? '';

    return text.charAt(0).toLowerCase() + text.slice(1);
  }

  private readonly showExamplesTask = task(this as AskState, { policy: 'drop' }, function* (): Flow {
    for (this.exampleIndex = Math.floor(Math.random() * 10); ; this.exampleIndex++) yield* sleep(EXAMPLE_MS);
  });

  readonly askTask = task(this as AskState, { policy: 'drop', captureErrors: true }, function* (): Flow {
    if (!this.isValid) return;

    const content = this.content.trim();
    const store = this.use(Store);
    const newest = pickByDate(store.peekAll('question'), 'createdAt', 'latest');
    // Pressing Enter twice asks the question only once.
    if (newest?.content === content) return;

    const { askerId } = this;
    const { isAdmin, userId } = this.use(SessionUser);
    this.content = content;

    const saving = saveValues(
      store.create('question'),
      {
        content,
        askedById: askerId,
        ...(isAdmin && askerId === userId && { ignoreOrganizationScopedNewsletters: true }),
      },
      { include: INCLUDE },
    );
    const question = yield* this.#assistant.addOnceSaved.performUnlinked(saving);
    this.#asked = content;
    this.props.afterSave?.(question);
  });
}
