import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { toggled } from '@lib/lists/membership';
import { sortByDescending } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';

/** Chooses which of a user's phones get push notifications. Nothing changes until `save`. */
export class PushableDevices extends ViewState<{ userId: string }> {
  @tracked accessor chosenIds: readonly string[] | undefined;

  /** The user's phones, the last used one first. A phone on which the app was installed again counts once. */
  readonly offered = computedTask(
    this,
    () => this.props.userId,
    function* (user: string): Flow<RecordOf<'device'>[]> {
      if (!user) return [];

      const devices = yield* this.use(QueryAll).perform('device', {
        filter: { user, has_push_token: true },
        include: 'user',
        only: ({ userId }) => userId === user,
      });
      const latestFirst = sortByDescending(devices, ({ lastActiveAt }) => Number(lastActiveAt ?? 0));

      return uniqBy(latestFirst, 'uniquenessKey').filter((device) => !device.isRelativelyInactive);
    },
  );

  get optedInIds(): readonly string[] {
    const optedIn = (this.offered.value ?? []).filter(({ pushableStatus }) => pushableStatus === 'opted_in');

    return this.chosenIds ?? optedIn.map(({ id }) => id);
  }

  toggle(id: string): void {
    this.chosenIds = toggled(this.optedInIds, id);
  }

  /** Saves the choice. If the server refuses a phone, this tells the user, and the phone keeps its stored choice. */
  *save(): Flow {
    const { chosenIds } = this;
    if (!chosenIds) return;

    const statusOf = ({ id }: { id: string }) => (chosenIds.includes(id) ? 'opted_in' : 'opted_out');

    yield* trySave(
      (this.offered.value ?? []).filter((device) => device.pushableStatus !== statusOf(device)),
      (device) => ({ pushableStatus: statusOf(device) }) as const,
    );
  }
}
