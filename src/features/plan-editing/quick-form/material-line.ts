import { isRefusal } from '@core/errors/server-error';
import { assign } from '@core/reactive/assign';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations } from '@core/validation/validations';
import { orIfRefused } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { changedValues } from '@data/records/changed-values';
import { Store } from '@data/store/store';
import type { PlanMaterial, PlanMaterialSite } from '@features/plan-editing/materials/plan-material';
import { releaseSite } from '@features/plan-editing/materials/remove-material';
import { savePlanSite } from '@features/plan-editing/materials/save-plan-site';
import type { Plan } from '@features/plans/editor/plan-editor';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { randomId } from '@lib/text/random-id';
import { isEmptyObject } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { UnitOptions } from '@records/option-lists/unit-options';

type Entered = Pick<MaterialLine, 'materialSiteId' | 'materialTypeId' | 'quantity'>;

/** One material in the form. It is saved after its plan. */
export class MaterialLine {
  @tracked accessor materialSiteId: Maybe<string>;
  @tracked accessor materialTypeId: Maybe<string>;
  @tracked accessor quantity: Maybe<number>;

  readonly key = randomId();

  // A saved material may lack its site or quantity. The user can still save other changes.
  readonly validations = validations(this, () => ({
    materialSiteId: (!this.isUnchanged || !!this.materialSiteId) && validates.presence(),
    materialTypeId: validates.presence(),
    quantity: !this.isUnchanged && validates.number({ gt: 0, allowBlank: true }),
  }));

  saved: PlanMaterial | undefined;

  /** The values that this line last loaded or saved. A colleague may have changed the material since. */
  private stored: Entered | undefined;

  /** The plan's link to a site from which it has no material yet. */
  private unusedLink: PlanMaterialSite | undefined;

  /** The unit of the material that this line copies or changes. A new line counts in tons. */
  readonly unitOfMeasureId: Maybe<string>;

  constructor(copyOf?: PlanMaterial) {
    this.materialSiteId = copyOf?.materialSiteId;
    this.materialTypeId = copyOf?.materialTypeId;
    this.quantity = copyOf && knownQuantityOf(copyOf);
    this.unitOfMeasureId = copyOf?.unitOfMeasureId;
  }

  /** Returns a line that changes this material. The constructor would make a copy. */
  static editing(material: PlanMaterial): MaterialLine {
    const line = assign(new MaterialLine(material), { saved: material });
    line.stored = line.entered;

    return line;
  }

  private get entered(): Entered {
    const { materialSiteId, materialTypeId, quantity } = this;

    return { materialSiteId, materialTypeId, quantity };
  }

  private get changes(): Partial<Entered> {
    return this.stored ? changedValues(this.stored, this.entered) : this.entered;
  }

  get isUnchanged(): boolean {
    return isEmptyObject(this.changes);
  }

  *saveTo(jobProductionPlan: Plan): Flow {
    const { entered, changes } = this;
    const { materialSiteId } = changes;
    const store = jobProductionPlan.use(Store);
    const unitOfMeasureId = this.unitOfMeasureId ?? (yield* jobProductionPlan.use(UnitOptions).loadTon())?.id;

    // The plan must be linked to the site before it can take a material from there.
    const links = yield* jobProductionPlan.load('jobProductionPlanMaterialSites');
    if (materialSiteId && !links.some((link) => link.materialSiteId === materialSiteId)) {
      // Loads the whole site, because it decides who makes the tickets there.
      const materialSite = yield* store.find('material-site', materialSiteId);
      this.unusedLink = yield* savePlanSite(
        store.create('job-production-plan-material-site', { jobProductionPlan, materialSite }),
      );
    }

    const material =
      this.saved ?? store.create('job-production-plan-material-type', { jobProductionPlan, unitOfMeasureId });
    try {
      this.saved = yield* saveValues(material, {
        ...changes,
        ...('quantity' in changes && {
          quantity: changes.quantity ?? 0,
          isQuantityUnknown: changes.quantity == null,
        }),
      });
    } catch (failure) {
      // If the site cannot be removed either, the user still reads why the material was refused.
      if (isRefusal(failure)) yield* orIfRefused(this.releaseUnusedLink(jobProductionPlan), undefined);
      throw failure;
    }
    this.unusedLink = undefined;
    this.stored = entered;
  }

  /**
   * Call when the user gives up. After an outage, the material may have been saved, so this loads the plan's materials again.
   */
  *leave(plan: Plan): Flow {
    if (!this.unusedLink) return;

    yield* plan.use(PlanParts).materials(plan.id).reload();
    yield* this.releaseUnusedLink(plan);
  }

  private *releaseUnusedLink(plan: Plan): Flow {
    const link = this.unusedLink;
    this.unusedLink = undefined;
    if (link) yield* releaseSite(plan, link, null);
  }
}

/** The server stores an unknown quantity as 0 with a flag. In a line, it is blank. */
function knownQuantityOf(material: PlanMaterial): Maybe<number> {
  return material.isQuantityUnknown ? null : material.quantity;
}
