import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import type { Work } from '@core/tasks/run';
import { useViewState } from './use-view-state';
import { ViewState } from './view-state';

/** Loads data for an `observer`. Loads again when `key` changes: a value, a list or a plain object. */
export function useComputedTask<const Key, T>(key: Key, body: (key: Key) => Work<T>): ComputedTask<T> {
  return useViewState(ComputedTaskHolder<Key, T>, { key, body }).computed;
}

class ComputedTaskHolder<Key, T> extends ViewState<{ key: Key; body: (key: Key) => Work<T> }> {
  readonly computed: ComputedTask<T> = computedTask(
    this,
    () => this.props.key,
    (key) => this.props.body(key),
  );
}
