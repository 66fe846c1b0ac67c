import type { LinkTarget } from '@core/router/link-target';
import { belongsTo, boolean, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';
import { incidentTitle } from '../incident-title';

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

/** An incident as lists show it. Ask for this type: the server answers with the subtypes, whose field sets go along. */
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

  /** Without the folder: "material-site". */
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

  get subjectLink(): LinkTarget | undefined {
    const page = this.subject?.asSubject;

    return page && { to: page.routeName, params: { branch_id: this.brokerId, ...page.routeParams } };
  }

  /** Its page under its subject. Where there is none, or an id is not known, the address that needs only its own id. */
  get showLink(): LinkTarget {
    const to = this.subject?.asSubject.incidentShowRouteName;
    const params = { ...this.subjectLink?.params, incident_id: this.id };

    return to && Object.values(params).every(Boolean)
      ? { to, params }
      : { to: 'browse.incidents.show', params: { incident_id: this.id } };
  }

  /** Its page under its shift. A trucker may open no other, even when the incident is about the plan. */
  get truckerShowLink(): LinkTarget {
    const { acceptedTrucker, id: shiftId } = this.tenderJobScheduleShift ?? {};
    if (!acceptedTrucker || !shiftId) return this.showLink;

    return {
      to: 'browse.branches.show.truckers.show.shifts.show.incidents.show',
      params: {
        branch_id: acceptedTrucker.brokerId ?? this.brokerId,
        trucker_id: acceptedTrucker.id,
        shift_id: shiftId,
        incident_id: this.id,
      },
    };
  }

  /** The one that it is about, else the one that the plan or the site belongs to. */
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
