import { belongsTo, boolean, hasMany } from '@core/store/fields';
import { record } from '@data/records/record';
import { formatterExportFields } from '../ticket-exports/formatter-export-fields';

/** The file that a "Project Actuals" formatter has made from plans. */
export class ProjectActualsExport extends record('project-actuals-export', {
  ...formatterExportFields,
  jobProductionPlans: hasMany('job-production-plan'),
  project: belongsTo('project'),
  /** Whether the file was sent to the accounting system. */
  isorganizationProjectActualsExportSuccessful: boolean({ clientOnly: true, default: false }),
}) {}
