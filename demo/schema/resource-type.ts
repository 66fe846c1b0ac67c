export interface Attribute {
  key: string;
  /** The value in responses if none is stored. */
  blank: unknown;
}

export interface Relationship {
  key: string;
  /** A resource type, or an abstract type. */
  target: string;
  isMany: boolean;
  inverse?: string;
}

/** A declaration of a resource type, by one of our records or by a domain. */
export interface TypeDeclaration {
  /** The plural on the wire: "job-sites". */
  type: string;
  /** The singular: "job-site". */
  name?: string;
  /** An abstract type has no rows of its own. Each of its members numbers its own rows. */
  isAbstract?: boolean;
  base?: string;
  abstractTypes?: readonly string[];
  /** A bare key is an attribute that is null when blank. */
  attributes?: Iterable<Attribute | string>;
  relationships?: Iterable<Relationship>;
  /** Names that requests may use in place of a wire key: "driver-day" for "trucker-shift-set". */
  aliases?: Record<string, string>;
}

export interface ResourceType {
  readonly type: string;
  readonly name: string;
  readonly isAbstract: boolean;
  /** The type itself, its base, the base of that, and so on. */
  readonly lineage: string[];
  readonly abstractTypes: Set<string>;
  readonly attributes: Map<string, Attribute>;
  readonly relationships: Map<string, Relationship>;
  readonly aliases: Map<string, string>;
}

/** The wire key of the field that a request names in dashed, snake_case or camelCase spelling. */
export function fieldKeyOf(type: ResourceType, name: string): string | undefined {
  return [name, dashed(name), type.aliases.get(dashed(name))].find(
    (key) => key !== undefined && (type.attributes.has(key) || type.relationships.has(key)),
  );
}

export function dashed(name: string): string {
  return name
    .replaceAll(/([a-z\d])([A-Z])/g, '$1-$2')
    .replaceAll('_', '-')
    .toLowerCase();
}
