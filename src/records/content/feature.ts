import { day, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

export const PDCA_STAGES = ['plan', 'do', 'check', 'act'] as const;

/** An entry in the product's catalogue. */
export class Feature extends record('feature', {
  nameGeneric: string,
  nameBranded: string,
  description: string,
  releasedOn: day,
  pdcaStage: string<(typeof PDCA_STAGES)[number]>(),
  differentiationDegree: number,
  scale: number,
  similarity: number({ readOnly: true }),
}) {}
