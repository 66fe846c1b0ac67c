import { number, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class TrailerClassification extends record('trailer-classification', {
  name: string,
  abbreviation: string,
  rearAxleCount: number,
  capacityLbs: number,
}) {
  /** One class is kept for old records only, and left out of option lists. */
  get isSelectable() {
    return this.abbreviation !== '4_axle_tandem';
  }
}
