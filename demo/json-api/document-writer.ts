/*
 * Turns rows into the body of one JSON:API response. `write` first walks the include paths and
 * notes, for each row it reaches, which relationships were included. Only then does it serialise,
 * because those notes decide whether a relationship carries identifiers or just a link. The fields
 * to send are worked out once per resource type and kept for later rows of that type. `write` does
 * not call `checkIncludes`, and passes silently over include names that a row's type lacks.
 */
import type { Row } from '../database/row';
import type { Context } from '../engine/context';
import { badRequest } from '../engine/refusal';
import type { RuleBook } from '../engine/rule-book';
import { fieldKeyOf, type ResourceType } from '../schema/resource-type';
import { isFieldPath } from './field-path';
import type { Query } from './query';

type IncludeTree = Map<string, IncludeTree>;

interface RequestedFields {
  attributes: string[];
  relationships: Set<string>;
  linkOnly: ReadonlySet<string>;
  metaKeys: string[];
}

/** Writes one response: its rows with what they include, cut to the asked fields. */
export class DocumentWriter {
  readonly #requestedFieldsByType = new Map<ResourceType, RequestedFields>();
  /** Has an entry for every row of the response. */
  readonly #includedKeysByRow = new Map<Row, Set<string>>();

  constructor(
    private readonly query: Query,
    private readonly rules: RuleBook,
    private readonly context: Context,
  ) {}

  checkIncludes(type: string): void {
    const { schema } = this.context.db;
    const family = schema.family(type);

    for (const path of this.query.include) {
      // A path passes if at least one type of the family can follow it to a relationship, so one
      // that ends in a plain attribute is refused. If the family is empty, nothing is checked.
      if (family.length > 0 && !isFieldPath(schema, family, path.split('.'), { toRelationship: true })) {
        throw badRequest(`${type} cannot include "${path}".`, 'include');
      }
    }
  }

  write(data: Row | readonly Row[] | null, meta?: Record<string, unknown>) {
    // Null becomes an empty set, and a row that is listed twice is sent once.
    const primary = new Set([data ?? []].flat());
    this.#addIncluded(primary, includeTree(this.query.include));

    const resources = [...primary].map((row) => this.#resource(row));
    // Rows that are already in `data` are not repeated here, even if an include path leads back to
    // them.
    const included = [...this.#includedKeysByRow.keys()].filter((row) => !primary.has(row));

    return {
      data: Array.isArray(data) ? resources : (resources[0] ?? null),
      ...(included.length > 0 && { included: included.map((row) => this.#resource(row)) }),
      ...(meta && { meta }),
    };
  }

  #addIncluded(rows: ReadonlySet<Row>, tree: IncludeTree): void {
    for (const row of rows)
      if (!this.#includedKeysByRow.has(row)) this.#includedKeysByRow.set(row, new Set());

    // The recursion follows the tree of names, not the rows, so it ends even where rows refer to
    // each other in a circle. For "customer.broker", the first round collects the customers of all
    // the rows, and the next one their brokers.
    for (const [name, subtree] of tree) {
      const relatedRows = new Set<Row>();
      const keys = new Map<ResourceType, string | undefined>();

      for (const row of rows) {
        if (!keys.has(row.schema)) keys.set(row.schema, fieldKeyOf(row.schema, name));
        const key = keys.get(row.schema);
        if (key === undefined || !row.schema.relationships.has(key)) continue;

        this.#includedKeysByRow.get(row)?.add(key);
        for (const related of row.many(key)) relatedRows.add(related);
      }
      this.#addIncluded(relatedRows, subtree);
    }
  }

  #resource(row: Row) {
    const requested = this.#requestedFieldsOf(row.schema);
    const includedKeys = this.#includedKeysByRow.get(row);

    const rules = this.rules.of(row.schema);

    const attributes: Record<string, unknown> = {};
    // A personal rule that gives null or undefined falls back to the row's own value, while false
    // or 0 is sent as it is.
    for (const key of requested.attributes)
      attributes[key] = rules.personal[key]?.(row, this.context) ?? row.get(key);

    const relationships: Record<string, unknown> = {};
    for (const { key, isMany } of row.schema.relationships.values()) {
      if (!requested.relationships.has(key)) continue;
      const isIncluded = includedKeys?.has(key);

      // A to-many has a link in any case, and identifiers only if it was included. A to-one has
      // either an identifier or a link, and being included outweighs both settings that ask for
      // the link.
      if (isMany) relationships[key] = this.#toMany(row, key, isIncluded);
      else if (isIncluded || !(this.query.namesOnlyIncluded || requested.linkOnly.has(key)))
        relationships[key] = { data: identifier(row.one(key)) };
      else relationships[key] = { links: this.#links(row, key) };
    }

    const meta: Record<string, unknown> = { ...(row.get('meta') as object | undefined) };
    for (const key of requested.metaKeys) meta[key] = rules.meta[key]?.(row, this.context) ?? null;

    return {
      type: row.type,
      id: row.id,
      attributes,
      relationships,
      ...(Object.keys(meta).length > 0 && { meta }),
    };
  }

  #toMany(row: Row, key: string, isIncluded = false) {
    return {
      links: this.#links(row, key),
      ...(isIncluded && { data: row.many(key).map(identifier) }),
    };
  }

  #links(row: Row, key: string) {
    return { related: `${this.context.url.origin}/v1/${row.type}/${encodeURIComponent(row.id)}/${key}` };
  }

  #requestedFieldsOf(type: ResourceType): RequestedFields {
    let requested = this.#requestedFieldsByType.get(type);
    if (!requested) {
      // Without a list all fields are sent, but an empty list selects none. A name that fits no
      // field becomes undefined here and selects nothing.
      const fields = this.#listFor(this.query.fields, type)?.map((name) => fieldKeyOf(type, name));
      const isAsked = (key: string) => !fields || fields.includes(key);

      const { meta, all } = this.rules.of(type);
      const askedMeta = this.#listFor(this.query.meta, type) ?? [];
      const defaultMeta = askedMeta.includes('-default')
        ? []
        : all.flatMap((rules) => rules.defaultMeta ?? []);

      requested = {
        attributes: [...type.attributes.keys()].filter(isAsked),
        relationships: new Set([...type.relationships.keys()].filter(isAsked)),
        linkOnly: new Set(all.flatMap((rules) => rules.linkOnly ?? [])),
        metaKeys: [...defaultMeta, ...askedMeta]
          .map((key) => (key in meta ? key : key.replaceAll('-', '_')))
          .filter((key) => key in meta),
      };
      this.#requestedFieldsByType.set(type, requested);
    }
    return requested;
  }

  /** All that the request lists for a type or its bases, however it spells them. */
  #listFor(lists: ReadonlyMap<string, string[]>, type: ResourceType): string[] | undefined {
    const { schema } = this.context.db;
    // A list for a base type also applies to its subtypes. If several lists fit, their entries are
    // joined.
    const matches = [...lists].filter(([name]) =>
      schema.family(schema.findBySpelling(name)?.type ?? name).includes(type),
    );
    return matches.length > 0 ? matches.flatMap(([, list]) => list) : undefined;
  }
}

/**
 * Merges paths with a shared start: "customer.broker" and "customer.contacts" give one `customer`
 * node with two children, so that `#addIncluded` collects the customers once for both.
 */
function includeTree(paths: readonly string[]): IncludeTree {
  const root: IncludeTree = new Map();

  for (const path of paths) {
    let tree = root;
    for (const name of path.split('.')) {
      const subtree: IncludeTree = tree.get(name) ?? new Map();
      tree.set(name, subtree);
      tree = subtree;
    }
  }
  return root;
}

function identifier(row: Row | undefined) {
  return row ? { type: row.type, id: row.id } : null;
}
