import type { Row } from '@demo/database/row';
import { DEMO_USERS } from '@demo/demo-users';
import type { Company } from '@demo/engine/company';
import type { DemoServer } from '@demo/server/demo-server';
import { uniq } from '@lib/lists/uniq';
import { freezeTime } from '@testing/platform-app';
import { TEST_TIME } from '@testing/test-time';
import { NOTIFICATION_REQUEST, SESSION_REQUEST } from '../session-requests';
import { CHANGES } from './changes';
import { type Client, closeAll, openClient, pass } from './clients';
import { askAsColleague } from './colleague';
import { without } from './read-screen';

type Kind = keyof typeof CHANGES;

export interface Made {
  row: string;
  kind: Kind;
  what: string;
  /** Whether the open screen has since repeated every query that returns the row. */
  isPolled?: boolean;
}

export interface Difference {
  /** The last step of the user on the open screen, such as "after eleven minutes". */
  after: string;
  /** The lines that the open screen shows and a newly opened one does not. */
  onlyOld: string[];
  onlyNew: string[];
}

export const KINDS = Object.keys(CHANGES) as Kind[];

/** The frame also polls for what waits for the user, and for the shift of a driver. */
const OF_THE_FRAME = new RegExp(
  String.raw`^/v1/(${SESSION_REQUEST}|${NOTIFICATION_REQUEST}|tender-job-schedule-shifts\?.*filter\[shift-starts-before\])`,
);
const LIST = /^\/v1\/[\w-]+(\/\d+\/[\w-]+)?(\?|$)/;
const PLAIN_PAGE = '/about';

/** Nobody opens a page at a full minute. */
const OPENED_AT = new Date(TEST_TIME.getTime() + 12_345);

/** Polls load everything anew at every tenth pass or so. */
const MINUTES = 11;

export interface Visited {
  address: string;
  company: Company;
  /** The rows that the address names, which stay as they are. */
  kept: readonly string[];
  /** With each round, other rows are deleted, edited and so on. */
  round?: number;
  /** Only these changes. */
  only?: readonly Made[];
}

/** Opens a screen, lets a colleague change what it shows, and compares it with one that is opened afterwards. */
export async function visitAfterChanges(visited: Visited) {
  const clients: Client[] = [];

  try {
    return await visit(visited, clients);
  } finally {
    closeAll(clients);
  }
}

async function visit({ address, company, kept, only, round = 0 }: Visited, clients: Client[]) {
  freezeTime(OPENED_AT);

  const old = await openClient({ address, company });
  clients.push(old);
  const { demo } = old;

  const keptRows = [...frameOf(demo), ...kept.flatMap((handle) => demo.db.rowAt(handle) ?? [])];
  const responses = await responsesOf(demo);
  const shown = new Set([...responses.values()].flat().filter((row) => !keptRows.includes(row)));
  const made = only ? await makeAgain(only, demo, keptRows) : await changeSome(shown, demo, keptRows, round);
  if (made.length === 0) return { made, differences: [] };

  const asked = new Set(demo.requests);
  await pass(MINUTES, demo);
  const repeatedQueries = new Set(
    demo.requests.filter((request) => !asked.has(request)).map(({ address: again }) => queryOf(again)),
  );
  for (const change of made) {
    const queries = [...responses].filter(([, rows]) => rows.some(({ handle }) => handle === change.row));
    change.isPolled = queries.every(([query]) => repeatedQueries.has(query));
  }

  const fresh = await openClient({ address, company, server: demo });
  clients.push(fresh);

  const differences: Difference[] = [];

  async function compare(after: string) {
    let difference = differenceOf(old, fresh);

    // One screen may be a poll ahead of the other, for up to a minute.
    for (let minute = 0; minute < 2 && difference; minute++) {
      await pass(1, demo);
      difference = differenceOf(old, fresh);
    }
    if (difference) differences.push({ after, ...difference });
  }

  if (made.every(({ isPolled }) => isPolled)) await compare(`after ${MINUTES} minutes`);

  const refresh = [...old.container.querySelectorAll<HTMLElement>('main button')].find((button) =>
    /^(refresh|reload)/i.test(button.ariaLabel ?? button.textContent),
  );
  if (refresh) {
    await old.act(() => refresh.click());
    await compare('after "Refresh"');
  }

  await old.go(PLAIN_PAGE);
  await old.go(address);
  await compare('on coming back to it');

  return { made, differences };
}

function differenceOf(old: Client, fresh: Client): Omit<Difference, 'after'> | undefined {
  const onlyOld = without(old.read(), fresh.read());
  const onlyNew = without(fresh.read(), old.read());
  return onlyOld.length + onlyNew.length > 0 ? { onlyOld, onlyNew } : undefined;
}

/** A poll asks for other values, such as the moment of the last one, and may ask for less besides. */
function queryOf(address: string): string {
  const { pathname, searchParams } = new URL(address, 'https://server.test');
  const filters = [...searchParams.keys()].filter(
    (key) => key.startsWith('filter') && !/updated.at.min|not.id/.test(key),
  );

  return [pathname, ...filters.toSorted()].join(' ');
}

/** Returns the present rows of each list that the screen has requested. */
async function responsesOf(demo: DemoServer): Promise<Map<string, Row[]>> {
  const addresses = demo.requests
    .filter(({ method, status }) => method === 'GET' && status === 200)
    .map(({ address }) => address)
    .filter((address) => LIST.test(address) && !OF_THE_FRAME.test(address));
  const responses = new Map<string, Row[]>();

  for (const address of uniq(addresses)) {
    const response = await askAsColleague(demo, 'GET', encodeURI(address.slice('/v1/'.length)));
    const { data } = Object(response) as { data?: unknown };
    const rows = (Array.isArray(data) ? data : []).flatMap(
      ({ type, id }) => demo.db.rowAt(`${type}/${id}`) ?? [],
    );

    const query = queryOf(address);
    responses.set(query, [...(responses.get(query) ?? []), ...rows]);
  }

  return responses;
}

/** The rows that the frame around the screens shows: the user and the branch. */
function frameOf({ db }: DemoServer): Row[] {
  return [db.get('users', DEMO_USERS.admin.id), db.get('brokers', 1)];
}

/** Makes one change of each kind for each type that has rows. Where a type has few rows, the kinds take turns. */
async function changeSome(
  shown: ReadonlySet<Row>,
  demo: DemoServer,
  kept: readonly Row[],
  round: number,
): Promise<Made[]> {
  const made: Made[] = [];
  const types = uniq([...shown].map(({ type }) => type));

  for (const [turn, shownType] of types.entries()) {
    const unchanged = [...shown]
      .filter(({ type }) => type === shownType)
      .toSorted((a, b) => Number(a.id) - Number(b.id));

    for (const index of KINDS.keys()) {
      const kind = KINDS[(round + turn + index) % KINDS.length] ?? 'edit';

      // The rules may protect the first rows of a list.
      for (const row of unchanged.slice(0, 3)) {
        const { handle } = row;
        const what = await CHANGES[kind](row, { demo, kept });
        if (!what) continue;

        made.push({ row: handle, kind, what });
        unchanged.splice(unchanged.indexOf(row), 1);
        break;
      }
    }
  }

  return made;
}

async function makeAgain(changes: readonly Made[], demo: DemoServer, kept: readonly Row[]): Promise<Made[]> {
  const made: Made[] = [];

  for (const { row: handle, kind } of changes) {
    const row = demo.db.rowAt(handle);
    const what = row && (await CHANGES[kind](row, { demo, kept }));
    if (what) made.push({ row: handle, kind, what });
  }
  return made;
}
