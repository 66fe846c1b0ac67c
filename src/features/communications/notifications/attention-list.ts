import { Load } from '@core/tasks/load';
import type { Flow, Run } from '@core/tasks/run';

/**
 * Records that wait for the user. While they load again, the earlier ones stay. A record that the user has dealt with leaves the
 * list at once. There is no count before the first load.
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

  /** True also while the list waits for its turn or shows earlier items, so that the panel says that it is loading. */
  override get isLoading(): boolean {
    return this.isUnderWay;
  }

  readonly retry = (): void => this.task.start();

  /** Call when the filter has changed. It drops the items of the former filter. */
  readonly startOver = (): void => {
    this.task.reset();
    this.task.start();
  };

  load(): Run<readonly Item[]> {
    return this.task.perform();
  }
}
