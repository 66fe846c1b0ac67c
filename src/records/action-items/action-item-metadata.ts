import { Service } from '@core/services/service';
import type { Meta } from '@core/store/resource-data';
import type { Flow } from '@core/tasks/run';
import { LoadedOnce } from '@data/loading/loaded-once';
import { Store } from '@data/store/store';

/** The priorities, kinds and statuses that an action item can have, as the server lists them. */
export class ActionItemMetadata extends Service {
  readonly metadata = new LoadedOnce(this, () => this.fetch());

  get priorities(): string[] {
    return this.textsOf('priorities');
  }

  get kinds(): string[] {
    return this.textsOf('kinds');
  }

  get statuses(): string[] {
    return this.textsOf('statuses');
  }

  private *fetch(): Flow<Meta> {
    const query = { filter: { id: '-1' }, meta: { action_item: 'priorities,kinds,statuses' } };

    return (yield* this.use(Store).query('action-item', query)).meta;
  }

  private textsOf(key: string): string[] {
    const list = this.metadata.value?.[key];

    return Array.isArray(list) ? list.filter((item) => typeof item === 'string') : [];
  }
}
