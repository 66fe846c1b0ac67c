import { number, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class TrailerClassification extends record('trailer-classification', {
  name: string,
  abbreviation: string,
  rearAxleCount: number,
  capacityLbs: number,
}) {}
