import type { Row } from '@demo/database/row';
import { sortBy } from '@lib/lists/sort-by';
import { roundTo } from '@lib/numbers/arithmetic';
import { milesBetween } from '@platform/maps/geometry';
import { membersOf } from '../people/members';

const ROAD_DETOUR = 1.3;

/** The searches that making a plan takes. Each is a scan, so a seed of thousands shares what they found. */
export class Lookups {
  readonly #found = new Map<string, unknown>();

  /** The customer's people of one title take its job sites in turn. */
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

/** Of the materials with this word in their name; the job's own branch comes first. */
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
