import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all, settled } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import { compact } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { GridCredentialType, GridUser } from '../records/credential-grid';

export interface GridFilters {
  isFilteringLaborers: boolean;
  isFilteringActiveLaborers: boolean;
  isHidingUnusedClassifications: boolean;
}

const LABORER_INCLUDES = [
  'user',
  'user.user-credentials',
  'user.user-credentials.user',
  'user.user-credentials.user-credential-classification',
  'user.user-credentials.user-credential-classification.organization',
].join(',');

/** A table of a customer's people and types of credential. */
export class CredentialsGridState extends ViewState<{ customerId: string; filters: GridFilters }> {
  @tracked accessor classificationSearch = '';

  readonly loadTask = modelTask(this, function* () {
    const queryAll = this.use(QueryAll);
    const { customerId } = this.props;
    const filter = { organization: `Customer|${customerId}` };

    return yield* all({
      types: queryAll.perform('user-credential.grid.user-credential-classification', {
        filter,
        include: 'user-credentials,user-credentials.user,user-credentials.user.user-credentials,organization',
        sort: 'name',
      }),
      memberships: queryAll.perform('user-credential.grid.customer-membership', {
        filter: { organization: customerId },
        include: 'user,organization',
      }),
      laborers: queryAll.perform('user-credential.grid.laborer', { filter, include: LABORER_INCLUDES }),
    });
  });

  /** Gives a person a credential with today as its first day. */
  readonly createCredentialTask = task(this, function* (userId: string, typeId: string): Flow {
    const store = this.use(Store);

    const { id } = yield* saveValues(store.create('user-credential'), {
      userId,
      userCredentialClassificationId: typeId,
      issuedOn: this.use(DateTimeFormatter).readersToday(),
    });

    const shown = yield* settled(
      store.query('user-credential.grid.user-credential', {
        filter: { id },
        include:
          'user-credential-classification,user-credential-classification.organization,user,user.user-credentials',
      }),
    );

    // Reloads the table if the new credential did not arrive. Otherwise, its cell would offer to add it once more.
    if (shown.state === 'failed') this.loadTask.start();
  });

  override setUp(): void {
    this.watch(
      () => this.props.customerId,
      () => this.loadTask.start(),
    );
  }

  @cached get people(): GridUser[] {
    const { laborers = [], memberships = [] } = this.loadTask.value ?? {};
    const { isFilteringLaborers, isFilteringActiveLaborers } = this.props.filters;

    const shownLaborers = laborers.filter(({ isActive }) => isActive || !isFilteringActiveLaborers);
    const holders = isFilteringLaborers || isFilteringActiveLaborers ? shownLaborers : memberships;

    return sortBy(uniqBy(compact(holders.map(({ user }) => user)), 'id'), 'name');
  }

  /** The types that pass the filters. The user can hide types that none of the visible people have. */
  get shownTypes(): GridCredentialType[] {
    const ids = new Set<string | null>(this.people.map(({ id }) => id));
    const isUsed = (type: GridCredentialType) => type.userCredentials.some(({ userId }) => ids.has(userId));

    return (this.loadTask.value?.types ?? [])
      .filter(({ name }) => containsText(name ?? '', this.classificationSearch))
      .filter((type) => !this.props.filters.isHidingUnusedClassifications || isUsed(type));
  }

  /** Returns the ids of the person's credentials, for the visible types only. */
  credentialIdsOf({ id }: GridUser): string[] {
    return this.shownTypes.flatMap((type) =>
      type.userCredentials.filter(({ userId }) => userId === id).map((credential) => credential.id),
    );
  }

  isCreating(userId: string, typeId: string): boolean {
    return this.createCredentialTask.runs.some(({ args }) => args[0] === userId && args[1] === typeId);
  }
}
