/** `jobSite` becomes `job-site`. A leading underscore marks a private name, and is left out. */
export function dasherized(name: string): string {
  return name
    .replace(/^_/, '')
    .replace(/([a-z\d])([A-Z])/g, '$1-$2')
    .replace(/[ _]/g, '-')
    .toLowerCase();
}

/** Words at the end of a type's name that have an irregular plural. */
const IRREGULAR_PLURALS = [
  ['matrix', 'matrices'],
  ['criteria', 'criteria'],
  ['paid', 'paid'],
  ['sy', 'sys'],
  ['dy', 'dys'],
  ['cy', 'cys'],
] as const;

/**
 * Returns the server's type for a record type: `job-site` and `shifts.list.job-site` become `job-sites`. Nearly all of the
 * server's plurals are regular ("equipments", "cost-indexes"). A name that is already plural stays as it is.
 */
export function wireTypeOf(name: string): string {
  const resource = name.slice(name.lastIndexOf('.') + 1);

  for (const [singular, plural] of IRREGULAR_PLURALS)
    if (resource.endsWith(singular)) return resource.slice(0, -singular.length) + plural;

  if (resource.endsWith('sis')) return `${resource.slice(0, -2)}es`;
  if (/(ss|us|x|ch|sh)$/.test(resource)) return `${resource}es`;
  if (/[^aeiou-]y$/.test(resource)) return `${resource.slice(0, -1)}ies`;
  return resource.endsWith('s') ? resource : `${resource}s`;
}

/** The reverse of `wireTypeOf`, by spelling alone. For declared types, use the catalog. */
export function singularOf(wireType: string): string {
  for (const [singular, plural] of IRREGULAR_PLURALS)
    if (wireType.endsWith(plural)) return wireType.slice(0, -plural.length) + singular;

  if (wireType.endsWith('ies')) return `${wireType.slice(0, -3)}y`;
  if (/(ss|us|x|ch|sh)es$/.test(wireType)) return wireType.slice(0, -2);
  return wireType.replace(/(?<![su])s$/, '');
}
