import type { LinkTarget } from '@core/router/link-target';
import type { RouteName } from '@core/router/route-name';
import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';
import { BRANCH, CUSTOMER, DEVELOPER, MATERIAL_SUPPLIER, TRUCKER } from '@session/navigation/perspectives';

const PLAN = `${CUSTOMER}.job-production-plans.show` as const;
const SHIFT = `${TRUCKER}.shifts.show` as const;
const SITE = `${MATERIAL_SUPPLIER}.material-sites.show` as const;

/** The name and the page of the record that an incident is about. */
export interface SubjectPage {
  name: Maybe<string>;
  routeName: RouteName;
  /** The ids that follow the branch's in the address. */
  routeParams: LinkTarget['params'];
  /** The route of an incident's page, if such pages lie beneath this one. */
  incidentShowRouteName?: RouteName;
}

export class ReportBroker extends lightCopy('incident.report', 'broker', ['companyName']) {
  get asSubject(): SubjectPage {
    return {
      name: this.companyName,
      routeName: BRANCH,
      routeParams: { branch_id: this.id },
      incidentShowRouteName: `${BRANCH}.management.incidents.show`,
    };
  }
}

export class ReportCustomer extends lightCopy('incident.report', 'customer', ['companyName', 'broker']) {
  get asSubject(): SubjectPage {
    return {
      name: this.companyName,
      routeName: CUSTOMER,
      routeParams: { customer_id: this.id },
      incidentShowRouteName: `${CUSTOMER}.management.incidents.show`,
    };
  }
}

export class ReportTrucker extends lightCopy('incident.report', 'trucker', ['companyName', 'broker']) {
  get asSubject(): SubjectPage {
    return {
      name: this.companyName,
      routeName: TRUCKER,
      routeParams: { trucker_id: this.id },
      incidentShowRouteName: `${TRUCKER}.management.incidents.show`,
    };
  }
}

export class ReportDeveloper extends lightCopy('incident.report', 'developer', ['name', 'broker']) {
  get asSubject(): SubjectPage {
    return { name: this.name, routeName: DEVELOPER, routeParams: { developer_id: this.id } };
  }
}

export class ReportEquipment extends lightCopy('incident.report', 'equipment', [
  'nickname',
  'manufacturerName',
  'externalEquipmentId',
]) {
  get asSubject(): SubjectPage {
    return {
      name: this.nickname,
      routeName: `${BRANCH}.equipments.show`,
      routeParams: { equipment_id: this.id },
    };
  }
}

export class ReportMaterialSupplier extends lightCopy(
  'incident.report',
  'material-supplier',
  ['name', 'broker'],
  { materialSites: hasMany('material-site', { inverse: 'materialSupplier' }) },
) {
  get asSubject(): SubjectPage {
    return {
      name: this.name,
      routeName: MATERIAL_SUPPLIER,
      routeParams: { material_supplier_id: this.id },
      incidentShowRouteName: `${MATERIAL_SUPPLIER}.incidents.show`,
    };
  }
}

export class ReportMaterialSite extends lightCopy('incident.report', 'material-site', ['name'], {
  materialSupplier: belongsTo('material-supplier'),
}) {
  get asSubject(): SubjectPage {
    return {
      name: this.name,
      routeName: SITE,
      routeParams: { material_supplier_id: this.materialSupplierId, material_site_id: this.id },
      incidentShowRouteName: `${SITE}.incidents.show`,
    };
  }
}

export class ReportPlan extends lightCopy(
  'incident.report',
  'job-production-plan',
  ['jobName', 'jobNumber'],
  {
    customer: belongsTo('customer'),
    developer: belongsTo('developer'),
    planner: belongsTo('user', { sync: true }),
    projectManager: belongsTo('user', { sync: true }),
    incidents: hasMany('incident'),
  },
) {
  get asSubject(): SubjectPage {
    return {
      name: 'Plan',
      routeName: PLAN,
      routeParams: { customer_id: this.customerId, job_production_plan_id: this.id },
      incidentShowRouteName: `${PLAN}.incidents.show`,
    };
  }

  get customerCompanyName(): Maybe<string> {
    return this.customer?.companyName;
  }

  get plannerName(): Maybe<string> {
    return this.planner?.name;
  }

  get projectManagerName(): Maybe<string> {
    return this.projectManager?.name;
  }
}

export class ReportShift extends lightCopy('incident.report', 'tender-job-schedule-shift', [], {
  acceptedTrucker: belongsTo('trucker', { sync: true, readOnly: true, alias: 'trucker' }),
  brokerTender: belongsTo('broker-tender', { sync: true, readOnly: true }),
  sellerOperationsContact: belongsTo('user', { sync: true, alias: 'driver' }),
  trailer: belongsTo('trailer', { sync: true }),
}) {
  get asSubject(): SubjectPage {
    return {
      name: 'Shift',
      routeName: SHIFT,
      routeParams: { trucker_id: this.brokerTender?.truckerId ?? this.acceptedTruckerId, shift_id: this.id },
      incidentShowRouteName: `${SHIFT}.incidents.show`,
    };
  }
}

export class ReportBrokerTender extends lightCopy('incident.report', 'broker-tender', [], {
  trucker: belongsTo('trucker', { sync: true, readOnly: true }),
}) {}

export class ReportTrailer extends lightCopy('incident.report', 'trailer', ['number'], {
  trailerClassification: belongsTo('trailer-classification', { sync: true }),
}) {}

export class ReportTrailerClassification extends lightCopy('incident.report', 'trailer-classification', [
  'name',
]) {}

export class ReportUser extends lightCopy('incident.report', 'user', ['name']) {}
