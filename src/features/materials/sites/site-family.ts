import { assign } from '@core/reactive/assign';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { isListed } from '@data/loading/record-list';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import type { MaterialSite } from '@records/sites/material-site';

const INCLUDES = [
  'material-supplier',
  'material-supplier.broker',
  'parent',
  'job-sites',
  'job-sites.customer',
  'children',
  'parent.active-children',
  'parent.active-children.parent',
  'parent.active-child',
  'parent.children',
  'parent.children.job-sites',
  'parent.children.job-sites.customer',
  'active-children',
  'active-child',
].join(',');

/** A portable plant and the places where it has stood. At most one of them produces. */
export class SiteFamily extends ViewState<{ siteId: string }> {
  @tracked private accessor picked: MaterialSite | null = null;

  readonly site = modelTask(this, () =>
    this.use(Store).find('material-site', this.props.siteId, {
      reload: true,
      include: INCLUDES,
    }),
  );

  override setUp(): void {
    this.site.start();
  }

  get root(): MaterialSite | undefined {
    return this.site.value?.parent ?? this.site.value;
  }

  get children(): MaterialSite[] {
    const held = this.use(Store).peekAll('material-site');

    return sortBy(
      held.filter((site) => isListed(site) && site.parentId === this.root?.id),
      (site) => !site.isActive,
      'name',
    );
  }

  get productive(): MaterialSite | undefined {
    return this.children.find((site) => site.isActive && site.isProductive);
  }

  get highlightedSite(): MaterialSite | undefined {
    return this.picked ?? this.productive;
  }

  set highlightedSite(site: MaterialSite | undefined) {
    this.picked = site ?? null;
  }

  /** The plant brings along what it makes and how it works, as they are where it produces now. */
  *addLocation(site: MaterialSite, isProductive: boolean): Flow {
    const { productive, root } = this;
    const previous = productive ?? root;
    if (previous) {
      const plant = yield* this.use(Store).find('material-site', previous.id, {
        reload: true,
        include: 'supply-material-types,dump-material-types',
      });
      takeAlong(plant, site);
    }

    yield* site.save();
    if (isProductive) yield* moveProduction(productive, site);
  }

  /** The move goes on when the page is left, or the plant would produce nowhere. */
  readonly makeProductiveTask = task(this, { policy: 'drop' }, function* (site: MaterialSite): Flow {
    const { productive } = this;

    yield* toTheEnd(this, () => moveProduction(productive, site));
    this.site.reload();
  });

  readonly unsetProductiveTask = task(this, { policy: 'drop' }, function* (site: MaterialSite): Flow {
    if (yield* trySave(site, { isProductive: false })) this.site.reload();
  });

  readonly togglePortableTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { root } = this;
    if (root && (yield* trySave(root, { isPortable: !root.isPortable }))) this.site.reload();
  });
}

function takeAlong(plant: MaterialSite, site: MaterialSite): void {
  const {
    isTicketMaker,
    materialTransactionIntegration,
    canBeStartSite,
    canBeJobMaterialSite,
    planRequiresSupplierSpecificMaterialTypes,
    planRequiresSiteSpecificMaterialTypes,
  } = plant;

  assign(site, {
    isTicketMaker,
    materialTransactionIntegration,
    canBeStartSite,
    canBeJobMaterialSite,
    planRequiresSupplierSpecificMaterialTypes,
    planRequiresSiteSpecificMaterialTypes,
  });
  for (const types of ['supplyMaterialTypes', 'dumpMaterialTypes'] as const)
    site.setIdsOf(types, plant.idsOf(types));
}

/** The old location stops before the new one begins, so that two never produce at once. */
function* moveProduction(from: MaterialSite | undefined, to: MaterialSite): Flow {
  const isFree = !from || (yield* trySave(from, { isProductive: false }));

  // A refused move leaves the plant producing where it was.
  if (isFree && !(yield* trySave(to, { isProductive: true })) && from)
    yield* trySave(from, { isProductive: true });
}
