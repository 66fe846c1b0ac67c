import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { safeHref } from '@lib/links/safe-href';
import { Configuration } from '@platform/configuration/configuration';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Internet } from '@platform/network/internet';
import { isWebAddress, Page } from '@platform/page/page';
import { readLinkTarget } from './read-link-target';

const REDIRECT_HEADER = 'x-amz-website-redirect-location';

/** The target of a short link: a path in this client, or a web address. If it has neither, the user has already read why. */
export interface ShortLinkEnd {
  path?: string;
  outside?: string;
}

/** Follows short links, and addresses that reach the client from outside the page. */
export class UrlOpener extends Service {
  /** Opens the address of a tapped notification. */
  readonly openURLTask = task(this, function* (address: string | null | undefined): Flow {
    if (!address?.trim()) return;

    const router = this.use(Router);
    const hash = /#(.*)/.exec(address)?.[1] ?? '';
    const [, slug, query] = /^\/to\/([^?]+)\??(.*)/.exec(hash) ?? [];
    if (!slug) return router.visit(hash);

    const isDraft = new URLSearchParams(query).get('isDraft') === 'true';
    const { path, outside } = yield* this.resolveShortLink(slug, { isDraft });
    if (outside) this.use(Page).openOutside(outside);

    if (path) router.visit(path);
    else router.transitionTo('now');
  });

  /** Finds the target of a short link. Set `isDraft` for a link in a text, whose target is then checked like any other link. */
  *resolveShortLink(slug: string, { isDraft }: { isDraft: boolean }): Flow<ShortLinkEnd> {
    const { host, shortLinks } = this.use(Configuration);

    try {
      if (!shortLinks) throw new Error('No short-link store is configured');

      const found = yield* fromPromise((signal) => this.#lookUp(shortLinks.storeUrl, slug, signal));
      const target = isDraft ? safeHref(found) : found;
      if (!target) throw new Error(`A link in a text may not lead to ${found}`);

      const reading = readLinkTarget(target, host, shortLinks);
      if (reading.kind === 'inside') return { path: reading.path };
      if (reading.kind === 'outside') return { outside: target };

      if (reading.kind === 'mismatch') {
        this.use(FlashMessages).error("Couldn't follow that link.");
        this.use(ErrorReports).error(`Couldn't follow link ${target} because hosts didn't match`, reading);
      }
    } catch (error) {
      this.use(FlashMessages).error("Couldn't follow that link");
      this.use(ErrorReports).error("Couldn't follow that link: ", error);
    }
    return {};
  }

  async #lookUp(storeUrl: string, slug: string, signal: AbortSignal): Promise<string> {
    const parts = slug.replace(/^u\//, '').split('/');
    if (parts.some((part) => /^(\.|%2e){1,2}$/i.test(part) || part.includes('\\')))
      throw new Error(`${slug} is no short link`);

    const address = `${storeUrl.replace(/\/+$/, '')}/u/${parts.map(encodeURIComponent).join('/')}`;
    const response = await this.use(Internet).fetch(address, {
      headers: { 'Access-Control-Expose-Headers': REDIRECT_HEADER },
      signal,
    });
    if (!response.ok) throw new Error(`${response.status}: ${response.statusText}`);

    // Accept only web addresses. Any other kind could run a script in the client.
    const target = response.headers.get(REDIRECT_HEADER) ?? '';
    if (!isWebAddress(target)) throw new Error(`The link leads to no web address: ${target}`);
    return target;
  }
}
