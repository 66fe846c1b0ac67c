import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { fromPromise } from '@core/tasks/waits';

export interface Question {
  title: string;
  message?: string;
  /** The text of the button that goes on. Say what it does: "Cancel plan", not "OK". */
  confirmLabel?: string;
  cancelLabel?: string;
  isDestructive?: boolean;
}

/** A question with two ways to go on. `confirmLabel` names the one that most users want. */
interface Choice extends Question {
  alternativeLabel: string;
}

type Answer = boolean | 'alternative';

interface OpenQuestion extends Question {
  id: number;
  alternativeLabel?: string;
  answer: (answer: Answer) => void;
}

/** Asks the user before going on: `if (!(yield* this.use(Confirm).ask({ title }))) return;` */
export class Confirm extends Service {
  @tracked private accessor questions: readonly OpenQuestion[] = [];
  #lastId = 0;

  /** Questions are put one at a time, oldest first. */
  get current(): OpenQuestion | undefined {
    return this.questions[0];
  }

  /** Returns whether the user agrees. If the task that asks is cancelled, the question disappears. */
  ask(question: Question): Run<boolean> {
    return spawn(this, function* () {
      return (yield* this.put(question)) === true;
    });
  }

  /** Asks which of two things to do. The user can also choose neither. */
  choose(question: Choice): Run<Answer> {
    return this.put(question);
  }

  private put(question: Question): Run<Answer> {
    const id = ++this.#lastId;

    return spawn(this, function* () {
      try {
        return yield* fromPromise(
          () =>
            new Promise<Answer>(
              (answer) => (this.questions = [...this.questions, { ...question, id, answer }]),
            ),
        );
      } finally {
        this.questions = this.questions.filter((other) => other.id !== id);
      }
    });
  }
}
