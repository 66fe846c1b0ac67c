import type { Maybe } from '../values/presence';

export function capitalize(text: Maybe<string>): string {
  return text ? text.charAt(0).toUpperCase() + text.slice(1) : '';
}

/** "jobSiteId" gives "job_site_id". */
export function decamelize(text: string): string {
  return text.replace(/([a-z\d])([A-Z])/g, '$1_$2').toLowerCase();
}

/** "jobSiteId" and "job_site_id" give "job-site-id". */
export function dasherize(text: string): string {
  return decamelize(text).replace(/[ _]/g, '-');
}

/** "jobSiteId" and "job-site-id" give "job_site_id". */
export function underscore(text: string): string {
  return decamelize(text).replace(/[ -]/g, '_');
}

/** "job-site-id" and "job_site_id" give "jobSiteId". */
export function camelize(text: string): string {
  const joined = text.replace(/[-_ ]+(.?)/g, (_, letter: string) => letter.toUpperCase());
  return joined.charAt(0).toLowerCase() + joined.slice(1);
}

/** "job-site" gives "JobSite", the server's name for a type. */
export function classify(text: string): string {
  return capitalize(camelize(text));
}

/** "JOB_SITE-name" gives "Job site name". */
export function humanize(text: Maybe<string>): string {
  return capitalize(text?.toLowerCase().replace(/[_-]+/g, ' '));
}

/** "on-site/off site" gives "On-Site/Off Site". */
export function titleize(text: Maybe<string>): string {
  return (text ?? '').toLowerCase().replace(/(?<=^|[\s/-])\S/g, (letter) => letter.toUpperCase());
}
