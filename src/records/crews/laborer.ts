import { belongsTo, boolean, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

/** A user as a member of a customer's crews, in one classification. One user can be several laborers. */
export class Laborer extends record('laborer', {
  nickname: string,
  /** Blank if the laborer has the employee id of the user's membership. */
  externalLaborerId: string,
  effectiveExternalLaborerId: string({ readOnly: true, alias: 'externalId' }),
  isActive: boolean({ default: true }),
  groupName: string,
  mobilizationMethod: string,

  user: belongsTo('user'),
  organization: belongsTo('organization', { polymorphic: true }),
  laborClassification: belongsTo('labor-classification', { alias: 'classification' }),
  craftClass: belongsTo('craft-class'),
  laborRequirements: hasMany('labor-requirement'),
  businessUnitLaborers: hasMany('business-unit-laborer', { inverse: 'laborer' }),
  businessUnits: hasMany('business-unit', { readOnly: true }),
}) {
  get crewType() {
    return 'labor' as const;
  }

  get displayName(): Maybe<string> {
    return this.nickname;
  }

  get classificationName(): Maybe<string> {
    return this.laborClassification?.name;
  }

  /** The id that this person's absences have as their resource. */
  get resourceIdentifier(): string | null {
    return this.userId;
  }
}
