import type { PendingSave } from '@core/store/pending-save';
import type { Masking } from '../masking/masking';
import type { OutgoingResource } from '../server/document';

export function writeResource(save: PendingSave, masking: Masking): OutgoingResource {
  const { schema, id } = save.node;
  const resource: OutgoingResource = {
    type: schema.options.sentAs ?? schema.wireType,
    ...(id && { id }),
    attributes: {},
    relationships: {},
  };

  for (const [field, value] of save.attributes) {
    const { wireKey, declared } = field;
    if (declared.readOnly || declared.clientOnly) continue;
    if (!save.isEdited(field) && masking.isFake(value)) continue;

    // With masking on, a form may contain a made-up name from another record. Send the real one.
    resource.attributes[wireKey] =
      value === null || value === undefined ? null : declared.transform.serialize(masking.unMock(value));
  }

  for (const { field, nodes } of save.links) {
    const { readOnly, clientOnly, sentAs } = field.declared;
    if (readOnly || clientOnly) continue;

    const references = nodes.map((node) => ({ type: sentAs ?? node.schema.wireType, id: node.id }));
    resource.relationships[field.wireKey] = {
      data: field.kind === 'hasMany' ? references : (references[0] ?? null),
    };
  }

  return resource;
}

/** Leaves out `attributes` or `relationships` if they are empty. */
export function documentOf({ attributes, relationships, ...identity }: OutgoingResource): unknown {
  const unlessEmpty = (members: object) =>
    Object.values(members).some((v) => v !== undefined) ? members : undefined;

  return {
    data: { ...identity, attributes: unlessEmpty(attributes), relationships: unlessEmpty(relationships) },
  };
}
