import type { Row } from '../database/row';
import type { Context } from '../engine/context';
import { notFound, Refusal } from '../engine/refusal';
import type { RuleBook } from '../engine/rule-book';
import { fieldKeyOf, type Relationship, type ResourceType } from '../schema/resource-type';
import { DocumentWriter } from './document-writer';
import { filterRows } from './filter-rows';
import type { Query } from './query';
import { dataOf, linkageOf, typeOfData, valuesOfData } from './read-resource';
import { documentResponse, emptyResponse } from './responses';
import { sortRows } from './sort-rows';
import { createRow, deleteRow, updateRow } from './write-rows';

/** A request under "/v1/". Each method serves one kind of request that JSON:API defines. */
export class ResourceRequest {
  readonly #type: ResourceType;
  readonly #writer: DocumentWriter;

  constructor(
    private readonly params: Readonly<Record<string, string>>,
    private readonly query: Query,
    private readonly rules: RuleBook,
    private readonly context: Context,
  ) {
    const type = context.db.schema.find(params.type ?? '');
    if (!type) throw notFound(`There is no resource type "${params.type}".`);

    this.#type = type;
    this.#writer = new DocumentWriter(query, rules, context);
  }

  list(): Response {
    return this.#page(this.context.db.all(this.#type.type), this.#type);
  }

  show(): Response {
    return this.#single(this.#row(), this.#type.type);
  }

  related(): Response {
    const row = this.#row();
    const { key, target, isMany } = this.#relationship(row);
    if (!isMany) return this.#single(row.one(key) ?? null, target);

    const rows = row.many(key);
    const { schema } = this.context.db;
    const type = schema.family(target)[0] ?? rows[0]?.schema;
    return type ? this.#page(rows, type, target) : documentResponse({ data: [] });
  }

  create(body: unknown): Response {
    const { db } = this.context;
    const data = dataOf(body);
    const type = typeOfData(data, this.#type, db);

    const row = createRow(type, valuesOfData(data, type, db, this.rules), this.rules, this.context);
    return this.#single(row, type.type, 201);
  }

  update(body: unknown): Response {
    const { db } = this.context;
    const row = this.#row();
    const data = dataOf(body);

    typeOfData(data, row.schema, db);
    if (data.id !== row.id && data.id !== Number(row.id)) {
      throw new Refusal(409, [{ detail: 'The id in the body must be the id in the address.' }]);
    }

    updateRow(row, valuesOfData(data, row.schema, db, this.rules), this.rules, this.context);
    return this.#single(row, row.type);
  }

  relink(body: unknown): Response {
    const row = this.#row();
    const relationship = this.#relationship(row);

    updateRow(
      row,
      { [relationship.key]: linkageOf(body, relationship, this.context.db) },
      this.rules,
      this.context,
    );
    return emptyResponse();
  }

  destroy(): Response {
    deleteRow(this.#row(), this.rules, this.context);
    return emptyResponse();
  }

  #row(): Row {
    const row = this.context.db.find(this.#type.type, this.params.id ?? '');
    if (row && this.#isVisible(row)) return row;
    throw notFound(`The record identified by ${this.params.id} could not be found.`);
  }

  #relationship({ schema }: Row): Relationship {
    const name = this.params.relationship ?? '';
    const relationship = schema.relationships.get(fieldKeyOf(schema, name) ?? name);
    if (!relationship) throw notFound(`${schema.type} has no relationship "${name}".`);
    return relationship;
  }

  #isVisible(row: Row): boolean {
    return this.rules.of(row.schema).all.every(({ isVisible }) => isVisible?.(row, this.context) ?? true);
  }

  #isListed(row: Row): boolean {
    return this.rules.of(row.schema).all.every(({ isListed }) => isListed?.(row, this.context) ?? true);
  }

  #single(row: Row | null, type: string, status?: number): Response {
    this.#writer.checkIncludes(type);
    return documentResponse(this.#writer.write(row), status);
  }

  #page(rows: readonly Row[], type: ResourceType, includesFrom = type.type): Response {
    const { query, rules, context } = this;
    this.#writer.checkIncludes(includesFrom);

    const visible = filterRows(rows, type, rules, context).filter(
      (row) => this.#isVisible(row) && this.#isListed(row),
    );
    const sorted = sortRows(visible, query.sort, type, rules, context);
    const isPaged = !rules.of(type).all.some(({ isUnpaged }) => isUnpaged);
    const page = isPaged ? sorted.slice(query.offset, query.offset + query.limit) : sorted;

    const meta = { 'record-count': visible.length };
    for (const { topMeta } of rules.of(type).all) Object.assign(meta, topMeta?.(context));

    const document = this.#writer.write(page, meta);
    const end = query.offset + page.length;
    if (!query.namesNextPage || end >= visible.length) return documentResponse(document);

    const next = new URL(context.url);
    next.searchParams.set('page[offset]', String(end));
    return documentResponse({ ...document, links: { next: next.href } });
  }
}
