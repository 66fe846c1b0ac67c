import type { ResourceData } from '@core/store/resource-data';

type Entry = ResourceData['relationships'][string];

/** Turns a reference to an estimate set into one to its light copy. An empty one stays as it is. */
export function liteReference(entry: Entry): Entry {
  return entry && !Array.isArray(entry) ? { type: 'project-estimate-set-lite', id: entry.id } : entry;
}
