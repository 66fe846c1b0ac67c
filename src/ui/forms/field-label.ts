import { decamelize, humanize } from '@lib/text/casing';

/** Removes the "Id" at the end of a name. Users, and the rules that check a field, treat "jobSiteId" and "jobSite" as one. */
export function withoutIdSuffix(name: string): string {
  return name.replace(/Id$/, '');
}

/** Makes a label from the name of a field: "jobSiteId" reads "Job site", and "isActive" reads "Active". */
export function fieldLabel(name: string): string {
  const words = withoutIdSuffix(name).replace(/^is(?=[A-Z])/, '');
  return humanize(decamelize(words.replaceAll('.', '_')));
}
