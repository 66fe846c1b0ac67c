import type { ErrorObject } from '@core/errors/server-error';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { Task } from '@core/tasks/task';

/**
 * Things that call for the user's attention. It keeps the last loaded ones, and has no count before there are any. What
 * is dealt with meanwhile leaves at once.
 */
export class AttentionList<Item> implements Loadable<readonly Item[]> {
  private readonly task: Task<readonly Item[]>;

  constructor(
    owner: object,
    load: () => Flow<readonly Item[]>,
    private readonly isWaiting: (item: Item) => boolean = () => true,
  ) {
    this.task = new Task(owner, { policy: 'restartable' }, load);
  }

  get value(): readonly Item[] | undefined {
    return this.task.lastValue?.filter(this.isWaiting);
  }

  get count(): number | undefined {
    return this.value?.length;
  }

  get isLoading(): boolean {
    return this.task.isRunning;
  }

  get errors(): readonly ErrorObject[] {
    return this.task.serverErrors;
  }

  readonly retry = (): void => this.task.start();

  /** For another filter, to which what was loaded before is no answer. */
  readonly startOver = (): void => {
    this.task.reset();
    this.task.start();
  };

  load(): Run<readonly Item[]> {
    return this.task.perform();
  }
}
