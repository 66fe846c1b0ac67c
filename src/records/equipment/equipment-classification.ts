import { belongsTo, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';

const ALPHANUMERIC = /[a-z\d]/i;

export const EQUIPMENT_CLASSIFICATION_SHOW_INCLUDES = ['parent', 'children'];

/** A kind of equipment. The kinds form a tree. */
export class EquipmentClassification extends record('equipment-classification', {
  name: string,
  abbreviation: string,
  mobilizationMethod: string,
  /**
   * How such machines get to a job: the classification's own method, or the inherited one. With "lowboy", each machine needs a
   * move.
   */
  calculatedMobilizationMethod: string({ readOnly: true }),
  parent: belongsTo('equipment-classification', { inverse: 'children' }),
  children: hasMany('equipment-classification'),
  equipmentRentals: hasMany('equipment-rental', { inverse: 'equipmentClassification' }),
}) {
  get label(): string {
    return `${this.name ?? ''}: ${this.abbreviation ?? ''}`;
  }

  /** Whether this is the other classification, or lies below it in the tree. */
  isWithin(other: EquipmentClassification): boolean {
    return this === other || (this.parent?.isWithin(other) ?? false);
  }

  get nameHasAlphaNumeric(): boolean {
    return ALPHANUMERIC.test(this.name ?? '');
  }

  get abbreviationHasAlphaNumeric(): boolean {
    return ALPHANUMERIC.test(this.abbreviation ?? '');
  }
}
