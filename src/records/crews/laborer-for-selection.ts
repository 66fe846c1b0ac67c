import { belongsTo, boolean, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Zone } from '@lib/dates/zone';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { searchableStringOf } from './searchable-string';

/** The light copy of a laborer that pickers and boards load in bulk. */
export class LaborerForSelection extends record(
  'laborer-for-selection',
  {
    nickname: string,
    effectiveExternalLaborerId: string({ alias: 'externalId' }),
    isActive: boolean,
    groupName: string,
    user: belongsTo('user'),
    organization: belongsTo('organization', { polymorphic: true }),
    laborClassification: belongsTo('labor-classification', { alias: 'classification' }),
    businessUnits: hasMany('business-unit'),
  },
  { resource: 'laborer', fieldSet: 'declared' },
) {
  get crewType() {
    return 'labor' as const;
  }

  /** The time zone of the laborer's organization, in which their absences are shown. */
  get timeZoneId(): Maybe<Zone> {
    return this.organization?.defaultTimeZoneId;
  }

  get classificationName(): Maybe<string> {
    return this.laborClassification?.name;
  }

  get resourceIdentifier(): string | null {
    return this.userId;
  }

  get label(): string {
    return joinPresent([this.nickname, this.externalId], ' | ');
  }

  get title(): Maybe<string> {
    return this.nickname;
  }

  get subTitle(): Maybe<string> {
    return this.externalId;
  }

  get searchableString(): string {
    return searchableStringOf(this);
  }
}
