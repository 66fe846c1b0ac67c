import { tracked } from '@core/reactive/tracked';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import type { MixComponent } from '@records/materials/mix';

/** A component of a mix, as it is being edited. The user enters a quantity, or a percentage of all entered quantities. */
export class ComponentDraft {
  @tracked accessor enteredQuantity: number | null;
  @tracked accessor percentageOfTotal: number | null = null;
  @tracked accessor isEnteringAsPercentageOfTotal = false;
  /** The percentage in the input. A typed percentage stays as typed, and a calculated one is rounded. */
  @tracked accessor shownPercentage: number | null = null;

  constructor(
    private readonly mix: MixDraft,
    readonly materialTypeId: string,
    quantity: number | null,
  ) {
    this.enteredQuantity = quantity;
  }

  /**
   * The quantity of this component, or null if it is not above 0. A percentage gives 0 until another component has a quantity.
   */
  get quantity(): number | null {
    const quantity = this.isEnteringAsPercentageOfTotal
      ? roundTo(((this.percentageOfTotal ?? 0) * this.mix.quantity) / 100, 6)
      : this.enteredQuantity;

    return quantity !== null && quantity > 0 ? quantity : null;
  }

  enterPercentage(percentage: number | null): void {
    this.percentageOfTotal = percentage;
    this.shownPercentage = percentage;
  }

  /**
   * Whether the user can enter a percentage instead of a quantity. That needs another component, to which the percentage refers.
   */
  get canToggle(): boolean {
    return this.isEnteringAsPercentageOfTotal || this.mix.quantity > (this.quantity ?? 0);
  }

  /**
   * Changes between quantity and percentage. The mix stays the same: 20 of 100 becomes 25% of the other 80. The other percentages
   * then refer to another sum, so they change as well.
   */
  toggleIsEnteringAsPercentageOfTotal(): void {
    const quantities = this.mix.components.map((component) => [component, component.quantity] as const);

    if (this.isEnteringAsPercentageOfTotal) this.enteredQuantity = this.quantity;
    else this.enterPercentage(1);
    this.isEnteringAsPercentageOfTotal = !this.isEnteringAsPercentageOfTotal;

    for (const [component, quantity] of quantities)
      if (quantity && component.quantity !== quantity) component.keepQuantity(quantity);
  }

  private keepQuantity(quantity: number): void {
    this.percentageOfTotal = (quantity / this.mix.quantity) * 100;
    this.shownPercentage = roundTo(this.percentageOfTotal, 2);
  }
}

export class MixDraft {
  @tracked accessor components: readonly ComponentDraft[];

  constructor(mix: readonly MixComponent[]) {
    this.components = mix.map(
      ({ materialTypeId, quantity }) => new ComponentDraft(this, materialTypeId, quantity),
    );
  }

  /** The sum of the components that are entered by quantity. Percentages refer to it. */
  get quantity(): number {
    return sumBy(
      this.components.filter((component) => !component.isEnteringAsPercentageOfTotal),
      'quantity',
    );
  }

  get value(): MixComponent[] {
    return this.components.map(({ materialTypeId, quantity }) => ({ materialTypeId, quantity }));
  }

  addToMix(materialTypeId: string): void {
    this.components = [...this.components, new ComponentDraft(this, materialTypeId, null)];
  }

  removeComponent(component: ComponentDraft): void {
    this.components = this.components.filter((each) => each !== component);
  }
}
