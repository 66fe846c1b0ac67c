import MarkdownIt from 'markdown-it';
import type { Maybe } from '../values/presence';
import type { ImageOptions } from './outside-images';
import { sanitizeHtml } from './sanitize';

const OPTIONS = { html: true, linkify: true };

const reflowing = new MarkdownIt(OPTIONS);
const lineKeeping = new MarkdownIt({ ...OPTIONS, breaks: true });

interface MarkdownOptions extends ImageOptions {
  /** Suits what people type into a plain box, such as comments and notes. */
  keepLineBreaks?: boolean;
}

/** Sanitised HTML. */
export function renderMarkdown(
  markdown: Maybe<string>,
  { keepLineBreaks, ...images }: MarkdownOptions = {},
): string {
  const html = (keepLineBreaks ? lineKeeping : reflowing).render(markdown ?? '');

  // A table column's alignment comes as a style, which the sanitiser would take away.
  return sanitizeHtml(html.replace(/(<t[hd]) style="text-align:(\w+)"/g, '$1 align="$2"'), images);
}
