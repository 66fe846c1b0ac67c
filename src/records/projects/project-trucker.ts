import { belongsTo, boolean } from '@core/store/fields';
import { record } from '@data/records/record';

/** A trucker that can work on a project. */
export class ProjectTrucker extends record('project-trucker', {
  isExcludedFromTimeCardPayrollCertificationRequirements: boolean,
  project: belongsTo('project', { inverse: 'projectTruckers' }),
  trucker: belongsTo('trucker', { inverse: 'projectTruckers' }),
}) {}
