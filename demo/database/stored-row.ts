import type { Relationship, ResourceType } from '../schema/resource-type';
import { linkedRows, linkTo } from './links';
import type { Row, RowHost, Values } from './row';
import type { Stored } from './table';

export class StoredRow implements Row {
  readonly type: string;
  readonly handle: string;

  constructor(
    readonly db: RowHost,
    readonly schema: ResourceType,
    readonly id: string,
  ) {
    this.type = schema.type;
    this.handle = `${schema.type}/${id}`;
  }

  get reference(): string {
    const className = this.schema.name.replaceAll(/(?:^|-)(\w)/g, (_, first: string) => first.toUpperCase());
    return `${className}|${this.id}`;
  }

  get stored(): Stored {
    return this.db.tables.of(this.type).rows.get(this.id) ?? {};
  }

  is(type: string): boolean {
    return this.schema.lineage.includes(type) || this.schema.abstractTypes.has(type);
  }

  has(key: string): boolean {
    return this.schema.attributes.has(key) || this.schema.relationships.has(key);
  }

  get(key: string): unknown {
    if (isServerOnly(key)) return this.stored[key];

    const attribute = this.schema.attributes.get(key);
    if (!attribute) throw new Error(`"${this.type}" has no attribute "${key}"`);

    const compute = this.db.computed(this.schema, key);
    if (compute) return compute(this) ?? null;

    const value = this.stored[key];
    return value === undefined ? attribute.blank : value;
  }

  text(key: string): string {
    const value = this.get(key);
    return typeof value === 'string' || typeof value === 'number' ? String(value) : '';
  }

  number(key: string): number {
    return Number(this.get(key) ?? 0);
  }

  flag(key: string): boolean {
    return this.get(key) === true;
  }

  one(path: string): Row | undefined {
    return this.many(path)[0];
  }

  many(path: string): Row[] {
    const dot = path.indexOf('.');
    if (dot !== -1) {
      const rest = path.slice(dot + 1);
      return [...new Set(this.many(path.slice(0, dot)).flatMap((row) => row.many(rest)))];
    }

    const relationship = this.#relationship(path);
    const compute = this.db.computed(this.schema, path);
    if (compute) return [compute(this) ?? []].flat() as Row[];
    return linkedRows(this.db, this, relationship);
  }

  set(values: Values): this {
    // The row may have been deleted before this delayed write.
    if (!this.db.rowAt(this.handle)) return this;

    const written: Record<string, unknown> = { 'updated-at': this.db.calendar.now };

    for (const [key, value] of Object.entries(values)) {
      if (value === undefined) continue;

      const relationship = this.schema.relationships.get(key);
      written[key] = relationship ? linkTo(this.db, this, relationship, value) : this.#wireValue(key, value);
    }

    this.db.tables.write(this.type, this.id, { ...this.stored, ...written });
    return this;
  }

  remove(): void {
    // Links to the row may stay: they are skipped when read, and its id is never given out again.
    this.db.tables.write(this.type, this.id, undefined);
  }

  #relationship(key: string): Relationship {
    const relationship = this.schema.relationships.get(key);
    if (!relationship) throw new Error(`"${this.type}" has no relationship "${key}"`);
    return relationship;
  }

  #wireValue(key: string, value: unknown): unknown {
    if (!this.schema.attributes.has(key) && !isServerOnly(key)) {
      throw new Error(`"${this.type}" has no field "${key}"`);
    }
    if (value instanceof StoredRow) throw new Error(`"${key}" of "${this.type}" is not a relationship`);

    return value instanceof Date ? value.toISOString() : value;
  }
}

function isServerOnly(key: string): boolean {
  return key === 'meta' || key.startsWith('_');
}
