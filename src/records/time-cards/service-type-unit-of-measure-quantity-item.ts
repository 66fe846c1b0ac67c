import { tracked } from '@core/reactive/tracked';
import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Transform } from '@core/store/transforms';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import type { Numeric } from '@lib/numbers/parse-number';
import { foundById } from '../reference/found-by-id';

interface WireItem {
  service_type_unit_of_measure_id?: string | number | null;
  material_type_id?: string | number | null;
  quantity?: Numeric | null;
}

/** The largest quantity of a billable unit that a pre-approval allows. It can be limited to one material. */
export class ServiceTypeUnitOfMeasureQuantityItem {
  @tracked accessor service_type_unit_of_measure_id: string | number | null;
  @tracked accessor material_type_id: string | number | null;
  @tracked accessor quantity: Numeric | null;
  /** Whether the quantity is a default, and not what a user has entered. It is never sent. */
  @tracked accessor defaultSet: boolean;

  readonly unitTask = foundById(
    this,
    'service-type-unit-of-measure',
    () => this.service_type_unit_of_measure_id,
  );

  /** Hours need no quantity, because they follow from the times of the time card. */
  readonly validations: Validations = validations(this, () => ({
    quantity:
      !this.serviceTypeUnitOfMeasure?.isTransportationHour && validates.number({ gte: 0, allowString: true }),
  }));

  constructor(
    readonly app: App,
    item: WireItem & { defaultSet?: boolean } = {},
  ) {
    this.service_type_unit_of_measure_id = item.service_type_unit_of_measure_id ?? null;
    this.material_type_id = item.material_type_id ?? null;
    this.quantity = item.quantity ?? null;
    this.defaultSet = item.defaultSet ?? false;
  }

  get serviceTypeUnitOfMeasure(): RecordOf<'service-type-unit-of-measure'> | undefined {
    return this.unitTask.value;
  }
}

export const asMaximumQuantities: Transform<readonly ServiceTypeUnitOfMeasureQuantityItem[]> = {
  deserialize: (wire, app) =>
    Array.isArray(wire)
      ? wire.map((item: WireItem) => new ServiceTypeUnitOfMeasureQuantityItem(app, item))
      : [],
  serialize: (items) =>
    items.map(({ quantity, service_type_unit_of_measure_id, material_type_id }) => ({
      quantity,
      service_type_unit_of_measure_id,
      material_type_id,
    })),
};
