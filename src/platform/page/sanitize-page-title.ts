/** Removes the characters that a phone does not accept in the name of a print job. */
export function sanitizePageTitle(title: string): string {
  return title.replaceAll(/[^A-Za-z0-9. -]/g, '_').trim();
}
