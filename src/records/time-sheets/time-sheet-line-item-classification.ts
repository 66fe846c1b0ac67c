import { dateTime, meta, string, set } from '@core/store/fields';
import { record } from '@data/records/record';

export const SUBJECT_TYPES = ['DriverDay', 'EquipmentRequirement', 'LaborRequirement'] as const;

/** A category for the lines of time sheets, such as those of drivers or machines. */
export class TimeSheetLineItemClassification extends record('time-sheet-line-item-classification', {
  name: string,
  description: string,
  subjectTypes: set<(typeof SUBJECT_TYPES)[number]>(),
  createdAt: dateTime({ readOnly: true }),
  meta: meta<{ can_delete: boolean }>(),
}) {
  get canDelete() {
    return this.meta.can_delete;
  }
}
