import MarkdownIt from 'markdown-it';
import type { Maybe } from '../values/presence';
import type { ImageOptions } from './outside-images';
import { sanitizeHtml } from './sanitize';

const OPTIONS = { html: true, linkify: true };

const reflowing = new MarkdownIt(OPTIONS);
const lineKeeping = new MarkdownIt({ ...OPTIONS, breaks: true });

interface MarkdownOptions extends ImageOptions {
  /** Shows each line break of the text. Use it for comments and notes. */
  keepLineBreaks?: boolean;
}

/** Turns Markdown into HTML that is safe to show. */
export function renderMarkdown(
  markdown: Maybe<string>,
  { keepLineBreaks, ...images }: MarkdownOptions = {},
): string {
  const html = (keepLineBreaks ? lineKeeping : reflowing).render(markdown ?? '');

  // Markdown writes a column's alignment as a style, which the next step would remove.
  return sanitizeHtml(html.replace(/(<t[hd]) style="text-align:(\w+)"/g, '$1 align="$2"'), images);
}
