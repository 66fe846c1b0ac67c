import { belongsTo, boolean, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Zone } from '@lib/dates/zone';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { searchableStringOf } from '../crews/searchable-string';

/** The light copy of a machine that pickers and boards load in large numbers. */
export class EquipmentForSelection extends record(
  'equipment-for-selection',
  {
    nickname: string,
    externalEquipmentId: string({ alias: 'externalId' }),
    isActive: boolean,
    isRented: boolean,
    groupName: string,
    equipmentClassification: belongsTo('equipment-classification', { alias: 'classification' }),
    organization: belongsTo('organization', { polymorphic: true }),
  },
  { resource: 'equipment', fieldSet: 'declared' },
) {
  get crewType() {
    return 'equipment' as const;
  }

  /** The time zone of the machine's owner, in which its absences are shown. */
  get timeZoneId(): Maybe<Zone> {
    return this.organization?.defaultTimeZoneId;
  }

  get classificationName(): Maybe<string> {
    return this.equipmentClassification?.name;
  }

  get resourceIdentifier(): string {
    return this.id;
  }

  get isBranchLevel(): boolean {
    return this.organizationModelName === 'broker';
  }

  get label(): string {
    return joinPresent([this.nickname, this.externalEquipmentId], ' | ');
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
