import { belongsTo, hasMany, meta } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { listedQuantity } from '@lib/hauling/tickets';
import { sumBy } from '@lib/numbers/statistics';

const UNMATCHED = 'unmatching-management';

/** An imported ticket that belongs to no plan yet. */
export class UnmatchedTicket extends lightCopy(
  UNMATCHED,
  'material-transaction',
  ['status', 'isVoided', 'ticketNumber', 'transactionAt', 'timeZoneId', 'source'],
  {
    materialSupplier: belongsTo('material-supplier', { sync: true }),
    materialSite: belongsTo('material-site', { sync: true }),
    materialUnitOfMeasureQuantities: hasMany('material-unit-of-measure-quantity', { sync: true }),
    meta: meta<{ material_type_display_name: string }>(),
  },
) {
  /** The sum of all quantities, even if their units differ. */
  get quantitySum(): number {
    return sumBy(this.materialUnitOfMeasureQuantities, 'quantity');
  }

  get amount() {
    const { quantity, unitOfMeasure } = listedQuantity(this.materialUnitOfMeasureQuantities) ?? {};
    return { quantity, unit: unitOfMeasure?.name };
  }

  get materialTypeDisplayName() {
    return this.meta.material_type_display_name;
  }
}

export class UnmatchedQuantity extends lightCopy(
  UNMATCHED,
  'material-unit-of-measure-quantity',
  ['quantity'],
  { unitOfMeasure: belongsTo('unit-of-measure', { sync: true }) },
) {}

export class UnmatchedUnit extends lightCopy(UNMATCHED, 'unit-of-measure', ['name']) {}

export class UnmatchedRawTicket extends lightCopy(UNMATCHED, 'raw-material-transaction', [
  'haulerType',
  'ticketJobNumber',
  'rawData',
]) {}

export class UnmatchedSupplier extends lightCopy(UNMATCHED, 'material-supplier', [], {
  broker: belongsTo('broker', { sync: true }),
}) {}

export class UnmatchedSite extends lightCopy(UNMATCHED, 'material-site', ['name']) {}

export class UnmatchedBroker extends lightCopy(UNMATCHED, 'broker') {}

export class UnmatchedUser extends lightCopy(UNMATCHED, 'user') {}
