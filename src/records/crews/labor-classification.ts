import { boolean, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** The kind of work that somebody on a crew does, such as "Foreman" or "Roller Operator". */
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
