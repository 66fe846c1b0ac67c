import type { ResourceData } from '@core/store/resource-data';

type Entry = ResourceData['relationships'][string];

/** Turns a link to an estimate set into a link to its light copy. An empty link stays empty. */
export function liteReference(entry: Entry): Entry {
  return entry && !Array.isArray(entry) ? { type: 'project-estimate-set-lite', id: entry.id } : entry;
}
