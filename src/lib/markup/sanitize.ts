import createPurifier, { type Config } from 'dompurify';
import { isExternalHref, originOf, safeHref } from '../links/safe-href';
import type { Maybe } from '../values/presence';
import { HIDDEN_IMAGE, type ImageOptions } from './outside-images';

// These could change the page or act in its name. Even a label can: a click on it also clicks the button that it names.
const PAGE_TAGS = ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog', 'label'];
const MEDIA_TAGS = ['video', 'audio', 'source', 'track'];

// Texts from outside must not restyle or cover the page, ask for input, or load any media except images.
const HTML_RULES: Config = {
  USE_PROFILES: { html: true },
  FORBID_TAGS: [...PAGE_TAGS, ...MEDIA_TAGS],
  FORBID_ATTR: ['style', 'class', 'id', 'name', 'popover', 'background', 'srcset'],
  ALLOW_DATA_ATTR: false,
};

/**
 * Makes HTML safe. Pass only the result of this or of `renderMarkdown` to `dangerouslySetInnerHTML`. For an SVG, use an image
 * instead (see `svgDataUrl`), where it cannot run scripts.
 */
export function sanitizeHtml(html: Maybe<string>, { imagesFrom = [] }: ImageOptions = {}): string {
  const purifier = createPurifier(window);
  // In an unsupported browser, the library would return the text unchanged.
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
