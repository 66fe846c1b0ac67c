import type { LinkTarget } from '@core/router/link-target';
import { belongsTo, dateTime, day, hasMany, meta, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { compact, isPresent, type Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { SessionUser } from '@session/user/session-user';
import type { TeamMemberOption } from '../organizations/organization';
import { actionItemLinks } from './action-item-links';
import { computedStatus } from './computed-status';

export const ACTION_ITEM_INDEX_INCLUDES = [
  'responsible-organization',
  'responsible-person',
  'created-by',
  'action-item-team-members.user',
];

export const ACTION_ITEM_SHOW_INCLUDES = [
  ...ACTION_ITEM_INDEX_INCLUDES,
  'source',
  'project',
  'meeting',
  'root-cause',
  'tracker',
  'action-item-line-items.responsible-person',
  'comments.created-by',
  'comments.file-attachments',
  'file-attachments',
];

interface ActionItemMeta {
  team_member_options: readonly TeamMemberOption[];
  statuses: readonly string[];
  priorities: readonly string[];
  kinds: readonly string[];
  version_changes: readonly unknown[];
}

/** Follow-up work that an organization takes on. */
export class ActionItem extends record(
  'action-item',
  {
    title: string,
    description: string,
    status: string,
    kind: string,
    priority: string,
    dueOn: day,
    completedOn: day,
    /** To delete an action item, set this and save. */
    deletedAt: dateTime,
    createdAt: dateTime({ readOnly: true }),
    updatedAt: dateTime({ readOnly: true }),
    lastActivityAt: dateTime({ readOnly: true }),

    responsibleOrganization: belongsTo('organization', { polymorphic: true }),
    responsiblePerson: belongsTo('user'),
    createdBy: belongsTo('user'),
    source: belongsTo('action-item-source', { polymorphic: true }),
    incident: belongsTo('incident', { readOnly: true }),
    rootCause: belongsTo('root-cause'),
    project: belongsTo('project'),
    meeting: belongsTo('meeting'),
    tracker: belongsTo('action-item-tracker', { inverse: 'actionItem' }),
    actionItemLineItems: hasMany('action-item-line-item', { inverse: 'actionItem' }),
    actionItemTeamMembers: hasMany('action-item-team-member', { inverse: 'actionItem' }),
    meta: meta<ActionItemMeta>(),
  },
  { is: ['attachable', 'commentable'] },
) {
  get isActionItemDeleted(): boolean {
    return isPresent(this.deletedAt);
  }

  get isCompleted(): boolean {
    return this.status === 'complete' || isPresent(this.completedOn);
  }

  get isIncidentSource(): boolean {
    return this.sourceModelName?.split('-').at(-1) === 'incident';
  }

  get computedStatus(): string {
    return computedStatus(this, this.use(DateTimeFormatter).readersToday());
  }

  /** The ids of the users on its team. */
  get actionItemTeamMembersIds(): string[] {
    return compact(this.actionItemTeamMembers.map(({ userId }) => userId));
  }

  get isSessionUserTeamMember(): boolean {
    return this.actionItemTeamMembersIds.includes(this.use(SessionUser).userId ?? '');
  }

  get isEditable(): boolean {
    const user = this.use(SessionUser);
    const isOwn = compact([this.createdById, this.responsiblePersonId]).includes(user.userId ?? '');

    return (
      isOwn ||
      user.isMemberOfBranch ||
      user.isManagerOfCustomer ||
      user.isManagerOfMaterialSupplier ||
      this.isSessionUserTeamMember
    );
  }

  get teamMemberOptions(): readonly TeamMemberOption[] {
    return this.meta.team_member_options ?? [];
  }

  /** The branch of the responsible organization. Undefined until that organization is loaded, unless it is a branch itself. */
  get brokerId(): Maybe<string> {
    return this.responsibleOrganizationModelName === 'broker'
      ? this.responsibleOrganizationId
      : (this.getValue('responsibleOrganization.brokerId') as Maybe<string>);
  }

  get showLink(): LinkTarget | undefined {
    return actionItemLinks(this)?.show;
  }

  get listLink(): LinkTarget | undefined {
    return actionItemLinks(this)?.list;
  }
}
