import type { Row, Values } from '../database/row';
import type { Context } from './context';
import { invalid } from './refusal';
import { type Resource, resource } from './resource';

interface StatusAction {
  to: string;
  /** The statuses from which the action is allowed. If left out, any status. */
  from?: readonly string[];
  /** Changes other rows along with the status. */
  effect?: (subject: Row, action: Row, context: Context) => void;
}

interface StatusTable {
  /** The relationship from an action record to the row whose status it changes. */
  subject: string;
  /** The type that keeps the history. Its relationship to the subject has the same key, unless one is given. */
  history?: string | { type: string; subject: string };
  /** By the action record's resource type. */
  actions: Record<string, StatusAction>;
}

/** Defines how a status changes: by creating an action record, such as a plan's approval. */
export function statusActions({ subject: subjectKey, history, actions }: StatusTable): Resource[] {
  const log = typeof history === 'string' ? { type: history, subject: subjectKey } : history;

  return Object.entries(actions).map(([type, { from, to, effect }]) =>
    resource(type, {
      required: [subjectKey],
      onCreate(action, context) {
        for (const subject of action.many(subjectKey)) {
          const status = subject.text('status');
          if (from && !from.includes(status))
            throw invalid({ status: `cannot change from ${status} to ${to}` });

          subject.set({ status: to });
          if (log)
            addHistory(context.db.add(log.type, { [log.subject]: subject, status: to }), action, context);
          effect?.(subject, action, context);
        }
      },
    }),
  );
}

function addHistory(change: Row, action: Row, { user, calendar }: Context): void {
  const details: Values = {
    'changed-at': calendar.now,
    'changed-by': user,
    comment: action.has('comment') ? action.get('comment') : undefined,
  };
  change.set(Object.fromEntries(Object.entries(details).filter(([key]) => change.has(key))));
}
