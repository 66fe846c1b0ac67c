import { validates } from '@core/validation/validates';
import { SUBJECT_TYPES } from '@records/time-sheets/time-sheet-line-item-classification';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { isInAdminArea } from '../list-rights';

const list = referenceList({
  type: 'time-sheet-line-item-classification',
  title: 'Time Sheet Line Item Classifications',
  kind: 'Classification',
  icon: 'time-sheet',
  about: 'What the hours on a time sheet were spent on.',
  query: { meta: { 'time-sheet-line-item-classifications': 'can_delete' } },
  canEdit: isInAdminArea,
  canDelete: (classification) => classification.canDelete,
  fields: {
    name: fields.text({ rules: validates.presence({ message: 'required' }) }),
    description: fields.longText(),
    subjectTypes: fields.choices(SUBJECT_TYPES, { label: 'Applies To' }),
  },
});

export const screens = referenceScreens(list);
