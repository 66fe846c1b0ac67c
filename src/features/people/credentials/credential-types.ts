import { validates } from '@core/validation/validates';
import { SessionUser } from '@session/user/session-user';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';

export const credentialTypes = referenceList({
  type: 'user-credential-classification',
  title: 'Credential Types',
  kind: 'Credential Type',
  icon: 'id-card',
  about: 'The licenses, courses and certificates that the customer tracks for its people.',
  query: { include: 'organization' },
  scope(route) {
    const organizationId = route.param('customer_id');

    return {
      filter: { organization: `Customer|${organizationId}` },
      values: { organizationModelName: 'customer', organizationId },
    };
  },
  canEdit: (route) => route.use(SessionUser).isManagerOfCustomer,
  canDelete: (type) => type.canDelete,
  pageTitle: (id) => `Credential Type #${id}`,
  fields: {
    name: fields.text({ rules: validates.presence() }),
    issuerName: fields.text({ label: 'Issuer' }),
    description: fields.longText(),
  },
});

export const screens = referenceScreens(credentialTypes);
