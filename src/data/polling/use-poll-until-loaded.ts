import type { RecordName } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '../loading/query-all';
import type { BaseModel } from '../records/base-model';
import { poll } from './poll';

const INTERVAL_MS = 10_000;

interface Props<Item> {
  /** A record is read again for as long as it is shown; of a list, only the records that are still being worked on. */
  model: Item | readonly Item[];
  isWorkedOn: (record: Item) => boolean;
  includes?: readonly string[];
}

/** Follows records that the server is still working on, and answers whether it still is. */
export function usePollUntilLoaded<Item extends BaseModel>(props: Props<Item>): boolean {
  return useViewState(PollUntilLoaded<Item>, props).unfinished.length > 0;
}

class PollUntilLoaded<Item extends BaseModel> extends ViewState<Props<Item>> {
  private readonly pollTask = task(this, function* () {
    yield* poll(this, { every: INTERVAL_MS, isGated: false, startsAtOnce: true }, () => this.reload());
  });

  get unfinished(): Item[] {
    const { model, isWorkedOn } = this.props;

    return (isList(model) ? model : [model]).filter((record) => isWorkedOn(record));
  }

  override setUp(): void {
    this.pollTask.start();
  }

  private *reload(): Flow {
    const { model, includes: include } = this.props;
    const [first] = this.unfinished;

    if (!isList(model)) {
      yield* model.reload({ include });
    } else if (first) {
      const filter = { id: this.unfinished.map(({ id }) => id) };
      yield* this.use(QueryAll).perform(first.modelName as RecordName, { filter, include });
    }
  }
}

function isList<Item>(model: Item | readonly Item[]): model is readonly Item[] {
  return Array.isArray(model);
}
