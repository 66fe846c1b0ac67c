import type { LinkTarget } from '@core/router/link-target';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { isObject } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { namedStorage } from '@platform/storage/named-storage';
import { SessionUser } from '@session/user/session-user';
import type { IconName } from '@ui/icons/icon-registry';

class FastMenuStorage extends namedStorage('fast-menu', { shortcuts: [] }) {}

/** A page of one organization. Two with the same title and subtitle are the same. */
export interface Shortcut {
  title: string;
  subtitle: string;
  icon?: IconName;
  link: LinkTarget;
}

interface StoredShortcut extends Omit<Shortcut, 'link'> {
  route: string;
  /** The ids of the route, the outermost first. */
  baseRouteParams: string[];
  query?: LinkTarget['query'];
  /**
   * The user who keeps the shortcut, since others may use the same browser. Shortcuts that an earlier version of the client has
   * stored lack it, and show for everybody.
   */
  userId?: Maybe<string>;
}

const isSame = (a: Pick<Shortcut, 'title' | 'subtitle'>, b: Pick<Shortcut, 'title' | 'subtitle'>) =>
  a.title === b.title && a.subtitle === b.subtitle;

/** The pages that the user keeps in the fast menu, in this browser. */
export class Shortcuts extends Service {
  readonly #storage = this.use(FastMenuStorage);
  readonly #router = this.use(Router);

  get list(): Shortcut[] {
    return this.#own.map(({ route, baseRouteParams, query, title, subtitle, icon }) => {
      const names = this.#paramNamesOf(route) ?? [];
      const params = Object.fromEntries(names.map((name, index) => [name, baseRouteParams[index]]));

      return { title, subtitle, icon, link: { to: route as LinkTarget['to'], params, query } };
    });
  }

  has(shortcut: Shortcut): boolean {
    return this.#own.some((each) => isSame(each, shortcut));
  }

  toggle({ title, subtitle, icon, link }: Shortcut): void {
    const kept = this.#own.find((each) => isSame(each, { title, subtitle }));
    const target = this.#router.resolve(link);
    if (!target && !kept) return;

    const baseRouteParams = Object.values(target?.params ?? {});
    const { to: route, query } = link;
    const added = { title, subtitle, icon, route, baseRouteParams, query, userId: this.#userId };
    this.#storage.set('shortcuts', [
      ...this.#stored.filter((each) => each !== kept),
      ...(kept ? [] : [added]),
    ]);
  }

  get #userId() {
    return this.use(SessionUser).userId;
  }

  get #own(): StoredShortcut[] {
    return this.#stored.filter(({ userId }) => !userId || userId === this.#userId);
  }

  /** Stored text may be damaged, or name a page that no longer exists. */
  get #stored(): StoredShortcut[] {
    const stored = this.#storage.get('shortcuts');

    return Array.isArray(stored) ? stored.filter((each) => this.#isValid(each)) : [];
  }

  #isValid(each: unknown): each is StoredShortcut {
    if (!isObject(each)) return false;
    const {
      title,
      subtitle,
      route,
      baseRouteParams: ids,
      query = {},
    } = each as Partial<Record<string, unknown>>;

    return (
      typeof title === 'string' &&
      typeof subtitle === 'string' &&
      typeof route === 'string' &&
      isObject(query) &&
      Array.isArray(ids) &&
      ids.every((id) => typeof id === 'string' && id !== '') &&
      ids.length === this.#paramNamesOf(route)?.length
    );
  }

  #paramNamesOf(route: string) {
    const { tree } = this.#router;
    return tree.has(route) && this.#router.hasScreen(route) ? tree.find(route)?.paramNames : undefined;
  }
}
