/*
 * Merges type declarations into resource types and answers lookups by wire name, by spelling and
 * by family. Construction takes four passes over the shared maps: merge the declarations, resolve
 * inheritance, index spellings and families from the finished lineages, and pair the inverses.
 * Each pass relies on the one before, so their order matters.
 */
import { pairInverses } from './pair-inverses';
import type { ResourceType, TypeDeclaration } from './resource-type';

/**
 * Added after a type's own and inherited fields, so a declaration of either key takes precedence.
 */
const TIMESTAMPS = ['created-at', 'updated-at'];

/** All resource types, by their names on the wire. Several declarations of a type are merged; for a field, the first counts. */
export class Schema {
  readonly #types = new Map<string, ResourceType>();
  readonly #typesBySpelling = new Map<string, ResourceType>();
  readonly #families = new Map<string, ResourceType[]>();

  constructor(declarations: readonly TypeDeclaration[]) {
    for (const declaration of declarations) this.#declare(declaration);
    // Waits for all declarations, because a base may be declared after its subtypes.
    for (const type of this.#types.values()) this.#inherit(type);
    for (const type of this.#types.values()) this.#index(type);
    pairInverses(this);
  }

  get types(): ResourceType[] {
    return [...this.#types.values()];
  }

  find(type: string): ResourceType | undefined {
    return this.#types.get(type);
  }

  get(type: string): ResourceType {
    const found = this.#types.get(type);
    if (!found) throw new Error(`No record declares the resource type "${type}"`);
    return found;
  }

  /** A type in any spelling: "job-sites", "job_site" or "JobSite". */
  findBySpelling(spelling: string): ResourceType | undefined {
    return this.#typesBySpelling.get(lettersOf(spelling));
  }

  /** The type with its subtypes, or the members of an abstract type. */
  family(type: string): readonly ResourceType[] {
    return this.#families.get(type) ?? [];
  }

  /** Whether a relationship with this target may point at a row of that type. A target with no known members takes any. */
  admits(target: string, type: ResourceType): boolean {
    // `every` holds for an empty family, so an undeclared target admits any type. So does an
    // abstract type that has only itself in its family.
    const family = this.family(target);
    return family.includes(type) || family.every(({ isAbstract }) => isAbstract);
  }

  #declare(declaration: TypeDeclaration): void {
    // The first declaration settles the name and whether the type is abstract. Without a name, one
    // final "s" is dropped: "job-sites" becomes "job-site".
    const type: ResourceType = this.#types.get(declaration.type) ?? {
      type: declaration.type,
      name: declaration.name ?? declaration.type.replace(/s$/, ''),
      isAbstract: declaration.isAbstract ?? false,
      lineage: [declaration.type],
      abstractTypes: new Set(),
      attributes: new Map(),
      relationships: new Map(),
      aliases: new Map(),
    };
    this.#types.set(type.type, type);

    // A lineage of one entry has no base yet, so the first base declared stays.
    if (declaration.base && type.lineage.length === 1 && declaration.base !== type.type) {
      type.lineage.push(declaration.base);
    }
    for (const abstractType of declaration.abstractTypes ?? []) type.abstractTypes.add(abstractType);
    // Here a later declaration replaces an alias, whereas an inherited alias never does.
    for (const [alias, key] of Object.entries(declaration.aliases ?? {})) type.aliases.set(alias, key);
    addFields(type, declaration.attributes ?? [], declaration.relationships ?? []);
  }

  #inherit(type: ResourceType): void {
    // The lineage grows while it is walked, which reaches the base of a base.
    for (const ancestor of type.lineage) {
      const base = this.#types.get(ancestor);
      if (!base || base === type) continue;

      // Skipping names already present ends the walk even if bases form a circle. With lineages
      // [a, b] and [b, c], the first becomes [a, b, c].
      type.lineage.push(...base.lineage.filter((name) => !type.lineage.includes(name)));
      for (const abstractType of base.abstractTypes) type.abstractTypes.add(abstractType);
      for (const [alias, key] of base.aliases) if (!type.aliases.has(alias)) type.aliases.set(alias, key);
      addFields(type, base.attributes.values(), base.relationships.values());
    }

    addFields(type, TIMESTAMPS, []);
  }

  #index(type: ResourceType): void {
    this.#typesBySpelling.set(lettersOf(type.type), type).set(lettersOf(type.name), type);

    for (const name of new Set([...type.lineage, ...type.abstractTypes])) {
      const family = this.family(name);
      // A type leads its own family, even if its subtypes were indexed earlier.
      this.#families.set(name, name === type.type ? [type, ...family] : [...family, type]);
    }
  }
}

function addFields(
  type: ResourceType,
  attributes: NonNullable<TypeDeclaration['attributes']>,
  relationships: NonNullable<TypeDeclaration['relationships']>,
): void {
  // Attributes and relationships share one set of keys, so a key never stands for both.
  const isFree = (key: string) => !type.attributes.has(key) && !type.relationships.has(key);

  for (const entry of attributes) {
    const attribute = typeof entry === 'string' ? { key: entry, blank: null } : entry;
    if (isFree(attribute.key)) type.attributes.set(attribute.key, attribute);
  }

  for (const relationship of relationships) {
    // Copied, so that setting a property of one type's relationship leaves its base and the
    // declaration unchanged. Attribute objects are shared.
    if (isFree(relationship.key)) type.relationships.set(relationship.key, { ...relationship });
  }
}

function lettersOf(spelling: string): string {
  return spelling.replaceAll(/[-_]/g, '').toLowerCase();
}
