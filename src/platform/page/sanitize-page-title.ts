/** A title that a phone accepts as the name of a print job. */
export function sanitizePageTitle(title: string): string {
  return title.replaceAll(/[^A-Za-z0-9. -]/g, '_').trim();
}
