import createPurifier, { type Config } from 'dompurify';
import { isExternalHref, originOf, safeHref } from '../links/safe-href';
import type { Maybe } from '../values/presence';
import { HIDDEN_IMAGE, type ImageOptions } from './outside-images';

// A click on a label is one on the control that it names, which may be any button of the page.
const PAGE_TAGS = ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog', 'label'];
const MEDIA_TAGS = ['video', 'audio', 'source', 'track'];

// Outside text may not restyle the page, cover it, ask for input in its name, or load media other than an image.
const HTML_RULES: Config = {
  USE_PROFILES: { html: true },
  FORBID_TAGS: [...PAGE_TAGS, ...MEDIA_TAGS],
  FORBID_ATTR: ['style', 'class', 'id', 'name', 'popover', 'background', 'srcset'],
  ALLOW_DATA_ATTR: false,
};

/**
 * The only source of text for `dangerouslySetInnerHTML`, with `renderMarkdown`. An SVG is shown as an image, where it can run
 * and load nothing: see `svgDataUrl`.
 */
export function sanitizeHtml(html: Maybe<string>, { imagesFrom = [] }: ImageOptions = {}): string {
  const purifier = createPurifier(window);
  // In an unsupported browser, the purifier would return its input unchanged.
  if (!html || !purifier.isSupported) return '';

  purifier.addHook('afterSanitizeAttributes', (element) => {
    checkLink(element);
    if (element.localName === 'img' && imagesFrom !== 'anywhere') hideUnlessFrom(imagesFrom, element);
  });
  return purifier.sanitize(html, HTML_RULES);
}

function checkLink(element: Element): void {
  if (!element.hasAttribute('href')) return;

  const href = safeHref(element.getAttribute('href'));
  if (!href) {
    element.removeAttribute('href');
    return;
  }

  element.setAttribute('href', href);
  if (isExternalHref(href)) {
    element.setAttribute('target', '_blank');
    element.setAttribute('rel', 'noopener noreferrer');
  }
}

/** Removes an image from another origin, and keeps its alternative text. */
function hideUnlessFrom(origins: readonly string[], image: Element): void {
  const address = image.getAttribute('src') ?? '';
  if (!isExternalHref(address) || origins.includes(originOf(address) ?? '')) return;

  image.removeAttribute('src');
  image.setAttribute(HIDDEN_IMAGE, '');
}
