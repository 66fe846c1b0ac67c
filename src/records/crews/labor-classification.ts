import { boolean, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** What a crew member does on a job: "Foreman", "Roller Operator". */
export class LaborClassification extends record('labor-classification', {
  name: string,
  abbreviation: string,
  mobilizationMethod: string,
  isTimeCardApprover: boolean,
  allowColors: boolean,
  isManager: boolean,
  canManageProjects: boolean,
  projectLaborClassifications: hasMany('project-labor-classification'),
}) {}
