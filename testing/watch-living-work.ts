import { FlowRun } from '@core/tasks/flow-run';
import { Reaction } from 'mobx';
import { onTestFinished } from 'vitest';

/**
 * Notes every task, timer, reaction, observer and page-wide listener that begins from now on. Returns a function that
 * lists those that have not ended, each with the place where it began.
 */
export function watchLivingWork(): () => string[] {
  const living = new Map<unknown, () => string>();

  const begin = (key: unknown, kind: string) => {
    if (living.has(key)) return;

    const origin = new Error(kind);
    living.set(key, () => `${kind} ${clientFilesOnStack(origin)}`);
  };
  const end = (key: unknown) => living.delete(key);

  const { stackTraceLimit } = Error;
  Error.stackTraceLimit = 16;
  onTestFinished(() => void (Error.stackTraceLimit = stackTraceLimit));

  afterEachCall(FlowRun.prototype, 'begin', (run) => {
    begin(run, 'task');
    run.onFinish(() => end(run));
  });

  afterEachCall(
    Reaction.prototype,
    'track',
    (reaction) => reaction.isDisposed || begin(reaction, `reaction ${reaction.name_.replace(/@\d+/, '')}`),
  );
  afterEachCall(Reaction.prototype, 'dispose', end);

  for (const { prototype, name } of [ResizeObserver, IntersectionObserver, MutationObserver]) {
    afterEachCall(prototype, 'observe', (observer) => begin(observer, name));
    afterEachCall(prototype, 'disconnect', end);
    if ('unobserve' in prototype) afterEachCall(prototype, 'unobserve', end);
  }

  for (const target of [window, document]) {
    afterEachCall(target, 'addEventListener', (_, [type, listener]) =>
      begin(listener, `${String(type)} listener`),
    );
    afterEachCall(target, 'removeEventListener', (_, [, listener]) => end(listener));
  }

  afterEachCall(globalThis, 'setInterval', (_, __, timer) => begin(timer, 'interval'));
  afterEachCall(globalThis, 'setTimeout', (_, [, delay], timer) => {
    if (Number(delay) >= LASTING_MS) begin(timer, 'timer');
  });
  for (const name of ['clearInterval', 'clearTimeout'] as const)
    afterEachCall(globalThis, name, (_, [timer]) => end(timer));

  // Node marks a timer that has fired.
  const hasFired = (key: unknown) => Reflect.get(Object(key), '_destroyed') === true;

  return () => [...living].filter(([key]) => !hasFired(key)).map(([, describe]) => describe());
}

/** A shorter timer is over before anyone could notice it. */
const LASTING_MS = 500;

/** Calls a listener after each call of a method, until the test ends. Vitest's spies would keep the arguments of every call. */
function afterEachCall<Target extends object>(
  target: Target,
  method: keyof Target,
  listener: (self: Target, args: unknown[], result: unknown) => unknown,
): void {
  const original = target[method] as (...args: unknown[]) => unknown;

  Reflect.set(target, method, function (this: Target, ...args: unknown[]) {
    const result = original.apply(this, args);
    listener(this, args, result);
    return result;
  });
  onTestFinished(() => void Reflect.set(target, method, original));
}

function clientFilesOnStack({ stack = '' }: Error): string {
  return [...new Set(stack.match(/(?<=\/)src\/(?!core\/)[\w./-]+/g))].join(' < ');
}
