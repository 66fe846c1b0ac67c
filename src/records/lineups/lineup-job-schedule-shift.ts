import { belongsTo, boolean, json, meta, string } from '@core/store/fields';
import { record } from '@data/records/record';

export const TRAILER_CLASSIFICATION_EQUIVALENT_TYPES = ['tendered', 'assigned'] as const;
export const DEFAULT_TRAILER_CLASSIFICATION_EQUIVALENT_TYPE = 'tendered';

export type TrailerClassificationEquivalentType = (typeof TRAILER_CLASSIFICATION_EQUIVALENT_TYPES)[number];

/** Says that a shift is on a lineup. It has the trucker, the driver and the trailer class for which the dispatch will ask. */
export class LineupJobScheduleShift extends record('lineup-job-schedule-shift', {
  isBrokered: boolean({ default: true }),
  isReadyToDispatch: boolean({ default: false }),
  isExpectingTimeCard: json<boolean>({ default: null }),
  notifyDriverOnLateShiftAssignment: boolean({ default: false }),
  excludeFromLineupScenarios: boolean({ default: false }),
  trailerClassificationEquivalentType: string<TrailerClassificationEquivalentType>({
    default: DEFAULT_TRAILER_CLASSIFICATION_EQUIVALENT_TYPE,
  }),
  hasLineupDispatchShift: boolean({ readOnly: true }),
  meta: meta<{ can_delete: boolean }>(),

  lineup: belongsTo('lineup', { inverse: 'lineupJobScheduleShifts' }),
  jobScheduleShift: belongsTo('job-schedule-shift', { inverse: 'lineupJobScheduleShift' }),
  lineupDispatchShift: belongsTo('lineup-dispatch-shift', {
    inverse: 'lineupJobScheduleShift',
    readOnly: true,
  }),
  trailerClassification: belongsTo('trailer-classification'),
  trucker: belongsTo('trucker'),
  driver: belongsTo('user'),
}) {
  get canDelete(): boolean {
    return this.meta.can_delete ?? false;
  }
}
