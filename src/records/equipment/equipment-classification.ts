import { belongsTo, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';

export const EQUIPMENT_CLASSIFICATION_SHOW_INCLUDES = ['parent', 'children'];

/** A node in the tree of kinds of equipment. */
export class EquipmentClassification extends record('equipment-classification', {
  name: string,
  abbreviation: string,
  mobilizationMethod: string,
  /** The method in force. Equipment that goes by "lowboy" needs a movement to reach a job. */
  calculatedMobilizationMethod: string({ readOnly: true }),
  parent: belongsTo('equipment-classification', { inverse: 'children' }),
  children: hasMany('equipment-classification'),
  equipmentRentals: hasMany('equipment-rental', { inverse: 'equipmentClassification' }),
}) {
  get label(): string {
    return `${this.name ?? ''}: ${this.abbreviation ?? ''}`;
  }

  /** Whether it is that class, or lies anywhere beneath it. */
  isWithin(other: EquipmentClassification): boolean {
    return this === other || (this.parent?.isWithin(other) ?? false);
  }
}
