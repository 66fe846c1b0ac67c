/**
 * Returns the e-mail addresses of a text. Mail programs copy a recipient as "Ann Lee <ann@lee.com>", or as "Lee, Ann
 * <ann@lee.com>".
 */
export function recipientsIn(text: string): string[] {
  return text
    .replaceAll(/(^|[,;>])(?:[^;<>@]*|[^,;<>]*)<([^<>]*)>/g, ' $2 ')
    .split(/[\s,;]+/)
    .filter(Boolean);
}
