import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { fromPromise } from '@core/tasks/waits';

export interface Question {
  title: string;
  message?: string;
  /** Name the deed: "Cancel plan", not "OK". */
  confirmLabel?: string;
  cancelLabel?: string;
  isDestructive?: boolean;
}

interface OpenQuestion extends Question {
  id: number;
  answer: (isConfirmed: boolean) => void;
}

/** Asks the user before going on: `if (!(yield* this.use(Confirm).ask({ title }))) return;` */
export class Confirm extends Service {
  @tracked private accessor questions: readonly OpenQuestion[] = [];
  #lastId = 0;

  /** Questions are put one at a time, oldest first. */
  get current(): OpenQuestion | undefined {
    return this.questions[0];
  }

  /** The question is withdrawn when the task that asked is cancelled. */
  ask(question: Question): Run<boolean> {
    const id = ++this.#lastId;

    return spawn(this, function* () {
      try {
        return yield* fromPromise(
          () =>
            new Promise<boolean>(
              (answer) => (this.questions = [...this.questions, { ...question, id, answer }]),
            ),
        );
      } finally {
        this.questions = this.questions.filter((other) => other.id !== id);
      }
    });
  }
}
