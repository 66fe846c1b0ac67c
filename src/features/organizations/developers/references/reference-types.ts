import { validates } from '@core/validation/validates';
import { formatKey } from '@lib/labels/key-labels';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { developerScope, granted } from '../developer-scope';

export const screens = referenceScreens(
  referenceList({
    type: 'developer-reference-type',
    title: 'Reference Types',
    kind: 'Reference Type',
    icon: 'tag',
    about: 'The numbers that this developer wants on its plans and projects, such as a contract number.',
    query: {
      include: 'developer,developer.broker',
      meta: { developer_reference_type: 'current_user_can_destroy' },
    },
    scope: developerScope,
    canEdit: granted('current_user_can_manage_reference_types'),
    canDelete: (type) => type.currentUserCanDestroy,
    pageTitle: (id) => `#${id}`,
    returnsToList: true,
    failureMessages: { destroy: 'There was a problem destroying the reference type.' },
    fields: {
      name: fields.text({ rules: validates.presence() }),
      subjectTypes: fields.choices<string>(['JobProductionPlan', 'Project'], {
        label: 'Applies to',
        labelOf: (type) => (type === 'JobProductionPlan' ? 'Plan' : formatKey(type)),
      }),
    },
  }),
);
