import type { Row } from '@demo/database/row';
import { sortBy } from '@lib/lists/sort-by';
import { roundTo } from '@lib/numbers/arithmetic';
import { milesBetween } from '@platform/maps/geometry';
import { membersOf } from '../people/members';

const ROAD_DETOUR = 1.3;

/** Finds what a new plan needs, and remembers it. Each search reads a whole table, which would take long for thousands of plans. */
export class Lookups {
  readonly #found = new Map<string, unknown>();

  /** Returns a person with this title for the job site. The customer's people take the sites in turn. */
  personFor(jobSite: Row, title: string): Row | undefined {
    const customer = jobSite.one('customer');
    const people = customer
      ? this.#once(`${customer.handle} ${title}`, () => membersOf(customer, title))
      : [];

    return people[(Number(jobSite.id) - 1) % people.length];
  }

  sourceFor(jobSite: Row, word: string) {
    return this.#once(`${jobSite.handle} ${word}`, () => nearestSource(jobSite, word));
  }

  #once<T>(key: string, find: () => T): T {
    if (!this.#found.has(key)) this.#found.set(key, find());

    return this.#found.get(key) as T;
  }
}

/** Finds the nearest site for a material that has this word in its name. Sites of the job's own branch come first. */
function nearestSource(jobSite: Row, word: string) {
  const sources = jobSite.db
    .all('material-types')
    .filter((type) => type.text('name').includes(word))
    .flatMap((type) =>
      [...type.many('supply-material-sites'), ...type.many('dump-material-sites')].map((site) => ({
        type,
        site,
        miles: roadMilesBetween(jobSite, site),
      })),
    );

  const [nearest] = sortBy(
    sources,
    ({ site }) => site.one('material-supplier.broker') !== jobSite.one('broker'),
    'miles',
  );
  if (!nearest) throw new Error(`No site supplies or takes "${word}"`);

  return nearest;
}

function roadMilesBetween(from: Row, to: Row): number {
  const placeOf = (site: Row) => ({
    lat: site.number('address-latitude'),
    lng: site.number('address-longitude'),
  });

  return roundTo(milesBetween(placeOf(from), placeOf(to)) * ROAD_DETOUR, 1);
}
