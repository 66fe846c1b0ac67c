import { tracked } from '@core/reactive/tracked';
import { peekRelated, type Related, setRelated } from '@core/store/related';
import { NODE } from '@core/store/store-record';
import type { BaseModel } from './base-model';

function recordsIn(related: Related): BaseModel[] {
  return [related ?? []].flat() as BaseModel[];
}

/** Some relationships of a record as they stood at one moment. */
export class RelationshipSnapshot {
  @tracked private accessor clean: ReadonlyMap<string, Related> = new Map();
  #isBeingAsked = false;

  constructor(private readonly record: BaseModel) {}

  take(names: readonly string[]): void {
    this.clean = new Map(names.map((name) => [name, this.#current(name)]));
  }

  get isDirty(): boolean {
    // Two records may watch each other.
    if (this.#isBeingAsked) return false;

    this.#isBeingAsked = true;
    try {
      return [...this.clean.keys()].some((name) => this.#hasChanged(name) || this.#pointsAtDirtyRecord(name));
    } finally {
      this.#isBeingAsked = false;
    }
  }

  restore(): void {
    const { record } = this;
    for (const [name, related] of this.clean) {
      if (this.#hasChanged(name)) setRelated(record[NODE], record.recordSchema.relationship(name), related);
    }
  }

  #hasChanged(name: string): boolean {
    const now = recordsIn(this.#current(name));
    const then = recordsIn(this.clean.get(name) ?? null);
    return now.length !== then.length || then.some((record) => !now.includes(record));
  }

  #pointsAtDirtyRecord(name: string): boolean {
    if (this.record.recordSchema.relationship(name).kind === 'hasMany') return false;
    return recordsIn(this.#current(name)).some((record) => record.hasDirtyAttributesOrRelationships);
  }

  #current(name: string): Related {
    return peekRelated(this.record[NODE], this.record.recordSchema.relationship(name));
  }
}
