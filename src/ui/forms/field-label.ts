import { decamelize, humanize } from '@lib/text/casing';

/** "jobSiteId" and "jobSite" are one field to the user, and to the rules that check it. */
export function withoutIdSuffix(name: string): string {
  return name.replace(/Id$/, '');
}

/** The label of a field that is given none: "jobSiteId" reads "Job site", and "isActive" reads "Active". */
export function fieldLabel(name: string): string {
  const words = withoutIdSuffix(name).replace(/^is(?=[A-Z])/, '');
  return humanize(decamelize(words.replaceAll('.', '_')));
}
