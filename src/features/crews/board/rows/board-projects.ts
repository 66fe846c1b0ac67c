import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { type Changes, IncrementalLoad } from '@data/polling/incremental-load';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { compareShallow } from 'mobx';
import type { CrewBoard } from '../board';

const PROJECT = 'crew-assignment-only.project';
const ACTION_ITEM = 'crew-assignment-only.action-item';
const MATERIAL_SITE = 'crew-assignment-only.material-site';

const ACTION_ITEM_PAUSE_MS = 2000;

type Project = RecordOf<typeof PROJECT>;
type MaterialSite = RecordOf<typeof MATERIAL_SITE>;

/** The rows of the board when it shows projects or material sites. Only those of the visible plans have a row. */
export class BoardProjects extends BoardPart<CrewBoard> {
  @tracked accessor projects: readonly Project[] = [];
  @tracked private accessor materialSiteIds: readonly string[] = [];
  private readonly actionItems = new IncrementalLoad(this);

  readonly fetchProjectsTask = modelTask(this, function* (): Flow<readonly Project[]> {
    const { customerIds, range, screen } = this.board;
    if (customerIds.length === 0 || screen.context !== 'project') return [];

    const found = yield* this.use(QueryAll).perform(PROJECT, {
      filter: {
        job_start_on_min: range.startOn,
        job_start_on_max: range.endOn,
        customer_id: customerIds.join(','),
      },
      include: 'developer,project-manager',
    });

    const sorted = sortBy(found, 'developerName');
    if (!compareShallow(sorted, this.projects)) this.projects = sorted;

    this.fetchProjectActionItemsTask.start();
    return sorted;
  });

  /**
   * Loads all open action items the first time, because those in the store may be old. After that, it loads new and changed ones.
   */
  readonly fetchProjectActionItemsTask = task(this, { policy: 'restartable' }, function* (): Flow {
    yield* sleep(ACTION_ITEM_PAUSE_MS);
    if (this.projects.length === 0) return;

    yield* this.actionItems.load(this.board.customerIds.join(), (changes) => this.fetchActionItems(changes));
  });

  private *fetchActionItems({ 'updated-at-min': since }: Changes): Flow {
    const queryAll = this.use(QueryAll);
    const held = since ? this.use(Store).peekAll(ACTION_ITEM) : [];
    const knownIds = held.map(({ id }) => id);

    yield* queryAll.byIds(ACTION_ITEM, knownIds, { filter: { updated_at_min: since }, include: 'project' });
    yield* queryAll.perform(ACTION_ITEM, {
      filter: {
        project: this.projects.map(({ id }) => id).join(','),
        not_id: knownIds.join(','),
      },
      include: 'project',
    });
  }

  readonly fetchMaterialSitesTask = modelTask(this, function* (): Flow<readonly MaterialSite[]> {
    const { customerIds, range, screen } = this.board;
    if (customerIds.length === 0 || screen.context !== 'material-site') return [];

    const store = this.use(Store);
    const { materialSiteOptions } = yield* saveValues(store.create('job-production-plan-model-filter-info'), {
      filterKeys: 'materialSite',
      scopeFilters: {
        customer: customerIds.join(','),
        start_on_min: range.startOn,
        start_on_max: range.endOn,
      },
    });

    const ids = (materialSiteOptions ?? []).map(({ id }) => String(id));
    const unknownIds = ids.filter((id) => !store.peek(MATERIAL_SITE, id));
    yield* this.use(QueryAll).byIds(MATERIAL_SITE, unknownIds, { include: 'material-supplier' });

    this.materialSiteIds = ids;
    return this.materialSites;
  });

  /** Adds the customers of the chosen business unit to the board. On a customer's own board, this does nothing. */
  readonly fetchBusinessUnitCustomers = task(
    this,
    { policy: 'restartable' },
    function* (businessUnit: string): Flow {
      if (!businessUnit || this.board.props.customerId) return;

      const links = yield* this.use(QueryAll).perform('business-unit-customer', {
        filter: { 'business-unit': businessUnit },
        include: 'customer',
      });
      const missing = uniq(compact(links.map(({ customerId }) => customerId))).filter(
        (id) => !this.board.customerIds.includes(id),
      );
      if (missing.length > 0) this.board.screen.addCustomers(missing);
    },
  );

  override setUp(): void {
    const { screen } = this.board;

    this.watch(() => [this.board.customerIds, this.board.range, screen.context], this.reload);
    this.watch(() => screen.businessUnit, this.fetchBusinessUnitCustomers.start);
  }

  /** Reloads the rows, because a new plan may belong to a project or site that has none yet. */
  readonly reload = (): void => {
    this.actionItems.forget();
    this.fetchProjectsTask.reload();
    this.fetchMaterialSitesTask.reload();
  };

  @cached get materialSites(): readonly MaterialSite[] {
    return compact(this.materialSiteIds.map((id) => this.use(Store).peek(MATERIAL_SITE, id)));
  }
}
