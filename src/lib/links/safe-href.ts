import type { Maybe } from '../values/presence';

const SAFE_PROTOCOLS = new Set(['http:', 'https:', 'mailto:', 'tel:']);

/** Stand in for the page, so that a relative address can be parsed. "https:host" is relative only on the first. */
const ANY_PAGES = ['https://page.invalid', 'http://page.invalid'] as const;

/**
 * The address if it may go into an `href` (web, mail, phone or relative), else undefined. A link that would ask the
 * assistant comes back as one that only fills the question's field.
 */
export function safeHref(address: Maybe<string>): string | undefined {
  const href = address?.trim();
  const url = href ? parse(href) : undefined;

  return href && url && SAFE_PROTOCOLS.has(url.protocol) ? withoutAsking(href, url) : undefined;
}

/** For an address that a user typed: a bare host name gains "//", and an unsafe address gives undefined. */
export function completeHref(typed: Maybe<string>): string | undefined {
  const address = typed?.trim();
  if (!address) return undefined;

  const hasPort = /^(localhost|[\w-]+(\.[\w-]+)+):\d+([/?#]|$)/.test(address);
  const isComplete = /^[/#]/.test(address) || (!hasPort && /^[a-z][a-z\d+.\s-]*:/i.test(address));
  return safeHref(isComplete ? address : `//${address}`);
}

/** Whether following the address leaves this application for another web site. */
export function isExternalHref(href: string): boolean {
  return ANY_PAGES.some((page) => {
    const url = parse(href, page);
    return !!url?.protocol.startsWith('http') && url?.origin !== page;
  });
}

/** The origin of a complete address. */
export function originOf(address: string): string | undefined {
  return parse(address)?.origin;
}

/**
 * The route `hey-brivo` asks at once, and nobody may ask in the reader's name by a link in a text. A short link says only
 * later where it leads, so it carries the mark along.
 */
function withoutAsking(href: string, { pathname, hash }: URL): string | undefined {
  const [path = '', ...search] = hash.replace(/^[#/]+/, '').split('?');
  // The client would decode the rest, and follow it wherever it leads. So would its web server: see docs/deployment.md.
  if (path.startsWith('%23') || pathname.startsWith('/%23')) return undefined;

  const parts = path.split('/').filter(Boolean);
  if (parts[0] !== 'hey-brivo' && parts[0] !== 'to') return href;

  const query = new URLSearchParams(search.join('?'));
  query.set('isDraft', 'true');
  return `${href.slice(0, href.indexOf('#'))}#/${parts.join('/')}?${query}`;
}

// The browser's own parser decides: it sees through tabs, line breaks and control characters.
function parse(href: string, page: string = ANY_PAGES[0]): URL | undefined {
  try {
    return new URL(href, page);
  } catch {
    return undefined;
  }
}
