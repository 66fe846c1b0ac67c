import { capitalize, dasherize, humanize, titleize } from '../text/casing';
import type { Maybe } from '../values/presence';

/**
 * Returns a key of the server, such as a status or a kind, as screens show it. For example, "not_started" becomes "Not Started",
 * and "jobSiteId" becomes "Job Site ID".
 */
export function formatKey(key: Maybe<string>): string {
  return titleize(humanize(dasherize(key ?? ''))).replace(/\bId(s?)\b/g, 'ID$1');
}

/** "job_production_plan - Created" gives "Job production plan: Created". */
export function formatTitle(text: Maybe<string>): string {
  const [subject, event] = (text ?? '').split(' - ');
  return event === undefined ? humanize(subject) : `${humanize(subject)}: ${event}`;
}

/** "TruckerMembership:manager" gives "Trucker (manager)". */
export function formatMembershipRole(role: Maybe<string>): string {
  const [type = '', kind] = (role ?? '').split(':');
  const organization = humanize(dasherize(type.replace('Membership', '')));
  return kind ? `${organization} (${kind})` : organization;
}

/** Returns the part after the last dot of a route's name or a light copy's type. */
export function lastSegment(dottedName: Maybe<string>): string | null {
  return dottedName?.split('.').at(-1) || null;
}

/** "about.release-notes" gives "Release Notes". */
export function titleFromRoute(routeName: string): string {
  return (lastSegment(routeName) ?? '').split('-').map(capitalize).join(' ');
}
