/*
 * Turns any row into one that a colleague has deleted, edited, ended, moved or reassigned,
 * choosing what to change from the row's schema and stored values instead of a list for each type.
 * Every change goes to the demo server as a request through askAsColleague, so the server's rules
 * decide whether it happens. Most changes collect attributes or a relationship and hand them to
 * update, which sends the PATCH and words the result. Undefined means that nothing was changed,
 * whether the server refused or the row had nothing fitting.
 */
import type { Row } from '@demo/database/row';
import type { DemoServer } from '@demo/server/demo-server';
import { askAsColleague } from './colleague';

/** Changes one row as a colleague would. Returns a description, or undefined if the server's rules refuse the change. */
type Change = (row: Row, { demo, kept }: Situation) => Promise<string | undefined>;

interface Situation {
  demo: DemoServer;
  /** The rows that the address names. */
  kept: readonly Row[];
  /** Links that nobody can change. */
  fixed?: RegExp;
}

const DAY = 86_400_000;

const END_STATUS = /cancel|abandon|void|reject|invalid|scrap|declin|closed|complete/;
const END_ACTION_TYPE = /-(cancellation|abandonment|rejection|invalidation|completion|return|unapproval)s$/;
/**
 * Matches "start-at" or a bare "date", but not "created-at", nor "location", as the ending must
 * follow a hyphen or be the whole key.
 */
const TIME_KEY = /^(?!created|updated)(.*-)?(at|on|date)$/;
const END_FLAG_KEY = /cancel|abandon|void|archiv|active|closed|approved|accepted|hold/;
const EDITED_KEY =
  /(^|-)(name|title|notes?|description|comment|body|subject|text|quantity|count|tons|hours)$/;

export const CHANGES = {
  async delete(row, { demo }) {
    const isDone = await askAsColleague(demo, 'DELETE', `${row.type}/${row.id}`);
    return isDone ? 'deleted' : undefined;
  },

  async edit(row, { demo }) {
    // A quantity of 12 becomes 15 and "Pit" becomes "Pit (changed)"; empty texts, nulls and other
    // types are left out.
    const attributes = changedAttributes(row, EDITED_KEY, (value) => {
      if (typeof value === 'number') return value + 3;
      return typeof value === 'string' && value ? `${value} (changed)` : undefined;
    });
    return update(demo, row, { attributes });
  },

  /** By the action that ends it, such as a plan's cancellation; else by its own status or flag. */
  async end(row, { demo }) {
    const { name } = row.schema;

    // Tries the fitting action types in schema order until the server accepts one. The
    // relationship check matters because a longer type name can start with the same words without
    // linking to this row.
    for (const action of demo.db.schema.types) {
      if (
        !action.type.startsWith(name) ||
        !END_ACTION_TYPE.test(action.type) ||
        !action.relationships.has(name)
      )
        continue;

      const relationships = { [name]: { data: identifier(row) } };
      if (await askAsColleague(demo, 'POST', action.type, { type: action.type, relationships }))
        return `given ${action.type}`;
    }

    // The first flag or usable status in stored order decides. If the server refuses that one, no
    // later key is tried.
    for (const [key, value] of Object.entries(row.stored)) {
      if (!row.schema.attributes.has(key)) continue;
      if (typeof value === 'boolean' && END_FLAG_KEY.test(key))
        return update(demo, row, { attributes: { [key]: !value } });

      if (key !== 'status') continue;
      // Takes a status that some row of this type already has, so none is made up.
      const statuses = demo.db.all(row.type).map((other) => other.text(key));
      const next = statuses.find((status) => status !== value && END_STATUS.test(status));
      if (next) return update(demo, row, { attributes: { [key]: next } });
    }

    return undefined;
  },

  /** All its days and times. A plan takes its shifts and crews along. */
  async move(row, { demo }) {
    if (row.type === 'job-production-plans') {
      const type = 'job-production-plan-schedule-changes';
      const isMoved = await askAsColleague(demo, 'POST', type, {
        type,
        attributes: { 'time-kind': 'both', 'offset-seconds': (60 * DAY) / 1000 },
        relationships: { 'job-production-plan': { data: identifier(row) } },
      });
      // A refusal falls through to moving the plan's own times below.
      if (isMoved) return 'moved by 60 days';
    }

    const attributes = changedAttributes(row, TIME_KEY, (value) => {
      const time = typeof value === 'string' ? Date.parse(value) : NaN;
      if (Number.isNaN(time)) return undefined;

      // Day-only values parse as UTC midnight, so "2026-01-10" becomes "2026-03-11", cut back to
      // ten characters.
      const moved = new Date(time + 60 * DAY).toISOString();
      return String(value).length === 10 ? moved.slice(0, 10) : moved;
    });
    return update(demo, row, { attributes });
  },

  /** To another owner: above all away from a record that the address names. */
  async reassign(row, { demo, kept, fixed }) {
    // Leaves out to-many, fixed and empty links, since only a filled single link can go to another
    // owner.
    const links = [...row.schema.relationships.values()].flatMap(({ key, isMany }) => {
      const target =
        isMany || key === 'created-by' || fixed?.test(`${row.type}.${key}`) ? undefined : row.one(key);
      return target ? [{ key, target }] : [];
    });
    const chosen =
      links.find(({ target }) => kept.includes(target)) ??
      links.find(({ target }) => !['brokers', 'users'].includes(target.type)) ??
      links[0];
    if (!chosen) return undefined;

    const { key, target } = chosen;
    // The new owner must not be a row that the address names, or the row could stay on the screen.
    // Without another candidate, nothing is sent.
    const other = demo.db.all(target.type).findLast((each) => each !== target && !kept.includes(each));
    return other && update(demo, row, { relationships: { [key]: { data: identifier(other) } } });
  },
} satisfies Record<string, Change>;

function changedAttributes(
  { stored, schema }: Row,
  keys: RegExp,
  change: (value: unknown) => unknown,
): Record<string, unknown> {
  // Stored values can include links, so the schema check keeps attributes only.
  const changed = Object.entries(stored)
    .filter(([key]) => keys.test(key) && schema.attributes.has(key))
    .map(([key, value]) => [key, change(value)] as const);

  return Object.fromEntries(changed.filter(([, value]) => value !== undefined));
}

async function update(
  demo: DemoServer,
  row: Row,
  { attributes = {}, relationships = {} }: { attributes?: object; relationships?: object },
): Promise<string | undefined> {
  const values = Object.entries({ ...attributes, ...relationships });
  // An empty PATCH could succeed and pass for a change, so none is sent.
  if (values.length === 0) return undefined;

  const document = { ...identifier(row), attributes, relationships };
  const isDone = await askAsColleague(demo, 'PATCH', `${row.type}/${row.id}`, document);
  return isDone ? values.map(([key, value]) => `${key} is now ${describe(value)}`).join(', ') : undefined;
}

function describe(value: unknown): string {
  // Object() lets null and plain values be destructured; they have no data and are shown as JSON.
  const { data } = Object(value) as { data?: { type: string; id: string } };
  return data ? `${data.type}/${data.id}` : JSON.stringify(value);
}

function identifier({ type, id }: Row): { type: string; id: string } {
  return { type, id };
}
