/** What `await` throws for a cancelled run. A task never sees it: it is cancelled along with what it waits for. */
export class Cancellation extends Error {
  override name = 'Cancellation';

  constructor() {
    super('The run was cancelled.');
  }
}

export function isCancellation(error: unknown): error is Cancellation {
  return error instanceof Cancellation;
}
