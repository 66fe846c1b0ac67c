import { assign } from '@core/reactive/assign';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { isListed } from '@data/loading/record-list';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { Clock } from '@platform/clock/clock';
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

/** A portable plant with all its locations. At most one of them produces. */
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
    const loadedSites = this.use(Store).peekAll('material-site');

    return sortBy(
      loadedSites.filter((site) => isListed(site) && site.parentId === this.root?.id),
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

  /** Adds a location of the plant. It gets the materials and settings of the location that produces now. */
  *addLocation(site: MaterialSite, isProductive: boolean): Flow {
    const { productive } = this;
    const plant = yield* this.loadPlant();
    if (plant) copySettings(plant, site);

    yield* site.save();
    if (isProductive) yield* moveProduction(productive, site, plant);
  }

  /** Moves the production to a site. It goes on if the user leaves the page. Otherwise the plant could produce nowhere. */
  readonly makeProductiveTask = task(this, { policy: 'drop' }, function* (site: MaterialSite): Flow {
    const { productive } = this;

    yield* toTheEnd(this, function* () {
      // If the plant's mixes cannot be loaded, the production moves without them.
      yield* moveProduction(productive, site, yield* orIfFailed(this.loadPlant(), undefined));
    });
    this.site.reload();
  });

  readonly unsetProductiveTask = task(this, { policy: 'drop' }, function* (site: MaterialSite): Flow {
    if (yield* trySave(site, { isProductive: false })) this.site.reload();
  });

  /** Loads the plant at the location where it produces. If none produces, this loads the parent site. */
  private *loadPlant(): Flow<MaterialSite | undefined> {
    const location = this.productive ?? this.root;

    return (
      location &&
      (yield* this.use(Store).find('material-site', location.id, {
        reload: true,
        include: 'supply-material-types.material-mix-designs,dump-material-types,default-operations-contact',
      }))
    );
  }

  readonly togglePortableTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { root } = this;
    if (root && (yield* trySave(root, { isPortable: !root.isPortable }))) this.site.reload();
  });
}

const COPIED_SETTINGS = [
  'isTicketMaker',
  'materialTransactionIntegration',
  'canBeStartSite',
  'canBeJobMaterialSite',
  'planRequiresSupplierSpecificMaterialTypes',
  'planRequiresSiteSpecificMaterialTypes',
  'defaultOperationsContactId',
  'phoneNumber',
  'cbChannel',
] as const;

function copySettings(plant: MaterialSite, site: MaterialSite): void {
  for (const name of COPIED_SETTINGS) assign(site, { [name]: plant[name] });
  for (const types of ['supplyMaterialTypes', 'dumpMaterialTypes'] as const)
    site.setIdsOf(types, plant.idsOf(types));
}

/**
 * Moves the production from one location to another. The old location stops first, so that two never produce at the same time.
 */
function* moveProduction(
  from: MaterialSite | undefined,
  to: MaterialSite,
  plant: MaterialSite | undefined,
): Flow {
  const hasStopped = !from || (yield* trySave(from, { isProductive: false }));
  if (!hasStopped) return;

  if (yield* trySave(to, { isProductive: true })) yield* bringMixes(plant, to);
  // If the server refuses the new location, the old one produces again.
  else if (from) yield* trySave(from, { isProductive: true });
}

/** Lets the plant's current mix designs apply at the new location, too. A type that has a design there keeps it. */
function* bringMixes(plant: MaterialSite | undefined, to: MaterialSite): Flow {
  const now = to.use(Clock).now();

  const designs = (plant?.supplyMaterialTypes ?? []).flatMap(({ materialMixDesigns }) => {
    const current = materialMixDesigns.filter(({ endAt }) => !endAt || endAt > now);
    const designsAt = (site: MaterialSite | undefined) =>
      current.filter(({ materialSiteIds }) => site && materialSiteIds.includes(site.id));

    return designsAt(to).length > 0 ? [] : designsAt(plant);
  });
  yield* trySave(designs, ({ materialSiteIds }) => ({ materialSiteIds: [...materialSiteIds, to.id] }));
}
