import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { isEmptyObject } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { Changes } from '@ui/forms/changes';
import type { EstimateParent, RevenueItem } from './estimate-parent';

const TYPE = 'project-revenue-item-price-estimate';

type PriceKind = 'explicit' | 'cost_multiplier';

/** A revenue item's price in one estimate set: an amount, or a multiple of its costs. */
export class RevenueItemPriceEstimateForm {
  @tracked accessor model: RecordOf<typeof TYPE> | undefined;
  @tracked accessor kind: PriceKind = 'explicit';
  @tracked accessor pricePerUnitExplicit: number | null = null;
  @tracked accessor costMultiplier: number | null = null;

  private readonly changes = Changes.of(this, ['kind', 'pricePerUnitExplicit', 'costMultiplier']);

  /** If the user has chosen the other kind of price, it needs a number. Otherwise, saving would delete the estimate. */
  readonly validations: Validations = validations(this, () => {
    const isRequired = this.kind !== this.savedKind && validates.presence({ message: 'required' });

    return this.kind === 'explicit' ? { pricePerUnitExplicit: isRequired } : { costMultiplier: isRequired };
  });

  /** The price estimates of an existing `item` must be loaded. */
  constructor(
    private readonly projectEstimateSetId: Maybe<string>,
    item?: RevenueItem,
  ) {
    this.model = item
      ?.use(Store)
      .peekAll(TYPE)
      .find(
        (each) => each.projectRevenueItemId === item.id && each.projectEstimateSetId === projectEstimateSetId,
      );
    this.kind = this.savedKind;
    this.pricePerUnitExplicit = this.model?.pricePerUnitExplicit ?? null;
    this.costMultiplier = this.model?.costMultiplier ?? null;
    this.changes.settle();
  }

  /** Changes the kind of price. The saved kind gets its saved number back. Otherwise, saving would delete the estimate. */
  readonly setKind = (kind: PriceKind): void => {
    if (kind === this.kind) return;

    this.kind = kind;
    this.pricePerUnitExplicit = kind === 'explicit' ? (this.model?.pricePerUnitExplicit ?? null) : null;
    this.costMultiplier = kind === 'cost_multiplier' ? (this.model?.costMultiplier ?? null) : null;
  };

  private get savedKind(): PriceKind {
    return this.model?.kind ?? 'explicit';
  }

  /** Call this after the estimate has been deleted. */
  clear(): void {
    this.model = undefined;
    this.kind = this.savedKind;
    this.pricePerUnitExplicit = null;
    this.costMultiplier = null;
  }

  /** Saves the estimate. If the user has emptied the number, this deletes it. */
  *save(item: EstimateParent): Flow {
    const { model, kind, pricePerUnitExplicit, costMultiplier, projectEstimateSetId } = this;

    if ((kind === 'explicit' ? pricePerUnitExplicit : costMultiplier) === null) {
      if (!model) return;
      yield* model.destroyRecord();
      return this.clear();
    }

    const changes = this.changes.to(model);
    if (isEmptyObject(changes)) return;

    this.model = yield* saveValues(
      model ?? item.use(Store).create(TYPE, { projectRevenueItemId: item.id, projectEstimateSetId }),
      changes,
      { include: 'project-revenue-item,project-estimate-set,created-by' },
    );
    this.changes.settle();
  }
}
