import type { LinkTarget } from '@core/router/link-target';
import { belongsTo, boolean, hasMany, string, transformed } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { formatDay } from '@lib/dates/format-in-zone';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { asMix, type MixComponent } from '@records/materials/mix';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BRANCH, CUSTOMER, DEVELOPER, MATERIAL_SUPPLIER, TRUCKER } from '@session/navigation/perspectives';
import { MembershipOptions } from '@session/user/membership-options';
import { linkToTicket } from '../link-to-ticket';

// The titles, subtitles and links of the records that the search finds. A record's own `matches` receives the text in lower case,
// without spaces.

const FOLDER = 'quick-menu.search';

/** If a part is missing, its side of the separator stays blank. */
const pair = (first: Maybe<string>, second: Maybe<string>, separator: string) =>
  [first ?? '', second ?? ''].join(separator);

export class SearchBroker extends lightCopy(FOLDER, 'broker', ['companyName']) {
  get title(): Maybe<string> {
    return this.companyName;
  }

  get link(): LinkTarget {
    return { to: BRANCH, params: { branch_id: this.id } };
  }
}

export class SearchCustomer extends lightCopy(FOLDER, 'customer', ['companyName'], {
  broker: belongsTo('broker', { sync: true }),
}) {
  get title(): Maybe<string> {
    return this.companyName;
  }

  get subtitle(): Maybe<string> {
    return this.broker?.companyName;
  }

  get link(): LinkTarget {
    return { to: CUSTOMER, params: { branch_id: this.brokerId ?? '', customer_id: this.id } };
  }
}

export class SearchTrucker extends lightCopy(FOLDER, 'trucker', ['companyName'], {
  broker: belongsTo('broker', { sync: true }),
}) {
  get title(): Maybe<string> {
    return this.companyName;
  }

  get subtitle(): Maybe<string> {
    return this.broker?.companyName;
  }

  get link(): LinkTarget {
    return { to: TRUCKER, params: { branch_id: this.brokerId ?? '', trucker_id: this.id } };
  }
}

export class SearchMaterialSupplier extends lightCopy(FOLDER, 'material-supplier', ['name'], {
  broker: belongsTo('broker', { sync: true }),
}) {
  get title(): Maybe<string> {
    return this.name;
  }

  get subtitle(): Maybe<string> {
    return this.broker?.companyName;
  }

  get link(): LinkTarget {
    return {
      to: MATERIAL_SUPPLIER,
      params: { branch_id: this.brokerId ?? '', material_supplier_id: this.id },
    };
  }
}

export class SearchDeveloper extends lightCopy(FOLDER, 'developer', ['name'], {
  broker: belongsTo('broker', { sync: true }),
}) {
  get title(): Maybe<string> {
    return this.name;
  }

  get subtitle(): Maybe<string> {
    return this.broker?.companyName;
  }

  get link(): LinkTarget {
    return { to: DEVELOPER, params: { branch_id: this.brokerId ?? '', developer_id: this.id } };
  }
}

export class SearchMaterialType extends lightCopy(
  FOLDER,
  'material-type',
  ['displayName', 'externalMaterialTypeId'],
  {
    materialSupplier: belongsTo('material-supplier', { sync: true }),
    materialMixDesigns: hasMany('material-mix-design', { inverse: 'materialType', readOnly: true }),
  },
) {
  get title(): string {
    return pair(this.displayName, this.externalMaterialTypeId, ' - ');
  }

  get subtitle(): Maybe<string> {
    return this.materialSupplier ? this.materialSupplier.name : 'Generic';
  }

  get link(): LinkTarget {
    const id = { material_type_id: this.id };

    return this.materialSupplier
      ? {
          to: `${MATERIAL_SUPPLIER}.material-types.show`,
          params: { ...this.materialSupplier.link.params, ...id },
        }
      : { to: 'browse.admin.material-types.show', params: id };
  }
}

export class SearchMixDesign extends lightCopy(FOLDER, 'material-mix-design', ['description'], {
  mix: transformed<readonly MixComponent[]>(asMix, { default: () => [] }),
  materialType: belongsTo('material-type', { inverse: 'materialMixDesigns' }),
}) {
  get title(): Maybe<string> {
    return this.materialType?.displayName;
  }

  get subtitle(): Maybe<string> {
    return this.description;
  }

  get link(): LinkTarget {
    return { to: 'browse.material-types.show', params: { material_type_id: this.materialTypeId ?? '' } };
  }

  matches(text: string): boolean {
    const componentIds = this.mix.map(({ materialTypeId }) => materialTypeId).join(', ');
    const description = this.description?.toLowerCase().replaceAll(' ', '');

    return componentIds.includes(text) || Boolean(description?.includes(text));
  }
}

export class SearchMaterialSite extends lightCopy(FOLDER, 'material-site', ['name'], {
  materialSupplier: belongsTo('material-supplier', { sync: true }),
}) {
  get title(): Maybe<string> {
    return this.name;
  }

  get subtitle(): Maybe<string> {
    return this.materialSupplier?.name;
  }

  get link(): LinkTarget {
    return {
      to: `${MATERIAL_SUPPLIER}.material-sites.show`,
      params: { ...this.materialSupplier?.link.params, material_site_id: this.id },
    };
  }
}

export class SearchProject extends lightCopy(FOLDER, 'project', ['name', 'number'], {
  broker: belongsTo('broker', { sync: true }),
}) {
  get title(): string {
    return pair(this.name, this.number, ' | ');
  }

  /** People of a developer see the project under their own organization. */
  get link(): LinkTarget {
    const memberships = this.use(MembershipOptions);
    const { brokerId, id: project_id } = this;
    const branch_id = brokerId ?? '';
    const own = memberships.developerMemberships.find((each) => each.brokerId === brokerId);
    const developer_id = own?.organizationId;

    return developer_id && !memberships.isMemberOfBroker(brokerId)
      ? { to: `${DEVELOPER}.projects.show`, params: { branch_id, developer_id, project_id } }
      : { to: `${BRANCH}.projects.show`, params: { branch_id, project_id } };
  }
}

export class SearchPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  ['jobName', 'jobNumber', 'startOn'],
  { customer: belongsTo('customer', { sync: true }) },
) {
  get title(): string {
    return this.jobName || this.jobNumber ? pair(this.jobName, this.jobNumber, ' | ') : `#${this.id}`;
  }

  /** A job that takes several days has a plan for each, and those of earlier days may still be loaded. So they name their day. */
  get subtitle(): string {
    const isToday = this.startOn === this.use(NavHierarchy).today;

    return joinPresent(
      [this.customer?.companyName, !isToday && formatDay(this.startOn, 'ddd, MMM D')],
      ' · ',
    );
  }

  get link(): LinkTarget {
    return {
      to: `${CUSTOMER}.job-production-plans.show`,
      params: { ...this.customer?.link.params, job_production_plan_id: this.id },
    };
  }
}

export class SearchDriverDay extends lightCopy(FOLDER, 'trucker-shift-set', ['startOn'], {
  driver: belongsTo('user', { sync: true }),
  broker: belongsTo('broker', { sync: true }),
  trucker: belongsTo('trucker', { sync: true }),
}) {
  get title(): string {
    return pair(this.driver?.name, formatDay(this.startOn, 'L'), ' - ');
  }

  get subtitle(): string {
    return pair('Driver Day', this.trucker?.companyName, ' - ');
  }

  get link(): LinkTarget {
    return {
      to: `${TRUCKER}.driver-days.show`,
      params: {
        branch_id: this.brokerId ?? '',
        trucker_id: this.truckerId ?? '',
        trucker_shift_set_id: this.id,
      },
    };
  }
}

export class SearchTicket extends lightCopy(FOLDER, 'material-transaction', ['ticketNumber'], {
  status: string,
  isVoided: boolean,
  materialSupplier: belongsTo('material-supplier', { sync: true }),
  trip: belongsTo('trip', { sync: true }),
}) {
  get title(): Maybe<string> {
    return this.ticketNumber;
  }

  get isVoid(): boolean {
    return this.isVoided === true || this.status === 'invalidated';
  }

  get subtitle(): Maybe<string> {
    return this.materialSupplier?.name;
  }

  get link(): LinkTarget {
    return linkToTicket(this, this.trip?.tenderJobScheduleShift);
  }
}

export class SearchTrip extends lightCopy(FOLDER, 'trip', [], {
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true }),
}) {}

export class SearchShift extends lightCopy(FOLDER, 'tender-job-schedule-shift', [], {
  acceptedTrucker: belongsTo('trucker', { sync: true }),
}) {}
