import { without } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import type { UiStorage } from '@platform/storage/ui-storage';
import type { PageOption } from './page-option';

const FAVOURITES_LIMIT = 5;

/** Counts how often the user opens each page of one kind of organization in this browser. It also stores the pinned pages. */
export class PageUsage {
  constructor(
    private readonly storage: UiStorage,
    private readonly kind: string,
  ) {}

  /** The favourites, then the pinned pages, as entries of the group "Most Used". */
  mostUsed(pages: readonly PageOption[]): PageOption[] {
    const favourites = Object.entries(this.#counts)
      .filter(([, count]) => count > 1)
      .toSorted(([, a], [, b]) => b - a)
      .slice(0, FAVOURITES_LIMIT)
      .flatMap(([id]) => (this.#list('Rejected').includes(id) ? [] : pages.filter((page) => page.id === id)));
    const pinned = pages.filter((page) => this.#list('Pinned').includes(page.id));

    return uniq([...favourites, ...pinned]).map((page) => ({ ...page, group: 'Most Used' }));
  }

  /** Leaves out pages without a group, because the sidebar has them at the top already. */
  trackUsage({ id, group }: PageOption): void {
    if (group) this.storage.set([this.kind, id], (this.#counts[id] ?? 0) + 1);
  }

  pinOption({ id }: PageOption): void {
    this.storage.set(`${this.kind}Pinned`, uniq([...this.#list('Pinned'), id]));
  }

  removeFromMostUsed({ id }: PageOption): void {
    this.storage.set(`${this.kind}Rejected`, uniq([...this.#list('Rejected'), id]));
    this.storage.set(`${this.kind}Pinned`, without(this.#list('Pinned'), id));
  }

  resetUsage(): void {
    this.storage.set(this.kind, {});
    this.storage.set(`${this.kind}Pinned`, []);
    this.storage.set(`${this.kind}Rejected`, []);
  }

  get #counts(): Record<string, number> {
    return this.storage.get(this.kind) ?? {};
  }

  #list(name: 'Pinned' | 'Rejected'): readonly unknown[] {
    const list = this.storage.get(`${this.kind}${name}`);
    return Array.isArray(list) ? list : [];
  }
}
