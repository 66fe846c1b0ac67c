import { useService } from '@core/services/use-service';
import { sleep } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { computeStartAt } from '@records/plans/plan-start';
import { LoadingRows } from '@ui/loading/loading-rows';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import type { RequirementRow } from './requirement-rows';

/** Before the request, because users often unfold a row and close it again at once. */
const LOOKUP_PAUSE_MS = 2000;

/** Shows the mix design that applies to a material at its site when the plan starts. */
export const MixDesignInForce = observer(function MixDesignInForce({ plan, material }: RequirementRow) {
  const store = useService(Store);

  const lookup = useComputedTask([plan.id, material.id], function* () {
    if (!material.materialType?.materialSupplierId) return null;
    yield* sleep(LOOKUP_PAUSE_MS);

    const match = store.create('material-mix-design-match', {
      asOf: computeStartAt(plan),
      materialTypeId: material.materialTypeId,
    });
    match.materialSiteIds = material.materialSiteId ? [material.materialSiteId] : [];
    yield* saveValues(match, {}, { include: 'material-mix-designs,material-mix-designs.material-type' });

    const id = match.materialMixDesignsDetails[0]?.id;
    if (!id) return null;

    return (
      store.peek('material-mix-design', String(id)) ?? (yield* store.find('material-mix-design', String(id)))
    );
  });

  if (lookup.isLoading) return <LoadingRows count={1} />;
  if (lookup.errors.length > 0) return <FailedPart heading="The mix design lookup failed" from={lookup} />;

  return (
    <p>
      <span className="text-ink-muted">Mix design: </span>
      {lookup.value?.description ?? 'none in force'}
    </p>
  );
});
