import { belongsTo, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** The measurements of a paved segment, with the quantities and rates that follow from them. */
export class ProductionMeasurement extends record('production-measurement', {
  widthInches: number,
  depthInches: number,
  lengthFeet: number,
  speedFeetPerMinute: number,
  speedFeetPerMinutePossible: number,
  densityLbsPerCubicFoot: number,
  passCount: number({ default: 1 }),
  note: string,
  widthDisplayUnitOfMeasure: string<'feet' | 'inches'>({ default: 'feet' }),

  volumeCubicYards: number,
  massTons: number,
  durationMinutes: number,
  rateTonsPerHour: number,
  rateCubicYardsPerHour: number,

  jobProductionPlanSegment: belongsTo('job-production-plan-segment', { inverse: 'productionMeasurement' }),
}) {}
