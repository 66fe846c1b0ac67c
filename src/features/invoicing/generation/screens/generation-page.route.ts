import { isOutage, ServerError } from '@core/errors/server-error';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled } from '@core/tasks/waits';
import { recordTask } from '@data/loading/record-task';
import { poll } from '@data/polling/poll';

const QUERY = { include: 'organization,created-by' };

export class GenerationPageRoute extends Route {
  override modelTask = recordTask(this, 'invoice-generation', 'invoice_generation_id', QUERY);

  private readonly followTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (): Flow {
      const isDone = () => this.modelTask.value?.isProcessing === false;

      yield* poll(this, { every: 5000, until: isDone }, function* (): Flow {
        const { value: generation, errors } = this.modelTask;

        if (generation) yield* generation.reload(QUERY);
        // If the first load got no response, this loads again. After a refusal, the user can press "Try again".
        else if (errors.length === 0 || isOutage(new ServerError(errors)))
          yield* settled(this.modelTask.wait());
      });
    },
  );

  override setup(): void {
    this.followTask.start();
  }
}
