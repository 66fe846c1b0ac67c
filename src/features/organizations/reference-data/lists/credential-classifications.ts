import { validates } from '@core/validation/validates';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { managesBranch } from '../keepers';

const list = referenceList({
  type: 'user-credential-classification',
  title: 'Credential Classifications',
  kind: 'Credential Classification',
  icon: 'id-card',
  about: 'The licenses, courses and certificates that the branch tracks for its people.',
  query: { include: 'organization' },
  scope(route) {
    const organizationId = route.param('branch_id');

    return {
      filter: { organization: `Broker|${organizationId}` },
      values: { organizationModelName: 'broker', organizationId },
    };
  },
  canEdit: managesBranch,
  canDelete: (classification) => classification.canDelete,
  fields: {
    name: fields.text({ rules: validates.presence() }),
    issuerName: fields.text({ label: 'Issuer' }),
    description: fields.longText(),
  },
});

export const screens = referenceScreens(list);
