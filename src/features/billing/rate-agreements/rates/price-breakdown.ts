import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { without } from '@lib/lists/membership';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { randomId } from '@lib/text/random-id';
import type { Maybe } from '@lib/values/presence';
import type { PricePart, Rate } from '@records/rates/rate';
import { Changes } from '@ui/forms/changes';

export class BreakdownComponent {
  @tracked accessor quantity: Maybe<number>;
  @tracked accessor description: Maybe<string>;
  @tracked accessor externalId: Maybe<string>;

  readonly key = randomId();

  readonly validations: Validations = validations(this, () => ({
    quantity: [validates.presence(), validates.number({ gt: 0 })],
    externalId: validates.presence(),
  }));

  constructor(stored?: PricePart) {
    this.quantity = toNumber(stored?.quantity);
    this.description = stored?.description;
    this.externalId = stored?.external_id;
  }
}

/** The editor's own copy of the parts that a rate's price is made of. */
export class PriceBreakdown extends ViewState<{ rate: Rate }> {
  @tracked accessor components: readonly BreakdownComponent[] = this.props.rate.pricePerUnitBreakdown?.length
    ? this.props.rate.pricePerUnitBreakdown.map((part) => new BreakdownComponent(part))
    : [new BreakdownComponent(), new BreakdownComponent()];

  private readonly changes = new Changes(() => ({
    pricePerUnitBreakdown: this.components.map(({ quantity, description, externalId }) => ({
      quantity,
      description,
      external_id: externalId,
    })),
  }));

  readonly validations: Validations = validations(this, () => ({
    components: [validates.presence({ message: 'Add at least one component' }), validates.hasMany()],
  }));

  get total(): number {
    return sumBy(this.components, 'quantity');
  }

  readonly addComponent = (): void => {
    this.components = [...this.components, new BreakdownComponent()];
  };

  removeComponent(component: BreakdownComponent): void {
    this.components = without(this.components, component);
  }

  *save(): Flow {
    yield* saveValues(this.props.rate, this.changes.to(this.props.rate));
  }
}
