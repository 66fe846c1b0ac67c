import type { QueryValue } from '@core/router/link-target';
import { QueryField } from '@core/router/query-field';
import type { Route } from '@core/router/route';
import type { RouteName } from '@core/router/route-name';
import type { Router } from '@core/router/router';
import { Screen, type ScreenClass } from '@core/router/screen';
import type { RouteNode } from '@core/router/tree/route-node';
import { uniq } from '@lib/lists/uniq';
import { dasherize } from '@lib/text/casing';
import { compact, isBlank } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { Filter } from './filter';

type FilterTable = Readonly<Record<string, Filter>>;

function keyOf(
  name: string,
  { as = dasherize(name), searchAs = as }: Filter,
  isSearchScreen: boolean,
): string {
  return isSearchScreen ? searchAs : as;
}

/** The state of a filtered list. The search screen beside it has its own instance of the same class. */
export class FilteredScreen<R extends Route = Route> extends Screen<R> {
  constructor(
    router: Router,
    node: RouteNode,
    readonly filters: FilterTable,
  ) {
    super(router, node);

    for (const [name, filter] of Object.entries(filters)) {
      const options = {
        as: keyOf(name, filter, this.isSearchScreen),
        refreshModel: !this.isSearchScreen && !filter.isLocal,
        replace: true,
      };
      const initial = (this.isSearchScreen ? filter.searchDefault : undefined) ?? this.#usualValueOf(filter);
      this.queryFields.set(name, new QueryField(name, initial, options));

      Object.defineProperty(this, name, {
        get: () => this.filterValue(name),
        set: (value: string) => {
          this.changeParam(name, value);
        },
      });
    }
  }

  /** The client may stay open for days. So today is read again at each visit. */
  #usualValueOf({ startsAtToday, default: usual = '' }: Filter): string | (() => string) {
    if (startsAtToday) return () => this.use(NavHierarchy).today;
    return typeof usual === 'function' ? () => usual(this) : usual;
  }

  get isSearchScreen(): boolean {
    return this.routeName.endsWith('.search');
  }

  get indexRouteName(): RouteName {
    return this.routeName.replace(/\.(index|search)$/, '') as RouteName;
  }

  /** Undefined if the list has no search screen. */
  get searchRouteName(): RouteName | undefined {
    const name = `${this.indexRouteName}.search`;
    return this.router.tree.has(name) ? name : undefined;
  }

  /** The names of the filters that a user sees, in their declared order. */
  get searchParams(): string[] {
    const companions = Object.values(this.filters).map(({ companion }) => companion);

    return this.#countedNames.filter((name) => !companions.includes(name) && !this.#isLeftToBar(name));
  }

  /** The filters for the server: `filter: { customer: id, ...this.screen.filter }`. */
  get filter(): Record<string, unknown> {
    const entries = Object.entries(this.filters).flatMap(([name, filter]): [string, unknown][] => {
      const value = this.filterValue(name);
      if (filter.sentAs === false || isBlank(value) || value === filter.allValue) return [];

      return [[filter.sentAs ?? name, filter.toServer ? filter.toServer(value) : value]];
    });

    return Object.fromEntries(entries);
  }

  /** Whether filters restrict the rows that show now. A new value counts only after its list has loaded. */
  get isFiltered(): boolean {
    const query = this.router.current?.query ?? {};

    return this.#countedNames.some((name) => {
      const { key, defaultText } = this.#field(name);
      return !this.filters[name]?.isStanding && (query[key] ?? defaultText) !== defaultText;
    });
  }

  /** Whether no filter restricts the rows that show now, not even one that does so by default. An empty list then has no rows at all. */
  get showsAll(): boolean {
    const query = this.router.current?.query ?? {};

    return this.#countedNames.every((name) => {
      const { key, defaultText } = this.#field(name);
      const value = query[key] ?? defaultText;
      return isBlank(value) || value === this.filters[name]?.allValue;
    });
  }

  filterValue(name: string): string {
    return this.#field(name).text;
  }

  isChanged(name: string): boolean {
    return this.#withCompanion(name).some((each) => !this.#field(each).isDefault);
  }

  /** Whether this filter hides rows, even if it does so by default. */
  isRestricting(name: string): boolean {
    return this.#withCompanion(name).some((each) => {
      const value = this.filterValue(each);
      return !isBlank(value) && value !== this.filters[each]?.allValue;
    });
  }

  /** If a filter restricts by default, clearing it writes "all" into the address. Otherwise, the default would apply again. */
  changeParam(name: string, value: string | null): void {
    const filter = this.filters[name];
    const cleared = (filter?.default && filter.allValue) ?? '';

    this.router.writeQueryField(this.#field(name), value || cleared);
  }

  /** Resets the filter on the list and on its search screen, so that the next search starts with what the list shows. */
  resetFilter(name: string): void {
    for (const screen of this.#pair) screen.resetQuery(...this.#withCompanion(name));
  }

  readonly reset = (): void => {
    const names = Object.keys(this.filters).filter((name) => !this.filters[name]?.isStanding);

    for (const screen of this.#pair) screen.resetQuery(...names);
  };

  /** Applies the search screen's values to the list. */
  readonly search = (): void => {
    this.transitionTo(this.indexRouteName, { query: this.counterpartQuery });
  };

  /** The query with which a list opens its search screen, or a search screen its list. */
  get counterpartQuery(): Record<string, QueryValue> {
    const fields = [...this.queryFields.values()].filter(({ name }) => !this.#isLeftToBar(name));

    return Object.fromEntries(
      fields.map(({ name, key, value }) => {
        const filter = this.filters[name];
        return [filter ? keyOf(name, filter, !this.isSearchScreen) : key, value];
      }),
    );
  }

  #isLeftToBar(name: string): boolean {
    return this.isSearchScreen && this.filters[name]?.isBarOnly === true;
  }

  get #countedNames(): string[] {
    return Object.keys(this.filters).filter(
      (name) => !name.endsWith('Label') && !this.filters[name]?.isIgnored,
    );
  }

  /** This screen state and its counterpart: the search screen of a list, or the list of a search screen if it was shown. */
  get #pair(): Screen[] {
    const { searchRouteName, node } = this;
    const Class = this.constructor as ScreenClass;

    if (!this.isSearchScreen)
      return searchRouteName ? [this, this.screenFor(searchRouteName, Class)] : [this];

    // The parent may be a layout with another kind of state.
    const lists = uniq(compact([node.parent, node.parent?.leaf])).flatMap(
      (each) => this.router.slotOf(each).screen ?? [],
    );

    return [this, ...lists.filter((screen) => screen instanceof Class)];
  }

  #withCompanion(name: string): string[] {
    const companion = this.filters[name]?.companion;
    return companion ? [name, companion] : [name];
  }

  #field(name: string): QueryField {
    const field = this.queryFields.get(name);
    if (!field) throw new Error(`${this.routeName} has no filter "${name}"`);
    return field;
  }
}

type FilteredScreenClass<Table> = new <R extends Route = Route>(
  router: Router,
  node: RouteNode,
) => FilteredScreen<R> & { -readonly [Name in keyof Table]: string };

/**
 * The base class of a list's screen state. Each filter is also a property: `class JobSitesScreen extends filteredScreen({ q:
 * filters.search() }) {}`.
 */
export function filteredScreen<Table extends FilterTable>(table: Table): FilteredScreenClass<Table> {
  return class extends FilteredScreen {
    constructor(router: Router, node: RouteNode) {
      super(router, node, table);
    }
  } as FilteredScreenClass<Table>;
}
