import { Load } from '@core/tasks/load';
import type { Flow, Run } from '@core/tasks/run';

/**
 * Things that call for the user's attention. It keeps the last loaded ones, and has no count before there are any. What
 * is dealt with meanwhile leaves at once.
 */
export class AttentionList<Item> extends Load<readonly Item[]> {
  constructor(
    owner: object,
    load: () => Flow<readonly Item[]>,
    private readonly isWaiting: (item: Item) => boolean = () => true,
  ) {
    super(owner, load, 'restartable');
  }

  override get value(): readonly Item[] | undefined {
    return super.value?.filter(this.isWaiting);
  }

  get count(): number | undefined {
    return this.value?.length;
  }

  /** Also before its turn, and while earlier ones show, so that the panel can say that it is looking. */
  override get isLoading(): boolean {
    return this.isUnderWay;
  }

  readonly retry = (): void => this.task.start();

  /** For another filter, of which nothing has been loaded yet. */
  readonly startOver = (): void => {
    this.task.reset();
    this.task.start();
  };

  load(): Run<readonly Item[]> {
    return this.task.perform();
  }
}
