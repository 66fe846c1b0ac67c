import { isSameValue } from '@core/reactive/is-same-value';
import type { Row } from '@demo/database/row';
import type { Company } from '@demo/engine/company';
import type { DemoServer, LoggedRequest } from '@demo/server/demo-server';
import { freezeTime } from '@testing/platform-app';
import { TEST_TIME } from '@testing/test-time';
import type { Act } from './acts';
import { CHANGES } from './changes';
import { closeAll, openClient } from './clients';
import { askAsColleague } from './colleague';
import { controlNames, take } from './press-act';
import { watchWrites, type Write, type Written } from './written';

const MOST_TEXT = 300;

/** A shift that goes to another trucker gets a tender of its own, and a time card stays with its shift. */
const FIXED = /^(tender-job-schedule-shifts|time-cards)\..*(tender|shift)$/;

/** The changes that a colleague makes between the showing and the press: the same act, or a change of one record. */
export const RIVAL_KINDS = ['same', 'add', ...(Object.keys(CHANGES) as (keyof typeof CHANGES)[])] as const;

export type RivalKind = (typeof RIVAL_KINDS)[number];

interface Press {
  act: Act;
  address: string;
  company: Company;
}

/** The effects of the act while nobody else is at work. Its user was shown these. */
interface Shown {
  written: Written;
  requests: readonly LoggedRequest[];
  /** A record that the act changes. */
  handle: string;
}

/** Returns what is written otherwise than the user was shown, for each kind of change that a colleague makes meanwhile. */
export async function pressAfterChanges(press: Press, kinds: readonly RivalKind[]): Promise<string[]> {
  const shown = await pressAlone(press);
  const faults: string[] = [];

  for (const kind of kinds.filter((each) => each !== 'same' || !press.act.isRepeatable))
    faults.push(...(await pressAfterChange(press, shown, kind)));
  return faults;
}

async function pressAlone(press: Press): Promise<Shown> {
  const { written, requests, missing } = await showAndPress(press);
  if (missing) throw new Error(missing);
  if (written.size === 0) throw new Error(`It writes nothing. Next come: ${controlNames()}`);

  const { subject } = press.act;
  const handle = [...written]
    .flatMap(([each, { links }]) => [each, ...links])
    .find((each) => each.startsWith(`${subject}/`) && !written.get(each)?.isNew);
  if (!handle) throw new Error(`It changes none of the ${subject}, but ${[...written.keys()].join(', ')}`);
  return { written, requests, handle };
}

async function pressAfterChange(press: Press, shown: Shown, kind: RivalKind): Promise<string[]> {
  const { written, theirs, change } = await showAndPress(press, (demo) =>
    changeAsColleague(demo, shown, kind),
  );
  if (!change) return [];

  const faults = faultsOf(written, theirs, shown, kind);
  return faults.length > 0 ? [`${shown.handle}: ${change}`, ...faults.map((fault) => `    ${fault}`)] : [];
}

/** Writing less than was shown is always right. */
function faultsOf(written: Written, theirs: Written, shown: Shown, kind: RivalKind): string[] {
  const newRowsShown = [...shown.written].filter(([, { isNew }]) => isNew);
  const newRowsOfColleague = [...theirs].filter(([, { isNew }]) => isNew);

  return [...written].flatMap(([handle, { values, isNew, links }]): string[] => {
    const text = `${handle} ${JSON.stringify(values) ?? 'deleted'}`.slice(0, MOST_TEXT);

    if (isNew) {
      // A new row's id depends on other new rows, so this finds the row by its type and its links.
      const isLikeIt = ([other, write]: (typeof newRowsShown)[number]) =>
        typeOf(other) === typeOf(handle) && links.every((link) => write.links.includes(link));
      const index = newRowsShown.findIndex(isLikeIt);
      if (index < 0) return [`makes more than was shown: ${text}`];

      newRowsShown.splice(index, 1);
      if (kind === 'same' && newRowsOfColleague.some(isLikeIt)) return [`makes it a second time: ${text}`];
      return kind === 'end' && links.includes(shown.handle) ? [`goes on with what has ended: ${text}`] : [];
    }

    const before = shown.written.get(handle);
    if (!before) return [`changes what was not shown: ${text}`];

    const overruled = Object.keys(theirs.get(handle)?.values ?? {}).filter((key) => values && key in values);
    if (overruled.length > 0) return [`overrules ${overruled.join(', ')}: ${text}`];
    return isSameValue(withoutNewIds(before, shown.written), withoutNewIds({ values }, written))
      ? []
      : [`changes it otherwise: ${text}`];
  });
}

/** Replaces the ids of new rows by their types, because such an id depends on other new rows. */
function withoutNewIds({ values }: Pick<Write, 'values'>, written: Written): unknown {
  const text = JSON.stringify(values ?? null, (_, value: unknown) =>
    typeof value === 'string' && written.get(value)?.isNew ? typeOf(value) : value,
  );
  return JSON.parse(text);
}

async function showAndPress(
  { act, address, company }: Press,
  changeMeanwhile?: (demo: DemoServer) => Promise<string | undefined>,
) {
  freezeTime(TEST_TIME);
  const client = await openClient({ address, company, prepare: act.prepare });
  const { demo } = client;

  try {
    const unseen = await take(act.shown, client);
    if (unseen) throw new Error(unseen);

    const sinceShown = watchWrites(demo);
    const change = await changeMeanwhile?.(demo);
    const theirs = sinceShown();

    const sincePress = watchWrites(demo);
    const askedBefore = new Set(demo.requests);
    const missing = await take(act.pressed, client);
    await client.act(() => demo.finishWork());

    const requests = demo.requests.filter((request) => !askedBefore.has(request));
    return { change, theirs, missing, requests, written: sincePress() };
  } finally {
    closeAll([client]);
  }
}

async function changeAsColleague(
  demo: DemoServer,
  { requests, handle }: Shown,
  kind: RivalKind,
): Promise<string | undefined> {
  if (kind === 'same') {
    for (const { method, address, body } of requests.filter((request) => request.method !== 'GET'))
      await askAsColleague(demo, method, address.slice('/v1/'.length), Object(body).data);
    demo.finishWork();
    return 'a colleague has done the same';
  }

  const row = demo.db.rowAt(handle);
  if (!row) return undefined;
  return kind === 'add' ? addAnother(row, demo) : CHANGES[kind](row, { demo, kept: [], fixed: FIXED });
}

function addAnother(row: Row, { db }: DemoServer): string {
  const values = Object.entries(row.stored).map(([key, value]) => [
    key,
    row.schema.relationships.has(key) ? row.many(key) : value,
  ]);
  return `${db.add(row.type, Object.fromEntries(values)).handle} is another`;
}

const typeOf = (handle: string) => handle.split('/')[0];
