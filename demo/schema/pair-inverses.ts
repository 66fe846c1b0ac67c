import type { Relationship, ResourceType } from './resource-type';

interface Types {
  readonly types: readonly ResourceType[];
  family(type: string): readonly ResourceType[];
}

/** Adds the inverse relationships that the server clearly has, because the client often does not declare them. */
export function pairInverses(schema: Types): void {
  const all = schema.types.flatMap((type) =>
    [...type.relationships.values()].map((relationship) => ({ type, relationship })),
  );

  for (const { relationship } of all) {
    if (!relationship.inverse) continue;

    for (const target of schema.family(relationship.target)) {
      const inverse = target.relationships.get(relationship.inverse);
      if (inverse) inverse.inverse ??= relationship.key;
    }
  }

  for (const { type, relationship } of all)
    relationship.inverse ??= evidentInverse(schema, type, relationship);
}

/** A customer's "job-sites" are the job sites whose "customer" it is; its "favourite-sites" could be anything. */
function evidentInverse(schema: Types, owner: ResourceType, { key, target, isMany }: Relationship) {
  const [targetType] = schema.family(target);
  if (!isMany || !targetType || !(target === key || target.endsWith(`-${key}`))) return undefined;

  const candidates = [...targetType.relationships.values()].filter(
    (candidate) => !candidate.isMany && schema.family(candidate.target).includes(owner),
  );
  const namedAfterOwner = candidates.find((candidate) => `-${owner.name}`.endsWith(`-${candidate.key}`));
  if (namedAfterOwner) return namedAfterOwner.key;

  // A polymorphic owner, as in a comment's "commentable".
  const polymorphic = candidates.filter((candidate) => !owner.lineage.includes(candidate.target));
  return polymorphic.length === 1 ? polymorphic[0]?.key : undefined;
}
