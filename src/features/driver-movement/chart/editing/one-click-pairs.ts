import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { QueryAll } from '@data/loading/query-all';

/** A material and a site where drivers write its tickets. */
export interface EligiblePair {
  materialSite: RecordOf<'material-site'>;
  materialType: RecordOf<'material-type'>;
}

export function* loadOneClickEligiblePairs(
  queryAll: QueryAll,
  planIds: readonly string[],
): Flow<EligiblePair[]> {
  if (planIds.length === 0) return [];

  const filter = { job_production_plan: planIds.join(',') };
  const allSites = yield* queryAll.perform('job-production-plan-material-site', {
    filter,
    include: 'material-site',
  });
  const sites = allSites.filter(
    (site) => site.isUserTicketMaker || site.userTicketMakerMaterialTypeIds.length > 0,
  );
  if (sites.length === 0) return [];

  const materials = yield* queryAll.perform('job-production-plan-material-type', {
    filter,
    include: 'material-site,material-type',
  });

  return sites.flatMap(({ materialSite, isUserTicketMaker, userTicketMakerMaterialTypeIds: ids }) => {
    const allowed = isUserTicketMaker
      ? materials.filter(({ materialSiteId }) => materialSiteId === materialSite?.id)
      : ids.flatMap((id) => materials.find(({ materialTypeId }) => materialTypeId === String(id)) ?? []);

    return allowed.flatMap(({ materialType }) =>
      materialSite && materialType ? { materialSite, materialType } : [],
    );
  });
}
