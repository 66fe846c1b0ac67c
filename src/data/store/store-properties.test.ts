import { holds, isSameLink, nodesOf } from '@core/store/links';
import { NODE } from '@core/store/store-record';
import { settled } from '@testing/platform-app';
import { PROPERTY_RUNS } from '@testing/property-runs';
import { scriptedStore } from '@testing/scripted-store';
// Runs random sequences of edits, saves and responses, and checks the store after every step.
import fc from 'fast-check';
import { autorun } from 'mobx';
import { expect, test } from 'vitest';
import type { BaseModel } from '../records/base-model';
import type { OutgoingResource } from '../server/document';

const SIDES = [
  { type: 'book', name: 'author', target: 'author', inverse: 'books' },
  { type: 'author', name: 'books', target: 'book', inverse: 'author' },
  { type: 'book', name: 'genres', target: 'genre', inverse: 'books' },
  { type: 'genre', name: 'books', target: 'book', inverse: 'genres' },
  { type: 'author', name: 'biography', target: 'biography', inverse: 'author' },
  { type: 'biography', name: 'author', target: 'author', inverse: 'biography' },
  { type: 'margin-note', name: 'subject', target: 'book', inverse: 'marginNotes' },
  { type: 'margin-note', name: 'subject', target: 'author', inverse: 'marginNotes' },
  { type: 'author', name: 'marginNotes', target: 'margin-note', inverse: 'subject' },
] as const;

type Side = (typeof SIDES)[number];

const ACTIONS = [
  'push',
  'link',
  'link',
  'retitle',
  'create',
  'save',
  'save',
  'accept',
  'refuse',
  'rollback',
  'destroy',
  'unload',
] as const;

interface Step {
  action: (typeof ACTIONS)[number];
  side: Side;
  pick: number;
  others: number[];
}

const stepsAmong = (sides: readonly Side[]) =>
  fc.array(
    fc.record<Step>({
      action: fc.constantFrom(...ACTIONS),
      side: fc.constantFrom(...sides),
      pick: fc.nat(2),
      others: fc.uniqueArray(fc.nat(2), { maxLength: 2 }),
    }),
    { maxLength: 40, size: 'max' },
  );

function related(record: BaseModel, name: string): BaseModel[] {
  return [record.getValue(name) ?? []].flat() as BaseModel[];
}

/** A store, together with the values that its user should see. */
class World {
  readonly scripted = scriptedStore();
  readonly store = this.scripted.store;

  /** The titles that the user has edited and not undone. */
  readonly titles = new Map<BaseModel, string>();
  links: { from: BaseModel; side: Side; to: BaseModel }[] = [];

  /** The server's value when each edit began. */
  readonly #began = new Map<string, readonly unknown[]>();
  readonly #observers = new Map<string, () => boolean>();
  #nextId = 100;

  constructor() {
    for (const side of SIDES)
      for (const pick of [0, 1]) this.#push({ side, pick, others: [], action: 'push' });
  }

  all(type: Side['type']): readonly BaseModel[] {
    return this.store.peekAll(type);
  }

  async take(step: Step): Promise<void> {
    const { action, side, pick } = step;
    if (action === 'push') return this.#push(step);
    if (action === 'create') return void this.store.create(side.type);
    if (action === 'accept' || action === 'refuse') return this.#respond(step);

    const record = this.all(side.type)[pick];
    if (!record || (record.isDeleted && action !== 'rollback')) return;

    if (action === 'link') return this.#link(record, step);
    if (action === 'retitle') return this.#retitle(record, step);
    if (action === 'save') return void record.save().then(undefined, () => {});

    this.titles.delete(record);
    this.links = this.links.filter(({ from }) => from !== record);

    if (action === 'rollback') record.rollback();
    else if (action === 'unload') record.unloadRecord();
    else record.destroyRecord().then(undefined, () => {});
  }

  #push({ side, pick, others }: Step): void {
    const { wireType } = this.store.catalog.schema(side.type);
    const field = this.store.catalog.schema(side.type).relationship(side.name);
    const targets = others.map((id) => ({ type: side.target, id: String(id) }));
    const data = field.kind === 'hasMany' ? targets : (targets[0] ?? null);

    this.#forgetSettled();
    this.store.push({
      data: {
        type: wireType,
        id: String(pick),
        attributes: { title: `Title ${others.length}` },
        relationships: { [field.wireKey]: { data } },
      },
    });
    this.check();
    this.#forgetSettled();
  }

  #link(record: BaseModel, { side, others }: Step): void {
    const isMany = record.recordSchema.relationship(side.name).kind === 'hasMany';
    const before = related(record, side.name);
    const began = this.#beganWith(record, side.name);
    const targets = others
      .flatMap((index) => this.all(side.target)[index] ?? [])
      .slice(0, isMany ? undefined : 1);
    Reflect.set(record, side.name, isMany ? targets : targets[0]);

    expect(related(record, side.name)).toEqual(targets);
    this.links = this.links.filter((link) => related(link.from, link.side.name).includes(link.to));
    this.links.push(
      ...targets
        .filter((to) => !before.includes(to) && !began.includes(to[NODE]))
        .map((to) => ({ from: record, side, to })),
    );
    this.#forgetIfUndone();
  }

  #retitle(record: BaseModel, { others }: Step): void {
    const title = `Title ${others.length}`;
    if (!record.isA('book') || record.title === title) return;

    const began = this.#beganWith(record, 'title');
    record.title = title;
    if (began.includes(title)) this.titles.delete(record);
    else this.titles.set(record, title);
    this.#forgetIfUndone();
  }

  /**
   * Returns the server's value from before the edit. A user who restores it has changed nothing, so later
   * changes by colleagues show again.
   */
  #beganWith({ clientId, [NODE]: node }: BaseModel, name: string): readonly unknown[] {
    const field = node.schema.fields.get(name);
    if (!field) return [];

    const isAttribute = field.kind === 'attribute';
    const saved = isAttribute ? [node.saved[field.slot]] : nodesOf(node.savedLink(field));
    const isEdited = isAttribute
      ? node.edits?.has(name) && node.rawValue(field) !== saved[0]
      : node.cache.linkEdits.has(node, field) && !isSameLink(node.link(field), node.savedLink(field));

    if (!isEdited) this.#began.set(`${clientId} ${name}`, saved);
    return this.#began.get(`${clientId} ${name}`) ?? [];
  }

  async #respond({ action, pick }: Step): Promise<void> {
    const [request] = this.scripted.requests.splice(pick % (this.scripted.requests.length || 1), 1);
    if (!request) return;

    const sent = request.body as { data: OutgoingResource } | undefined;
    if (action === 'refuse') await request.respond({ errors: [{ detail: 'No' }] }, 422);
    else if (sent) await request.respond({ data: { id: String(this.#nextId++), ...sent.data } });
    else await request.respond('', 204);

    this.check();
    this.#forgetSettled();
  }

  /** When the server has the edited value, the edit is over. Later changes by colleagues then show. */
  #forgetSettled(): void {
    for (const record of this.titles.keys()) {
      if (!record[NODE].edits?.has('title')) this.titles.delete(record);
    }

    this.links = this.links.filter(({ from: { [NODE]: node }, side, to }) => {
      const field = node.schema.relationship(side.name);
      return !holds(node.savedLink(field), to[NODE]) || node.cache.linkEdits.has(node, field);
    });
  }

  /** An edit that restores the server's value is no edit, unless a running save may still change that value. */
  #forgetIfUndone(): void {
    this.check();
    if (!this.scripted.requests.some(({ body }) => body)) this.#forgetSettled();
  }

  check(): void {
    for (const { type, name, inverse } of SIDES) {
      for (const record of this.all(type)) {
        for (const other of related(record, name).filter(({ isDeleted }) => !isDeleted)) {
          expect(related(other, inverse)).toContain(record);
        }
      }
    }

    const isLive = (record: BaseModel) => !record.isDeleted && !record.isDestroyed;
    for (const [record, title] of this.titles)
      if (isLive(record)) expect(record.getValue('title')).toBe(title);
    for (const { from, side, to } of this.links)
      if (isLive(from) && isLive(to)) expect(related(from, side.name)).toContain(to);
  }

  /** Observes every value that a view could show. */
  watchNewRecords(): void {
    for (const { type, name } of SIDES) {
      for (const record of this.all(type)) {
        this.#watch(`${record.clientId} ${name}`, () => [record.getValue(name), record.idsOf(name)]);
        this.#watch(`${record.clientId} title`, () => record.getValue('title'));
        this.#watch(`${record.clientId} is dirty`, () => record.hasDirtyAttributesOrRelationships);
        this.#watch(`${record.clientId} is saving`, () => record.isSaving);
      }
    }
  }

  get staleObservers(): string[] {
    return [...this.#observers].filter(([, isStale]) => isStale()).map(([name]) => name);
  }

  #watch(name: string, read: () => unknown): void {
    if (this.#observers.has(name)) return;

    let seen: string | undefined;
    autorun(() => (seen = JSON.stringify(read())));
    this.#observers.set(name, () => seen !== JSON.stringify(read()));
  }
}

test.each([
  ['one to many', SIDES.slice(0, 2)],
  ['many to many', SIDES.slice(2, 4)],
  ['one to one', SIDES.slice(4, 6)],
  ['polymorphic', SIDES.slice(6)],
  ['all together', SIDES],
])(
  '%s: inverses agree, no edit is lost, and observers miss nothing',
  async (_name, sides) => {
    const property = fc.asyncProperty(stepsAmong(sides), async (steps) => {
      const world = new World();

      for (const step of steps) {
        world.watchNewRecords();
        await world.take(step);
        await settled();
        world.check();
        expect(world.staleObservers).toEqual([]);
      }
    });

    await fc.assert(property, PROPERTY_RUNS);
  },
  600_000,
);
