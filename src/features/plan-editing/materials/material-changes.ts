import type { Flow } from '@core/tasks/run';
import type { Plan } from '@features/plans/editor/plan-editor';
import { followQuantity } from './follow-quantity';
import { offerToMoveSegments } from './offer-to-move-segments';
import { type Origin, originOf, type PlanMaterial, type PlanMaterialSite } from './plan-material';
import { releaseSite } from './remove-material';

type Former = Origin & Pick<PlanMaterial, 'quantity'> & { site: PlanMaterialSite | undefined };

/**
 * What a form's materials were before it changed them. The plan's sites and segments follow only once all are saved, as
 * two may have changed places, and a refusal half way leaves that to the next try.
 */
export class MaterialChanges {
  /** What each was before every try, as one that was saved may be changed again by the next. */
  private readonly former = new Map<PlanMaterial, readonly Former[]>();

  /** Before a material is saved or deleted. */
  begin(material: PlanMaterial): void {
    const { quantity, relatedJobProductionPlanMaterialSite: site } = material;
    const former = { ...originOf(material), quantity, site };
    this.former.set(material, [...(this.former.get(material) ?? []), former]);
  }

  *follow(plan: Plan): Flow {
    for (const [material, tries] of this.former) {
      const next = material.isDeleted ? null : yield* material.load('materialSite');
      for (const { site, materialTypeId } of tries)
        if (site) yield* releaseSite(plan, site, materialTypeId, next);

      const [first] = tries;
      if (first && !material.isDeleted) {
        yield* offerToMoveSegments(plan, first, material);
        yield* followQuantity(plan, first.quantity, material);
      }
      this.former.delete(material);
    }
  }
}
