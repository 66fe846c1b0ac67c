import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { isPerhapsSaved } from '@data/persistence/perhaps-saved';
import { saveValues } from '@data/persistence/save-values';
import { poll } from '@data/polling/poll';
import { pollUntil } from '@data/polling/poll-until';
import { Store } from '@data/store/store';
import { partyOf } from '@features/invoicing/lists/invoicing-party';
import { sortByDescending } from '@lib/lists/sort-by';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { FlashMessages } from '@platform/flash/flash-messages';

export class GenerationsRoute extends Route {
  override modelTask = pagedModelTask(this, 'invoice-generation', () => ({
    filter: { organization: partyOf(this).reference },
    sort: '-created-at',
  }));

  /** Whether the generation's progress could not be loaded. The list goes on trying. */
  @tracked accessor hasLostGeneration = false;

  readonly generateInvoicesTask = task(this, { policy: 'drop', captureErrors: true }, function* (): Flow {
    this.hasLostGeneration = false;
    const generation = yield* this.startGeneration();

    this.hasLostGeneration = true;
    yield* pollUntil(this, generation, { every: 1000, until: ({ completedAt }) => Boolean(completedAt) });
    this.hasLostGeneration = false;

    if (generation.status === 'failed') {
      const reasons =
        generation.generationErrors.length > 0 ? generation.generationErrors : ['The generation failed.'];
      throw new ServerError(reasons.map((detail) => ({ detail })));
    }

    this.use(FlashMessages).success('Invoices were successfully generated.');
  });

  private readonly reloadTask = task(this, { policy: 'restartable' }, function* (): Flow {
    yield* poll(this, { every: 10_000 }, function* (): Flow {
      const id = this.invoiceGenerations.map((generation) => generation.id).join(',');
      if (id)
        yield* this.use(QueryAll).perform('invoice-generation', { filter: { id }, sort: '-created-at' });
    });
  });

  /** The loaded runs, and those from the store, so that a new one is listed at once. The server may not name a run's organization. */
  get invoiceGenerations(): RecordOf<'invoice-generation'>[] {
    const { type, id } = partyOf(this);
    const loaded = new Set(this.modelTask.records);
    const own = this.use(Store)
      .peekAll('invoice-generation')
      .filter(
        (each) =>
          !each.isNew &&
          (loaded.has(each) || (each.organizationModelName === type && each.organizationId === id)),
      );

    return sortByDescending(own, 'createdAt');
  }

  override setup(): void {
    this.generateInvoicesTask.reset();
    this.reloadTask.start();
  }

  private *startGeneration(): Flow<RecordOf<'invoice-generation'>> {
    const { type, id } = partyOf(this);
    const store = this.use(Store);
    const generation = store.create('invoice-generation', {
      organizationModelName: type,
      organizationId: id,
    });

    try {
      yield* saveValues(generation, {});
      return generation;
    } catch (failure) {
      const name = store.peek(type, id)?.companyName;
      this.use(ErrorReports).error(
        `Problem generating invoices for ${type} ${name ?? ''}.`,
        errorObjectsOf(failure),
      );
      if (isPerhapsSaved(failure)) this.modelTask.reload();
      throw failure;
    }
  }
}
