import type { Work } from '@core/tasks/run';
import { type Exactly, type Task, type TaskOptions, type ValueUnder, task } from '@core/tasks/task';
import { useViewState } from './use-view-state';
import { ViewState } from './view-state';

type Body<T, Args extends unknown[]> = (...args: Args) => Work<T>;

/** Creates a task for an `observer` that is too small for a state class. Each run uses the body of the newest render. */
export function useTask<T, Args extends unknown[]>(body: Body<T, Args>): Task<T, Args>;
export function useTask<T, Args extends unknown[], const Options extends TaskOptions>(
  options: Exactly<Options>,
  body: Body<T, Args>,
): Task<ValueUnder<Options, T>, Args>;
export function useTask<T, Args extends unknown[]>(
  ...given: [Body<T, Args>] | [TaskOptions, Body<T, Args>]
): Task<T, Args> {
  const [options, body] = given.length === 1 ? [{}, given[0]] : given;

  return useViewState(TaskHolder<T, Args>, { options, body }).task;
}

class TaskHolder<T, Args extends unknown[]> extends ViewState<{ options: TaskOptions; body: Body<T, Args> }> {
  readonly task: Task<T, Args> = task(this, this.props.options, (...args: Args) => this.props.body(...args));
}
