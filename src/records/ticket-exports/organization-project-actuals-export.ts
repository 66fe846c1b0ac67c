import { belongsTo, boolean, list } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one sends a file of project actuals to the organization's accounting system. */
export class OrganizationProjectActualsExport extends record('organization-project-actuals-export', {
  projectActualsExport: belongsTo('project-actuals-export', { sync: true }),
  dryRun: boolean({ default: false }),
  exportResults: list<readonly unknown[]>({ readOnly: true }),
  exportErrors: list<readonly unknown[]>({ readOnly: true }),
}) {}
