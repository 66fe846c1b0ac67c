import { SHIFT_FEEDBACK_KINDS } from '@records/shift-feedback/shift-feedback-reason';
import { filters } from '@ui/filters/filters';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { isInAdminArea } from '../list-rights';

const HAS_BOT = new Map([
  ['manual', false],
  ['automated', true],
]);

const list = referenceList({
  type: 'shift-feedback-reason',
  title: 'Shift Feedback Reasons',
  kind: 'Shift Feedback Reason',
  icon: 'star',
  about: 'The reasons with which a shift is rated, by people or automatically.',
  paged: { sort: 'default-rating', page: { limit: 25 } },
  canEdit: isInAdminArea,
  filters: {
    kind: filters.choice({ default: 'all', options: SHIFT_FEEDBACK_KINDS }),
    generationMethod: filters.choice({
      default: 'all',
      options: [...HAS_BOT.keys()],
      sentAs: 'has-bot',
      toServer: (method) => HAS_BOT.get(method),
    }),
    defaultRating: filters.choice({
      default: 'all',
      options: ['1', '2', '3', '4', '5'],
      sentAs: 'default-rating',
    }),
    withCorrectiveAction: filters.yesNo({ default: 'all', sentAs: 'has-corrective-action' }),
  },
  fields: {
    name: fields.text(),
    kind: fields.choice(SHIFT_FEEDBACK_KINDS),
    defaultRating: fields.number({
      label: 'Default Rating',
      hint: 'Stars suggested with this reason. Four or fewer count as negative.',
    }),
    correctiveAction: fields.longText({ label: 'Corrective Action' }),
    hasBot: fields.flag({ label: 'Automated', hint: 'Given by the system rather than by a person.' }),
    slug: fields.text({ isUnlisted: true, hint: 'A key that stays the same when the name changes.' }),
  },
});

export const screens = referenceScreens(list);
