import { belongsTo, dateTime, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { workedMinutes } from './worked-minutes';

/** A part of the hours in a time sheet, with the plan and the cost code to which they are booked. */
export class TimeSheetLineItem extends record('time-sheet-line-item', {
  startAt: dateTime,
  endAt: dateTime,
  breakMinutes: number,
  description: string,

  timeSheet: belongsTo('time-sheet'),
  timeSheetLineItemClassification: belongsTo('time-sheet-line-item-classification'),
  costCode: belongsTo('cost-code'),
  craftClass: belongsTo('craft-class'),
  projectCostClassification: belongsTo('project-cost-classification'),
  equipmentRequirement: belongsTo('equipment-requirement'),
  explicitJobProductionPlan: belongsTo('job-production-plan'),
  /** The plan on which the person or machine worked at that time. */
  implicitJobProductionPlan: belongsTo('job-production-plan', { readOnly: true }),
  /** The plan that somebody has chosen, or else the implicit one. */
  jobProductionPlan: belongsTo('job-production-plan', { readOnly: true }),
}) {
  get durationMinutes(): number {
    return workedMinutes(this);
  }
}
