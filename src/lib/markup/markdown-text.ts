import type { Maybe } from '../values/presence';

/** More than a few lines hold. Some texts take the expressions below the square of their length. */
const LONGEST_TEXT = 2000;

/** Markdown in plain words, for a place of a line or two: "**Stop** here\n- call Ann" gives "Stop here call Ann". */
export function markdownText(markdown: Maybe<string>): string {
  return (
    (markdown ?? '')
      .slice(0, LONGEST_TEXT)
      // Links and pictures leave their label.
      .replace(/!?\[([^\]]*)\]\([^)]*\)/g, '$1')
      .replace(/^\s*(?:#{1,6}|>|[-*+]|\d+[.)])\s+/gm, '')
      .replace(/(\*\*|__|~~|`)(\S(?:.*?\S)?)\1/g, '$2')
      // A star or a line within a word or a sum, as in "part_no_7" or "5 * 3", is no mark.
      .replace(/(^|[^\w*])([*_])(\S(?:[^*_\n]*\S)?)\2(?![\w*])/gm, '$1$3')
      .replace(/\\([!-/:-@[-`{-~])/g, '$1')
      .replace(/\s+/g, ' ')
      .trim()
  );
}
