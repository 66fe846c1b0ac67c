import { belongsTo, hasMany } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { lightCopy } from '@data/records/record';
import { dayOf } from '@lib/dates/day';
import { allInitials } from '@lib/text/initials';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { isPartialUnavailability, unavailabilityGroupKey } from '../crews/unavailability-period';
import { plansOf } from './plans-of';

const FOLDER = 'crew-assignment-only';

type Plan = RecordOf<'crew-assignment-only.job-production-plan'>;

export class CrewLaborer extends lightCopy(
  FOLDER,
  'laborer',
  ['nickname', 'effectiveExternalLaborerId', 'isActive', 'groupName', 'user', 'laborClassification'],
  { laborRequirements: hasMany('labor-requirement', { sync: true }) },
  { ignoreFields: ['laborRequirements'] },
) {
  get title(): Maybe<string> {
    return this.nickname;
  }

  get subTitle(): Maybe<string> {
    return this.externalId;
  }

  get classificationName(): Maybe<string> {
    return this.laborClassification?.name;
  }

  /** The id that this person's absences have as their resource. */
  get resourceIdentifier(): string | null {
    return this.userId;
  }

  get resourceUnavailabilities(): readonly CrewUnavailability[] {
    return this.user?.resourceUnavailabilities ?? [];
  }

  get jobProductionPlans(): Plan[] {
    return plansOf(this.laborRequirements);
  }
}

export class CrewEquipment extends lightCopy(
  FOLDER,
  'equipment',
  ['nickname', 'externalEquipmentId', 'isActive', 'isRented', 'equipmentClassification'],
  { equipmentRequirements: hasMany('equipment-requirement', { sync: true }) },
  { ignoreFields: ['equipmentRequirements'] },
) {
  get crewType() {
    return 'equipment' as const;
  }

  get title(): Maybe<string> {
    return this.nickname;
  }

  get subTitle(): Maybe<string> {
    return this.externalId;
  }

  get classificationName(): Maybe<string> {
    return this.equipmentClassification?.name;
  }

  get resourceIdentifier(): string {
    return this.id;
  }

  get jobProductionPlans(): Plan[] {
    return plansOf(this.equipmentRequirements);
  }
}

export class CrewUser extends lightCopy(FOLDER, 'user', ['name', 'mobileNumberFormatted'], {
  resourceUnavailabilities: hasMany('resource-unavailability', { inverse: 'resource' }),
  customerMemberships: hasMany('customer-membership', { readOnly: true, sync: true }),
}) {
  get initials(): string {
    return allInitials(this.name);
  }
}

export class CrewUnavailability extends lightCopy(
  FOLDER,
  'resource-unavailability',
  ['startAt', 'endAt', 'description'],
  { resource: belongsTo(['user'], { sync: true }) },
) {
  get isPartialUnavailability(): boolean {
    return isPartialUnavailability(this);
  }

  get groupKey(): string {
    return unavailabilityGroupKey(this);
  }

  get startOn(): Maybe<string> {
    return this.startAt && dayOf(this.startAt, this.use(NavHierarchy).timeZoneId);
  }
}

export class CrewProject extends lightCopy(
  FOLDER,
  'project',
  ['name', 'number', 'dueOn', 'developer', 'projectManager'],
  {
    actionItems: hasMany('action-item', { inverse: 'project', sync: true }),
    jobProductionPlans: hasMany('job-production-plan', { sync: true }),
  },
) {
  get title(): Maybe<string> {
    return this.name;
  }

  get subTitle(): Maybe<string> {
    return this.number;
  }

  get developerName(): Maybe<string> {
    return this.developer?.name;
  }
}

export class CrewActionItem extends lightCopy(FOLDER, 'action-item', [
  'title',
  'description',
  'dueOn',
  'completedOn',
  'deletedAt',
  'project',
]) {
  get isCompleted(): boolean {
    return Boolean(this.completedOn);
  }

  get isOpen(): boolean {
    return !this.isCompleted && !this.deletedAt;
  }

  /** An action item is overdue from the day after it was due. */
  get isOverdue(): boolean {
    return this.isOpen && !!this.dueOn && this.dueOn < this.use(DateTimeFormatter).readersToday();
  }
}

export class CrewMaterialSite extends lightCopy(FOLDER, 'material-site', ['name', 'materialSupplier']) {
  /** The site's name without the supplier's: "Stone Co - North Quarry" gives "North Quarry". */
  get title(): Maybe<string> {
    return this.name?.split(' - ')[1] ?? this.name;
  }

  get materialSupplierName(): Maybe<string> {
    return this.materialSupplier?.name;
  }
}
