import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations } from '@core/validation/validations';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { randomId } from '@lib/text/random-id';
import type { Maybe } from '@lib/values/presence';

type PlanMaterial = RecordOf<'job-production-plan-material-type'>;

/** A material of a plan that does not exist yet. */
export class MaterialLine {
  @tracked accessor materialSiteId: Maybe<string>;
  @tracked accessor materialTypeId: Maybe<string>;
  @tracked accessor quantity: Maybe<number>;

  readonly key = randomId();

  readonly validations = validations(this, () => ({
    materialSiteId: validates.presence(),
    materialTypeId: validates.presence(),
    quantity: validates.number({ gt: 0, allowBlank: true }),
  }));

  saved: PlanMaterial | undefined;

  private readonly unitOfMeasureId: Maybe<string>;

  constructor(copyOf?: PlanMaterial) {
    this.materialSiteId = copyOf?.materialSiteId;
    this.materialTypeId = copyOf?.materialTypeId;
    this.quantity = copyOf?.quantity;
    this.unitOfMeasureId = copyOf?.unitOfMeasureId;
  }

  /** The plan must be linked to the site before it can take a material from there. */
  *saveTo(jobProductionPlan: Plan): Flow {
    const { materialSiteId, materialTypeId, quantity, unitOfMeasureId } = this;
    const store = jobProductionPlan.use(Store);

    const links = yield* jobProductionPlan.load('jobProductionPlanMaterialSites');
    if (!links.some((link) => link.materialSiteId === materialSiteId))
      yield* saveValues(store.create('job-production-plan-material-site', { jobProductionPlan }), {
        materialSiteId,
      });

    this.saved = yield* saveValues(
      this.saved ?? store.create('job-production-plan-material-type', { jobProductionPlan, unitOfMeasureId }),
      { materialSiteId, materialTypeId, quantity, isQuantityUnknown: quantity == null },
    );
  }
}
