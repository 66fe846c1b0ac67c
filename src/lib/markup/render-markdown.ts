import MarkdownIt from 'markdown-it';
import type { Maybe } from '../values/presence';
import { sanitizeHtml } from './sanitize';

const OPTIONS = { html: true, linkify: true };

const reflowing = new MarkdownIt(OPTIONS);
const lineKeeping = new MarkdownIt({ ...OPTIONS, breaks: true });

/** Sanitised HTML. `keepLineBreaks` suits what people type into a plain box, such as comments and notes. */
export function renderMarkdown(markdown: Maybe<string>, { keepLineBreaks = false } = {}): string {
  const html = (keepLineBreaks ? lineKeeping : reflowing).render(markdown ?? '');

  // A table column's alignment comes as a style, which the sanitiser would take away.
  return sanitizeHtml(html.replace(/(<t[hd]) style="text-align:(\w+)"/g, '$1 align="$2"'));
}
