import type { Maybe } from '../values/presence';

/** Longer than anything that fits in two lines. The patterns below get very slow for some long texts. */
const LONGEST_TEXT = 2000;

/**
 * Removes the marks from Markdown, for places with only a line or two: "**Stop** here\n- call Ann" becomes "Stop here call Ann".
 */
export function markdownText(markdown: Maybe<string>): string {
  return (
    (markdown ?? '')
      .slice(0, LONGEST_TEXT)
      // Keep only the label of a link or a picture.
      .replace(/!?\[([^\]]*)\]\([^)]*\)/g, '$1')
      .replace(/^\s*(?:#{1,6}|>|[-*+]|\d+[.)])\s+/gm, '')
      .replace(/(\*\*|__|~~|`)(\S(?:.*?\S)?)\1/g, '$2')
      // A star or an underscore inside a word or a calculation stays, as in "part_no_7" or "5 * 3".
      .replace(/(^|[^\w*])([*_])(\S(?:[^*_\n]*\S)?)\2(?![\w*])/gm, '$1$3')
      .replace(/\\([!-/:-@[-`{-~])/g, '$1')
      .replace(/\s+/g, ' ')
      .trim()
  );
}
