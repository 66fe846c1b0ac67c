import type { Flow } from '@core/tasks/run';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { offerToMoveSegments } from './offer-to-move-segments';
import { type Origin, originOf, type PlanMaterial, type PlanMaterialSite } from './plan-material';
import { releaseSite } from './remove-material';

type Former = Origin & { site: PlanMaterialSite | undefined };

/**
 * What a form's materials were before it changed them. The plan's sites and segments follow only once all are saved, as
 * two may have changed places, and a refusal half way leaves that to the next try.
 */
export class MaterialChanges {
  private readonly former = new Map<PlanMaterial, Former>();

  /** Before a material is saved or deleted. */
  begin(material: PlanMaterial): void {
    if (!this.former.has(material))
      this.former.set(material, {
        ...originOf(material),
        site: material.relatedJobProductionPlanMaterialSite,
      });
  }

  *follow(plan: Plan): Flow {
    for (const [material, former] of this.former) {
      if (former.site) yield* releaseSite(plan, former.site, former.materialTypeId);
      if (!material.isDeleted) yield* offerToMoveSegments(plan, former, material);
      this.former.delete(material);
    }
  }
}
