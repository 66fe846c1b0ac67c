import type { BaseModel } from '@data/records/base-model';
import { uniqBy } from '@lib/lists/uniq';
import { humanize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import type { Option } from '@ui/selects/option';

const SITE_TYPES = ['job-site', 'material-site', 'parking-site'] as const;

/** "7|job-site". Each kind of site has ids of its own, so a select cannot hold the id alone. */
export type StartSiteKey = `${string}|${string}`;

type Site = Pick<BaseModel, 'id' | 'recordSchema'> & { name: Maybe<string> };

export function startSiteKey(site: Site): StartSiteKey;
export function startSiteKey(site: Maybe<Site>): StartSiteKey | null;
export function startSiteKey(site: Maybe<Site>): StartSiteKey | null {
  return site ? `${site.id}|${site.recordSchema.resource}` : null;
}

/** Returns the values to save in a shift. */
export function startSiteValues(key: Maybe<StartSiteKey>) {
  const [id, type] = key?.split('|') ?? [];

  return { startSiteModelName: SITE_TYPES.find((known) => known === type), startSiteId: id };
}

export function startSiteOptions(
  sites: readonly Maybe<Site & { address: Maybe<string> }>[],
): Option<StartSiteKey>[] {
  const options = compact(sites).map((site) => ({
    value: startSiteKey(site),
    label: site.name ?? 'Unnamed site',
    // Two suppliers may each have a "Plant 1".
    description: joinPresent([humanize(site.recordSchema.resource), site.address], ' · '),
  }));

  return uniqBy(options, 'value');
}
