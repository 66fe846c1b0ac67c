import { tracked } from '@core/reactive/tracked';
import type { Query } from './destination';
import type { QueryValue } from './link-target';

type QueryType = 'string' | 'number' | 'boolean' | 'list';

export interface QueryParamOptions {
  /** The parameter's name in the address, if it differs from the field's name. */
  as?: string;
  /** When the value changes, the hooks of this route and of those below it run again. */
  refreshModel?: boolean;
  /** When the value changes, this replaces the history entry instead of adding one. */
  replace?: boolean;
  /** The value's type in the address. Needed if the default is null, which does not tell the type. Otherwise text. */
  type?: QueryType;
}

/** The value of one `@queryParam` field of a screen. */
export class QueryField {
  @tracked accessor value: QueryValue;

  /**
   * Whether the value was the default when it was set. Example: on Monday, a list showed that day as today. On Tuesday, a link back to
   * the list leaves the day out, so the list shows Tuesday.
   */
  @tracked accessor isDefault = true;

  /** The router's count when the screen last set the value. An address from before that must not overwrite it. */
  writtenAt = 0;

  /** The field's name in the address. */
  readonly key: string;

  constructor(
    readonly name: string,
    /** A function if the default changes, such as today's date. */
    private readonly usual: QueryValue | (() => QueryValue),
    readonly options: QueryParamOptions,
  ) {
    this.value = this.defaultValue;
    this.key = options.as ?? name;
  }

  get defaultValue(): QueryValue {
    return typeof this.usual === 'function' ? this.usual() : this.usual;
  }

  get defaultText(): string {
    return queryText(this.defaultValue);
  }

  get text(): string {
    return queryText(this.value);
  }

  differsFrom(query: Query): boolean {
    return this.text !== (query[this.key] ?? this.defaultText);
  }

  write(value: QueryValue): void {
    this.value = value;
    this.isDefault = this.text === this.defaultText;
  }

  /** Reads the value from the address's query. If it is missing or unreadable, the field takes its default. */
  read(query: Query): void {
    if (!this.differsFrom(query)) return this.write(this.value);

    const text = query[this.key];
    const parsed =
      text === undefined ? undefined : parse(text, this.options.type ?? typeOf(this.defaultValue));
    this.write(parsed === undefined ? this.defaultValue : parsed);
  }
}

export function queryText(value: QueryValue): string {
  if (value == null) return '';
  return typeof value === 'object' ? JSON.stringify(value) : String(value);
}

/** Returns `query` with the fields' values. A value that equals its default is left out. */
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
