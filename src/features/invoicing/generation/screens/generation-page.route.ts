import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { modelTask } from '@data/loading/model-task';
import { pollUntil } from '@data/polling/poll-until';
import { Store } from '@data/store/store';

const QUERY = { include: 'organization,created-by' };

export class GenerationPageRoute extends Route {
  override modelTask = modelTask(this, function* () {
    return yield* this.use(Store).find('invoice-generation', this.param('invoice_generation_id'), {
      ...QUERY,
      reload: true,
    });
  });

  private readonly followTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (): Flow {
      const generation = yield* this.modelTask.wait();
      yield* pollUntil(this, generation, {
        every: 5000,
        isGated: true,
        query: QUERY,
        until: ({ isProcessing }) => !isProcessing,
      });
    },
  );

  override setup(): void {
    this.followTask.start();
  }
}
