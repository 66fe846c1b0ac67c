import { ServerError } from '@core/errors/server-error';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { sleep } from '@core/tasks/waits';
import type { AsyncRule, Verdict } from './rule';

export class AsyncCheck {
  private readonly verdict: ComputedTask<Verdict>;
  private question: { rule: AsyncRule; value: unknown } | undefined;

  constructor(model: object) {
    this.verdict = computedTask(
      model,
      () => [this.question?.value, this.question?.rule.dependsOn],
      () => this.ask(),
    );
  }

  /** Returns undefined until the check of this value has ended. */
  verdictOn(rule: AsyncRule, value: unknown): Verdict | undefined {
    this.question = { rule, value };

    if (this.verdict.isComputing) return undefined;

    return this.verdict.errors.length > 0 || this.verdict.value;
  }

  private *ask(): Flow<Verdict> {
    const rule = this.question?.rule;
    if (!rule) return true;

    if (rule.debounce > 0) yield* sleep(rule.debounce);

    try {
      return yield* rule.ask();
    } catch (failure) {
      if (failure instanceof ServerError) return true;
      throw failure;
    }
  }
}
