import type { LinkTarget } from '@core/router/link-target';
import { belongsTo, boolean, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { incidentSide } from '../incident-side';
import { incidentTitle } from '../incident-title';
import type { SubjectPage } from './report-subjects';

const SUBJECTS = [
  'broker',
  'customer',
  'developer',
  'equipment',
  'job-production-plan',
  'material-site',
  'material-supplier',
  'tender-job-schedule-shift',
  'trucker',
] as const;

const ORGANIZATIONS = ['broker', 'customer', 'developer', 'material-supplier', 'trucker'];

/** An incident as lists show it. Query this type to get incidents of all subtypes. */
export class ReportIncident extends lightCopy(
  'incident.report',
  'incident',
  [
    'status',
    'kind',
    'headline',
    'description',
    'startAt',
    'endAt',
    'timeZoneId',
    'createdByBot',
    'broker',
    'customer',
    'assignee',
    'createdBy',
    'meta',
  ],
  {
    subject: belongsTo(SUBJECTS),
    jobProductionPlan: belongsTo('job-production-plan', { inverse: 'incidents' }),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift'),
    incidentTags: hasMany('incident-tag', { inverse: 'incidents' }),
    incidentTagIncidents: hasMany('incident-tag-incident', { inverse: 'incident' }),
  },
  {
    keepsFirstType: true,
    polymorphicTypes: [
      'incident.report.administrative-incident',
      'incident.report.efficiency-incident',
      'incident.report.liability-incident',
      'incident.report.production-incident',
      'incident.report.safety-incident',
    ],
  },
) {
  get title(): string {
    return incidentTitle(this);
  }

  get subjectName(): Maybe<string> {
    return this.subject?.asSubject.name;
  }

  /** The type of the subject, such as "material-site". */
  get subjectType(): Maybe<string> {
    return this.subject?.recordSchema.resource;
  }

  get driverId(): Maybe<string> {
    return this.tenderJobScheduleShift?.driverId;
  }

  get truckerId(): Maybe<string> {
    return this.tenderJobScheduleShift?.truckerId;
  }

  get developerId(): Maybe<string> {
    return this.jobProductionPlan?.developerId;
  }

  get organizationType(): string {
    return this.organization.type;
  }

  get organizationId(): Maybe<string> {
    return this.organization.id;
  }

  /** The page of the plan, shift, site or company that the incident is about. Undefined if the user may not open that page. */
  get subjectLink(): LinkTarget | undefined {
    const page = this.host?.asSubject;
    if (!page || !this.mayOpen(page)) return undefined;

    return { to: page.routeName, params: { branch_id: this.brokerId, ...page.routeParams } };
  }

  /** The incident's page beneath the page of its subject, or else an address that only needs the incident's id. */
  get showLink(): LinkTarget {
    const host = this.host?.asSubject;
    const params = { branch_id: this.brokerId, ...host?.routeParams, incident_id: this.id };
    // Some users may read an incident, but not open the page of its subject. For example, a plant's staff copy their incidents to the
    // plans of customers.
    const isOpen = !!host && this.mayOpen(host) && Object.values(params).every(Boolean);

    return host?.incidentShowRouteName && isOpen
      ? { to: host.incidentShowRouteName, params }
      : { to: 'browse.incidents.show', params: { incident_id: this.id } };
  }

  private mayOpen({ routeName, routeParams }: SubjectPage): boolean {
    const { isAdmin, membershipOptions: memberships } = this.use(SessionUser);
    if (isAdmin || memberships.hasAccessToAnyBroker) return true;

    const isOwnSupplier = memberships.materialSupplierMemberships.some(
      ({ organizationId }) => organizationId === routeParams?.material_supplier_id,
    );
    const side = incidentSide(this, this.truckerId);

    return isOwnSupplier || (!!side && routeName.startsWith(side === 'trucker' ? TRUCKER : CUSTOMER));
  }

  /**
   * The record whose page leads to the incident. For an incident on a shift, truckers open the shift's page and customers the
   * plan's.
   */
  private get host(): typeof this.subject {
    const { subject, subjectType, jobProductionPlan: plan, tenderJobScheduleShift: shift } = this;
    const side = incidentSide(this, this.truckerId);

    if (side === 'trucker' && shift) return shift;
    if (side === 'customer' && subjectType === 'tender-job-schedule-shift' && plan) return plan;

    return subject;
  }

  /**
   * The organization that the incident is about. For a plan or a shift, this is the customer, and for a material site the
   * supplier.
   */
  private get organization(): { type: string; id: Maybe<string> } {
    const { subject, subjectType, customerId } = this;

    if (subjectType && ORGANIZATIONS.includes(subjectType)) return { type: subjectType, id: subject?.id };
    if (subject?.isA('incident.report.material-site')) {
      return { type: 'material-supplier', id: subject.materialSupplierId };
    }

    return customerId ? { type: 'customer', id: customerId } : { type: 'broker', id: this.brokerId };
  }
}

export class ReportAdministrativeIncident extends lightCopy(
  'incident.report',
  'administrative-incident',
  ['netImpactDollars'],
  {},
  { extends: ReportIncident },
) {}

export class ReportEfficiencyIncident extends lightCopy(
  'incident.report',
  'efficiency-incident',
  [],
  {},
  { extends: ReportIncident },
) {}

export class ReportLiabilityIncident extends lightCopy(
  'incident.report',
  'liability-incident',
  ['severity', 'netImpactDollars', 'netImpactMinutes'],
  {},
  { extends: ReportIncident },
) {}

export class ReportProductionIncident extends lightCopy(
  'incident.report',
  'production-incident',
  ['netImpactMinutes', 'netImpactDollars'],
  { isDownTime: boolean },
  { extends: ReportIncident },
) {}

export class ReportSafetyIncident extends lightCopy(
  'incident.report',
  'safety-incident',
  ['severity', 'didStopWork', 'netImpactTons'],
  {},
  { extends: ReportIncident },
) {}

export class ReportIncidentTag extends lightCopy(
  'incident.report',
  'incident-tag',
  ['slug', 'name', 'description', 'kinds'],
  {
    incidentTagIncidents: hasMany('incident-tag-incident', { inverse: 'incidentTag' }),
    incidents: hasMany('incident'),
  },
) {}

export class ReportIncidentTagIncident extends lightCopy('incident.report', 'incident-tag-incident', [
  'incident',
  'incidentTag',
]) {}
