// Nothing exists but what the address names: an organization without data, a plan without materials or shifts.
import type { Row, Rows } from '@demo/database/row';
import { DEMO_USERS } from '@demo/demo-users';
import { atEachWidth } from './at-each-width';
import { crawlOptions } from './crawl-options';
import { tour } from './tour';

/** What a server has before its first organization. */
const BUILT_IN = [
  'application-settings',
  'unit-of-measures',
  'service-types',
  'service-type-unit-of-measures',
];

const LIST_REQUEST = /^\/v1\/[\w-]+(\?|$)/;
const SOMETHING_TO_SEE = '[data-empty-state], form, [data-control], li, tbody tr, dl, .leaflet-container';

tour('empty', {
  groupBy: ({ pattern }) => String(pattern.match(/:\w+/g)),

  prepare({ db }, visits) {
    const user = db.get('users', DEMO_USERS[crawlOptions.user ?? 'admin'].id);

    keepOnly(db, [
      user,
      ...user.many('memberships'),
      ...BUILT_IN.flatMap((type) => db.all(type)),
      ...visits.flatMap(({ rows }) => rows),
    ]);
  },

  async inspect({ page, demo, watcher, open, pictureName }) {
    await open();
    const problems = await atEachWidth(page, pictureName, () => watcher.problems());

    const hasAskedForList = demo.requests.some(
      ({ address }) => LIST_REQUEST.test(address) && !address.includes('filter[user]'),
    );
    const content = page.locator('main, [role="dialog"]').locator(SOMETHING_TO_SEE).filter({ visible: true });
    if (hasAskedForList && (await content.count()) === 0) problems.push('It shows no empty state');

    return problems;
  },
});

/** Removes all but these rows and those that they belong to. */
function keepOnly(db: Rows, rows: readonly Row[]): void {
  const kept = new Set(rows);

  for (const row of kept) {
    for (const { key, isMany } of row.schema.relationships.values()) {
      if (!isMany) for (const parent of row.many(key)) kept.add(parent);
    }
  }

  for (const { type, isAbstract } of db.schema.types) {
    if (!isAbstract) for (const row of db.all(type)) if (!kept.has(row)) row.remove();
  }
}
