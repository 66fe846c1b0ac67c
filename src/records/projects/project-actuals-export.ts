import { belongsTo, boolean, hasMany } from '@core/store/fields';
import { record } from '@data/records/record';
import { formatterExportFields } from '../ticket-exports/formatter-export-fields';

/** Plans put through a "Project Actuals" formatter. */
export class ProjectActualsExport extends record('project-actuals-export', {
  ...formatterExportFields,
  jobProductionPlans: hasMany('job-production-plan'),
  project: belongsTo('project'),
  /** Set once it has been handed on to the accounting system. */
  isorganizationProjectActualsExportSuccessful: boolean({ clientOnly: true, default: false }),
}) {}
