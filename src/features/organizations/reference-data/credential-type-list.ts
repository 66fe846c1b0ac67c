import { validates } from '@core/validation/validates';
import { referenceTo } from '@data/server/reference-to';
import { fields } from '@ui/reference-lists/fields';
import { type ReferenceList, referenceList } from '@ui/reference-lists/reference-list';

const ID_PARAMS = { broker: 'branch_id', customer: 'customer_id' } as const;

/** Returns the list of credential types. A branch and a customer have the same list, under different names. */
export function credentialTypeList(
  owner: keyof typeof ID_PARAMS,
  look: Pick<ReferenceList, 'title' | 'kind' | 'about' | 'canEdit' | 'pageTitle'>,
): ReferenceList {
  return referenceList({
    ...look,
    type: 'user-credential-classification',
    icon: 'id-card',

    query: { include: 'organization' },
    scope(route) {
      const organizationId = route.param(ID_PARAMS[owner]);

      return {
        filter: { organization: referenceTo({ type: owner, id: organizationId }) },
        values: { organizationModelName: owner, organizationId },
      };
    },
    canDelete: (type) => type.canDelete,

    fields: {
      name: fields.text({ rules: validates.presence() }),
      issuerName: fields.text({ label: 'Issuer' }),
      description: fields.longText(),
    },
  });
}
