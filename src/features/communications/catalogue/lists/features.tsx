import { validates } from '@core/validation/validates';
import { isAdmin } from '@features/organizations/reference-data/list-rights';
import { formatDay } from '@lib/dates/format-in-zone';
import { PDCA_STAGES } from '@records/content/feature';
import { DateInput } from '@ui/dates/date-input';
import { filters } from '@ui/filters/filters';
import { fields } from '@ui/reference-lists/fields';
import { referenceList } from '@ui/reference-lists/reference-list';
import { referenceScreens } from '@ui/reference-lists/reference-screens';

const features = referenceList({
  type: 'feature',
  title: 'Features',
  kind: 'Feature',
  icon: 'layers',
  about: 'What the product can do, and how far it sets us apart.',
  paged: { sort: 'id' },
  filters: { q: filters.search({ label: 'Search', sentAs: 'similar', typingPause: 1000 }) },
  canEdit: isAdmin,
  canDelete: () => true,
  savedMessage: 'Feature saved',
  deletedMessage: () => 'Feature deleted',
  fields: {
    nameGeneric: fields.text({
      label: 'Generic Name',
      rules: validates.presence({ message: 'Generic Name cannot be blank' }),
    }),
    nameBranded: fields.text({ label: 'Branded Name' }),
    description: fields.longText({ isUnlisted: true }),
    releasedOn: {
      label: 'Released On',
      input: (props) => <DateInput {...props} isClearable />,
      show: (day) => formatDay(day, 'll'),
    },
    pdcaStage: fields.choice(PDCA_STAGES, { label: 'PDCA Stage' }),
    differentiationDegree: fields.number({ label: 'Differentiation Degree' }),
    scale: fields.number(),
  },
});

export const screens = referenceScreens(features);
