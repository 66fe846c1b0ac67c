import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { trySave } from '@data/persistence/try-save';
import { toggled } from '@lib/lists/membership';
import { clamp } from '@lib/numbers/arithmetic';
import type { TriageQuestion } from './triage-filters';

interface Props {
  /** The questions on the screen. A hidden question cannot be opened, selected or triaged. */
  questions: readonly TriageQuestion[];
  /** The filters behind the questions. When they change, the list begins at its first question again. */
  narrowedBy: string;
}

export class TriageListState extends ViewState<Props> {
  @tracked private accessor index = 0;
  @tracked private accessor bulkIds: readonly string[] | null = null;

  override setUp(): void {
    this.watch(
      () => this.props.narrowedBy,
      () => this.resetSelectedIndex(),
    );
  }

  /** A triaged question leaves the list, and the next one takes its place. */
  get selectedIndex(): number {
    return clamp(this.index, 0, Math.max(0, this.props.questions.length - 1));
  }

  get selectedQuestion(): TriageQuestion | undefined {
    return this.props.questions[this.selectedIndex];
  }

  get isSelecting(): boolean {
    return this.bulkIds !== null;
  }

  get bulkQuestions(): TriageQuestion[] {
    return this.props.questions.filter(({ id }) => this.bulkIds?.includes(id));
  }

  readonly select = (question: TriageQuestion): void => {
    this.index = this.props.questions.indexOf(question);
  };

  readonly step = (by: 1 | -1): void => {
    this.index = clamp(this.selectedIndex + by, 0, this.props.questions.length - 1);
  };

  resetSelectedIndex(): void {
    this.index = 0;
    if (this.isSelecting) this.startSelecting();
  }

  readonly startSelecting = (): void => {
    this.bulkIds = this.selectedQuestion ? [this.selectedQuestion.id] : [];
  };

  readonly stopSelecting = (): void => {
    this.bulkIds = null;
  };

  readonly toggle = (id: string): void => {
    this.bulkIds = toggled(this.bulkIds ?? [], id);
  };

  /** Selects all questions. If all are selected, it goes back to the current one. */
  readonly selectAll = (): void => {
    const { questions } = this.props;
    if (this.bulkQuestions.length === questions.length) this.startSelecting();
    else this.bulkIds = questions.map(({ id }) => id);
  };

  readonly triageTask = task(this as TriageListState, { policy: 'drop' }, function* (): Flow {
    if (yield* trySave(this.bulkQuestions, { isTriaged: true })) this.stopSelecting();
  });
}
