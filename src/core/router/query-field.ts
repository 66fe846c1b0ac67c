import { tracked } from '@core/reactive/tracked';
import type { Query } from './destination';
import type { QueryValue } from './link-target';

type QueryType = 'string' | 'number' | 'boolean' | 'list';

export interface QueryParamOptions {
  /** The field's name in the address, when that is not the field's own. */
  as?: string;
  /** A change runs the hooks of the route, and of those below it, again. */
  refreshModel?: boolean;
  /** A change replaces the history entry instead of adding one. */
  replace?: boolean;
  /** How to read it from the address, when the default is null and so cannot tell. Text by default. */
  type?: QueryType;
}

/** The value behind one `@queryParam` of one screen state. */
export class QueryField {
  @tracked accessor value: QueryValue;

  /** When the screen last wrote it, on the router's count. An address older than that must not overwrite it. */
  writtenAt = 0;

  /** The field's name in the address. */
  readonly key: string;
  readonly defaultText: string;

  constructor(
    readonly name: string,
    readonly defaultValue: QueryValue,
    readonly options: QueryParamOptions,
  ) {
    this.value = defaultValue;
    this.key = options.as ?? name;
    this.defaultText = queryText(defaultValue);
  }

  get text(): string {
    return queryText(this.value);
  }

  get isDefault(): boolean {
    return this.text === this.defaultText;
  }

  differsFrom(query: Query): boolean {
    return this.text !== (query[this.key] ?? this.defaultText);
  }

  /** Takes the query's value. One that is missing or unreadable is the default. */
  read(query: Query): void {
    if (!this.differsFrom(query)) return;

    const text = query[this.key];
    const parsed =
      text === undefined ? undefined : parse(text, this.options.type ?? typeOf(this.defaultValue));
    this.value = parsed === undefined ? this.defaultValue : parsed;
  }
}

export function queryText(value: QueryValue): string {
  if (value == null) return '';
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}

/** `query` with the fields' values in it, and without those that are at their defaults. */
export function queryWith(query: Query, fields: readonly QueryField[]): Query {
  const result = { ...query };

  // If a screen and its parent have a parameter of the same name, the changed value wins.
  for (const field of fields.toSorted(
    (a, b) => Number(a.differsFrom(query)) - Number(b.differsFrom(query)),
  )) {
    if (field.isDefault) delete result[field.key];
    else result[field.key] = field.text;
  }
  return result;
}

function typeOf(value: QueryValue): QueryType {
  if (typeof value === 'number') return 'number';
  if (typeof value === 'boolean') return 'boolean';
  return Array.isArray(value) ? 'list' : 'string';
}

function parse(text: string, type: QueryType): QueryValue {
  switch (type) {
    case 'string':
      return text;
    case 'boolean':
      return text === 'true';
    case 'number':
      return text.trim() !== '' && Number.isFinite(Number(text)) ? Number(text) : undefined;
    case 'list':
      return parseList(text);
  }
}

function parseList(text: string): (string | number)[] | undefined {
  try {
    const list: unknown = JSON.parse(text);
    return Array.isArray(list)
      ? list.filter((item) => typeof item === 'string' || typeof item === 'number')
      : undefined;
  } catch {
    return undefined;
  }
}
