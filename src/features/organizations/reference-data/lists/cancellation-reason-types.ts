import { validates } from '@core/validation/validates';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';
import { isAdmin } from '../list-rights';

const list = referenceList({
  type: 'job-production-plan-cancellation-reason-type',
  title: 'Cancellation Reason Types',
  kind: 'Reason Type',
  icon: 'job-production-plan',
  about: 'Why a plan was cancelled or scrapped.',
  isOrderExact: true,
  canEdit: isAdmin,
  canDelete: () => true,
  failureMessages: {
    save: 'There was a problem saving the cancellation reason type.',
    destroy: 'There was a problem destroying the cancellation reason type.',
  },
  fields: {
    name: fields.text({ rules: validates.presence() }),
    slug: fields.text({
      rules: validates.presence(),
      hint: 'A key that stays the same when the name changes.',
    }),
    description: fields.longText(),
  },
});

export const screens = referenceScreens(list);
