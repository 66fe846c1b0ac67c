/** Thrown by `await` for a cancelled run. A task never catches it, because it is cancelled with the run. */
export class Cancellation extends Error {
  override name = 'Cancellation';

  constructor() {
    super('The run was cancelled.');
  }
}

export function isCancellation(error: unknown): error is Cancellation {
  return error instanceof Cancellation;
}
