import { DEMO_USERS, type DemoUser } from '@demo/demo-users';
import { PageGuard } from '@session/guards/page-guard';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { createRouteTree } from './create-route-tree';

const tree = createRouteTree();
const pages = tree.nodes.filter((node) => node.leaf === node && node.hasScreen);

/** The first branch, and in it the first organization of each kind, which are those of the demo users. */
const params = {
  branch_id: '1',
  customer_id: '1',
  trucker_id: '1',
  developer_id: '1',
  material_supplier_id: '1',
};

/** A customer's user who manages nobody. */
type Visitor = DemoUser | 'clerk';

async function admittedTo(visitor: Visitor): Promise<Set<string>> {
  const { app } = await startSession({
    as: visitor === 'clerk' ? 'customer' : visitor,
    prepare({ db }) {
      if (visitor === 'clerk')
        for (const row of db.where('customer-memberships', { user: 3 })) row.set({ kind: 'operations' });
    },
  });

  const guard = app.use(PageGuard);
  return new Set(pages.filter((node) => guard.admits({ node, params })).map(({ name }) => name));
}

/** Writes down who may open each page. A page is listed only if its visitors differ from those of the page above it. */
test('who may go where', async () => {
  const visitors: Visitor[] = [...(Object.keys(DEMO_USERS) as DemoUser[]), 'clerk'];
  const admitted = new Map<Visitor, Set<string>>();
  for (const visitor of visitors) admitted.set(visitor, await admittedTo(visitor));

  const whoAt = (name: string) => {
    const those = visitors.filter((visitor) => admitted.get(visitor)?.has(name));
    return those.length === visitors.length ? 'everybody' : those.join(' ');
  };
  const lines = pages.flatMap((node) => {
    const above = node.chain.slice(0, -1).findLast(({ leaf }) => leaf !== node && leaf.hasScreen)?.leaf;
    const who = whoAt(node.name);
    return above && whoAt(above.name) === who ? [] : `${node.name.replace(/\.index$/, '')}: ${who}`;
  });

  await expect(`${lines.toSorted().join('\n')}\n`).toMatchFileSnapshot('./who-may-go-where.txt');
});
