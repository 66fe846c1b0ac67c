import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { branchOf, teamMemberOptionsOf } from '../people/members';
import { versioned } from '../plans/versions';

const OPTIONS = {
  statuses: ['open', 'in_progress', 'on_hold', 'overdue', 'complete'],
  priorities: ['low', 'medium', 'high', 'urgent'],
  kinds: ['administration', 'equipment', 'planning', 'quality', 'safety', 'training'],
};

const SOURCE_TYPES = { Incident: 'incidents', Meeting: 'meetings', Project: 'projects' };

const hasSourceType = (item: Row, names: readonly string[]) =>
  Object.entries(SOURCE_TYPES).some(([name, type]) => names.includes(name) && item.one('source')?.is(type));

export const actionItems = resource('action-items', {
  topMeta: () => OPTIONS,
  meta: {
    statuses: () => OPTIONS.statuses,
    priorities: () => OPTIONS.priorities,
    kinds: () => OPTIONS.kinds,
    team_member_options: (item) => item.many('responsible-organization').flatMap(teamMemberOptionsOf),
  },
  filters: {
    broker: (item, { names }) =>
      names(item.many('responsible-organization').flatMap((each) => branchOf(each) ?? [])),
    'is-completed': (item, { isTrue }) => Boolean(item.get('completed-on')) === isTrue,
    'source-type': (item, { list }) => hasSourceType(item, list),
    'not-source-type': (item, { list }) => !hasSourceType(item, list),
  },
  computed: { 'last-activity-at': (item) => item.get('updated-at') },
  required: ['title', 'responsible-organization'],
  onCreate: (item) => settleActionItem(item, !item.get('completed-on')),
  onUpdate: (item, _context, previous) =>
    settleActionItem(item, 'status' in previous && !('completed-on' in previous)),
});

export const actionItemVersions = versioned('action-items');

/** Keeps an item's status and days consistent, and sets its incident. If the two disagree, the value that changed last wins. */
export function settleActionItem(item: Row, followsStatus = false): void {
  const today = item.db.calendar.day(0);
  const status = item.text('status');

  if (followsStatus) item.set({ 'completed-on': status === 'complete' ? today : null });

  const isLate = Boolean(item.get('due-on')) && item.text('due-on') < today;
  const unfinished = ['in_progress', 'on_hold'].includes(status) ? status : isLate ? 'overdue' : 'open';
  const source = item.one('source');

  item.set({
    status: item.get('completed-on') ? 'complete' : unfinished,
    incident: source?.is('incidents') ? source : item.one('root-cause.incident'),
  });
}

export const actionItemTeamMembers = resource('action-item-team-members', {
  required: ['action-item', 'user'],
  onCreate: keepOneResponsible,
  onUpdate: keepOneResponsible,
  onDelete(member) {
    if (member.flag('is-responsible-person')) member.one('action-item')?.set({ 'responsible-person': null });
  },
});

function keepOneResponsible(member: Row): void {
  const item = member.one('action-item');
  const team = member.many('action-item.action-item-team-members');

  if (member.flag('is-responsible-person')) {
    for (const other of team) other.set({ 'is-responsible-person': other.id === member.id });
  }

  item?.set({
    'responsible-person': team.find((each) => each.flag('is-responsible-person'))?.one('user') ?? null,
  });
}

export const actionItemLineItems = resource('action-item-line-items', { required: ['title'] });

export const rootCauses = resource('root-causes', { required: ['title', 'incident'] });
