import { belongsTo, hasMany, number } from '@core/store/fields';
import { record } from '@data/records/record';

/** The wages for one kind of work on a project. */
export class ProjectLaborClassification extends record('project-labor-classification', {
  basicHourlyRate: number,
  fringeHourlyRate: number,
  prevailingHourlyRate: number({ readOnly: true }),

  project: belongsTo('project', { inverse: 'projectLaborClassifications' }),
  laborClassification: belongsTo('labor-classification', { inverse: 'projectLaborClassifications' }),
  projectTrailerClassifications: hasMany('project-trailer-classification', {
    inverse: 'projectLaborClassification',
  }),
  jobScheduleShifts: hasMany('job-schedule-shift', { inverse: 'projectLaborClassification' }),
}) {}
