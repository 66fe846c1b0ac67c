import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, hasMany, meta, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { record } from '@data/records/record';
import type { OutgoingResource } from '@data/server/document';
import { wholeMinutesBetween } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import { humanize, titleize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { withoutDeleted } from '../action-items/without-deleted';
import { IncidentMetadata } from './incident-metadata';
import { incidentShowParams } from './incident-show-params';
import { type RootCauseBranch, rootCauseTree } from './root-cause-tree';

const SHIFT = 'tender-job-schedule-shift';

export const INCIDENT_SHOW_INCLUDES = [
  'subject',
  'job-production-plan',
  'tender-job-schedule-shift.job-schedule-shift',
  'assignee',
  'created-by',
  'equipment',
  'parent',
  'children',
  'incident-tags',
  'incident-tag-incidents',
  'root-causes',
  'action-items',
  'file-attachments',
];

const LINK_INCLUDES = [
  'subject',
  'tender-job-schedule-shift',
  'tender-job-schedule-shift.job-schedule-shift',
  'tender-job-schedule-shift.job-schedule-shift.customer',
  'tender-job-schedule-shift.accepted-trucker',
  'tender-job-schedule-shift.seller-operations-contact',
  'job-production-plan',
  'job-production-plan.customer',
  'job-production-plan.customer.broker',
];

interface IncidentMeta {
  is_current_user_notifiable: boolean;
  matching_subscriptions: readonly { user_id: string | number }[];
  subscriber_options: readonly {
    user_id: string | number;
    user_name: string;
    membership_organization_types: readonly string[];
    is_admin: boolean;
  }[];
  version_changes: readonly unknown[];
}

/** An event that disturbed or endangered the work. Query this type to get incidents of all subtypes. */
export class Incident extends record(
  'incident',
  {
    startAt: dateTime,
    /** Blank while the incident lasts. */
    endAt: dateTime,
    timeZoneId: string<Zone>(),
    headline: string,
    description: string,
    kind: string,
    status: string({ default: 'open' }),
    createdByBot: boolean,
    /** Whether the truck could not work during the incident. */
    isDownTime: boolean,
    createdAt: dateTime({ readOnly: true }),
    updatedAt: dateTime({ readOnly: true }),
    isReloadedForLink: boolean({ default: false, clientOnly: true }),

    subject: belongsTo('subject', { polymorphic: true }),
    jobProductionPlan: belongsTo('job-production-plan', { inverse: 'incidents' }),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { inverse: 'incidents' }),
    broker: belongsTo('broker', { readOnly: true }),
    customer: belongsTo('customer', { readOnly: true }),
    assignee: belongsTo('user'),
    createdBy: belongsTo('user'),
    equipment: belongsTo('equipment'),
    /** The incident that this one was split from. */
    parent: belongsTo('incident', { inverse: 'children', sentAs: 'incidents' }),
    children: hasMany('incident', { sentAs: 'incidents' }),
    rootCauses: hasMany('root-cause', { inverse: 'incident' }),
    allActionItems: hasMany('action-item', { inverse: 'incident', key: 'action-items' }),
    incidentTags: hasMany('incident-tag', { inverse: 'incidents' }),
    incidentTagIncidents: hasMany('incident-tag-incident', { inverse: 'incident' }),
    meta: meta<IncidentMeta>(),
  },
  { is: ['action-item-source', 'attachable', 'commentable'], keepsFirstType: true },
) {
  get incidentMetadata(): IncidentMetadata {
    return this.use(IncidentMetadata);
  }

  get tenderJobScheduleShiftAsSubjectId(): Maybe<string> {
    return this.subjectModelName === SHIFT ? this.subjectId : null;
  }

  set tenderJobScheduleShiftAsSubjectId(id: Maybe<string>) {
    if (!id && this.subjectModelName !== SHIFT) return;

    this.subject = null;
    if (!id) return;

    this.subjectModelName = SHIFT;
    this.subjectId = id;
  }

  get durationMinutesBetweenStartAndEnd(): number {
    return this.startAt && this.endAt ? wholeMinutesBetween(this.startAt, this.endAt) : 0;
  }

  get actionItems(): RecordOf<'action-item'>[] {
    return withoutDeleted(this.allActionItems);
  }

  get rootCauseTrail(): RootCauseBranch[] {
    return rootCauseTree(this.rootCauses);
  }

  get formattedRootCauseDescription(): string {
    return joinPresent(
      this.rootCauses.map(({ title, description }) => title || description),
      '; ',
    );
  }

  formattedKind(prefix: string): string | undefined {
    return this.kind ? `${prefix}${titleize(humanize(this.kind))}` : undefined;
  }

  get isEditable(): boolean {
    const user = this.use(SessionUser);
    const isOwn = compact([this.createdById, this.assigneeId]).includes(user.userId ?? '');

    const isOfBranch = user.isMemberOfBranch || user.membershipOptions.isMemberOfBroker(this.brokerId);

    return isOwn || isOfBranch || user.isManagerOfCustomer || user.isManagerOfMaterialSupplier;
  }

  /** Returns the ids in the address of the incident's page, after the branch's. If it is empty, offer no link. */
  getShowParams(isCustomerSide = false): string[] {
    return incidentShowParams(this, isCustomerSide);
  }

  /** Loads the records that the incident's page links to, and that `getShowParams` reads. */
  @lazy get reloadForLinkTask(): Task<void, []> {
    return task(this as Incident, function* (): Flow {
      if (this.isNew) return;

      yield* this.reload({ include: LINK_INCLUDES });
      this.isReloadedForLink = true;
    });
  }

  /** A new shift goes out as "tender-job-schedule-shift", because the server does not accept the plural here. */
  override beforeSave({ relationships }: OutgoingResource): void {
    const id = this.tenderJobScheduleShiftAsSubjectId;
    const isNewlyChosen = this.isNew || this.changedRelationships().includes('subject');

    if (id && relationships.subject && isNewlyChosen) relationships.subject = { data: { type: SHIFT, id } };
  }
}
