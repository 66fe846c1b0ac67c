import type { Maybe } from '../values/presence';

const SAFE_PROTOCOLS = new Set(['http:', 'https:', 'mailto:', 'tel:']);

/** Made-up pages, needed to parse a relative address. "https:host" is relative only on the first one. */
const ANY_PAGES = ['https://page.invalid', 'http://page.invalid'] as const;

/** Matches "/%23/plans", which stands for "/#/plans", but not "/%234711.pdf", a file on another site whose name begins with "#". */
const ENCODED_ROUTE = /^\/%23(\/|%2[35f]|hey-brivo|to\/)/i;

/**
 * Returns the address if a link may use it: a web, mail or phone address, or a relative one. Otherwise undefined. If the link
 * would send a question to the assistant, the result only writes the question into the field.
 */
export function safeHref(address: Maybe<string>): string | undefined {
  // In the app on an iPhone, "//example.com" would get the app's own protocol, and lead nowhere.
  return checkedHref(address)?.replace(/^\/\//, 'https://');
}

function checkedHref(address: Maybe<string>): string | undefined {
  const href = address?.trim();
  const url = href ? parse(href) : undefined;

  return href && url && SAFE_PROTOCOLS.has(url.protocol) ? withoutAsking(href, url) : undefined;
}

/** Completes an address that a user typed. "example.com" becomes "//example.com". An unsafe address returns undefined. */
export function completeHref(typed: Maybe<string>): string | undefined {
  const address = typed?.trim();
  if (!address) return undefined;

  const hasPort = /^(localhost|[\w-]+(\.[\w-]+)+):\d+([/?#]|$)/.test(address);
  const isComplete = /^[/#]/.test(address) || (!hasPort && /^[a-z][a-z\d+.\s-]*:/i.test(address));
  return checkedHref(isComplete ? address : `//${address}`);
}

/** Whether the address leads to another web site. */
export function isExternalHref(href: string): boolean {
  return ANY_PAGES.some((page) => {
    const url = parse(href, page);
    return !!url?.protocol.startsWith('http') && url?.origin !== page;
  });
}

/** Returns the origin of a complete address: "https://example.com/a" gives "https://example.com". */
export function originOf(address: string): string | undefined {
  return parse(address)?.origin;
}

/**
 * The route `hey-brivo` sends its question at once. A link in a text must not do that in the reader's name, so this only fills in
 * the question. A short link can lead there, too, so it gets the same mark.
 */
function withoutAsking(href: string, { pathname, hash }: URL): string | undefined {
  const [path = '', ...search] = hash.replace(/^[#/]+/, '').split('?');
  // The client would decode the rest of the address and open it. So would its web server: see docs/deployment.md.
  if (path.startsWith('%23') || ENCODED_ROUTE.test(pathname)) return undefined;

  const parts = path.split('/').filter(Boolean);
  if (parts[0] !== 'hey-brivo' && parts[0] !== 'to') return href;

  const query = new URLSearchParams(search.join('?'));
  query.set('isDraft', 'true');
  return `${href.slice(0, href.indexOf('#'))}#/${parts.join('/')}?${query}`;
}

// Use the browser's own parser. It finds the real address behind tabs, line breaks and control characters.
function parse(href: string, page: string = ANY_PAGES[0]): URL | undefined {
  try {
    return new URL(href, page);
  } catch {
    return undefined;
  }
}
