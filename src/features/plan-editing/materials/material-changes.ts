import type { Flow } from '@core/tasks/run';
import type { Plan } from '@features/plans/editor/plan-editor';
import { sortBy } from '@lib/lists/sort-by';
import { followQuantity } from './follow-quantity';
import { offerToMoveSegments } from './offer-to-move-segments';
import { type Origin, originOf, type PlanMaterial, type PlanMaterialSite } from './plan-material';
import { releaseSite } from './remove-material';

type Former = Origin &
  Pick<PlanMaterial, 'quantity' | 'defaultCostCodeId'> & { site: PlanMaterialSite | undefined };

/**
 * Adjusts the plan's sites and segments after a form has changed its materials. Call `follow` only once all of them are saved,
 * because two materials may have changed places.
 */
export class MaterialChanges {
  /** Each material as it was before each try of the form. A second try may change a material that the first one saved. */
  private readonly former = new Map<PlanMaterial, readonly Former[]>();

  /** `keepsTicketMaker` is for forms that do not ask who enters the tickets. A material then takes that over from the former one. */
  constructor(private readonly options: { keepsTicketMaker?: boolean } = {}) {}

  /** Call this before a material is saved or deleted. */
  begin(material: PlanMaterial): void {
    const { quantity, defaultCostCodeId, relatedJobProductionPlanMaterialSite: site } = material;
    const former = { ...originOf(material), quantity, defaultCostCodeId, site };
    this.former.set(material, [...(this.former.get(material) ?? []), former]);
  }

  /** `added` are the materials that the form has created. They take the place of those that it has deleted. */
  *follow(plan: Plan, added: readonly PlanMaterial[] = []): Flow {
    const deletedCount = [...this.former.keys()].filter(({ isDeleted }) => isDeleted).length;

    // A plant that all materials leave hands its trucks over to the plant of those that stay on the plan. So these come first.
    for (const [material, tries] of sortBy([...this.former], ([{ isDeleted }]) => Number(isDeleted))) {
      const [next, ...others] = material.isDeleted ? added : [material];
      const isFromOnePlant = others.every((other) => other.materialSiteId === next?.materialSiteId);
      const newSite = next && isFromOnePlant ? yield* next.load('materialSite') : undefined;
      const successor = others.length === 0 ? next : undefined;
      for (const { site, materialTypeId } of tries) {
        if (!site || site.isDeleted) continue;

        const isHeir = this.options.keepsTicketMaker && successor?.materialSiteId === site.materialSiteId;
        yield* releaseSite(plan, site, materialTypeId, {
          replacement: newSite,
          heirTypeId: isHeir ? successor.materialTypeId : null,
        });
      }

      const [first] = tries;
      if (first) yield* offerToMoveSegments(plan, first, successor);
      // If one material has replaced two, its quantity belongs to the segments of both.
      if (first && successor && (successor === material || deletedCount === 1))
        yield* followQuantity(plan, first.quantity, successor);
      this.former.delete(material);
    }
  }
}
